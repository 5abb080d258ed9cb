#include "server/games/MatchResult.h"

#include <algorithm>
#include <vector>

#include "engine/base/Text.h"
#include "server/games/GameRecord.h"
#include "server/referee/Battle.h"
#include "sim/ZKFixedUpdator.h"

using engine::Json;

static int WinnerBy(const GamePart& speaker, const Json& message) {
    return message["result"].Text() == "W" ? speaker.Side() : Game::Both - speaker.Side();
}

bool TellEnd(Database& database, int match, uint32_t usn, const Json& message) {
    const auto game = database.Find<Game>(match);
    auto part = database.Find<GamePart>(match, usn);
    if (!game || !part || part->state != GamePart::Playing) return false;
    if (game->winner != Game::Nobody || !game->battle.empty()) return false;
    part->told = WinnerBy(*part, message);
    database.Save(*part);
    return true;
}

/// Nobody needs the record of the match any more.
static void Settle(Database& database, Game& game) {
    database.Save(game);
    CountResult(database, game);
    database.Know<FoughtMatch>();
    database.Run("DELETE FROM foughtmatches WHERE game = ?", game.id);
}

std::optional<int> HearPlayers(Database& database, uint32_t match) {
    constexpr int shortest = 300;  // turns, a minute: the way to the other base takes longer
    Game game = database.Find<Game>(match).value_or(Game());
    if (game.winner != Game::Nobody) return game.winner;
    const std::vector<GamePart> parts = database.All<GamePart>("WHERE game = ?", match);
    int end = 0, sides = 0, words = 0;
    for (const GamePart& part : parts)
        if (part.told != Game::Nobody) end = std::max(end, part.last);
    if (end == GamePart::Still) return std::nullopt;  // the game server hears of it in a moment
    bool haveAllTold = true;
    for (const GamePart& part : parts) {
        if (!part.WasThere(end)) return Game::Nobody;  // or the others say so, who have stayed on after the end
        haveAllTold = haveAllTold && part.told != Game::Nobody;
        sides |= part.Side();
        words |= part.told;
    }
    if (!haveAllTold) return std::nullopt;
    if (end < shortest || sides != Game::Both || words == Game::Both) return Game::Nobody;
    game.winner = words;
    game.lasted = end;
    Database::Transaction transaction(database);
    Settle(database, game);
    transaction.Commit();
    return words;
}

/// Without the referee it is known only who has given up or gone. None of a match that the game server doesn't know.
static Json SeenByServer(Database& database, const Game& game) {
    const auto fought = database.Find<FoughtMatch>(game.id);
    const auto battle = fought ? Json::Parse(fought->battle) : std::nullopt;
    return battle ? Battle::Read(*battle).WithoutEnd() : Json();
}

void HearReferee(Database& database, Game& game, const GamePart& speaker, const Json& told) {
    if (game.winner != Game::Nobody) return;
    const Json seen = told.Find("winner") ? told : SeenByServer(database, game);
    const Json& report = seen.IsNone() ? told : seen;
    if (report.IsNone()) return;
    const Json* winner = report.Find("winner");
    game.winner = winner ? static_cast<int>(winner->Integer()) : WinnerBy(speaker, report);
    game.lasted = engine::IntOr(report["playtime"].ToText()) * ZKFixedUpdator::TURN_COUNT_EVERY_SECOND;
    game.isGivenUp = report["isGivenUp"].Integer() != 0;
    if (game.winner != Game::Nobody) Settle(database, game);
}
