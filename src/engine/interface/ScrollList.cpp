/*
 * Moves long content behind a fixed window by changing the list's own local position. Loaded
 * remembers the position from the layout, and everything else is measured from it: Ranges says how
 * far the list may go, Inside clamps to that, and Window moves against the list so that it stays
 * in place on the screen. Drags may overshoot and spring back, while wheel, Reveal and ToStart
 * move at once. UpdateLook keeps an optional bar in step, in both directions.
 */
#include "engine/interface/ScrollList.h"

#include <algorithm>

#include "engine/interface/Controls.h"
#include "engine/scene/Tween.h"

namespace engine {

constexpr float outsideDrag = 0.5f;  // share of the finger's way that content goes beyond its bounds
// One notch therefore moves the list by 60 units.
constexpr float unitsPerTurn = 600;  // of the wheel: a notch is 0.1
constexpr float returnStrength = 13;

void ScrollList::Loaded() {
    start = object->LocalPosition();
}

// The way back to the start is in the parent's units and is divided by the scale to get the list's
// own. Moved up by 100 at scale 1, a window 400 high around 0 reaches from -300 to 100. A scale of
// 0 counts as no way.
Rect ScrollList::Window() const {
    const Vector3 scale = object->LocalScale(), way = start - object->LocalPosition();
    const auto part = [](float length, float by) { return by != 0 ? length / by : 0; };
    return {windowCenter.x + part(way.x, scale.x) - window.x / 2, windowCenter.y + part(way.y, scale.y) - window.y / 2,
            window.x, window.y};
}

/// Content may move until its far edge is as far from the window's edge as the near one was at the start.
void ScrollList::Ranges(Range& x, Range& y) const {
    const Bounds content = Content();
    const Vector3 low = content.Min(), high = content.Max(), scale = object->LocalScale();
    const float left = windowCenter.x - window.x / 2, right = windowCenter.x + window.x / 2;
    const float bottom = windowCenter.y - window.y / 2, top = windowCenter.y + window.y / 2;
    // An axis that doesn't scroll keeps the range 0 to 0. With a window from -200 to 200 and
    // content from -190 to 810, the margin is 10, so x runs from -620 to 0. Content that fits gets
    // low equal to high and can't move.
    if (axis != Axis::Vertical) {
        const float margin = low.x - left;
        x.high = std::max(-margin, 0.0f) * scale.x;
        x.low = std::min((right - std::max(margin, 0.0f) - high.x) * scale.x, x.high);
    }
    if (axis != Axis::Horizontal) {
        const float margin = top - high.y;
        y.low = std::min(margin, 0.0f) * scale.y;
        y.high = std::max((bottom + std::max(margin, 0.0f) - low.y) * scale.y, y.low);
    }
}

void ScrollList::Drag(Vector2 units) {
    // Otherwise the spring would go on pulling against the finger.
    StopSpring();
    Range x, y;
    Ranges(x, y);
    Vector3 offset = object->LocalPosition();
    const auto move = [](float& place, float from, float way, const Range& range) {
        const float now = place - from;
        // Judged before the step: only a way that leads further out from a bound is halved, and
        // the way back counts in full.
        const bool outward = (now >= range.high && way > 0) || (now <= range.low && way < 0);
        place += outward ? way * outsideDrag : way;
    };
    if (axis != Axis::Vertical) move(offset.x, start.x, units.x, x);
    if (axis != Axis::Horizontal) move(offset.y, start.y, units.y, y);
    object->SetLocalPosition(offset);
}

void ScrollList::EndDrag() {
    KeepInside();
}

void ScrollList::Turn(float wheel) {
    StopSpring();
    const float way = -wheel * unitsPerTurn;
    // A list that scrolls both ways turns vertically.
    object->SetLocalPosition(object->LocalPosition() +
                             (axis == Axis::Horizontal ? Vector3{-way, 0, 0} : Vector3{0, way, 0}));
    KeepInside(true);
}

Vector3 ScrollList::Inside(Vector3 offset) const {
    Range x, y;
    Ranges(x, y);
    if (axis != Axis::Vertical) offset.x = start.x + Clamp(offset.x - start.x, x.low, x.high);
    if (axis != Axis::Horizontal) offset.y = start.y + Clamp(offset.y - start.y, y.low, y.high);
    return offset;
}

void ScrollList::KeepInside(bool atOnce) {
    const Vector3 inside = Inside(object->LocalPosition());
    // Avoids starting a spring that has nowhere to go.
    if (inside == object->LocalPosition()) return;
    if (atOnce)
        object->SetLocalPosition(inside);
    else
        Spring(inside, returnStrength);
}

void ScrollList::Reveal(const Object* part) {
    const Bounds box = WidgetBounds(part);
    const Vector3 low = object->ToLocalPoint(part->ToWorldPoint(box.Min()));
    const Vector3 high = object->ToLocalPoint(part->ToWorldPoint(box.Max()));
    const Rect view = Window();
    Vector3 offset = object->LocalPosition();
    // The beginning wins when the part is too long. In a view from 0 to 400, a part from 350 to
    // 500 moves by -100, but one from 100 to 700 moves by -100 and not by -300. A part already in
    // view gives 0.
    if (axis != Axis::Vertical)
        offset.x += std::max(std::min(view.x + view.width - high.x, 0.0f), view.x - low.x) * object->LocalScale().x;
    if (axis != Axis::Horizontal)
        offset.y += std::min(std::max(view.y - low.y, 0.0f), view.y + view.height - high.y) * object->LocalScale().y;
    StopSpring();
    object->SetLocalPosition(Inside(offset));
}

void ScrollList::ToStart() {
    StopSpring();
    object->SetLocalPosition(start);
}

void ScrollList::Spring(Vector3 offset, float strength) {
    // The namespace is needed, because the method's own name hides the class.
    engine::Spring::Run(object, offset, strength);
}

void ScrollList::StopSpring() {
    if (auto* spring = object->Get<engine::Spring>()) spring->running = false;
}

/// The bar shows where the list stands; when somebody else has set it, the list follows.
void ScrollList::UpdateLook() {
    if (!bar) return;
    Range x, y;
    Ranges(x, y);
    const bool across = axis == Axis::Horizontal;
    const float length = across ? x.high - x.low : y.high - y.low;
    // A value other than the one last read back means that something else moved the bar. The
    // initial -1 makes the first pass set the bar instead of following it.
    if (barShown >= 0 && bar->Value() != barShown) {
        StopSpring();
        Vector3 offset = object->LocalPosition();
        if (across)
            offset.x = start.x + x.high - bar->Value() * length;
        else
            offset.y = start.y + y.low + bar->Value() * length;
        object->SetLocalPosition(offset);
    } else {
        const Vector3 way = object->LocalPosition() - start;
        // 0 is the start side and 1 the far end: horizontally x.high and x.low, vertically y.low
        // and y.high. Without any way to go the bar stands at 0.
        bar->SetQuiet(length > 0 ? (across ? x.high - way.x : way.y - y.low) / length : 0);
    }
    // Read back and not computed, so that whatever the bar makes of the value isn't taken for a
    // move by others.
    barShown = bar->Value();
}

}  // namespace engine
