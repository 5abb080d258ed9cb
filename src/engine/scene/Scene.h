#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

namespace engine {

/// A loaded scene: its root objects in order, and what counts for all of it.
class Scene : public Referable {
public:
    static Scene* Current();                  // the one last loaded alone
    static const std::vector<Scene*>& All();  // in load order; the one of surviving objects stands last

    std::string name;
    Color ambient{0.6f, 0.6f, 0.65f, 1};
    const std::vector<Object*>& Roots() const { return roots; }

private:
    friend class Object;
    friend class Stages;
    friend void Survive(Object* object);
    std::vector<Object*> roots;
};

/// A scene that is being read beside the running frames.
class SceneLoad : public Pending {
public:
    float progress = 0;  // 0 to 1, never falling; done once the scene's objects have had their `FirstFrame`
    bool failed = false;
};

/// Asks for another scene: the caller goes on, the change comes at the end of the frame; the last request of a frame
/// wins. An unknown name is logged and the old scene stays.
void LoadScene(const std::string& name);
std::shared_ptr<SceneLoad> AddScene(const std::string& name);
/// Takes the root object that `object` is under out of its scene, so that it lives through scene changes.
void Survive(Object* object);

/// A copy of the template: complete when the call returns, with the template's exact name; null when it is missing.
Object* Instantiate(const std::string& path, Object* parent = nullptr);
Object* Instantiate(const std::string& path, Vector3 position, Quaternion rotation = {}, Object* parent = nullptr);
/// A copy of an object and all below it.
Object* Copy(Object* original, Object* parent = nullptr);
bool TemplateExists(const std::string& path);
void DropUnusedResources();  // templates and pictures that nothing uses
/// Mistakes met so far in scenes, templates and clip files, "Lobby/Slot_Item.xml:12: ...": what was wrong is skipped.
const std::vector<std::string>& TemplateProblems();

// Over all scenes in load order, then depth-first; only shown objects. Nothing found is null.
Object* FindObject(std::string_view nameOrPath);  // "UI Root/ExitButton"
Object* FindWithTag(std::string_view tag);
std::vector<Object*> FindAllWithTag(std::string_view tag);
std::vector<Object*> ShownRoots();
/// Visits those objects until one is accepted; answers that one.
Object* VisitShown(const std::function<bool(Object*)>& accept);

template <class T>
std::vector<T*> FindAll() {
    std::vector<T*> all;
    VisitShown([&all](Object* object) {
        for (Component* component : object->Components())
            if (T* found = As<T>(component)) all.push_back(found);
        return false;
    });
    return all;
}
template <class T>
T* FindFirst() {
    Object* found = VisitShown([](Object* object) { return object->Get<T>() != nullptr; });
    return found ? found->Get<T>() : nullptr;
}

}  // namespace engine
