#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/scene/Registry.h"

namespace engine {

class Object;
class Scene;

/// Base of everything that gives an object a behaviour. The hooks run on the main thread; which of them a class
/// overrides is found when its kind is first used, so an empty hook costs nothing.
class Component : public Referable {
public:
    /// Inside a stage of the frame low numbers run first; a class hides this constant to set its own.
    static constexpr int Order = 0;
    /// A class that sets this is moved on by its `void Advance(float seconds)` in every frame, between frame and late
    /// hooks, while shown and enabled.
    static constexpr bool Animates = false;
    static constexpr unsigned Roles = 0;  // `RoleBits`, set by the engine's own classes

    virtual void Loaded() {}      // once, when all of its template, scene or `Add` call exists and data is set
    virtual void FirstShown() {}  // once, inside the call that first shows the object
    virtual void Shown() {}       // each time object and flag together begin to be shown and enabled
    virtual void Hidden() {}      // each time they cease to be
    virtual void FirstFrame() {}  // once, before the first notification, tick, frame or late call
    virtual void Tick() {}        // every 0.02 s while shown and enabled
    virtual void Frame() {}
    virtual void LateFrame() {}
    virtual void DebugGui() {}
    virtual void Destroyed() {}  // once, after `Hidden`

    bool Enabled() const { return enabled; }
    void SetEnabled(bool on);
    bool Active() const;                       // enabled, and its object is shown
    bool HasLoaded() const { return loaded; }  // false while data sets its values

    const engine::Kind& KindInfo() const { return *kind; }

    // Shorthands for the own object.
    template <class T>
    T* Get() const;

    Object* object = nullptr;  // the object that it belongs to

protected:
    Component() = default;

private:
    friend class Object;
    friend class Stages;
    const engine::Kind* kind = nullptr;
    uint64_t age = 0;  // counts up over all components: the older one runs first
    bool enabled = true;
    bool loaded = false, firstShown = false, firstFrame = false;  // the hook has run
    bool shown = false;                                           // `Shown` has run, `Hidden` not yet
    bool running = false;                                         // frame hooks are due: shown, not destroyed
    uint8_t listed = 0;                                           // in which lists of the frame it stands
};

/// A named thing in a scene: a transform, ordered children and components.
class Object final : public Referable {
public:
    /// Makes a shown object under `parent`, or at the root of the current scene.
    static Object* Make(std::string name, Object* parent = nullptr);

    // Name, tag and layer may change at any time.
    std::string name;
    const std::string& Tag() const { return tag; }
    void SetTag(std::string next);
    const std::string& Layer() const { return layer; }
    void SetLayer(std::string next, bool wholeTree = false);

    // Showing. `Visible` is the own flag, `Shown` counts all parents too.
    bool Visible() const { return visible; }
    bool Shown() const { return shown; }
    void SetVisible(bool on);

    // The tree.
    Object* Parent() const { return parent; }
    const std::vector<Object*>& Children() const { return children; }
    int ChildCount() const { return static_cast<int>(children.size()); }
    Object* Child(int index) const;  // null outside
    int Place() const;               // among the siblings
    void SetPlace(int index);
    void SetParent(Object* next,
                   bool keepWorld = true);    // null: a root of its scene; comes last among the new siblings
    bool IsUnder(const Object* other) const;  // `other` itself counts
    Object* Root();
    engine::Scene* Scene() const;

    // Look-ups: exact, case-sensitive, hidden ones too; nothing found is null.
    Object* Find(std::string_view path) const;      // "A/B C/D": direct children, first match in order
    Object* FindDeep(std::string_view name) const;  // each child before its own children, without this object
    Object* FindDeepOrSelf(std::string_view name);

    // Components.
    template <class T>
    T* Add();  // `Loaded` and the showing hooks run inside the call
    Component* Add(const Kind& kind);
    void Remove(Component* component);  // alone, also by itself in `Loaded`
    template <class T>
    T* Get() const;  // first of that kind or derived from it
    template <class T>
    T* GetAbove() const;  // here or on the nearest parent
    template <class T>
    T* GetBelow() const;  // first in the tree, this object included
    template <class T>
    std::vector<T*> GetAllBelow() const;  // all in the tree, hidden ones too
    const std::vector<Component*>& Components() const { return components; }

    /// Calls the operation on every component that has it; none is no error.
    void Send(std::string_view operation, std::string_view text = {});
    void Send(std::string_view operation, const Message& message);

    /// Takes the tree along: at once it leaves child lists and look-ups and all references read as none; `Hidden`
    /// and `Destroyed` run and memory goes at the end of the frame. Twice is harmless.
    void Destroy();

    // Place, turn and size; "local" values are relative to the parent.
    Vector3 LocalPosition() const { return localPosition; }
    Quaternion LocalRotation() const { return localRotation; }
    Vector3 LocalScale() const { return localScale; }
    void SetLocalPosition(Vector3 p);
    void SetLocalRotation(Quaternion r);
    void SetLocalScale(Vector3 s);
    Vector3 LocalEuler() const { return localRotation.Euler(); }
    void SetLocalEuler(Vector3 degrees) { SetLocalRotation(Quaternion::FromEuler(degrees)); }

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 Scale() const;  // product of the scales above
    void SetPosition(Vector3 p);
    void SetRotation(Quaternion r);
    Vector3 Euler() const { return Rotation().Euler(); }
    void SetEuler(Vector3 degrees) { SetRotation(Quaternion::FromEuler(degrees)); }

