/*
 * Carries objects and components through their life: built bare, loaded, shown, visited by the
 * stages of the frame, hidden, doomed and freed. Begin enters a component into a lane for each
 * stage it takes part in, and the stages walk these lanes. Hiding and dooming just change flags
 * there; the entry is dropped later, when the lane is settled or comes to it. Hooks may show, hide
 * or destroy other things, so the steps gather what they will visit before running hooks and check
 * the flags again afterwards. Doomed things keep their memory until RemoveDestroyed.
 */
#include "engine/scene/Stages.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"

namespace engine {

// Used as a stack: a batch holds the range from first to last, and its destructor cuts the store
// back to first. Only the innermost batch may grow, because an outer one would find its new entry
// behind those of the inner one.
std::vector<Component*> Batch::store;

void Batch::Sort() {
    auto from = store.begin() + static_cast<long>(first);
    std::sort(from, from + static_cast<long>(Size()), Stages::Before);
}

// The kind's order decides, then the age: order 1 with age 9 comes before order 2 with age 3.
// AddBare hands out each age once, so two different components do not tie and the unstable
// std::sort still gives one definite result.
bool Stages::Before(const Component* a, const Component* b) {
    return a->kind->order != b->kind->order ? a->kind->order < b->kind->order : a->age < b->age;
}

/// Runs a hook; an exception ends that hook only.
template <class Hook>
void Stages::Call(Component* component, Hook hook) {
    try {
        hook(component);
    } catch (...) {
        // The hook may have doomed its own component, but the memory stays until RemoveDestroyed,
        // so kind and object can still be read.
        LogException(Format("{0} of \"{1}\": ", component->kind->name, component->object->name));
    }
}

/// The components that take part in one stage of the frame, in their order. One that ceases to be shown keeps its place
/// until the stage comes to it; one that appears waits at the end until the list is put in order.
class Stages::Lane {
public:
    explicit Lane(unsigned bit) : bit(static_cast<uint8_t>(bit)) {}

    void Add(Component* component) {
        // A component that is hidden and shown again before the lane dropped it still has its bit.
        // It goes on in its old place and does not stand there twice.
        if (component->listed & bit) return;
        component->listed |= bit;
        members.push_back(component);
    }

    // Drops those that left, then merges the newcomers into the sorted part. Members change
    // places, so this must not happen while Run walks the same lane by index.
    void Settle() {
        if (gaps) {
            size_t kept = 0;
            for (size_t i = 0; i < members.size(); ++i) {
                // Moves the border between sorted and new along with the entries. With A, a gap, C
                // and a new D, sorted is 3; when i reaches 3, two have been kept, so it becomes 2.
                if (i == sorted) sorted = kept;
                if (members[i] && members[i]->running) {
                    members[kept++] = members[i];
                } else if (members[i]) {
                    // Clears the bit, so that a later Add takes the component in again. It also
                    // sets gaps, which is why gaps is reset after the loop.
                    Leave(i);
                }
            }
            sorted = std::min(sorted, kept);
            members.resize(kept);
            gaps = false;
        }
        if (sorted == members.size()) return;
        // The newcomers are copied out because the merge writes over their slots.
        Batch fresh;
        for (size_t i = sorted; i < members.size(); ++i)
            fresh.Add(members[i]);
        fresh.Sort();
        size_t to = members.size(), next = fresh.Size();
        while (next > 0) {  // merged from the back
            // With orders 1 4 6 and newcomers 2 5, the 6 moves to the last slot, then 5, 4 and 2
            // are placed, and 1 already stands right. There are as many free slots as newcomers
            // left, so no unread member is overwritten.
            bool goesBefore = sorted > 0 && Before(fresh[next - 1], members[sorted - 1]);
            members[--to] = goesBefore ? members[--sorted] : fresh[--next];
        }
        sorted = members.size();
    }

    /// Visits the members from `begin` to `end`.
    template <class Hook>
    void Run(size_t begin, size_t end, Hook hook) {
        // Goes by index up to a fixed end, because a hook may append members and so move the
        // vector's memory. What is appended lies beyond end and is not visited in this walk.
        for (size_t i = begin; i < end; ++i) {
            Component* component = members[i];
            if (!component) continue;
            if (component->running) {
                Call(component, hook);
            } else {
                Leave(i);
            }
        }
    }

