#pragma once

#include <functional>
#include <string_view>

#include "engine/base/Json.h"

struct Battle;

/// Plays a battle again with what the player has done in it (see `BattleRecord`), in a process that has played nothing
/// yet. Gives what a client of this game has to tell of its end, as members of that command; nothing when the battle
/// hasn't ended within the record or the record is damaged. Of an online match it gives the "winner", a side of
/// `GameTerms`, which is `Neutral` when there is none yet, and its "playtime" in seconds; with "isGivenUp" it has no
/// end of its own. `watch` is told of each step.
engine::Json PlayAgain(const Battle& battle, std::string_view record, const std::function<void(float)>& watch = {});

/// The command with which this process's client tells how its battle has ended; null before that.
const engine::Json* FindReport();

/// The task of a process that the referee starts: a battle comes in, how it has ended goes out.
int JudgeBattle();
