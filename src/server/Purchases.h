#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>

#include "server/Database.h"

/// What one of the changing shops offers a player today.
struct ShopPage {
    static constexpr const char* Table = "shoppages";
    static constexpr int Keys = 2;
    enum Kind : int { Items, Goblin };
    void Fields(Columns& row) {
        row("usn", usn);
        row("kind", kind);
        row("product", products);
        row("sold", sold);
        row("renewed", renewed);
        row("day", day);
        row("closes", closes);
    }

    /// The goblin stays for an hour at most, even when the clock was ahead as he came.
    engine::Date End(engine::Date now) const { return std::min(closes, now + Visit); }
    static constexpr engine::TimeSpan Visit = engine::TimeSpan::Of(0, 1, 0, 0);

    uint32_t usn = 0;
    int kind = Items;
    std::array<std::string, 6> products{};  // "I:1:20:C:5000"
    int sold = 0;                           // bits
    int renewed = 0;                        // how often, on that day
    engine::Date day{};
    engine::Date closes{};  // the goblin's
};

struct OwnedSkin {
    static constexpr const char* Table = "skins";
    static constexpr int Keys = 3;
    void Fields(Columns& row) {
        row("usn", usn);
        row("champion", champion);
        row("skin", skin);
    }

    /// That skin if the player owns it, else the first one, which everybody has.
    static int Worn(Database& database, uint32_t usn, uint32_t champion, int skin) {
        return database.Find<OwnedSkin>(usn, champion, skin) ? skin : 0;
    }

    uint32_t usn = 0, champion = 0;
    int skin = 0;  // its place in the champion's list
};
