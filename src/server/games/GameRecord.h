#pragma once

#include <cstdint>

#include "engine/base/Date.h"
#include "server/Database.h"

/// A match between players, for as long as its rewards may be asked for.
struct Game {
    static constexpr const char* Table = "games";
    static constexpr int Keys = 1;
    void Fields(Columns& row) {
        row("id", id);
        row("attributes", attributes);
        row("begun", begun);
    }

    uint32_t id = 0;         // the match's log id
    int32_t attributes = 0;  // see stRoomAttr
    engine::Date begun{};
};

/// Who has begun it.
struct GamePart {
    static constexpr const char* Table = "gameparts";
    static constexpr int Keys = 2;
    void Fields(Columns& row) {
        row("game", game);
        row("usn", usn);
        row("slot", slot);
        row("hero", hero);
    }

    uint32_t game = 0, usn = 0;
    int slot = 0;  // of the room: even ones are Blue
    int hero = 0;
};
