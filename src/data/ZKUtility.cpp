/*
 * Implements names of pick modes, digit grouping, facing angles and the launch speed of a
 * ballistic arc. These functions keep no state, so a result depends on the arguments alone.
 */
#include "data/ZKUtility.h"

#include <algorithm>
#include <iterator>

using engine::Vector3;

// Each name stands at the number of its RouletteType, so both must keep the same order.
static constexpr std::string_view RouletteNames[] = {
    // from `Random` on
    ZKUtility::ROULETTENAME_RANDOM,
    ZKUtility::ROULETTENAME_LINEAR_REPEAT_INCREASE,
    ZKUtility::ROULETTENAME_LINEAR_REPEAT_DECREASE,
    ZKUtility::ROULETTENAME_LINEAR_CLAMP_INCREASE,
    ZKUtility::ROULETTENAME_LINEAR_CLAMP_DECREASE,
    ZKUtility::ROULETTENAME_LINEAR_REVERSE_INCREASE,
    ZKUtility::ROULETTENAME_LINEAR_REVERSE_DECREASE,
};

ZKUtility::RouletteType ZKUtility::ToRouletteType(std::string_view name) {
    for (int i = 0; i < static_cast<int>(std::size(RouletteNames)); ++i)
        if (RouletteNames[i] == name) return RouletteType(i);
    return RouletteType::Invalid;
}

std::string_view ZKUtility::ToString(RouletteType type) {
    // Invalid is -1 and becomes the largest size_t, so one comparison catches it along with
    // numbers past the end.
    auto index = static_cast<size_t>(type);
    return index < std::size(RouletteNames) ? RouletteNames[index] : ROULETTENAME_INVALID;
}

std::string ZKUtility::BuildDemicalString(std::string_view number, char point, char group, int size) {
    std::string text(number);
    // Without a decimal point find gives npos, and min turns that into the length, making the
    // whole text the integer part.
    size_t whole = std::min(text.find('.'), text.size());
    if (whole < text.size()) text[whole] = point;
    if (size <= 0) return text;
    size_t first = text.starts_with('-') ? 1 : 0;  // no group mark right behind the sign
    // Goes leftward from the decimal point, so an insertion does not shift the places still to
    // come. "1234567.5" starts at 7 and gets marks at 4 and 1; "-123456" gets one at 4 and stops
    // there.
    for (size_t at = whole; at > first + static_cast<size_t>(size);)
        text.insert(at -= size, 1, group);
    return text;
}

float ZKUtility::ConvertDirectionToAngleAxisY(int direction8) {
    // In the order of Direction8: ForwardRight is 5 and gives 45, halfway between Forward and
    // Right.
    static constexpr float Angles[] = {0, 180, 270, 90, 315, 45, 225, 135};
    return direction8 >= Forward && direction8 < Max ? Angles[direction8] : 0;
}

void ZKUtility::CalculateTwoDParabola(Vector3 start, Vector3 end, float gravity, float speed, float& arrivalTime,
                                      Vector3& initialSpeed) {
    arrivalTime = 0;
    initialSpeed = {};
    Vector3 way{end.x - start.x, 0, end.z - start.z};
    Vector3 direction = way.Normalized();
    // Leaves time and speed at 0, since going on would divide by zero when the ground distance or
    // the speed is 0.
    if (direction == Vector3{} || speed <= 0) return;  // straight above each other

    arrivalTime = way.Length() / speed;
    initialSpeed = direction * speed;
    // Solves height = v * t - gravity * t * t / 2 for v, with gravity positive. On level ground,
    // gravity 10 and 2 seconds give 0.5 * 10 * 4 / 2 = 10 upward.
    initialSpeed.y = (end.y - start.y + 0.5f * gravity * (arrivalTime * arrivalTime)) / arrivalTime;
}
