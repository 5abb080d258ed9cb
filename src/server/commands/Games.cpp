// Beginnings and ends of games. Each that has begun is rewarded once.

#include <algorithm>
#include <utility>

#include "account/Prices.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "net/game/stRoomAttr.h"
#include "server/Career.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "server/Mail.h"
#include "server/games/GameRecord.h"
#include "server/games/MatchResult.h"
#include "server/referee/Battle.h"

using engine::Json;

/// The names of the computer's champions: those of computer players whom one meets elsewhere too.
static Json NamesOfOthers(Command& command) {
    constexpr int places = 5;
    MakeRivals(command);
    Json names = Json::List();
    for (const Account& rival :
         command.database.All<Account>("WHERE usn < ? AND nickname <> ? ORDER BY RANDOM() LIMIT ?", FirstPlayer,
                                       command.account.nickname, places))
        names.Add(rival.nickname);
    return names;
}

/// Champions of a team as the player's client has drawn them for the computer, each once.
static std::vector<uint32_t> ReadTeam(const std::vector<Json>& list) {
    constexpr size_t most = 3;
    std::vector<uint32_t> team;
    for (const Json& champion : list) {
        const auto id = static_cast<uint32_t>(champion.Integer());
        if (id == 0) continue;
        const bool isKnown = id <= static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp);
        if (!isKnown || std::ranges::find(team, id) != team.end()) throw Refusal{};
        team.push_back(id);
    }
    if (team.empty() || team.size() > most) throw Refusal{};
    return team;
}

/// A game that a player has fought alone and not to its end counts for nothing.
static void Forget(Database& database, const GamePart& part) {
    database.Run("DELETE FROM gameparts WHERE game = ? AND usn = ?", part.game, part.usn);
    database.Run("UPDATE games SET battle = '' WHERE id = ?", part.game);
}

/// A player fights one game at a time. Those that he has left are never rewarded.
static void ForgetLeft(Command& command) {
    Database& database = command.database;
    database.Know<Game>();
    for (const GamePart& left :
         database.All<GamePart>("WHERE usn = ? AND state = ? AND game IN (SELECT id FROM games WHERE battle <> '')",
                                command.account.usn, int{GamePart::Playing}))
        Forget(database, left);
}

/// A match against the computer alone.
static void StartGame(Command& command) {
    Account& account = command.account;
    const auto champion = command.database.Find<Champion>(account.usn, command.Int("champid"));
    if (!champion || champion->grade == 0 || account.energy < Prices::MatchAlone) throw Refusal{Refusal::Failed};
    Battle battle{.mode = GameTerms::Mode::NormalMatch,
                  .squad = ReadTeam(command.List("champs")),
                  .enemies = ReadTeam(command.List("enemies"))};
    if (battle.squad[0] != champion->id || battle.squad.size() != battle.enemies.size()) throw Refusal{};
    account.energy -= Prices::MatchAlone;
    account.Refresh(command.now);

    const int map = engine::IntOr(command.message["map"].ToText()) == GameTerms::Arena ? stRoomAttr::ROOM_ATTR_ARENA
                                                                                       : stRoomAttr::ROOM_ATTR_BRIDGE;
    ForgetLeft(command);
    Game game{.attributes = stRoomAttr::ROOM_ATTR_TRAINING | map, .begun = command.now};
    command.database.Save(game);
    battle.map = map == stRoomAttr::ROOM_ATTR_ARENA ? GameTerms::Arena : GameTerms::Bridge;
    battle.answers = {{WebServerRequest::user_info_get, TellFighters(command, {champion->id})}};
    battle.number = static_cast<int>(game.id);
    battle.begun = engine::Clock::Milliseconds();
    game.battle = battle.Write().Write();
    command.database.Save(game);
    GamePart part{
        .game = game.id, .usn = account.usn, .hero = static_cast<int>(champion->id), .state = GamePart::Playing};
    command.database.Save(part);
    command.answer["gameid"] = engine::ToText(game.id);
    command.answer["others"] = NamesOfOthers(command);
    command.answer["user"] = account.Tell();
}

/// An online match goes on whatever he can pay. Gives what he has paid.
static int PayForMatch(Command& command, int energy) {
    const int paid = std::min(command.account.energy, energy);
    command.account.energy -= paid;
    command.account.Refresh(command.now);
    return paid;
}

/// An online match must have been begun by the game server, and for this player.
static void StartMatch(Command& command) {
    Account& account = command.account;
    const int id = command.Int("gameid");
    const auto game = command.database.Find<Game>(id);
    auto part = command.database.Find<GamePart>(id, account.usn);
    if (!game || !part || part->state > GamePart::Playing) throw Refusal{Refusal::Failed};
    if (part->state == GamePart::Begun) {
        if (!game->isRunning) throw Refusal{Refusal::Failed};  // it has ended without him, or with the server
        part->state = GamePart::Playing;
        part->energy = PayForMatch(command, Game::Energy(game->attributes));
        command.database.Save(*part);
    }
    command.answer["gameid"] = engine::ToText(id);
    command.answer["user"] = account.Tell();
}

// Ends ---------------------------------------------------------------------------------------------------------------

namespace {

struct Gains {
    int exp, coins;
};

}  // namespace

static const Gains& GainsOf(const Game& game, bool hasWon) {
    static constexpr Gains gains[2][2] = {{{40, 1000}, {70, 2500}}, {{60, 2000}, {110, 5000}}};  // lost and won
    return gains[!game.IsPvE()][hasWon];
}

