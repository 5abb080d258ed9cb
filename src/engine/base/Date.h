#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// A length of time in steps of 100 ns; may be negative. The parts are cut toward zero: 4 min 7.9 s has 7 seconds.
struct TimeSpan {
    static constexpr int64_t PerSecond = 10'000'000;

    int64_t ticks = 0;

    static constexpr TimeSpan Of(int64_t days, int64_t hours, int64_t minutes, int64_t seconds) {
        return {(((days * 24 + hours) * 60 + minutes) * 60 + seconds) * PerSecond};
    }

    int Days() const { return static_cast<int>(ticks / (86400 * PerSecond)); }
    int Hours() const { return static_cast<int>(ticks / (3600 * PerSecond) % 24); }  // 0 to 23
    int Minutes() const { return static_cast<int>(ticks / (60 * PerSecond) % 60); }
    int Seconds() const { return static_cast<int>(ticks / PerSecond % 60); }
    double TotalSeconds() const { return static_cast<double>(ticks) / PerSecond; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalHours() const { return TotalSeconds() / 3600; }

    TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
    TimeSpan operator-() const { return {-ticks}; }
    auto operator<=>(const TimeSpan&) const = default;
};

/// A calendar date with its time of day, in steps of 100 ns since the year 1. A new one is the earliest there is and
/// means "never", which no sum changes. Sums stay within the years 1 to 9999.
struct Date {
    int64_t ticks = 0;

    Date() = default;
    explicit Date(int64_t ticks) : ticks(ticks) {}  // such as `Date(Clock::Now())`
    Date(int year, int month, int day, int hour = 0, int minute = 0,
         int second = 0);  // "never" if there is no such day

    static Date Now();  // local date and time of `Clock`

    /// By pattern: yyyy, MM, dd, HH, mm, ss, fff; other characters stand for themselves.
    static std::optional<Date> Read(std::string_view text, std::string_view pattern = "yyyy-MM-dd HH:mm:ss");
    /// Tolerant: "-", "/" or "." between the numbers of the date, "T" or a blank before the time; time or seconds may
    /// be missing.
    static std::optional<Date> ReadAny(std::string_view text);
    std::string ToText(std::string_view pattern = "yyyy-MM-dd HH:mm:ss") const;

    int Year() const;
    int Month() const;  // 1 to 12
    int Day() const;    // 1 to 31
    int Hour() const;
    int Minute() const;
    int Second() const;
    int DayOfWeek() const;  // 0 is Sunday
    Date Midnight() const;  // the same day at 00:00:00

    bool Never() const { return ticks == 0; }

    Date operator+(TimeSpan span) const;
    Date operator-(TimeSpan span) const;
    TimeSpan operator-(Date other) const { return {ticks - other.ticks}; }
    Date& operator+=(TimeSpan span) { return *this = *this + span; }
    auto operator<=>(const Date&) const = default;
};

}  // namespace engine
