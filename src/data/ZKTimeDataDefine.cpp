/*
 * Looks up time units by name or by type in one table and reads time texts, with special words for
 * infinity and zero. A caller can get the unit from ToTimeType and the number from
 * ToTimeValueSingle, and GetTimeFromType multiplies them into seconds.
 */
#include "data/ZKTimeDataDefine.h"

#include "engine/base/Text.h"

// Rows follow TimeType from Second on, since the type's number is the index.
static constexpr struct {
    const char* name;
    float seconds;
} Units[] = {
    {ZKTimeDataDefine::TIMETYPENAME_SECOND, ZKTimeDataDefine::SECOND},
    {ZKTimeDataDefine::TIMETYPENAME_MILLISECOND, ZKTimeDataDefine::MILLI_SECOND},
    {ZKTimeDataDefine::TIMETYPENAME_FPS15, ZKTimeDataDefine::FPS15},
    {ZKTimeDataDefine::TIMETYPENAME_FPS30, ZKTimeDataDefine::FPS30},
    {ZKTimeDataDefine::TIMETYPENAME_FPS60, ZKTimeDataDefine::FPS60},
};

// Keeps Invalid, which is -1, from indexing Units.
static constexpr bool IsUnit(ZKTimeDataDefine::TimeType type) {
    return type >= ZKTimeDataDefine::TimeType::Second && type <= ZKTimeDataDefine::TimeType::FPS60;
}

ZKTimeDataDefine::TimeType ZKTimeDataDefine::ToTimeType(std::string_view name) {
    for (int i = 0; i < static_cast<int>(std::size(Units)); ++i)
        if (name == Units[i].name) return TimeType(i);
    return TimeType::Second;
}

const char* ZKTimeDataDefine::ToString(TimeType type) {
    return IsUnit(type) ? Units[static_cast<int>(type)].name : "";
}

double ZKTimeDataDefine::ToTimeValueDouble(std::string_view text) {
    if (text == TIMENAME_INFINITE) return INFINITY_DOUBLE;
    double value = ZERO_DOUBLE;
    // The word for zero is not a number, so it skips the reader and the starting value stands.
    if (text != TIMENAME_ZERO) engine::ReadFloat(text, value);
    return value;
}

float ZKTimeDataDefine::ToTimeValueSingle(std::string_view text) {
    if (text == TIMENAME_INFINITE) return INFINITY_SINGLE;
    float value = ZERO_SINGLE;
    if (text != TIMENAME_ZERO) engine::ReadFloat(text, value);
    return value;
}

float ZKTimeDataDefine::GetTimeFromType(TimeType type, float value) {
    // A value of 30 in 15FPS gives 30 * 1/15 = 2 seconds.
    return IsUnit(type) ? value * Units[static_cast<int>(type)].seconds : 0;
}
