#pragma once

#include <span>
#include <utility>

/// What the options of equipment can be.
struct ItemOptions {
    /// The first option of a piece, as it is shown: "2~4%". The further ones are like the first of the grade below.
    static const char* Text(int stat, int grade);  // "" where there is none
    static std::pair<float, float> Limits(int stat, int grade);
    static bool IsPercent(int stat);
    /// The stats that the second and third option are drawn from, by `optid`.
    static std::span<const int> Group(int group);
};
