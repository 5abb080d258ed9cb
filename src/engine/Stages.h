#pragma once

#include <string>
#include <vector>

#include "engine/Object.h"
#include "engine/Scene.h"

namespace engine {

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

    // Scenes. `CloseScene` destroys what is in it; `Destroyed` runs with the next `RemoveDestroyed`.
    static Scene* OpenScene(std::string name, bool current);
    static void CloseScene(Scene* scene);
    static Scene* Survivors();  // where marked objects live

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
    static void Show(Object* const* trees, size_t count);
    static void Hide(Object* tree);
    static void Begin(Component* component);  // `Shown`, and its frame hooks are due
    static void Cease(Component* component);
    static void End(Object* tree);  // nothing of it counts any more
};

/// The running frame tasks.
class FrameTasks {
public:
    static void Run();     // stage 7
    static void Wake();    // those whose wait has been finished meanwhile
    static void Orphan();  // ends those whose owner was hidden or destroyed
    static void Clear();
};

}  // namespace engine
