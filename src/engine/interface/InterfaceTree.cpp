/*
 * Answers questions about an object from what stands above it in the tree: whether it is drawn and
 * touchable, in what order, and whether a point on it is visible. The functions keep no state and
 * walk the parents anew at each call.
 */
#include "engine/interface/InterfaceTree.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/DrawList.h"
#include "engine/interface/ScrollList.h"
#include "engine/scene/Scene.h"

namespace engine {

int InterfaceLayer(std::string_view layer) {
    return layer == "UI" ? 0 : layer == "Loading" ? 1 : layer == "UIMessageBox" ? 2 : -1;
}

Surroundings SurroundingsOf(const Object* object) {
    Surroundings around;
    for (; object && !around.root; object = object->Parent()) {
        const auto* panel = RoleOf<Panel>(object);
        // The nearest panel is kept, but every panel up to and including the root's object can
        // switch off drawing or touching.
        if (panel && !around.panel) around.panel = panel;
        if (panel && !panel->Enabled()) around.drawn = false;
        if (panel && !panel->touchable) around.touchable = false;
        around.root = RoleOf<Root>(object);
    }
    return around;
}

DrawOrder OrderOf(const Surroundings& around, int depth) {
    const Component* holder = around.panel;
    if (!holder) holder = around.root;
    // An unknown layer, -1, counts as 0.
    return {holder ? std::max(InterfaceLayer(holder->object->Layer()), 0) : 0, around.panel ? around.panel->depth : 0,
            depth};
}

// Parents come before their children and siblings go by place. The deeper object is first raised
// to the other's height, then both climb until they share a parent.
bool TreeBefore(const Object* a, const Object* b) {
    const auto height = [](const Object* object) {
        int above = 0;
        while ((object = object->Parent()))
            ++above;
        return above;
    };
    const int heightA = height(a), heightB = height(b);
    for (int i = heightB; i < heightA; ++i)
        a = a->Parent();
    for (int i = heightA; i < heightB; ++i)
        b = b->Parent();
    // One stood above the other, so the upper comes first; an object isn't before itself.
    if (a == b) return heightA < heightB;
    while (a->Parent() != b->Parent()) {
        a = a->Parent();
        b = b->Parent();
    }
    if (a->Parent() || a->Scene() == b->Scene()) return a->Place() < b->Place();
    const auto& scenes = Scene::All();
    return std::find(scenes.begin(), scenes.end(), a->Scene()) < std::find(scenes.begin(), scenes.end(), b->Scene());
}

bool ToFlatLocal(const Object* object, Vector2 world, Vector2& local) {
    const float* m = object->ToWorld().m;
    // The determinant of the x and y axes, near 0 when the object is squashed flat; `local` is
    // then left alone. With scale 2 at x 10 it is 4, and world x 14 becomes 4 * 2 / 4 = 2.
    const float size = m[0] * m[5] - m[4] * m[1];
    if (std::abs(size) < 1e-20f) return false;
    const float x = world.x - m[12], y = world.y - m[13];
    local = {(x * m[5] - y * m[4]) / size, (y * m[0] - x * m[1]) / size};
    return true;
}

bool WindowOf(const Component* component, Rect& window) {
    if (!component->Enabled()) return false;
    const unsigned roles = component->KindInfo().roles;
    if (roles & RoleScrollList) {
        window = static_cast<const ScrollList*>(component)->Window();
        return true;
    }
    if (!(roles & RolePanel)) return false;
    const auto* panel = static_cast<const Panel*>(component);
    window = {panel->offset.x - panel->size.x / 2, panel->offset.y - panel->size.y / 2, panel->size.x, panel->size.y};
    // The rectangle is filled in even when the panel doesn't clip, so it counts only if the answer
    // is true.
    return panel->clip;
}

bool InAllWindows(const Object* object, Vector2 world) {
    for (; object; object = object->Parent())
        for (const Component* each : object->Components()) {
            Rect window;
            Vector2 local;
            if (!WindowOf(each, window)) continue;
            // Each window is in its own object's units, so the point is converted anew at every
            // level.
            if (!ToFlatLocal(object, world, local) || !window.Contains(local)) return false;
        }
    return true;
}

}  // namespace engine
