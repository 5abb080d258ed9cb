#pragma once

#include <memory>
#include <string>

/// A set of stats. Each has a constant and a percent that raises it. Bounds apply when a part is set and when a real
/// value is read, which also stores the clamped parts back; sums never clamp.
///
/// Every stat X of the list has `SetX`, `AddX`, `StatusXReal` and `StatusX` (one part, as it is stored and as a whole
/// number) and `ValidX` (clamps in place); all but the two reward stats have `XReal` and `XInt`.
class ZKStatusData {
public:
    // The lists keep the formatter from seeing that this is a class.
    // clang-format off
    static constexpr int VALUETYPE_CONSTANT = 0, VALUETYPE_PERCENT = 1, VALUETYPE_SIZE = 2;

    enum : int {
#define STAT(name, index, ...) STATUSTYPEINDEX_##index,
#define REWARD_STAT STAT
#define OPEN_STAT STAT
#include "data/Stats.def"
        STATUSTYPEINDEX_END,
        STATUSTYPEINDEX_START = 0,
#undef STAT
#undef OPEN_STAT
    };

#define STAT(name, index, low, high, lowPercent, highPercent)                           \
    static constexpr float CONSTANT_##index##_MIN = low, CONSTANT_##index##_MAX = high; \
    static constexpr float PERCENT_##index##_MIN = lowPercent, PERCENT_##index##_MAX = highPercent;
#define OPEN_STAT(...)
#include "data/Stats.def"
#undef STAT
#undef REWARD_STAT
#undef OPEN_STAT

    void Clear() { *this = ZKStatusData(); }
    std::shared_ptr<ZKStatusData> Clone() const { return std::make_shared<ZKStatusData>(*this); }
    ZKStatusData operator+(const ZKStatusData& other) const;
    ZKStatusData operator-(const ZKStatusData& other) const;
    void Add(const ZKStatusData& item, float per);

#define PARTS(name, index)                                                                     \
    void Set##name(int part, float value) { SetStatus(STATUSTYPEINDEX_##index, part, value); } \
    void Add##name(int part, float value) { AddStatus(STATUSTYPEINDEX_##index, part, value); } \
    float Status##name##Real(int part) const { return Part(STATUSTYPEINDEX_##index, part); }   \
    int Status##name(int part) const { return Whole(Part(STATUSTYPEINDEX_##index, part)); }
#define STAT(name, index, ...)                                   \
    PARTS(name, index)                                           \
    void Valid##name() { Valid(STATUSTYPEINDEX_##index); }       \
    float name##Real() { return Real(STATUSTYPEINDEX_##index); } \
    int name##Int() { return Whole(Real(STATUSTYPEINDEX_##index)); }
#define REWARD_STAT(name, index, ...) PARTS(name, index)
#define OPEN_STAT(name, index) STAT(name, index)
#include "data/Stats.def"
#undef PARTS
#undef STAT
#undef REWARD_STAT
#undef OPEN_STAT

    void ValidExtraExperience() { Valid(STATUSTYPEINDEX_EXTRA_EXPERIENCE); }
    void ValidExtraGameMoney() { Valid(STATUSTYPEINDEX_EXTRA_INPLAYMONEY); }
    float ExtraExperienceReal(int originalExperience);  // what such a reward is worth to the owner
    int ExtraExperienceInt(int originalExperience) { return Whole(ExtraExperienceReal(originalExperience)); }
    int ExtraInPlayMoney(int originalMoney);

    float ReduceCooldownTimeRate() { return ConcentrationReal() * 0.01f; }  // 0 to 0.4
    int SenseEnemyRangeSqrt() { return SenseEnemyRangeInt() * SenseEnemyRangeInt(); }

    // By index. Outside of the list readers answer 0, "" or null and writers do nothing.
    float GetStatusReal(int index);  // concentration as a fraction; of the reward stats the stored percent
    int GetStatusInt(int index) { return Whole(GetStatusReal(index)); }
    float* Item(int index);                 // both parts themselves
    float Item(int index, int part) const;  // magic as a whole number
    void SetStatus(int index, int part, float value);
    void AddStatus(int index, int part, float value);

    std::string GetStringForChamp(int index);
    static std::string GetStringForChamp(int index, float value);
    static std::string GetStringForItem(int index, float value);
    std::string ToString();  // a line for each stat

private:
    static int Whole(float value);  // toward zero
    float Part(int index, int part) const;
    float Real(int index);
    void Valid(int index);
    float Reward(int index, int original);

    float parts[STATUSTYPEINDEX_END][VALUETYPE_SIZE] = {};
    // clang-format on
};
