#include "sim/PictureTime.h"

#include <algorithm>

#include "sim/ZKFixedUpdator.h"

using engine::Vector3;

void PictureTime::Advance(float seconds, int done, float due) {
    constexpr double behind = 0.3;  // steps: as far as one frame may come late
    constexpr double farthest = 3;  // farther behind it doesn't stay
    constexpr double pull = 0.08;   // for each step that it is off; more would show as a jerk
    constexpr double learning = pull * pull / 4;
    const double steps = seconds / ZKFixedUpdator::currentStepDelta;
    const double next = moment + steps * pace, off = std::clamp(due - behind - next, -1.0, 1.0);
    pace = std::clamp(pace + off * learning * steps, 0.5, 1.5);
    moment = std::max(next + off * pull * steps, moment);
    moment = std::clamp(moment, done - farthest, static_cast<double>(done));
}

void PictureTime::SetTo(int step) {
    moment = step;
}

void PicturePath::Note(int step, Vector3 place) {
    constexpr float longestStep = 4;  // units; whoever gets farther in one didn't move there
    if (count > 0) {
        const Stop& last = stops[LastStop()];
        const auto passed = static_cast<float>(std::max(step - last.step, 1));
        if (step < last.step || engine::Distance(last.place, place) > longestStep * passed) Forget();
    }
    // Whoever turns back, as at the end of a walk that went a step too far, turns a step earlier.
    if (count > 1) {
        Stop& last = stops[LastStop()];
        if (step > last.step && engine::Dot(place - last.place, last.place - stops[LastStop() - 1].place) < 0)
            last.place = place;
    }
    if (count == 0 || step > stops[LastStop()].step) {
        if (count == static_cast<int>(stops.size())) {
            std::shift_left(stops.begin(), stops.end(), 1);
            --count;
        }
        ++count;
    }
    stops[LastStop()] = {step, place};
}

Vector3 PicturePath::At(double moment) const {
    const Stop* next = &stops[LastStop()];
    while (next != stops.data() && (next - 1)->step >= moment)
        --next;
    if (next == stops.data()) return next->place;
    const Stop& from = *(next - 1);
    return engine::Lerp(from.place, next->place, static_cast<float>((moment - from.step) / (next->step - from.step)));
}
