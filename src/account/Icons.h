#pragma once

#include <cstdint>

#include "account/FriendInfo.h"

/// The pictures that players show themselves with. Some are earned by victories; the screen that offers them asks here,
/// and so does the server.
struct Icons {
    static constexpr int Plain = 12;  // from 1, for everybody
    static constexpr int Victor = 50, Hero = 51;
    static constexpr int OfChampions = Friend::IconOfChampions;

    /// What an icon asks for: so many victories, and with that champion if there is one.
    struct Price {
        int victories = 0;
        uint32_t champion = 0;
    };
    static constexpr Price PriceOf(int icon) {
        if (icon == Victor) return {100};
        if (icon == Hero) return {1000};
        return icon > OfChampions ? Price{100, static_cast<uint32_t>(icon - OfChampions)} : Price{};
    }
    static constexpr bool Exists(int icon, int champions) {
        return (icon >= 1 && icon <= Plain) || icon == Victor || icon == Hero ||
               (icon > OfChampions && icon <= OfChampions + champions);
    }
};
