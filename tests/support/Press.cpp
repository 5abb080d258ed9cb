/*
 * Finds parts of an interface by the pixel a finger would touch, and feeds touches and keys to the
 * engine. A part's area is turned into a world point, then into a pixel, and the engine is asked
 * what lies there. `PressPart` acts on the answer, while `TouchFaults` collects the buttons for
 * which it is wrong. The conversion needs a running `App` and a part that lies under a root.
 */
#include "support/Press.h"

#include <algorithm>

#include "engine/interface/InterfaceTree.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"

using engine::Object;
using engine::Rect;
using engine::Vector2;

namespace {

Rect AreaOf(const Object* part) {
    // A widget's rectangle comes first, then that of a touch target. A part with neither has an
    // empty area, so its points all fall on its origin.
    if (const auto* widget = part->Get<engine::Widget>()) return widget->LocalRect();
    const auto* target = part->Get<engine::TouchTarget>();
    return target ? target->TouchRect() : Rect{};
}

// `share` runs from 0 to 1 across the area: {0.5, 0.5} is the middle, {0.1, 0.1} lies just inside
// a corner.
engine::Vector3 PointOf(const Object* part, Vector2 share) {
    const Rect area = AreaOf(part);
    return part->ToWorldPoint({area.x + area.width * share.x, area.y + area.height * share.y, 0});
}

Vector2 ToPixel(const engine::Root& root, engine::Vector3 world) {
    const engine::App& app = *engine::App::Current();
    const engine::Vector3 place = root.object->ToWorld().Inverse().Point(world);
    // Both origins are reconciled here: the root's is in the middle, the pixels' in a corner. With
    // a width of 1280 and 0.5 units per pixel, x = 100 becomes 640 + 200 = 840.
    return {static_cast<float>(app.Width()) / 2 + place.x / root.UnitsPerPixel(),
            static_cast<float>(app.Height()) / 2 + place.y / root.UnitsPerPixel()};
}

std::string PathOf(const Object* object) {
    std::string path;
    for (; object && !object->Get<engine::Root>(); object = object->Parent())
        path = "/" + object->name + path;
    return path;
}

/// Somewhere on the button; null when something else lies everywhere, or it is scrolled out of its window.
const Object* CoverOf(const Object* button, const engine::Root& root) {
    const Object* cover = nullptr;
    // The middle and four points near the corners: a button counts as free if a finger reaches it
    // at one of them. Points outside a scroll window are passed over, and otherwise the first
    // other thing found is named.
    for (const Vector2 share : {Vector2{0.5f, 0.5f}, {0.1f, 0.1f}, {0.9f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.9f}}) {
        const engine::Vector3 point = PointOf(button, share);
        if (!engine::InAllWindows(button, {point.x, point.y})) continue;
        const Object* found = engine::Touches::ObjectUnder(ToPixel(root, point));
        if (found == button) return nullptr;
        if (!cover) cover = found;
    }
    return cover;
}

}  // namespace

Vector2 PixelOf(const Object* part) {
    return ToPixel(*engine::SurroundingsOf(part).root, PointOf(part, {0.5f, 0.5f}));
}

bool PressPart(const Object* part) {
    if (!part || !part->Shown()) return false;
    const Vector2 pixel = PixelOf(part);
    // A covered part is refused before any input is fed, so the touch can't land on what covers
    // it.
    if (engine::Touches::ObjectUnder(pixel) != part) return false;
    engine::Input::FeedTouchDown(0, pixel);
    // A frame between down and up lets the interface see the finger resting; the second lets it
    // handle the release.
    engine::App::Current()->Frame(0.01f);
    engine::Input::FeedTouchUp(0, false);
    engine::App::Current()->Frame(0.01f);
    return true;
}

void PressKey(engine::Key key) {
    for (const bool isDown : {true, false}) {
        engine::Input::FeedKey(key, isDown);
        engine::App::Current()->Frame(0.01f);
    }
}

std::string TouchFaults(const Object* screen) {
    std::string faults;
    for (const engine::Button* button : screen->GetAllBelow<engine::Button>()) {
        if (!button->Active() || !button->areaEnabled) continue;
        const Object* object = button->object;
        const engine::Surroundings around = engine::SurroundingsOf(object);
        if (!around.root || !around.drawn) continue;
        if (const Object* cover = CoverOf(object, *around.root))
            faults += PathOf(object) + " lies under " + PathOf(cover) + "\n";
        // A button inside a scroll list would keep the finger's drag to itself, unless a
        // `DragList` on the same object goes with it.
        if (object->GetAbove<engine::ScrollList>() && !object->Get<engine::DragList>())
            faults += PathOf(object) + " holds its list\n";
    }
    return faults;
}
