#pragma once

#include <algorithm>

#include "account/Prices.h"
#include "engine/base/Date.h"

/// The wheel of fortune: each of its places is won once, until the wheel is new. The first turn is free, and later one
/// after an advert each half hour. The screen that offers a turn asks here, and so does the server.
struct Wheel {
    static constexpr int Spots = 9, AllWon = (1 << Spots) - 1;

    /// Until a turn costs no rubies.
    engine::TimeSpan Wait(engine::Date now) const {
        constexpr auto pause = engine::TimeSpan::Of(0, 0, 0, Prices::SpinPause);
        return won == 0 ? engine::TimeSpan() : std::clamp(turned + pause - now, engine::TimeSpan(), pause);
    }

    /// `Prices::FreeSpin`, `RubySpin` or `SpinReset`.
    bool Allows(uint32_t product, engine::Date now) const {
        if (product == Prices::SpinReset) return won != 0;
        if (product == Prices::RubySpin) return won != 0 && won != AllWon;
        return won != AllWon && Wait(now) == engine::TimeSpan();
    }

    int won = 0;            // bits
    engine::Date turned{};  // the last time
};
