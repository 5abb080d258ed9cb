// Beginnings and ends of games.

#include "engine/base/Text.h"
#include "server/Commands.h"
#include "server/games/GameRecord.h"

/// Only a match that the game server has begun, and for those who are in it.
static void StartMatch(Command& command) {
    const int game = command.Int("gameid");
    if (!command.database.Find<GamePart>(game, command.account.usn)) throw Refusal{Refusal::Failed};
    command.answer["gameid"] = engine::ToText(game);
}

std::span<const CommandRow> GameCommands() {
    static constexpr CommandRow rows[] = {
        {WebServerRequest::game_start_multi, StartMatch},
    };
    return rows;
}
