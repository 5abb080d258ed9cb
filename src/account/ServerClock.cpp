/*
 * Converts between server and device time with the difference in Web().deltaTime, which is device
 * minus server, and works out daily hours from that.
 */
#include "account/ServerClock.h"

#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "net/Web.h"

static engine::TimeSpan Ahead() {
    return Web().deltaTime;
}

engine::Date ServerClock::Now() {
    return engine::Date::Now() - Ahead();
}

bool ServerClock::HasShifted() {
    static engine::Single<engine::Date> start;  // of the stopwatch, by the device's clock
    constexpr auto minute = engine::TimeSpan::Of(0, 0, 1, 0);
    const engine::TimeSpan run{engine::Clock::Milliseconds() * (engine::TimeSpan::PerSecond / 1000)};
    // The device's time minus the stopwatch's run stays constant unless the clock is changed;
    // setting it five minutes ahead moves the start by five. The new start replaces the old, so a
    // shift is reported once.
    const engine::Date before = std::exchange(*start, engine::Date::Now() - run);
    return !before.Never() && (*start > before + minute || before > *start + minute);
}

engine::Date ServerClock::ToDevice(engine::Date server) {
    return server + Ahead();
}

engine::Date ServerClock::Next(engine::Date moment, int hour) {
    // For hour 5, 03:00 gives 05:00 today, but 05:00 itself gives tomorrow.
    return moment.Midnight() + engine::TimeSpan::Of(moment.Hour() < hour ? 0 : 1, hour, 0, 0);
}

engine::Date ServerClock::Morning(engine::Date moment) {
    return Next(moment, NewDay) - engine::TimeSpan::Of(1, 0, 0, 0);
}

std::string ServerClock::HourHere(int hour) {
    constexpr int step = 15;  // minutes between time zones; clocks are a little wrong, too
    // Adding 7 minutes before rounding down rounds to the nearest quarter: 12:58 becomes 13:05 and
    // shows as "13".
    const engine::Date here = ToDevice(Now().Midnight() + engine::TimeSpan::Of(0, hour, step / 2, 0));
    const int minute = here.Minute() / step * step;
    return engine::ToText(here.Hour()) + (minute ? ":" + engine::ToText(minute) : "");
}

std::optional<engine::Date> ServerClock::Read(const std::string& text) {
    const auto date = engine::Date::Read(text);
    return date ? std::optional(ToDevice(*date)) : std::nullopt;
}
