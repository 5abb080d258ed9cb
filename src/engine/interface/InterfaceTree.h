#pragma once

#include <compare>

#include "engine/interface/Widget.h"

namespace engine {

// How widgets, panels and roots lie in the tree: shared by what draws an interface and what finds touches in it.

/// Later in this order is on top.
struct DrawOrder {
    int layer = 0, panel = 0, depth = 0;  // of the panel's layer, the panel, the widget

    auto operator<=>(const DrawOrder&) const = default;
};

/// What an object hangs under.
struct Surroundings {
    const Root* root = nullptr;    // null: it stands in the world
    const Panel* panel = nullptr;  // the nearest; null: the root itself
    bool drawn = true;             // no panel above is switched off
    bool touchable = true;         // nor lets touches through
};
Surroundings SurroundingsOf(const Object* object);

DrawOrder OrderOf(const Surroundings& around, int depth);
bool TreeBefore(const Object* a, const Object* b);  // place in the scenes, parents before what is below them

/// The first component of the object with that role.
template <class T>
T* RoleOf(const Object* object, unsigned role = T::Roles) {
    for (Component* each : object->Components())
        if (each->KindInfo().roles & role) return static_cast<T*>(each);
    return nullptr;
}

/// Leads a point of an interface's plane into the object's own units; false when the object has no size there.
bool ToFlatLocal(const Object* object, Vector2 world, Vector2& local);

/// The window that the component leaves free for everything below its object, in the object's own units; false when it
/// hides nothing.
bool WindowOf(const Component* component, Rect& window);
bool InAllWindows(const Object* object, Vector2 world);  // above it: nothing hides that point of it

}  // namespace engine