    template <class Hook>
    void Run(Hook hook) {
        Settle();
        Run(0, members.size(), hook);
    }

    void Leave(size_t i) {
        // The slot is emptied and not erased, so that the indices of a walk under way stay valid.
        members[i]->listed &= static_cast<uint8_t>(~bit);
        members[i] = nullptr;
        gaps = true;
    }

    std::vector<Component*> members;  // null: has left
    size_t sorted = 0;                // so many stand in order, the others appeared since
    bool gaps = false;                // some have left or ceased
    uint8_t bit;
};

struct Stages::State {
    // Stands in listed beside the bits of the hooks, though Begin goes by the kind's advance
    // function here. Lane narrows it to eight bits, so it could not be larger than 128.
    static constexpr unsigned Animated = 32;
    Lane ticks{HookTick}, frames{HookFrame}, lateFrames{HookLateFrame}, debugGuis{HookDebugGui},
        firstFrames{HookFirstFrame}, animated{Animated};
    // Points into this same State, which therefore must not be copied or moved.
    Lane* lanes[6] = {&ticks, &frames, &lateFrames, &debugGuis, &firstFrames, &animated};

    uint64_t lastAge = 0;
    // Holds the top of each doomed tree; what lies below is reached through it.
    std::vector<Object*> doomedObjects;
    std::vector<Component*> doomedComponents;

