/*
 * Computes with sets of stats, each held as a constant and a percent part, and formats them for
 * display. SetStatus clamps what it stores, while Add, AddStatus and the operators leave sums
 * unclamped, so bonuses may pass a limit while they are gathered. Reading a real value first
 * clamps the stored parts in place through Valid. Such readers are therefore not const, and a read
 * between two additions can change the final sum.
 */
#include "data/ZKStatusData.h"

#include <limits>

#include "data/ZKLocalization.h"
#include "engine/base/Math.h"
#include "engine/base/Text.h"

/// What the constant and the percent part of a stat are held to.
struct StatBounds {
    // Indexed by value part: 0 is the constant, 1 the percent.
    float low[2], high[2];
};

static constexpr float Open = std::numeric_limits<float>::infinity();
// Expanded from the same list as the STATUSTYPEINDEX constants, so the row of a stat sits at its
// index.
static constexpr StatBounds Bounds[] = {
#define STAT(name, index, low, high, lowPercent, highPercent) {{low, lowPercent}, {high, highPercent}},
#define REWARD_STAT STAT
#define OPEN_STAT(...) {{-Open, -Open}, {Open, Open}},
#include "data/Stats.def"
#undef STAT
#undef REWARD_STAT
#undef OPEN_STAT
};

/// How values are shown on the champion screens and on items.
struct StatForm {
    // The two can differ in unit: attack speed is a plain number for a champion but a percent on
    // an item.
    const char *champ, *item;
};

// Written by hand in the order of the stat indices. A stat inserted into the list needs its row at
// the same place here, because the assertion below compares only the number of rows.
static constexpr StatForm Forms[] = {
    {"{0:0.#}", "{0:0.#}"},  // life
    {"{0:0.##}", "{0:0.##}"},
    {"{0:0.#}", "{0:0.#}"},  // magic
    {"{0:0.##}", "{0:0.##}"},
    {"{0:0.#}", "{0:0.#}"},  // physical damage
    {"{0:0.#}", "{0:0.#}"},
    {"{0:##0.##}%", "{0:0.##}%"},
    {"{0:0.#}", "{0:0.#}"},  // magical damage
    {"{0:.#}", "{0:0.#}"},
    {"{0:##0.##}%", "{0:0.##}%"},
    {"{0:##0.##}%", "{0:0.##}%"},   // critical strike
    {"{0:###0.###}", "{0:0.##}%"},  // attack speed
    {"{0:###0.###}", "{0:0.##}%"},  // move speed
    {"{0:0.#}", "{0:0.#}"},         // attack range
    {"{0:##0.##}%", "{0:0.##}%"},   // concentration
    {"{0}", "{0:0.#}"},             // sight
    {"{0:##0.##}%", "{0:0.##}%"},   // rewards
    {"{0:##0.##}%", "{0:0.##}%"},
    {"{0:##0.##}%", "{0:0.##}%"},  // steal and recall
    {"{0:##0.##}%", "{0:0.##}%"},
    {"{0:##0.##}%", "{0:0.##}%"},
};
static_assert(std::size(Forms) == ZKStatusData::STATUSTYPEINDEX_END);

static constexpr bool IsStat(int index) {
    return index >= 0 && index < ZKStatusData::STATUSTYPEINDEX_END;
}
static constexpr bool IsPart(int part) {
    return part >= 0 && part < ZKStatusData::VALUETYPE_SIZE;
}

ZKStatusData ZKStatusData::operator+(const ZKStatusData& other) const {
    ZKStatusData sum = *this;
    sum.Add(other, 1);
    return sum;
}

ZKStatusData ZKStatusData::operator-(const ZKStatusData& other) const {
    ZKStatusData difference = *this;
    difference.Add(other, -1);
    return difference;
}

// Scales both parts of each stat before adding: a constant of 10 with per 3 adds 30, and per -1
// takes the set away.
void ZKStatusData::Add(const ZKStatusData& item, float per) {
    for (int index = 0; index < STATUSTYPEINDEX_END; ++index)
        for (int part = 0; part < VALUETYPE_SIZE; ++part)
            parts[index][part] += item.parts[index][part] * per;
}

int ZKStatusData::Whole(float value) {
    return engine::ToInt(value);
}

