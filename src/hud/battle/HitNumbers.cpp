#include "hud/battle/HitNumbers.h"

#include <algorithm>
#include <limits>

#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Widget.h"
#include "engine/scene/Values.h"
#include "hud/battle/ZKComponent_InfoUI.h"
#include "hud/battle/ZKWorldUI_StatusBar.h"
#include "sim/ZKUnitEntity.h"

using engine::Vector2;
using engine::Vector3;
using Box = HitNumbers::Box;

static float CoveredArea(const Box& a, const Box& b) {
    const float width = std::min(a.at.x + a.half.x, b.at.x + b.half.x) - std::max(a.at.x - a.half.x, b.at.x - b.half.x);
    const float height =
        std::min(a.at.y + a.half.y, b.at.y + b.half.y) - std::max(a.at.y - a.half.y, b.at.y - b.half.y);
    return std::max(width, 0.0f) * std::max(height, 0.0f);
}

Vector2 HitNumbers::FindRoom(const Box& bar, Vector2 half, const std::vector<Box>& taken) {
    constexpr float gap = 2;
    Vector2 best;
    float least = std::numeric_limits<float>::infinity();
    for (const float row : {0, 1, -1, 2, -2, 3})
        for (const float side : {1, -1}) {
            const Box tried{bar.at + Vector2{side * (bar.half.x + gap + half.x), row * 2 * half.y}, half};
            float covered = 0;
            for (const Box& each : taken)
                covered += CoveredArea(tried, each);
            if (covered >= least) continue;
            least = covered;
            best = tried.at;
        }
    return best;
}

Vector3 HitNumbers::PlaceFor(ZKUnitEntity& unit, Vector2 size) {
    const auto* info = unit.object->Get<ZKComponent_InfoUI>();
    const engine::Object* bar = info ? info->statusBarObject.Get() : nullptr;
    auto* numbers = bar && bar->Parent() ? bar->Parent()->Get<HitNumbers>() : nullptr;
    if (numbers && engine::Camera::Main()) return numbers->PlaceBeside(*bar, size);
    return (unit.Top() ? unit.Top() : unit.object)->Position();
}

Vector3 HitNumbers::PlaceBeside(const engine::Object& bar, Vector2 size) {
    constexpr float readFor = 0.7f;  // seconds; then it fades
    const engine::Camera& camera = *engine::Camera::Main();
    const engine::Quaternion turned = camera.object->Rotation();
    const float unit = bar.LocalScale().x;
    const Vector3 origin = camera.ToScreen(bar.Position());
    const float pixels = camera.ToScreen(bar.Position() + turned * Vector3{unit, 0, 0}).x - origin.x;
    const auto onScreen = [&](Vector3 place) {
        const Vector3 there = camera.ToScreen(place) - origin;
        return Vector2{there.x, there.y} / pixels;
    };

    taken.clear();
    Box own;
    for (const engine::Object* child : object->Children()) {
        const auto* each = child->Get<ZKWorldUI_StatusBar>();
        if (!each || (child != &bar && !each->IsShown())) continue;
        const engine::Bounds drawn = engine::WidgetBounds(child);
        const Box box{onScreen(child->Position()) + Vector2{drawn.center.x, drawn.center.y},
                      {drawn.extents.x, drawn.extents.y}};
        taken.push_back(box);
        if (child == &bar) own = box;
    }
    const float now = engine::Clock::Time();
    std::erase_if(numbers, [now](const Number& each) { return each.until < now; });
    for (const Number& each : numbers)
        taken.push_back({onScreen(each.place), each.size / 2});

    const Vector2 room = FindRoom(own, size / 2, taken);
    const Vector3 place = bar.Position() + turned * Vector3{room.x * unit, room.y * unit, 0};
    numbers.push_back({place, size, now + readFor});
    return place;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterHitNumbers() {
    engine::Describe<HitNumbers>("HitNumbers");
}
