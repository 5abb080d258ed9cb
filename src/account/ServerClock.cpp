#include "account/ServerClock.h"

#include "net/Web.h"

static engine::TimeSpan Ahead() {
    return Web().deltaTime;
}

engine::Date ServerClock::Now() {
    return engine::Date::Now() - Ahead();
}

engine::Date ServerClock::ToDevice(engine::Date server) {
    return server + Ahead();
}

engine::Date ServerClock::Next(engine::Date moment, int hour) {
    return moment.Midnight() + engine::TimeSpan::Of(moment.Hour() < hour ? 0 : 1, hour, 0, 0);
}

engine::Date ServerClock::Morning(engine::Date moment) {
    return Next(moment, NewDay) - engine::TimeSpan::Of(1, 0, 0, 0);
}

std::optional<engine::Date> ServerClock::Read(const std::string& text) {
    const auto date = engine::Date::Read(text);
    return date ? std::optional(ToDevice(*date)) : std::nullopt;
}
