#pragma once

#include <cstdint>
#include <string>

#include "server/Commands.h"
#include "server/referee/Battle.h"

/// A stage of the campaign, as a player has left it.
struct StageRecord {
    static constexpr const char* Table = "stages";
    static constexpr int Keys = 2;
    void Fields(Columns& row) {
        row("usn", usn);
        row("stage", stage);
        row("normal", normal);
        row("elite", elite);
        row("plays", plays);
        row("renewed", renewed);
        row("day", day);
    }

    uint32_t usn = 0;
    int stage = 0;              // from 1, area after area
    int normal = 0, elite = 0;  // stars
    int plays = 0;              // elite ones, since they were renewed
    int renewed = 0;            // how often
    engine::Date day{};         // of both
};

/// A game that a player plays alone, from its start to its reward. He has one at a time.
struct Play {
    static constexpr const char* Table = "plays";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "usn";
    enum Kind : int { Campaign, Challenge, Arena };
    void Fields(Columns& row) {
        row("id", id);
        row("usn", usn);
        row("kind", kind);
        row("stage", stage);
        row("level", level);
        row("worth", worth);
        row("champion", champion);
        row("opponent", opponent);
        row("form", form);
        row("team", team);
        row("defence", defence);
        row("battle", battle);
    }

    static void Begin(Command& command, Play play, Battle battle);  // tells its "gameid"
    static Play End(Command& command, Kind kind);                   // refuses when there is none

    uint32_t id = 0, usn = 0;
    int kind = Campaign;
    int stage = 0, level = 0;
    int worth = 0;          // of a challenge: coins or enchant stones
    uint32_t champion = 0;  // whose soul stone a stage gives
    uint32_t opponent = 0;  // of an arena's fight
    int form = 0;           // the player's before it
    std::string team{}, defence{};
    std::string battle{};  // for the referee
};

void TellCampaign(Command& command);  // what `user_info_get` says of it
