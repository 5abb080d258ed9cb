/*
 * Names the units that time values can be written in and gives the seconds each one lasts. Endless
 * times are real floating-point infinities, so they stay infinite when scaled by a unit.
 */
#pragma once

#include <limits>
#include <string_view>

/// Turns time values as the data tables write them into seconds.
class ZKTimeDataDefine {
public:
    // Valid types count up from 0 and index the unit table, so a new one goes at the same place in
    // both; one placed after FPS60 also needs the range check in IsUnit widened.
    enum class TimeType { Invalid = -1, Second, MilliSecond, FPS15, FPS30, FPS60 };

    static constexpr const char* TIMETYPENAME_SECOND = "Second";
    static constexpr const char* TIMETYPENAME_MILLISECOND = "MilliSecond";
    static constexpr const char* TIMETYPENAME_FPS15 = "15FPS";
    static constexpr const char* TIMETYPENAME_FPS30 = "30FPS";
    static constexpr const char* TIMETYPENAME_FPS60 = "60FPS";
    // Matched exactly, upper and lower case included.
    static constexpr const char* TIMENAME_INFINITE = "Infinite";
    static constexpr const char* TIMENAME_ZERO = "Zero";

    static constexpr float MILLI_SECOND = 0.001f, SECOND = 1, MINUTE = 60, HOUR = 3600, DAY = 86400;
    // Seconds per frame: 45 frames at FPS30 last 1.5 seconds.
    static constexpr float FPS15 = 1 / 15.0f, FPS30 = 1 / 30.0f, FPS60 = 1 / 60.0f;
    static constexpr float INFINITY_SINGLE = std::numeric_limits<float>::infinity(), ZERO_SINGLE = 0;
    static constexpr double INFINITY_DOUBLE = std::numeric_limits<double>::infinity(), ZERO_DOUBLE = 0;

    static TimeType ToTimeType(std::string_view name);  // `Second` for an unknown name
    static const char* ToString(TimeType type);         // "" for `Invalid`
    static float ToTimeValueSingle(std::string_view text);
    static double ToTimeValueDouble(std::string_view text);
    static float GetTimeFromType(TimeType type, float value);  // seconds; 0 for `Invalid`
};