static int KindOf(const Game& game) {
    const bool isRanked = game.attributes & stRoomAttr::ROOM_ATTR_RANK_PERSONAL;
    return isRanked && !game.IsPvE() ? Career::Ranked : Career::Normal;
}

void CountResult(Database& database, const Game& game) {
    const bool isRanked = KindOf(game) == Career::Ranked;
    for (const GamePart& part : database.All<GamePart>("WHERE game = ?", game.id)) {
        const bool hasWon = part.Side() == game.winner && part.WasThere(game.lasted);
        if (auto champion = database.Find<Champion>(part.usn, part.hero)) {
            ++(hasWon ? isRanked ? champion->rwin : champion->win : isRanked ? champion->rlose : champion->lose);
            database.Save(*champion);
        }
        if (!game.IsPvE() && !game.isAmongFriends)
            Add(database, {.usn = part.usn,
                           .kind = KindOf(game),
                           .champion = static_cast<uint32_t>(part.hero),
                           .played = 1,
                           .won = hasWon});
    }
}

/// `report` tells what he has done.
static void CountDeeds(Command& command, const Game& game, const GamePart& part, const Json& report) {
    constexpr int mostDeeds = 200, mostGold = 100'000;  // nobody does more in a match
    const auto told = [&](const char* name, int most) {
        return std::clamp(engine::IntOr(report[name].ToText()), 0, most);
    };
    Account& account = command.account;
    ++(game.IsPvE() ? account.practice : account.pvp);
    (game.IsPvE() ? account.upoai : account.upopvp) += told("upo", mostDeeds);
    if (game.IsPvE()) return;
    (KindOf(game) == Career::Ranked ? account.rwin : account.gwin) += part.hasWon;
    if (!game.isAmongFriends)
        Add(command.database, {.usn = part.usn,
                               .kind = KindOf(game),
                               .champion = static_cast<uint32_t>(part.hero),
                               .kills = told("ckill", mostDeeds),
                               .deaths = told("death", mostDeeds),
                               .assists = told("assist", mostDeeds),
                               .gold = told("gold", mostGold)});
}

/// Like everything else, a match counts on the day that its end is told; for quests that are open to him.
static void CountQuests(Command& command, const Game& game, bool hasWon) {
    const auto count = [&command](int id) {
        const QuestData* quest = FindQuest(id);
        if (quest && command.account.level >= quest->openLv) CountQuest(command, id);
    };
    const bool isArena = game.attributes & stRoomAttr::ROOM_ATTR_ARENA;
    if (game.IsAlone()) count(isArena ? QuestData::NormalMatchArena : QuestData::NormalMatchBridge);
    if (game.IsPvE()) return;
    count(isArena ? QuestData::RankMatchArena : QuestData::RankMatchBridge);
    if (hasWon) count(QuestData::FirstVictory);
}

/// The first matches of a day against the computer bring more, on each map. It comes as a mail, which says what for.
static void SendGiftOfDay(Command& command, const Game& game) {
    if (!(game.attributes & stRoomAttr::ROOM_ATTR_TRAINING) || game.isGivenUp) return;
    Diary diary = Diary::Today(command);
    const size_t map = game.attributes & stRoomAttr::ROOM_ATTR_ARENA ? 0 : 1;
    const auto& gifts = Prices::MatchesOfDay[map];
    if (diary.matchGifts[map] >= std::ssize(gifts)) return;
    const Prices::Gift& gift = gifts[diary.matchGifts[map]++];
    command.database.Save(diary);
    command.answer["matchgifts"] = diary.TellMatchGifts();
    const char* kind = gift.code == ItemInfo::Coin ? "C:0" : gift.code == ItemInfo::Ruby ? "R:0" : "I:1";
    Mail::Send(command, "match", engine::Format("{0}:{1}", kind, gift.count));
}

/// Nobody is paid for a match that he hasn't played to its end, however often he asks.
static void EndUnseen(Command& command, GamePart& part) {
    part.state = GamePart::Forfeited;
    command.database.Save(part);
    command.database.Run("UPDATE games SET battle = '' WHERE id = ?", part.game);
    Reward(command, 0, 0);
    command.answer["user"] = command.account.Tell();
}

static void FinishGame(Command& command) {
    Database& database = command.database;
    const int id = command.Int("gameid");
    auto game = database.Find<Game>(id);
    auto part = database.Find<GamePart>(id, command.account.usn);
    if (!game || !part || part->state != GamePart::Playing) throw Refusal{Refusal::Failed};
    const bool isAlone = !std::exchange(game->battle, {}).empty();
    HearReferee(database, *game, *part, command.report);
    const bool canPay = command.account.energy + part->energy >= 0;  // what a restart has given back may be spent
    if (game->winner == Game::Nobody || !part->WasThere(game->lasted) || !canPay) return EndUnseen(command, *part);
    part->state = GamePart::Rewarded;
    part->hasWon = part->Side() == game->winner;
    if (part->energy < 0) part->energy = PayForMatch(command, -part->energy);
    database.Save(*part);

    CountDeeds(command, *game, *part, isAlone ? command.report : command.message);
    CountQuests(command, *game, part->hasWon);
    const Gains& gains = GainsOf(*game, part->hasWon);
    Reward(command, gains.exp, gains.coins);
    SendGiftOfDay(command, *game);
    command.answer["user"] = command.account.Tell();
}

std::span<const CommandRow> GameCommands() {
    static constexpr CommandRow rows[] = {
        {WebServerRequest::game_start, StartGame},
        {WebServerRequest::game_start_multi, StartMatch},
        {WebServerRequest::game_finish, FinishGame},
    };
    return rows;
}
