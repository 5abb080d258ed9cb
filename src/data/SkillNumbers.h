#pragma once

#include <string>

struct SkillInfo;

/// What one skill of a champion does at each level, in figures and in the player's language; 0 is the passive. Its row
/// in the unit data tells which figures: "Magic magicalDamage, Power apRatio%; Slow slowRate". Each begins with the end
/// of a text's key, here "skillNumberMagic", whose places {0} and {1} are filled with the fields that follow: of the
/// level data, else what the skill's class has without any. A "%" makes a share a percentage, a "+" adds fields, and a
/// list's item goes by its index: "paramFloat.1". What follows a comma belongs to the figure before it; a reach stands
/// last, behind a "|", and is shown with the costs.
std::string SkillNumbers(const SkillInfo& skills, int index);
