#pragma once

#include <cstdint>

#include "engine/base/Date.h"
#include "net/game/stRoomAttr.h"
#include "server/Database.h"

/// A match, for as long as its rewards may be asked for.
struct Game {
    static constexpr const char* Table = "games";
    static constexpr int Keys = 1;
    /// Friends who want to meet the computer can only say how strong it shall be.
    static bool IsPvE(int32_t attributes) {
        constexpr int32_t strengths = stRoomAttr::ROOM_ATTR_BEGINNERS | stRoomAttr::ROOM_ATTR_MIDDLE;
        return (attributes & stRoomAttr::ROOM_ATTR_TRAINING) ||
               ((attributes & stRoomAttr::ROOM_ATTR_CUSTOM) && (attributes & strengths));
    }
    bool IsPvE() const { return IsPvE(attributes); }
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
    enum : int { Begun, Playing, Rewarded };  // `Playing`: the web server knows it too, and energy is paid
    void Fields(Columns& row) {
        row("game", game);
        row("usn", usn);
        row("slot", slot);
        row("hero", hero);
        row("state", state);
    }

    uint32_t game = 0, usn = 0;
    int slot = 0;  // of the room: even ones are Blue
    int hero = 0;
    int state = Begun;
};
