#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "data/GameTerms.h"
#include "engine/base/Json.h"
#include "net/WebServerRequest.h"

/// A battle that a player fights alone: what was chosen for it, and what his client has been told of those who fight.
/// With his orders it goes again as it went for him. Of an online match the record tells who fights.
struct Battle {
    using Answer = std::pair<WebServerRequest::Code, engine::Json>;

    GameTerms::Mode mode = GameTerms::Mode::Campaign;
    GameTerms::Rule rule = GameTerms::Normal;
    int dungeon = 0, stage = 0, difficulty = 0;
    GameTerms::Map map = GameTerms::Arena;  // of a match
    std::vector<uint32_t> squad{};          // the player's own champion first
    std::vector<uint32_t> enemies{};        // of a match
    std::string formation{};                // of the arena, in place of a squad
    int opponent = 0;                       // there, of those on offer
    std::vector<Answer> answers{};          // of the server: the account, and the arena's opponents
    int turns = 0;                          // of an online match, as far as it is known
    int winner = 0;                         // there, if it has no end by then: the others have given up or gone
    int number = 0;                         // of the game
    int64_t begun = 0;                      // milliseconds of the server's stopwatch, which nobody puts back

    engine::Json Write() const;
    static Battle Read(const engine::Json& battle);
    /// How the referee reports an online match that has no end by then.
    engine::Json WithoutEnd() const;

    /// Makes this process the player's client, on its way into the battle.
    void Open() const;
};

/// One that is over, as text, with what its player has done in it; see `BattleRecord`. Of an online match the game
/// server knows both: what is recorded is what it tells somebody who comes back.
struct FoughtBattle {
    std::string battle{}, record{};
    uint32_t match = 0;   // number of an online one
    uint32_t player = 0;  // who tells of its end
};
