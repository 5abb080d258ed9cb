#pragma once

#include <cstdint>

#include "account/Prices.h"
#include "engine/base/Date.h"
#include "net/game/stRoomAttr.h"
#include "server/Database.h"

/// A match, for as long as its rewards may be asked for.
struct Game {
    static constexpr const char* Table = "games";
    static constexpr int Keys = 1;
    enum Side : int { Nobody, Blue, Red, Both };
    /// Friends who want to meet the computer can only say how strong it shall be.
    static bool IsPvE(int32_t attributes) {
        constexpr int32_t strengths = stRoomAttr::ROOM_ATTR_BEGINNERS | stRoomAttr::ROOM_ATTR_MIDDLE;
        return (attributes & stRoomAttr::ROOM_ATTR_TRAINING) ||
               ((attributes & stRoomAttr::ROOM_ATTR_CUSTOM) && (attributes & strengths));
    }
    bool IsPvE() const { return IsPvE(attributes); }
    static int Energy(int32_t attributes) { return IsPvE(attributes) ? Prices::MatchAlone : Prices::MatchOnline; }
    /// One player against the computer. Whoever meets on the game server says how many they want to be.
    bool IsAlone() const { return (attributes & ~stRoomAttr::ROOM_ATTR_MAP_MASK) == stRoomAttr::ROOM_ATTR_TRAINING; }
    void Fields(Columns& row) {
        row("id", id);
        row("attributes", attributes);
        row("begun", begun);
        row("winner", winner);
        row("lasted", lasted);
        row("isGivenUp", isGivenUp);
        row("isRunning", isRunning);
        row("isAmongFriends", isAmongFriends);
        row("battle", battle);
    }

    uint32_t id = 0;         // the match's log id
    int32_t attributes = 0;  // see stRoomAttr
    engine::Date begun{};
    int winner = Nobody;          // the result, once there is one: see MatchResult.h
    int lasted = 0;               // turns until then
    bool isGivenUp = false;       // the other side has, or has left: it had no end of its own
    bool isAmongFriends = false;  // in a room of their own, and for no ranking
    bool isRunning = false;       // on the game server
    std::string battle{};         // of one player alone, for the referee
};

/// A player's part in a game that he has begun.
struct GamePart {
    static constexpr const char* Table = "gameparts";
    static constexpr int Keys = 2;
    static constexpr int Still = 1'000'000;  // more turns than any match has
    int Side() const { return slot % 2 == 0 ? Game::Blue : Game::Red; }
    /// Whether he has seen an end at that turn. It reaches nobody at the same time, and his line may have broken there.
    bool WasThere(int end) const {
        constexpr int grace = 100;  // turns
        return last > 0 && last + grace >= end;
    }
    /// `Playing`: the web server knows it too, and energy is paid. `Forfeited`: he has seen no end, and gets nothing.
    enum : int { Begun, Playing, Rewarded, Forfeited };
    void Fields(Columns& row) {
        row("game", game);
        row("usn", usn);
        row("slot", slot);
        row("hero", hero);
        row("state", state);
        row("told", told);
        row("hasWon", hasWon);
        row("last", last);
        row("energy", energy);
    }

    uint32_t game = 0, usn = 0;
    int slot = 0;  // of the room: even ones are Blue
    int hero = 0;
    int state = Begun;
    int told = Game::Nobody;  // the side that has won, by his word
    bool hasWon = false;      // and is rewarded for it
    int last = Still;         // the turn until which he was in the match; 0: he didn't want to see its end
    int energy = 0;           // that he has paid; below 0: that a restart has given back
};

/// An online match of whose end somebody has told, for the referee, until its result is known.
struct FoughtMatch {
    static constexpr const char* Table = "foughtmatches";
    static constexpr int Keys = 1;
    static constexpr auto Life = engine::TimeSpan::Of(0, 1, 0, 0);
    void Fields(Columns& row) {
        row("game", game);
        row("ended", ended);
        row("battle", battle);
        row("record", record);
    }

    uint32_t game = 0;
    engine::Date ended{};
    std::string battle{}, record{};  // see `FoughtBattle`
};

/// Writes down for each player whether he has won, whatever his client tells: who wasn't there at the end has lost.
void CountResult(Database& database, const Game& game);
