#pragma once

#include <string>
#include <vector>

#include "engine/base/Task.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scene.h"

namespace engine {

/// What a call is about to visit, kept apart from the lists that its hooks may change. Batches nest with the calls and
/// share one store, so that nothing is allocated once it has grown.
class Batch {
public:
    Batch() : first(store.size()), last(first) {}
    explicit Batch(const std::vector<Component*>& components) : Batch() {
        for (Component* component : components)
            Add(component);
    }
    Batch(const Batch&) = delete;
    ~Batch() { store.resize(first); }

    void Add(Component* component) {  // before any hook runs
        store.push_back(component);
        ++last;
    }
    void Sort();  // as a stage of the frame visits them
    size_t Size() const { return last - first; }
    Component* operator[](size_t i) const { return store[first + i]; }

private:
    static std::vector<Component*> store;
    size_t first, last;
};

/// The life of objects over the frames: which hooks run when, and how objects come and go. For the engine's own files;
/// the game uses `Object` and `Scene.h`.
class Stages {
public:
    // How scene files and templates build objects: bare ones first, then everything about them, then `Complete`.
    static Object* MakeBare(std::string name, Object* parent, Scene* scene = nullptr);  // null: the current scene
    static Component* AddBare(Object* object, const Kind& kind);                        // null for an abstract kind
    static void SetBareVisible(Object* object, bool visible) { object->visible = visible; }
    /// Runs every `Loaded` in all these trees, parents first, then shows those that are visible.
    static void Complete(const std::vector<Object*>& roots);

    static Scene* OpenScene(std::string name, bool current);
    static void CloseScenes();  // everything old goes, `Destroyed` and all; marked objects stay

    // The frame, stage by stage.
    static void FirstFrames();  // those that are due; also before each notification of a touch
    static void Ticks();
    static void Frames();
    static void Animate(float seconds);  // `Advance` of the kinds that have `Animates`
    static void LateFrames();
    static void DebugGuis();
    static void RemoveDestroyed();  // `Hidden`, `Destroyed`, then their memory
    static void Clear();            // all objects and scenes, at the end of the run

private:
    friend class Object;
    friend class Component;
    friend class Scene;
    friend class Batch;
    friend void Survive(Object* object);
    class Lane;
    struct State;
    static State& Now();
    static bool Before(const Component* a, const Component* b);

    template <class Hook>
    static void Call(Component* component, Hook hook);
    static void Load(Component* component);
    static void Show(Object* const* trees, size_t count);
    static void Show(Object* tree);
    static void Hide(Object* tree);
    static void FirstShow(Component* component);
    static void Begin(Component* component);  // `Shown` runs, frame hooks are due
    static void Cease(Component* component);  // `Hidden` runs
    static void Stop(Component* component);   // no more frame hooks
    static void Doom(Object* tree);           // nothing of it counts any more
    static void Doom(Component* component);
    static bool RunLastHooks(const Batch& batch);  // false when there was none to run
};

/// The running frame tasks.
class FrameTasks {
public:
    static TaskHandle Start(Object* object, Component* component, Task task);
    static void Run();     // stage 7
    static void Wake();    // those whose wait has been finished meanwhile
    static void Orphan();  // ends those whose owner was hidden or destroyed
    static void Clear();
};

}  // namespace engine
