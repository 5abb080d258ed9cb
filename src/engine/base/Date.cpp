/*
 * Turns tick counts into calendar dates and text, and back. `Read` and `ToText` walk a pattern in
 * the same way: `Run` cuts off a stretch of equal characters and `PartOf` says which number it
 * stands for. `ReadAny` takes looser text without a pattern. Both readers end in `Make`, which
 * refuses impossible dates, while sums pass through `Within`, which clamps them to the supported
 * years.
 */
#include "engine/base/Date.h"

#include <algorithm>
#include <chrono>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

using std::chrono::sys_days;

constexpr sys_days firstDay = std::chrono::year(1) / 1 / 1;
constexpr int64_t PerDay = 86400 * TimeSpan::PerSecond;
// Exclusive: the last valid tick is `End - 1`, just before midnight at the end of 9999.
constexpr int64_t End = int64_t{3652059} * PerDay;  // the year 10000

std::chrono::year_month_day Calendar(const Date& date) {
    return firstDay + std::chrono::days(date.ticks / PerDay);
}

std::optional<Date> Make(int year, int month, int day, int hour, int minute, int second) {
    std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    // `ok` knows the length of each month and refuses 2023-02-29. The years are limited here
    // because the library accepts a wider range.
    if (year < 1 || year > 9999 || month < 1 || day < 1 || !date.ok()) return std::nullopt;
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) return std::nullopt;
    return Date((sys_days(date) - firstDay).count() * PerDay + TimeSpan::Of(0, hour, minute, second).ticks);
}

Date Within(int64_t ticks) {
    return Date(std::clamp<int64_t>(ticks, 0, End - 1));
}

/// The run of one letter at the start of a pattern: "yyyy", "MM".
std::string_view Run(std::string_view pattern) {
    // The pattern must not be empty, since its first character is read. If the run fills the
    // pattern, the search gives `npos` and the size is taken instead.
    return pattern.substr(0, std::min(pattern.find_first_not_of(pattern[0]), pattern.size()));
}

/// Which part of a date a run of letters means: 0 to 5 for year to second, 6 for thousandths; -1 for other text.
int PartOf(std::string_view run) {
    // The order fixes the indices that `Read` and `ToText` use. Only whole runs match, so a single
    // "M" is plain text, and case separates month "MM" from minute "mm".
    constexpr std::string_view parts[] = {"yyyy", "MM", "dd", "HH", "mm", "ss", "fff"};
    auto found = std::find(std::begin(parts), std::end(parts), run);
    return found == std::end(parts) ? -1 : static_cast<int>(found - std::begin(parts));
}

/// Takes a number of at most so many digits from the start of the text.
bool TakeNumber(std::string_view& text, size_t digits, int& number) {
    // `npos` is the largest value, so text of digits alone is limited by its size or by `digits`.
    // Callers ask for at most 7 digits, which fit an `int`.
    size_t end = std::min({text.find_first_not_of("0123456789"), text.size(), digits});
    if (end == 0) return false;
    ReadInt(text.substr(0, end), number);
    text.remove_prefix(end);
    return true;
}

// Nothing is taken on a mismatch, so callers can use it to test for optional parts.
bool TakeOne(std::string_view& text, std::string_view choice) {
    if (text.empty() || choice.find(text[0]) == choice.npos) return false;
    text.remove_prefix(1);
    return true;
}

}  // namespace

Date::Date(int year, int month, int day, int hour, int minute, int second)
    : Date(Make(year, month, day, hour, minute, second).value_or(Date())) {}

Date Date::Now() {
    return Date(Clock::Now());
}