// Reads without clamping, so after additions the value may lie outside the bounds.
float ZKStatusData::Part(int index, int part) const {
    return IsStat(index) && IsPart(part) ? parts[index][part] : 0;
}

// Clamps by storing each part again through SetStatus. The index must be in the list, because
// parts is read before SetStatus checks it.
void ZKStatusData::Valid(int index) {
    for (int part = 0; part < VALUETYPE_SIZE; ++part)
        SetStatus(index, part, parts[index][part]);
}

// The percent raises the stat's own constant: within the bounds, 200 with 15 percent gives 200 +
// 200 * 0.15 = 230. A percent on a constant of 0 yields 0.
float ZKStatusData::Real(int index) {
    Valid(index);
    float constant = parts[index][VALUETYPE_CONSTANT], percent = parts[index][VALUETYPE_PERCENT];
    return constant + constant * (percent * 0.01f);
}

// Here the percent applies to the original reward and not to the constant: within the bounds, an
// original 50 with constant 5 and percent 20 gives 5 + 50 + 10 = 65.
float ZKStatusData::Reward(int index, int original) {
    Valid(index);
    float reward = static_cast<float>(original);
    return parts[index][VALUETYPE_CONSTANT] + reward + parts[index][VALUETYPE_PERCENT] * 0.01f * reward;
}

float ZKStatusData::ExtraExperienceReal(int originalExperience) {
    return Reward(STATUSTYPEINDEX_EXTRA_EXPERIENCE, originalExperience);
}

int ZKStatusData::ExtraInPlayMoney(int originalMoney) {
    return Whole(Reward(STATUSTYPEINDEX_EXTRA_INPLAYMONEY, originalMoney));
}

float ZKStatusData::GetStatusReal(int index) {
    if (!IsStat(index)) return 0;
    if (index == STATUSTYPEINDEX_CONCENTRATION) return ReduceCooldownTimeRate();
    // A reward has no real value without an original amount, so the percent is returned as stored,
    // without clamping.
    if (index == STATUSTYPEINDEX_EXTRA_EXPERIENCE || index == STATUSTYPEINDEX_EXTRA_INPLAYMONEY)
        return parts[index][VALUETYPE_PERCENT];
    return Real(index);
}

// Writes through this pointer bypass the bounds; the parts stay as written until something
// validates the stat.
float* ZKStatusData::Item(int index) {
    return IsStat(index) ? parts[index] : nullptr;
}

float ZKStatusData::Item(int index, int part) const {
    float value = Part(index, part);
    return index == STATUSTYPEINDEX_MAGIC ? static_cast<float>(Whole(value)) : value;
}

void ZKStatusData::SetStatus(int index, int part, float value) {
    if (IsStat(index) && IsPart(part))
        parts[index][part] = engine::Clamp(value, Bounds[index].low[part], Bounds[index].high[part]);
}

// Leaves the sum unclamped, so that adding a bonus and later taking it off cancel out even if the
// sum passed a limit in between.
void ZKStatusData::AddStatus(int index, int part, float value) {
    if (IsStat(index) && IsPart(part)) parts[index][part] += value;
}

std::string ZKStatusData::GetStringForChamp(int index) {
    // Concentration is shown in percent, so it skips the fraction from GetStatusReal: 25 percent
    // would otherwise appear as 0.25%.
    return GetStringForChamp(index,
                             index == STATUSTYPEINDEX_CONCENTRATION ? ConcentrationReal() : GetStatusReal(index));
}

std::string ZKStatusData::GetStringForChamp(int index, float value) {
    if (!IsStat(index)) return {};
    if (index == STATUSTYPEINDEX_SENSE_ENEMY_RANGE) return engine::ToText(Whole(value));
    return engine::Format(Forms[index].champ, value);
}

std::string ZKStatusData::GetStringForItem(int index, float value) {
    return IsStat(index) ? engine::Format(Forms[index].item, value) : std::string();
}

std::string ZKStatusData::ToString() {
    std::string text;
    // Printing can change the set, since formatting a stat other than the two rewards clamps its
    // stored parts.
    for (int index = 0; index < STATUSTYPEINDEX_END; ++index)
        text += ZKLocalization::getString("status" + engine::ToText(index)) + " : " + GetStringForChamp(index) + "\n";
    return text;
}
