#pragma once

#include <cstdint>

#include "account/FriendInfo.h"
#include "server/Database.h"

/// A call into a friend's room.
struct Invitation {
    static constexpr const char* Table = "invitations";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "usn";
    void Fields(Columns& row) {
        row("id", id);
        row("usn", usn);
        row("host", host);
        row("channel", channel);
        row("room", room);
        row("made", made);
        row("type", type);
        row("map", map);
        row("time", time);
        row("isOver", isOver);
        row("isDeclined", isDeclined);
    }

    /// The calls that wait for an answer, the oldest first.
    static std::vector<Invitation> Open(Database& database, uint32_t usn, engine::Date now) {
        return database.All<Invitation>("WHERE usn = ? AND time >= ? AND NOT isOver AND NOT isDeclined ORDER BY id",
                                        usn, now - GameInvite::Life);
    }

    int64_t id = 0;
    uint32_t usn = 0, host = 0;  // who is invited, and by whom
    int channel = 0, room = 0;
    int made = 0;  // the room's key
    int type = 0, map = 0;
    engine::Date time{};
    bool isOver = false;  // followed, or nobody can come in any more
    bool isDeclined = false;
};
