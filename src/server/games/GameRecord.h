#pragma once

#include <cstdint>

#include "account/Prices.h"
#include "engine/base/Date.h"
#include "engine/base/Json.h"
#include "net/game/stRoomAttr.h"
#include "server/Database.h"

/// A match, for as long as its rewards may be asked for.
struct Game {
    static constexpr const char* Table = "games";
    static constexpr int Keys = 1;
    enum Side : int { Nobody, Blue, Red };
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
        row("seen", seen);
        row("lasted", lasted);
        row("ended", ended);
        row("isRunning", isRunning);
        row("isAmongFriends", isAmongFriends);
        row("battle", battle);
    }

    uint32_t id = 0;         // the match's log id
    int32_t attributes = 0;  // see stRoomAttr
    engine::Date begun{};
    int winner = Nobody;          // as far as the game server has seen it: the other side has given up or gone
    int seen = Nobody;            // who has won, as the referee has seen
    int lasted = 0;               // turns until then
    engine::Date ended{};         // on the game server
    bool isAmongFriends = false;  // in a room of their own, and for no ranking
    bool isRunning = false;       // on the game server
    std::string battle{};         // of one player alone, for the referee
};

/// A player's part in a game that he has begun.
struct GamePart {
    static constexpr const char* Table = "gameparts";
    static constexpr int Keys = 2;
    int Side() const { return slot % 2 == 0 ? Game::Blue : Game::Red; }
    enum : int { Begun, Playing, Rewarded };  // `Playing`: the web server knows it too, and energy is paid
    void Fields(Columns& row) {
        row("game", game);
        row("usn", usn);
        row("slot", slot);
        row("hero", hero);
        row("state", state);
        row("word", word);
        row("hasWon", hasWon);
        row("isAstray", isAstray);
        row("hasGone", hasGone);
        row("toldEnd", toldEnd);
        row("energy", energy);
    }

    uint32_t game = 0, usn = 0;
    int slot = 0;  // of the room: even ones are Blue
    int hero = 0;
    int state = Begun;
    int word = 0;           // his own: 1 that his side has won, -1 that it has lost
    bool hasWon = false;    // and is rewarded for it
    bool isAstray = false;  // his client has computed another match than most
    bool hasGone = false;   // before it can have ended, as the game server has seen
    int toldEnd = -1;       // the turn at which he has told the game server that it was over
    int energy = 0;         // that he has paid
};

/// An online match that is over, for the referee, while somebody may still claim to have won it.
struct FoughtMatch {
    static constexpr const char* Table = "foughtmatches";
    static constexpr int Keys = 1;
    static constexpr auto Life = engine::TimeSpan::Of(0, 1, 0, 0);  // who speaks later changes nothing any more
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

/// Puts right who was rewarded for the wrong end, by what is known now.
void Settle(Database& database, const Game& game);

/// Whether the referee has to see an online match before that player's `game_finish` can be answered.
bool NeedsReferee(Database& database, int game, uint32_t usn, const engine::Json& message);