    std::vector<Scene*> scenes;  // in load order, the survivors' last
    Scene* current = nullptr;
    Scene* survivors = nullptr;
};

Stages::State& Stages::Now() {
    static State state;
    return state;
}

// Coming -------------------------------------------------------------------------------------------------------------

Object* Stages::MakeBare(std::string name, Object* parent, Scene* scene) {
    auto* made = new Object;
    made->name = std::move(name);
    made->parent = parent;
    // A child starts on its parent's layer. A root needs a scene instead, and Scene::Current opens
    // one if there is none.
    if (parent) {
        made->layer = parent->layer;
    } else {
        made->scene = scene ? scene : Scene::Current();
    }
    made->Siblings().push_back(made);
    return made;
}

Component* Stages::AddBare(Object* object, const Kind& kind) {
    if (!kind.makeComponent) return nullptr;
    Component* made = kind.makeComponent();
    made->kind = &kind;
    made->object = object;
    made->age = ++Now().lastAge;
    object->components.push_back(made);
    return made;
}

// Parents come before children, which sets the order of Loaded and of the last hooks.
static void CollectComponents(Object* tree, Batch& batch) {
    for (Component* component : tree->Components())
        batch.Add(component);
    for (Object* child : tree->Children())
        CollectComponents(child, batch);
}

void Stages::Complete(const std::vector<Object*>& roots) {
    {
        // All Loaded hooks of the trees run before Show, so that FirstShown and Shown hooks find
        // their neighbours loaded.
        Batch batch;
        for (Object* root : roots)
            CollectComponents(root, batch);
        for (size_t i = 0; i < batch.Size(); ++i)
            Load(batch[i]);
    }
    auto settle = [](auto& self, Object* tree) -> void {
        tree->loaded = true;
        for (Object* child : tree->children)
            self(self, child);
    };
    for (Object* root : roots)
        settle(settle, root);
    Show(roots.data(), roots.size());
}

void Stages::Load(Component* component) {
    if (component->loaded || !component->Alive()) return;
    // Set before the call, so that a hook which leads back here does not run twice. It stays set
    // if the hook throws, and RunLastHooks then still calls Destroyed.
    component->loaded = true;
    Call(component, [](Component* c) { c->Loaded(); });
}

// Showing and hiding -------------------------------------------------------------------------------------------------

void Stages::Show(Object* tree) {
    Show(&tree, 1);
}

void Stages::Show(Object* const* trees, size_t count) {
    Batch batch;
    auto mark = [&](auto& self, Object* object) -> void {
        // An object that is not visible ends the descent, so what lies below it is not shown,
        // whatever its own flag says.
        if (!object->visible || object->shown) return;
        object->shown = true;
        for (Component* component : object->components)
            batch.Add(component);
        for (Object* child : object->children)
            self(self, child);
    };
    for (size_t i = 0; i < count; ++i)
        if (trees[i]->Alive() && (!trees[i]->parent || trees[i]->parent->shown)) mark(mark, trees[i]);
    // FirstShown runs for the whole batch before Begin starts on it. Either hook may hide or doom
    // others, so FirstShow and Begin check each component again.
    for (size_t i = 0; i < batch.Size(); ++i)
        FirstShow(batch[i]);
    for (size_t i = 0; i < batch.Size(); ++i)
        Begin(batch[i]);
}

void Stages::FirstShow(Component* component) {
    if (component->firstShown || !component->object->shown || !component->Alive()) return;
    component->firstShown = true;
    Call(component, [](Component* c) { c->FirstShown(); });
}

void Stages::Begin(Component* component) {
    if (component->shown || !component->firstShown || !component->Active()) return;
    // Flags and lanes are set before Shown runs, so that a hook which hides or dooms its own
    // component finds everything there to be undone.
    component->shown = component->running = true;
    State& now = Now();
    unsigned hooks = component->kind->hooks;
    if (hooks & HookTick) now.ticks.Add(component);
    if (hooks & HookFrame) now.frames.Add(component);
    if (hooks & HookLateFrame) now.lateFrames.Add(component);
    if (hooks & HookDebugGui) now.debugGuis.Add(component);
    // One that was hidden before its first frame came is due again; one that has had it is not.
    if (hooks & HookFirstFrame && !component->firstFrame) now.firstFrames.Add(component);
    if (component->kind->advance) now.animated.Add(component);
    Call(component, [](Component* c) { c->Shown(); });
}

void Stages::Cease(Component* component) {
    if (!component->shown) return;
    // Cleared before Hidden runs, so the hook is called once per showing even if it hides the
    // object again.
    component->shown = false;
    Stop(component);
    Call(component, [](Component* c) { c->Hidden(); });
}

void Stages::Stop(Component* component) {
    component->running = false;
    if (!component->listed) return;
    // The entries stay and the lanes are merely marked for the next Settle, because one of them
    // may be under way right now.
    for (Lane* lane : Now().lanes)
        if (component->listed & lane->bit) lane->gaps = true;
}

void Stages::Hide(Object* tree) {
    Batch batch;
    bool tasks = false;
    auto mark = [&](auto& self, Object* object) -> void {
        if (!object->shown) return;
        object->shown = false;
        tasks |= std::exchange(object->ownsTasks, false);
        for (Component* component : object->components)
            batch.Add(component);
        for (Object* child : object->children)
            self(self, child);
    };
    mark(mark, tree);
    if (tasks) FrameTasks::Orphan();
    // An earlier Hidden hook may have shown the object again; its remaining components then stay
    // shown and get no Hidden.
    for (size_t i = 0; i < batch.Size(); ++i)
        if (!batch[i]->object->shown) Cease(batch[i]);
}

// Going --------------------------------------------------------------------------------------------------------------

void Stages::Doom(Object* tree) {
    // No hook runs here. The components keep their own shown and loaded flags, from which
    // RunLastHooks later knows who is still owed Hidden and Destroyed.
    bool tasks = false;
    auto end = [&](auto& self, Object* object) -> void {
        object->EndLife();
        object->shown = false;
        tasks |= object->ownsTasks;
        for (Component* component : object->components) {
            component->EndLife();
            Stop(component);
        }
        for (Object* child : object->children)
            self(self, child);
    };
    end(end, tree);
    Now().doomedObjects.push_back(tree);
    if (tasks) FrameTasks::Orphan();
}

void Stages::Doom(Component* component) {
    component->EndLife();
    Stop(component);
    Now().doomedComponents.push_back(component);
    if (component->object->ownsTasks) FrameTasks::Orphan();
}

bool Stages::RunLastHooks(const Batch& batch) {
    bool any = false;
    for (size_t i = 0; i < batch.Size(); ++i)
        Cease(batch[i]);
    for (size_t i = 0; i < batch.Size(); ++i) {
        // Destroyed goes to components whose Loaded was called, and once, since the flag is taken
        // back. The result tells RemoveDestroyed that hooks ran which may have doomed more.
        if (!std::exchange(batch[i]->loaded, false)) continue;
        any = true;
        Call(batch[i], [](Component* c) { c->Destroyed(); });
    }
    return any;
}

void Stages::RemoveDestroyed() {
    State& now = Now();
    while (!now.doomedObjects.empty() || !now.doomedComponents.empty()) {
        for (bool any = true; any;) {  // the hooks may destroy more
            any = false;
            // By index, because a hook may append to the list. If the hook of A dooms tree B, B is
            // reached in this same pass; the next pass finds nothing to run and ends the loop.
            for (size_t i = 0; i < now.doomedObjects.size(); ++i) {
                Batch batch;
                CollectComponents(now.doomedObjects[i], batch);
                any |= RunLastHooks(batch);
            }
            const Batch alone(now.doomedComponents);
            any |= RunLastHooks(alone);
        }
        // The lanes must let go of their pointers before the memory is freed; Stop has marked
        // those concerned.
        for (Lane* lane : now.lanes)
            if (lane->gaps) lane->Settle();
        // Taken out first, so that anything doomed during the deletion lands in the emptied lists
        // and the outer loop comes round for it. The clear is there because a moved-from vector
        // need not be empty.
        auto objects = std::move(now.doomedObjects);
        auto components = std::move(now.doomedComponents);
        now.doomedObjects.clear();
        now.doomedComponents.clear();
        for (Component* component : components)
            delete component;
        for (Object* object : objects)
            delete object;
    }
}

// The stages of a frame ----------------------------------------------------------------------------------------------

void Stages::FirstFrames() {
    Lane& due = Now().firstFrames;
    while (!due.members.empty()) {
        Batch batch;
        // The lane is emptied before the hooks run, so that they can make others due; the outer
        // loop then takes those in the same call.
        for (size_t i = 0; i < due.members.size(); ++i) {
            if (!due.members[i]) continue;
            batch.Add(due.members[i]);
            due.Leave(i);
        }
        due.members.clear();
        due.sorted = 0;
        due.gaps = false;
        batch.Sort();
        for (size_t i = 0; i < batch.Size(); ++i) {
            Component* component = batch[i];
            // An earlier hook may have stopped it, and Begin then makes it due again at its next
            // showing. A nested call may also have run it already.
            if (!component->running || component->firstFrame) continue;
            component->firstFrame = true;
            Call(component, [](Component* c) { c->FirstFrame(); });
        }
    }
}

void Stages::Ticks() {
    // Components shown since the last stage get FirstFrame before their first Tick. What a Tick
    // shows is visited in the next call.
    FirstFrames();
    Now().ticks.Run([](Component* component) { component->Tick(); });
}

void Stages::Frames() {
    FirstFrames();
    Lane& lane = Now().frames;
    auto frame = [](Component* component) { component->Frame(); };
    lane.Run(frame);
    // Unlike the other stages, this one also visits components shown while it runs.
    for (size_t done = lane.sorted; done < lane.members.size();) {  // what appeared meanwhile joins the end
        FirstFrames();
        // Read after FirstFrames, which may have added more. With 5 settled and 2 appeared, this
        // round covers 5 to 7; one more shown by them is visited from 7 to 8 in the next.
        size_t end = lane.members.size();
        auto member = [&](size_t i) { return lane.members.begin() + static_cast<long>(i); };
        // Sorted just among themselves. lane.sorted stays as it was, so that the next Settle
        // merges them into the rest.
        std::sort(member(done), member(end), Before);
        lane.Run(done, end, frame);
        done = end;
    }
}

void Stages::Animate(float seconds) {
    Now().animated.Run([seconds](Component* component) { component->kind->advance(component, seconds); });
}

void Stages::LateFrames() {
    FirstFrames();
    Now().lateFrames.Run([](Component* component) { component->LateFrame(); });
}

void Stages::DebugGuis() {
    Now().debugGuis.Run([](Component* component) { component->DebugGui(); });
}

// Scenes -------------------------------------------------------------------------------------------------------------

Scene* Stages::OpenScene(std::string name, bool current) {
    State& now = Now();
    auto* scene = new Scene;
    scene->name = std::move(name);
    // Keeps the survivors' scene last: A, S becomes A, new, S.
    now.scenes.insert(now.scenes.end() - (now.survivors ? 1 : 0), scene);
    if (current) now.current = scene;
    return scene;
}

void Stages::CloseScenes() {
    State& now = Now();
    auto occupied = [&] {
        return std::any_of(now.scenes.begin(), now.scenes.end(),
                           [&](Scene* scene) { return scene != now.survivors && !scene->roots.empty(); });
    };
    do {  // again for what the last hooks made
        // Walks a copy, so that a change to the scene list cannot upset the loop. Destroy has to
        // take the root out of roots, or the inner loop would not end.
        for (Scene* scene : std::vector(now.scenes))
            while (scene != now.survivors && !scene->roots.empty())
                scene->roots.front()->Destroy();
        RemoveDestroyed();
    } while (occupied());
    for (Scene* scene : now.scenes)
        if (scene != now.survivors) delete scene;
    now.scenes.clear();
    if (now.survivors) now.scenes.push_back(now.survivors);
    now.current = nullptr;
}

void Stages::Clear() {
    FrameTasks::Clear();
    State& now = Now();
    // With the mark gone, the survivors' scene is closed like the others.
    now.survivors = nullptr;
    CloseScenes();
    // The last hooks may have started tasks of their own.
    FrameTasks::Clear();
}

Scene* Scene::Current() {
    Scene* current = Stages::Now().current;
    return current ? current : Stages::OpenScene("", true);
}

const std::vector<Scene*>& Scene::All() {
    return Stages::Now().scenes;
}

void Survive(Object* object) {
    Stages::State& now = Stages::Now();
    if (!object || !object->Alive()) return;
    if (!now.survivors) now.survivors = now.scenes.emplace_back(new Scene);
    // The whole tree moves, even if the object lies deep within it.
    Object* root = object->Root();
    // Taken off first, so a second call leaves the root in the survivors' list once.
    std::erase(root->scene->roots, root);
    root->scene = now.survivors;
    now.survivors->roots.push_back(root);
}

// Look-ups over all scenes -------------------------------------------------------------------------------------------

std::vector<Object*> ShownRoots() {
    std::vector<Object*> shown;
    for (const Scene* scene : Scene::All())
        for (Object* root : scene->Roots())
            if (root->Shown()) shown.push_back(root);
    return shown;
}

// Visits parents before children and stops at the first match. A hidden object is passed over with
// all below it. The lists are walked by reference, so accept must not add or remove objects.
static Object* VisitShown(const std::vector<Object*>& objects, const std::function<bool(Object*)>& accept) {
    for (Object* object : objects) {
        if (!object->Shown()) continue;
        if (accept(object)) return object;
        if (Object* found = VisitShown(object->Children(), accept)) return found;
    }
    return nullptr;
}

Object* VisitShown(const std::function<bool(Object*)>& accept) {
    for (const Scene* scene : Scene::All())
        if (Object* found = VisitShown(scene->Roots(), accept)) return found;
    return nullptr;
}

/// The shown object at that path, which begins with `at` itself.
static Object* FollowShown(Object* at, std::string_view path) {
    // For an object Car, the path Car/Wheel leaves /Wheel and goes on with the children, while
    // Carpet leaves pet and fails.
    if (!at->Shown() || !path.starts_with(at->name)) return nullptr;
    path.remove_prefix(at->name.size());
    if (path.empty()) return at;
    if (path[0] != '/') return nullptr;
    // A failure leads on to the next child, because siblings may share a name.
    for (Object* child : at->Children())
        if (Object* found = FollowShown(child, path.substr(1))) return found;
    return nullptr;
}

Object* FindObject(std::string_view nameOrPath) {
    Object* found = nullptr;
    // The path may begin at any shown object, not just at a root. The visit itself yields the
    // object where the path begins, so the one at its end is kept in found.
    VisitShown([&](Object* object) { return (found = FollowShown(object, nameOrPath)) != nullptr; });
    return found;
}

Object* FindWithTag(std::string_view tag) {
    return VisitShown([tag](Object* object) { return object->Tag() == tag; });
}

std::vector<Object*> FindAllWithTag(std::string_view tag) {
    std::vector<Object*> all;
    // Accepts nothing, so the visit goes on through all shown objects.
    VisitShown([&](Object* object) {
        if (object->Tag() == tag) all.push_back(object);
        return false;
    });
    return all;
}

}  // namespace engine
