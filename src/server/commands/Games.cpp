// Beginnings and ends of games. Each that has begun is rewarded once.

#include <algorithm>

#include "engine/base/Text.h"
#include "net/game/stRoomAttr.h"
#include "server/Goods.h"
#include "server/games/GameRecord.h"

static constexpr int EnergyAgainstComputer = 3, EnergyAgainstPlayers = 5;

/// A match against the computer alone.
static void StartGame(Command& command) {
    Account& account = command.account;
    account.Refresh(command.now);
    const auto champion = command.database.Find<Champion>(account.usn, command.Int("champid"));
    if (!champion || champion->grade == 0 || account.energy < EnergyAgainstComputer) throw Refusal{Refusal::Failed};
    account.energy -= EnergyAgainstComputer;
    account.Refresh(command.now);

    Game game{.attributes = stRoomAttr::ROOM_ATTR_TRAINING, .begun = command.now};
    command.database.Save(game);
    GamePart part{
        .game = game.id, .usn = account.usn, .hero = static_cast<int>(champion->id), .state = GamePart::Playing};
    command.database.Save(part);
    command.answer["gameid"] = engine::ToText(game.id);
    command.answer["user"] = account.Tell();
}

/// Only a match that the game server has begun, and for those who are in it. It goes on whatever they can pay.
static void StartMatch(Command& command) {
    Account& account = command.account;
    const int id = command.Int("gameid");
    const auto game = command.database.Find<Game>(id);
    auto part = command.database.Find<GamePart>(id, account.usn);
    if (!game || !part || part->state == GamePart::Rewarded) throw Refusal{Refusal::Failed};
    account.Refresh(command.now);
    if (part->state == GamePart::Begun) {
        part->state = GamePart::Playing;
        command.database.Save(*part);
        const int price = game->IsPvE() ? EnergyAgainstComputer : EnergyAgainstPlayers;
        account.energy = std::max(account.energy - price, 0);
        account.Refresh(command.now);
    }
    command.answer["gameid"] = engine::ToText(id);
    command.answer["user"] = account.Tell();
}

static void FinishGame(Command& command) {
    struct Gains {
        int exp, coins;
    };
    constexpr Gains rewards[2][2] = {{{10, 100}, {25, 250}}, {{20, 150}, {40, 400}}};  // lost and won

    Account& account = command.account;
    const int id = command.Int("gameid");
    const auto game = command.database.Find<Game>(id);
    auto part = command.database.Find<GamePart>(id, account.usn);
    if (!game || !part || part->state != GamePart::Playing) throw Refusal{Refusal::Failed};
    part->state = GamePart::Rewarded;
    command.database.Save(*part);

    const bool isWon = command.message["result"].Text() == "W", isPvP = !game->IsPvE();
    Reward(command, rewards[isPvP][isWon].exp, rewards[isPvP][isWon].coins);
    ++(isPvP ? account.pvp : account.practice);
    if (isPvP && isWon) ++(game->attributes & stRoomAttr::ROOM_ATTR_RANK_PERSONAL ? account.rwin : account.gwin);
    if (auto champion = command.database.Find<Champion>(account.usn, part->hero)) {
        ++(isWon ? champion->win : champion->lose);
        command.database.Save(*champion);
    }
    command.answer["user"] = account.Tell();
}

std::span<const CommandRow> GameCommands() {
    static constexpr CommandRow rows[] = {
        {WebServerRequest::game_start, StartGame},
        {WebServerRequest::game_start_multi, StartMatch},
        {WebServerRequest::game_finish, FinishGame},
    };
    return rows;
}
