#pragma once

#include <cstdint>

#include "server/Commands.h"

/// What a player's matches against others have come to: with one champion, and with all of them (0).
struct Career {
    static constexpr const char* Table = "careers";
    static constexpr int Keys = 3;
    static constexpr const char* Index = "won";
    static constexpr int Normal = 0, Ranked = 1;  // kinds of matches
    void Fields(Columns& row) {
        row("usn", usn);
        row("kind", kind);
        row("champion", champion);
        row("played", played);
        row("won", won);
        row("kills", kills);
        row("deaths", deaths);
        row("assists", assists);
        row("gold", gold);
    }

    uint32_t usn = 0;
    int kind = Normal;
    uint32_t champion = 0;
    int played = 0, won = 0;
    int64_t kills = 0, deaths = 0, assists = 0, gold = 0;
};

/// Adds to what he has done with that champion, and so with all.
void Add(Database& database, const Career& more);

/// Once a month everybody gets a mail with what his places are worth.
void PaySeason(Command& command);

constexpr uint32_t FirstPlayer = 1001;  // lower numbers are computer players', and 1 stands for the system

/// Computer players, with what they have done so far. They are there before the first guest.
void MakeRivals(Command& command);

/// Computer players who are there already get the teams and the armour that new ones come with, and keep their ranks.
void RenewRivals(Database& database);
