// Beginnings and ends of games. Each that has begun is rewarded once.

#include <algorithm>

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
#include "server/referee/Battle.h"
#include "sim/ZKFixedUpdator.h"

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

/// An online match must have been begun by the game server, and for this player. It goes on whatever he can pay.
static void StartMatch(Command& command) {
    Account& account = command.account;
    const int id = command.Int("gameid");
    const auto game = command.database.Find<Game>(id);
    auto part = command.database.Find<GamePart>(id, account.usn);
    if (!game || !part || part->state == GamePart::Rewarded) throw Refusal{Refusal::Failed};
    if (part->state == GamePart::Begun) {
        if (!game->isRunning) throw Refusal{Refusal::Failed};  // it has ended without him, or with the server
        part->state = GamePart::Playing;
        part->energy = std::min(account.energy, Game::Energy(game->attributes));
        command.database.Save(*part);
        account.energy -= part->energy;
        account.Refresh(command.now);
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

static constexpr int Both = Game::Blue | Game::Red;

/// The side that has won by a player's word; `Nobody` when he says nothing.
static int ClaimOf(const GamePart& part) {
    return part.word > 0 ? part.Side() : part.word < 0 ? Both - part.Side() : Game::Nobody;
}

/// The side that has won by what all players say and the game server has seen: `Both` when somebody is wrong.
static int ClaimsOf(const Game& game, const std::vector<GamePart>& parts) {
    int claims = game.winner;
    for (const GamePart& part : parts)
        claims |= ClaimOf(part);
    return claims;
}

/// The referee counts more than any word. Against the computer nobody contradicts, so there nobody else counts.
static int WinnerOf(const Game& game, const std::vector<GamePart>& parts) {
    if (game.seen != Game::Nobody || game.IsPvE()) return game.seen;
    const int claims = ClaimsOf(game, parts);
    return claims == Both ? Game::Nobody : claims;
}

/// A player who has told long before the end that it was over hasn't defeated the computer: the others won without him.
static bool HasWon(const Game& game, const GamePart& part, int winner) {
    constexpr int grace = 100;  // turns
    const bool hasLeft = part.toldEnd >= 0 && part.toldEnd + grace < game.lasted;
    return part.Side() == winner && !(game.IsPvE() && hasLeft);
}

static int KindOf(const Game& game) {
    const bool isRanked = game.attributes & stRoomAttr::ROOM_ATTR_RANK_PERSONAL;
    return isRanked && !game.IsPvE() ? Career::Ranked : Career::Normal;
}

/// Each match is written down as a lost one first. -1 takes the victory back.
static void CountVictory(Database& database, Account& account, const Game& game, const GamePart& part, int times) {
    const bool isRanked = KindOf(game) == Career::Ranked;
    if (auto champion = database.Find<Champion>(part.usn, part.hero)) {
        (isRanked ? champion->rwin : champion->win) += times;
        (isRanked ? champion->rlose : champion->lose) -= times;
        database.Save(*champion);
    }
    if (game.IsPvE()) return;
    (isRanked ? account.rwin : account.gwin) += times;
    if (!game.isAmongFriends)
        Add(database,
            {.usn = part.usn, .kind = KindOf(game), .champion = static_cast<uint32_t>(part.hero), .won = times});
}

static void Correct(Database& database, const Game& game, GamePart& part, int winner) {
    const bool hasWon = part.Side() == winner;
    auto account = database.Find<Account>(part.usn);
    if (part.state != GamePart::Rewarded || part.hasWon == hasWon || !account) return;
    const Gains &due = GainsOf(game, hasWon), &paid = GainsOf(game, part.hasWon);
    if (hasWon) {
        account->Earn(due.exp - paid.exp, due.coins - paid.coins);
    } else {
        account->coin = std::max(account->coin + due.coins - paid.coins, 0);
        account->exp = std::max(account->exp + due.exp - paid.exp, 0);
    }
    CountVictory(database, *account, game, part, hasWon ? 1 : -1);
    database.Save(*account);
    part.hasWon = hasWon;
    database.Save(part);
}

/// Rewards stay as they are while somebody is wrong: the referee will see. Against the computer he has done so already.
void Settle(Database& database, const Game& game) {
    std::vector<GamePart> parts = database.All<GamePart>("WHERE game = ?", game.id);
    if (game.IsPvE() || (game.seen == Game::Nobody && ClaimsOf(game, parts) == Both)) return;
    const int winner = WinnerOf(game, parts);
    for (GamePart& part : parts)
        Correct(database, game, part, winner);
}

/// `report` tells what he has done.
static void CountMatch(Command& command, const Game& game, const GamePart& part, const Json& report) {
    constexpr int mostDeeds = 200, mostGold = 100'000;  // nobody does more in a match
    const auto told = [&](const char* name, int most) {
        return std::clamp(engine::IntOr(report[name].ToText()), 0, most);
    };
    if (auto champion = command.database.Find<Champion>(part.usn, part.hero)) {
        ++(KindOf(game) == Career::Ranked ? champion->rlose : champion->lose);
        command.database.Save(*champion);
    }
    ++(game.IsPvE() ? command.account.practice : command.account.pvp);
    (game.IsPvE() ? command.account.upoai : command.account.upopvp) += told("upo", mostDeeds);
    if (!game.IsPvE() && !game.isAmongFriends)
        Add(command.database, {.usn = part.usn,
                               .kind = KindOf(game),
                               .champion = static_cast<uint32_t>(part.hero),
                               .played = 1,
                               .kills = told("ckill", mostDeeds),
                               .deaths = told("death", mostDeeds),
                               .assists = told("assist", mostDeeds),
                               .gold = told("gold", mostGold)});
}

/// The first matches of a day against the computer bring more, on each map. It comes as a mail, which says what for.
static void SendGiftOfDay(Command& command, const Game& game) {
    if (!(game.attributes & stRoomAttr::ROOM_ATTR_TRAINING)) return;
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

/// A match is too short to be won as long as the way to the other base takes, whoever plays. Victories over players who
/// have gone or given up need no word: the game server has seen them. It knows parts of a second, commands don't.
static bool CanBeWon(const Game& game, engine::Date now) {
    constexpr auto shortest = engine::TimeSpan::Of(0, 0, 1, 0), second = engine::TimeSpan::Of(0, 0, 0, 1);
    return now + second <= game.begun || now >= game.begun + shortest;  // the clock was put back
}

/// Nobody is paid for a match that he hasn't played to its end.
static void EndUnseen(Command& command, const GamePart& part) {
    Forget(command.database, part);
    Reward(command, 0, 0);
    command.answer["user"] = command.account.Tell();
}

/// Clients of players who leave an online match tell nothing of its end.
static bool HasSeenEnd(const Game& game, const GamePart& part, engine::Date now) {
    const bool hasLeft = part.hasGone && part.toldEnd < 0;
    return !hasLeft && (game.winner != Game::Nobody || CanBeWon(game, now));
}

/// A player whose client has computed another match is believed only when he owns up to his defeat.
static int WordOf(const Game& game, const GamePart& part, const Json& report, engine::Date now) {
    const std::string& result = report["result"].Text();
    if (result == "L") return -1;
    return result == "W" && CanBeWon(game, now) && !part.isAstray ? 1 : 0;
}

static bool IsInDoubt(Database& database, const Game& game, const GamePart& speaker) {
    if (game.seen != Game::Nobody) return false;
    if (game.IsPvE()) return speaker.word > 0;
    return (ClaimsOf(game, database.All<GamePart>("WHERE game = ?", game.id)) | ClaimOf(speaker)) == Both;
}

static bool IsLate(const Game& game, engine::Date now) {
    return !game.ended.Never() && now >= game.ended + FoughtMatch::Life;
}

bool NeedsReferee(Database& database, int id, uint32_t usn, const Json& message) {
    const engine::Date now = engine::Date::Now();
    const auto game = database.Find<Game>(id);
    auto part = database.Find<GamePart>(id, usn);
    if (!game || !part || part->state != GamePart::Playing || !game->battle.empty() || IsLate(*game, now)) return false;
    if (!HasSeenEnd(*game, *part, now)) return false;
    part->word = WordOf(*game, *part, message, now);
    return IsInDoubt(database, *game, *part);
}

/// When the referee has seen an online match, nobody's word counts any more: without an end in it, all who have told of
/// one were wrong. When he hasn't, the word of somebody who contradicts others or comes too late is none.
static void Judge(Command& command, Game& game, GamePart& part) {
    const Json* winner = command.report.Find("winner");
    if (winner && game.seen == Game::Nobody) {
        game.seen = static_cast<int>(winner->Integer());
        game.lasted = static_cast<int>(command.report["playtime"].Integer()) * ZKFixedUpdator::TURN_COUNT_EVERY_SECOND;
        part.word = 0;
        command.database.Save(game);
        command.database.Run("UPDATE gameparts SET word = 0 WHERE game = ?", game.id);
    } else if (IsLate(game, command.now) || IsInDoubt(command.database, game, part)) {
        part.word = 0;
    }
}

static void ForgetWhenTold(Database& database, int id) {
    database.Know<FoughtMatch>();
    database.Run(
        "DELETE FROM foughtmatches WHERE game = ?1 AND NOT EXISTS (SELECT 1 FROM gameparts WHERE game = ?1 AND "
        "state <> ?2)",
        id, int{GamePart::Rewarded});
}

static void FinishGame(Command& command) {
    Account& account = command.account;
    Database& database = command.database;
    const int id = command.Int("gameid");
    auto game = database.Find<Game>(id);
    auto part = database.Find<GamePart>(id, account.usn);
    if (!game || !part || part->state != GamePart::Playing) throw Refusal{Refusal::Failed};
    const bool isAlone = !game->battle.empty();
    if (isAlone) database.Run("UPDATE games SET battle = '' WHERE id = ?", id);
    const bool isSeen = isAlone ? !command.report.IsNone() : HasSeenEnd(*game, *part, command.now);
    if (!isSeen) return EndUnseen(command, *part);
    const Json& report = isAlone ? command.report : command.message;
    part->state = GamePart::Rewarded;
    part->word = WordOf(*game, *part, report, command.now);
    if (!isAlone)
        Judge(command, *game, *part);
    else if (part->word > 0)
        game->seen = part->Side();
    database.Save(*part);

    part->hasWon = HasWon(*game, *part, WinnerOf(*game, database.All<GamePart>("WHERE game = ?", id)));
    database.Save(*part);
    Settle(database, *game);
    ForgetWhenTold(database, id);

    CountMatch(command, *game, *part, report);
    if (part->hasWon) CountVictory(database, account, *game, *part, 1);
    const Gains& gains = GainsOf(*game, part->hasWon);
    Reward(command, gains.exp, gains.coins);
    SendGiftOfDay(command, *game);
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