std::optional<Date> Date::Read(std::string_view text, std::string_view pattern) {
    // Parts that the pattern lacks keep these values: "2024-05" read by "yyyy-MM" is the first of
    // May at midnight.
    int parts[7] = {1, 1, 1};
    while (!pattern.empty()) {
        std::string_view run = Run(pattern);
        int part = PartOf(run);
        if (part >= 0) {
            size_t before = text.size();
            // `TakeNumber` accepts fewer digits, so the width is checked as well: "2024-5-01"
            // fails at "MM".
            if (!TakeNumber(text, run.size(), parts[part]) || before - text.size() != run.size()) return std::nullopt;
        } else {
            if (!text.starts_with(run)) return std::nullopt;
            text.remove_prefix(run.size());
        }
        pattern.remove_prefix(run.size());
    }
    // Text left over after the pattern makes the whole reading fail.
    if (!text.empty()) return std::nullopt;
    auto date = Make(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5]);
    // `Make` knows only whole seconds, so thousandths are added afterwards: 250 are 2,500,000
    // ticks.
    if (date) date->ticks += parts[6] * (TimeSpan::PerSecond / 1000);
    return date;
}

std::optional<Date> Date::ReadAny(std::string_view text) {
    text = Trim(text);
    // The date parts need no start values: they are used only if all three were read.
    int year, month, day, hour = 0, minute = 0, second = 0;
    bool valid = TakeNumber(text, 4, year) && TakeOne(text, "-/.") && TakeNumber(text, 2, month) &&
                 TakeOne(text, "-/.") && TakeNumber(text, 2, day);
    if (valid && !text.empty()) {
        valid = TakeOne(text, "T ");
        // Further blanks after the separator are skipped, so the hour may be set off by several.
        text = Trim(text);
        valid = valid && TakeNumber(text, 2, hour) && TakeOne(text, ":") && TakeNumber(text, 2, minute);
        // Seconds may be missing, but once the colon is there a number must follow.
        if (valid && TakeOne(text, ":")) valid = TakeNumber(text, 2, second);
        int fraction;
        // The fraction is checked and then dropped: "12:30:05.75" gives 12:30:05.
        if (valid && TakeOne(text, ".")) valid = TakeNumber(text, 7, fraction);
    }
    return valid && text.empty() ? Make(year, month, day, hour, minute, second) : std::nullopt;
}

std::string Date::ToText(std::string_view pattern) const {
    const int parts[] = {Year(),
                         Month(),
                         Day(),
                         Hour(),
                         Minute(),
                         Second(),
                         static_cast<int>(ticks / (TimeSpan::PerSecond / 1000) % 1000)};
    std::string text;
    while (!pattern.empty()) {
        std::string_view run = Run(pattern);
        int part = PartOf(run);
        // The run's length becomes the number of digits in the format: "MM" asks for "D2".
        text += part < 0 ? std::string(run) : engine::ToText(parts[part], "D" + engine::ToText(run.size()));
        pattern.remove_prefix(run.size());
    }
    return text;
}

int Date::Year() const {
    return static_cast<int>(Calendar(*this).year());
}
int Date::Month() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(*this).month()));
}
int Date::Day() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(*this).day()));
}
int Date::Hour() const {
    // Ticks count from a midnight, so the hours left after whole days are the time of day.
    return TimeSpan{ticks}.Hours();
}
int Date::Minute() const {
    return TimeSpan{ticks}.Minutes();
}
int Date::Second() const {
    return TimeSpan{ticks}.Seconds();
}
int Date::DayOfWeek() const {
    // Tick 0 gives (0 + 1) % 7 = 1, Monday.
    return static_cast<int>((ticks / PerDay + 1) % 7);  // the first day of the year 1 was a Monday
}
Date Date::Midnight() const {
    return Date(ticks - ticks % PerDay);
}

Date Date::operator+(TimeSpan span) const {
    int64_t sum;
    if (Never()) return *this;
    // A valid date is not negative, so only a huge positive span can overflow; clamping the span
    // itself then gives the last tick of 9999.
    return __builtin_add_overflow(ticks, span.ticks, &sum) ? Within(span.ticks) : Within(sum);
}
Date Date::operator-(TimeSpan span) const {
    int64_t difference;
    if (Never()) return *this;
    // Subtracting a hugely negative span overflows upward and ends at the latest date. A
    // difference before the year 1 becomes tick 0, which counts as "never", so later sums leave it
    // there.
    return __builtin_sub_overflow(ticks, span.ticks, &difference) ? Within(span.ticks < 0 ? End : 0)
                                                                  : Within(difference);
}

}  // namespace engine
