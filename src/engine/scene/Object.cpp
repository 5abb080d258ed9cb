/*
 * Keeps the tree of objects, their components and their transforms. An object is in exactly one
 * list while it is alive: its parent's children or, for a root, the roots of its scene. Showing,
 * hiding, starting and ending are handed to Stages, while this code keeps the links and flags
 * right. Transforms are lazy: setters mark an object and those below it as stale, and the next
 * reader works out the world values from the top down.
 */
#include "engine/scene/Object.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Stages.h"

namespace engine {

size_t detail::NumberClass() {
    // Numbers follow the order of the calls, from 0 up, so they hold for one run and are nothing
    // to store.
    static size_t last = 0;
    return last++;
}

// Components ---------------------------------------------------------------------------------------------------------

void Component::SetEnabled(bool on) {
    if (enabled == on) return;
    enabled = on;
    on ? Stages::Begin(this) : Stages::Cease(this);
}

bool Component::Active() const {
    return enabled && object && object->shown && Alive();
}

Component* Object::Add(const Kind& kind) {
    Component* made = Stages::AddBare(this, kind);
    if (!made) return nullptr;
    // The component catches up on the steps that one made together with its object goes through,
    // in this order: loaded, first shown, begun.
    Stages::Load(made);
    Stages::FirstShow(made);
    Stages::Begin(made);
    return made;
}

void Object::Remove(Component* component) {
    auto found = std::find(components.begin(), components.end(), component);
    if (found == components.end() || !component->Alive()) return;
    // It leaves the list at once, so a look-up in the list no longer finds it, while its end is
    // left to Stages.
    components.erase(found);
    Stages::Doom(component);
}

void Object::Send(std::string_view operation, std::string_view text) {
    Send(operation, Message{.text = text});
}

void Object::Send(std::string_view operation, const Message& message) {
    // Works on a batch and not on the list itself, because an operation may add or remove
    // components of this object.
    const Batch receivers(components);
    for (size_t i = 0; i < receivers.Size(); ++i) {
        Component* receiver = receivers[i];
        if (!receiver->Alive()) continue;  // ended by one before it
        void* self = receiver->kind->fromComponent(receiver);
        const Operation* found = receiver->kind->FindOperation(operation, self);
        if (found) Guarded([&] { found->call(self, message); });
    }
}

// The object itself --------------------------------------------------------------------------------------------------

Object* Object::Make(std::string name, Object* parent) {
    Object* made = Stages::MakeBare(std::move(name), parent);
    // An object made in code has no components to load or show, so the flags are set directly.
    // Without the loaded flag, SetVisible would do nothing but remember the wish.
    made->loaded = true;
    made->shown = !parent || parent->shown;
    return made;
}

Object::~Object() {
    // Takes the whole tree below along but doesn't unlink the object from its own parent or scene;
    // Destroy does that beforehand.
    for (Component* component : components)
        delete component;
    for (Object* child : children)
        delete child;
}

void Object::Destroy() {
    if (!Alive()) return;
    std::erase(Siblings(), this);
    Stages::Doom(this);
}

void Object::SetTag(std::string next) {
    tag = std::move(next);
}

void Object::SetLayer(std::string next, bool wholeTree) {
    // Children come first, because the last line moves the text away.
    if (wholeTree)
        for (Object* child : children)
            child->SetLayer(next, true);
    layer = std::move(next);
}

void Object::SetVisible(bool on) {
    if (visible == on) return;
    visible = on;
    // `visible` is the wish and `shown` the result. Before loading, or under a hidden parent, only
    // the wish is kept.
    if (!loaded || !Alive() || (parent && !parent->shown)) return;
    on ? Stages::Show(this) : Stages::Hide(this);
}

// The tree -----------------------------------------------------------------------------------------------------------

std::vector<Object*>& Object::Siblings() const {
    return parent ? parent->children : scene->roots;
}

Object* Object::Child(int index) const {
    return index >= 0 && index < ChildCount() ? children[static_cast<size_t>(index)] : nullptr;
}

int Object::Place() const {
    const auto& siblings = Siblings();
    // An object that was taken out of the list by Destroy gets the number of its former siblings.
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetPlace(int index) {
    if (!Alive()) return;
    auto& siblings = Siblings();
    std::erase(siblings, this);
    // The index counts among the others, as the object is taken out first: in A, B, C, moving A to
    // 2 gives B, C, A. Indices out of range go to the nearest end.
    siblings.insert(siblings.begin() + Clamp(index, 0, static_cast<int>(siblings.size())), this);
}

void Object::SetParent(Object* next, bool keepWorld) {
    if (next == parent || !Alive()) return;
    // IsUnder counts the object itself, so this also refuses an object as its own parent. A loop
    // would make the walks up the tree endless.
    if (next && next->IsUnder(this)) return Log::Error("\"{0}\" cannot hang under itself", name);
    if (next && !next->Alive()) return Destroy();  // it shares the fate of what it hangs on

    // World values and scene must be read while the old parent is still linked.
    Vector3 position = Position(), size = Scale();
    Quaternion rotation = Rotation();
    engine::Scene* home = Scene();
    std::erase(Siblings(), this);
    parent = next;
    // Only a root holds its scene; the others find it by walking up. An object cut loose becomes a
    // root of the scene it was in.
    scene = next ? nullptr : home;
    Siblings().push_back(this);
    TransformChanged();
    if (keepWorld) {
        SetRotation(rotation);
        SetPosition(position);
        Vector3 above = next ? next->Scale() : One;
        // The local size is the world size divided by that of the parent: 6 under a parent of 2
        // gives 3. Under a size of 0 no local size could give it back, so the old one stays.
        auto share = [](float whole, float part, float otherwise) { return part != 0 ? whole / part : otherwise; };
        SetLocalScale({share(size.x, above.x, localScale.x), share(size.y, above.y, localScale.y),
                       share(size.z, above.z, localScale.z)});
    }

    bool shows = visible && (!next || next->shown);
    if (!loaded || shows == shown) return;
    shows ? Stages::Show(this) : Stages::Hide(this);
}

bool Object::IsUnder(const Object* other) const {
    for (const Object* at = this; at; at = at->parent)
        if (at == other) return true;
    return false;
}

Object* Object::Root() {
    Object* at = this;
    while (at->parent)
        at = at->parent;
    return at;
}

Scene* Object::Scene() const {
    const Object* at = this;
    while (at->parent)
        at = at->parent;
    return at->scene;
}

// Look-ups -----------------------------------------------------------------------------------------------------------

Object* Object::Find(std::string_view path) const {
    for (Object* child : children) {
        // A name that merely begins the path is not enough: "Ar" is passed over for "Arm/Hand"
        // because no slash follows. If several children share a name, each is tried until one
        // holds the rest of the path.
        if (!path.starts_with(child->name)) continue;
        if (path.size() == child->name.size()) return child;
        if (path[child->name.size()] != '/') continue;
        if (Object* found = child->Find(path.substr(child->name.size() + 1))) return found;
    }
    return nullptr;
}

Object* Object::FindDeep(std::string_view wanted) const {
    // Goes down the first branch to its end before the next one, so a deep match there wins over a
    // shallow one in a later branch.
    for (Object* child : children)
        if (Object* found = child->FindDeepOrSelf(wanted)) return found;
    return nullptr;
}

Object* Object::FindDeepOrSelf(std::string_view wanted) {
    return name == wanted ? this : FindDeep(wanted);
}

// The transform ------------------------------------------------------------------------------------------------------

// What is stale has only stale objects below it, so a change stops at the first one that is.
void Object::TransformChanged() {
    if (stale) return;
    stale = true;
    for (Object* child : children)
        child->TransformChanged();
}

void Object::Refresh() const {
    // A fresh object has only fresh ones above it, since a change above would have marked it, so
    // it needn't ask its parent.
    if (!stale) return;
    toWorld = Matrix::Of(localPosition, localRotation, localScale);
    worldRotation = localRotation;
    worldScale = localScale;
    if (parent) {
        parent->Refresh();
        toWorld = parent->toWorld * toWorld;
        worldRotation = parent->worldRotation * localRotation;
        worldScale = Scaled(parent->worldScale, localScale);
    }
    stale = false;
    // Goes up once per recalculation, not per change: three moves between two reads count as one.
    ++transformVersion;
}

const Matrix& Object::ToWorld() const {
    Refresh();
    return toWorld;
}

unsigned Object::TransformVersion() const {
    Refresh();
    return transformVersion;
}

void Object::SetLocalPosition(Vector3 p) {
    localPosition = p;
    TransformChanged();
}

void Object::SetLocalRotation(Quaternion r) {
    localRotation = r;
    TransformChanged();
}

void Object::SetLocalScale(Vector3 s) {
    localScale = s;
    TransformChanged();
}

Vector3 Object::Position() const {
    // The parent's matrix is enough, so reading the position doesn't make this object work out its
    // own.
    return parent ? parent->ToWorld().Point(localPosition) : localPosition;
}

Quaternion Object::Rotation() const {
    if (!parent) return localRotation;
    Refresh();
    return worldRotation;
}

Vector3 Object::Scale() const {
    Refresh();
    return worldScale;
}

void Object::SetPosition(Vector3 p) {
    SetLocalPosition(parent ? parent->ToLocalPoint(p) : p);
}

void Object::SetRotation(Quaternion r) {
    // The world rotation is the parent's times the local one, so the parent's is undone on the
    // left.
    SetLocalRotation(parent ? parent->Rotation().Inverse() * r : r);
}

void Object::Move(Vector3 way, bool ownAxes) {
    SetPosition(Position() + (ownAxes ? Rotation() * way : way));
}

void Object::Turn(Vector3 degrees, bool ownAxes) {
    Quaternion turn = Quaternion::FromEuler(degrees);
    // On the right the turn is about the object's own axes; on the left, as below, about those of
    // the world.
    if (ownAxes) return SetLocalRotation(localRotation * turn);
    SetRotation(turn * Rotation());
}

void Object::TurnAbout(Vector3 point, Vector3 axis, float degrees) {
    Quaternion turn = Quaternion::About(axis, degrees);
    Quaternion rotation = turn * Rotation();
    // Turns the way from the point to the object: at 7 on the x axis, half a turn about y around a
    // point at 5 leads to 3.
    SetPosition(point + turn * (Position() - point));
    SetRotation(rotation);
}

void Object::LookAt(Vector3 point) {
    SetForward(point - Position());
}

}  // namespace engine
