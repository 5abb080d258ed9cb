#pragma once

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

    uint32_t usn = 0;
    int kind = Items;
    std::array<std::string, 6> products{};  // "I:1:20:C:5000"
    int sold = 0;                           // bits
    int renewed = 0;                        // how often, on that day
    engine::Date day{};                     //
    engine::Date closes{};                  // the goblin's
};

struct OwnedSkin {
    static constexpr const char* Table = "skins";
    static constexpr int Keys = 3;
    void Fields(Columns& row) {
        row("usn", usn);
        row("champion", champion);
        row("skin", skin);
    }

    uint32_t usn = 0, champion = 0;
    int skin = 0;  // its place in the champion's list
};
