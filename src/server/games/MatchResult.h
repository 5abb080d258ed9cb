#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Json.h"

class Database;
struct Game;
struct GamePart;

// Who has won an online match.
//
// Nobody is paid before there is a result, and none ever changes. When all players of both sides were there to the end
// and tell the same, that is it. In every other case the referee plays the match again, and it is what he sees. If he
// can't, a side that has given up or gone has lost. Whoever was there to the end is paid for it.

/// Notes what a player tells of the end in `game_finish`. False when he has no part in an online match that still needs
/// a result.
bool TellEnd(Database& database, int match, uint32_t usn, const engine::Json& message);

/// The side that has won; `Nobody` when only the referee can say. None while somebody who was there hasn't told.
std::optional<int> HearPlayers(Database& database, uint32_t match);

/// What the referee has seen is the result, unless there is one. A battle that the speaker has fought alone is reported
/// as his client does it.
void HearReferee(Database& database, Game& game, const GamePart& speaker, const engine::Json& told);
