#pragma once

#include <optional>
#include <string>

#include "engine/base/Date.h"

/// The web server's clock, as far as its last look at the account tells.
struct ServerClock {
    static engine::Date Now();
    static bool HasShifted();  // against this device's since the last call: that was set, or is in another time zone
    static engine::Date ToDevice(engine::Date server);        // "never" stays
    static constexpr int NewDay = 5;                          // o'clock
    static engine::Date Next(engine::Date moment, int hour);  // when it is that full hour the next time
    static engine::Date Morning(engine::Date moment);         // when its day began
    static std::string HourHere(int hour);  // o'clock by this device, which may be in another time zone
    /// A time of the server on this device's clock; none when the text is none.
    static std::optional<engine::Date> Read(const std::string& text);
};