    Vector3 Forward() const { return Rotation() * engine::Forward; }
    Vector3 Right() const { return Rotation() * engine::Right; }
    Vector3 Up() const { return Rotation() * engine::Up; }
    void SetForward(Vector3 direction) { SetRotation(Quaternion::Look(direction, Rotation())); }

    void Move(Vector3 way, bool ownAxes = true);
    void Turn(Vector3 degrees, bool ownAxes = true);
    void TurnAbout(Vector3 point, Vector3 axis, float degrees);
    void LookAt(Vector3 point);

    const Matrix& ToWorld() const;
    Vector3 ToWorldPoint(Vector3 local) const { return ToWorld().Point(local); }
    Vector3 ToLocalPoint(Vector3 world) const { return ToWorld().Inverse().Point(world); }
    /// Goes up whenever the place in the world may have changed: lets caches find out cheaply.
    unsigned TransformVersion() const;

private:
    friend class Stages;
    friend class FrameTasks;
    friend class Component;
    friend void Survive(Object* object);
    Object() = default;
    ~Object() override;
    std::vector<Object*>& Siblings() const;  // this one included
    void TransformChanged();
    void Refresh() const;

    std::string tag, layer;
    Object* parent = nullptr;
    std::vector<Object*> children;       // owned
    std::vector<Component*> components;  // owned
    engine::Scene* scene = nullptr;      // of root objects; others ask their root
    bool visible = true, shown = false, loaded = false;
    bool ownsTasks = false;  // it or one of its components has started one

    Vector3 localPosition;
    Quaternion localRotation;
    Vector3 localScale = One;
    mutable Matrix toWorld;
    mutable Quaternion worldRotation;
    mutable Vector3 worldScale = One;
    mutable bool stale = true;
    mutable unsigned transformVersion = 0;
};

// Kinds of components ------------------------------------------------------------------------------------------------

namespace detail {
template <class T>
constexpr unsigned HooksOf() {
    using Base = void (Component::*)();
    unsigned hooks = 0;
    if (!std::is_same_v<decltype(&T::Tick), Base>) hooks |= HookTick;
    if (!std::is_same_v<decltype(&T::Frame), Base>) hooks |= HookFrame;
    if (!std::is_same_v<decltype(&T::LateFrame), Base>) hooks |= HookLateFrame;
    if (!std::is_same_v<decltype(&T::DebugGui), Base>) hooks |= HookDebugGui;
    if (!std::is_same_v<decltype(&T::FirstFrame), Base>) hooks |= HookFirstFrame;
    return hooks;
}
}  // namespace detail

template <class T>
Kind& KindOf() {
    static Kind kind = [] {
        Kind made;
        if constexpr (std::is_base_of_v<Component, T>) {
            made.order = T::Order;
            made.hooks = detail::HooksOf<T>();
            made.roles = T::Roles;
            if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
                made.makeComponent = [] { return static_cast<Component*>(new T); };
            if constexpr (T::Animates)
                made.advance = [](Component* c, float seconds) { static_cast<T*>(c)->Advance(seconds); };
            made.fromComponent = [](Component* c) { return static_cast<void*>(static_cast<T*>(c)); };
        } else if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) {
            made.make = [] { return static_cast<void*>(new T); };
        }
        return made;
    }();
    return kind;
}

namespace detail {
size_t NumberClass();  // a new number for each class that components are asked for
template <class T>
size_t NumberOf() {
    static const size_t number = NumberClass();
    return number;
}
}  // namespace detail

/// The component as that class, or null when it is none. Quicker than a `dynamic_cast`, because each kind of component
/// remembers the answer.
template <class T>
T* As(Component* component) {
    auto& answers = component->KindInfo().answers;
    const size_t number = detail::NumberOf<T>();
    if (number < answers.size() && answers[number] < 0) return nullptr;
    if constexpr (std::is_base_of_v<Component, T>)
        if (number < answers.size() && answers[number] > 0) return static_cast<T*>(component);
    T* found = dynamic_cast<T*>(component);
    if (number >= answers.size()) answers.resize(number + 1);
    answers[number] = found ? 1 : -1;
    return found;
}

template <class T>
T* Component::Get() const {
    return object->Get<T>();
}

template <class T>
T* Object::Add() {
    static_assert(std::is_default_constructible_v<T> && !std::is_abstract_v<T>);
    return static_cast<T*>(Add(KindOf<T>()));
}

template <class T>
T* Object::Get() const {
    for (Component* c : components)
        if (auto* found = As<T>(c)) return found;
    return nullptr;
}

template <class T>
T* Object::GetAbove() const {
    for (const Object* o = this; o; o = o->parent)
        if (auto* found = o->Get<T>()) return found;
    return nullptr;
}

template <class T>
T* Object::GetBelow() const {
    if (auto* found = Get<T>()) return found;
    for (Object* child : children)
        if (auto* found = child->GetBelow<T>()) return found;
    return nullptr;
}

template <class T>
std::vector<T*> Object::GetAllBelow() const {
    std::vector<T*> all;
    auto collect = [&all](auto& self, const Object& o) -> void {
        for (Component* c : o.components)
            if (auto* found = As<T>(c)) all.push_back(found);
        for (Object* child : o.children)
            self(self, *child);
    };
    collect(collect, *this);
    return all;
}

}  // namespace engine
