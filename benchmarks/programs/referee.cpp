// Plays battles as restless players do, has each played again by the referee, and tells of every one that has gone
// another way there. Nothing may.
//     build/play/referee [BATTLES] [SEED] [KIND]      KIND: 0 campaign, 1 challenge, 2 arena, 3 match, 4 online

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <string>
#include <vector>

#include "HomeClient.h"
#include "OnlineMatch.h"
#include "data/ItemManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "match/DungeonManager.h"
#include "server/Goods.h"
#include "server/WatchedBattle.h"
#include "server/WebServer.h"
#include "server/games/CampaignRecord.h"
#include "server/games/GameRecord.h"
#include "support/TemporaryFolder.h"

using engine::Json;
using engine::ToText;

namespace {

/// In a process of its own; gives what it has written.
Json Apart(const std::function<Json()>& work) {
    // The child writes its result into a pipe as JSON text and the parent reads it back. Whatever
    // the work changes in memory, such as singletons or the clock, ends with the child, so one
    // battle can't colour the next.
    int ends[2];
    if (pipe(ends) != 0) std::abort();
    // Text still waiting in stdio buffers would be copied by the fork, and the child could print
    // it a second time.
    std::fflush(nullptr);
    const pid_t process = fork();
    if (process == 0) {
        close(ends[0]);
        const std::string text = work().Write();
        // One write may take only a part of a long text, so the loop goes on from where the last
        // one stopped. A failed write ends the child with 1, which the parent reports below.
        for (size_t sent = 0; sent < text.size();) {
            const ssize_t count = write(ends[1], text.data() + sent, text.size() - sent);
            if (count <= 0) _exit(1);
            sent += static_cast<size_t>(count);
        }
        // Leaves without running the exit handlers and static destructors that the child has
        // copied from its parent.
        _exit(0);
    }
    // The parent must give up its own writing end: while any is open, the read below never sees
    // the end of the text and would hang.
    close(ends[1]);
    std::string text;
    char part[65536];
    for (ssize_t count; (count = read(ends[0], part, sizeof part)) > 0;)
        text.append(part, static_cast<size_t>(count));
    close(ends[0]);
    int status = 0;
    // Waits only after the pipe has been read to its end. The other way round, a child with more
    // text than the pipe holds would block in write while the parent blocks here.
    waitpid(process, &status, 0);
    // This is the raw wait status, not the exit code: on Linux an exit with 1 is printed as 256.
    if (status != 0) std::printf("      a process has ended with %d\n", status);
    return Json::Parse(text).value_or(Json());
}

/// Likewise.
WatchedBattle WatchApart(const std::function<WatchedBattle()>& play) {
    // Only the report and the sums cross over from the other process; any other member of the
    // battle keeps its default here.
    const Json seen = Apart([&] {
        const WatchedBattle battle = play();
        Json sums = Json::List();
        for (const int sum : battle.sums)
            sums.Add(sum);
        return Json::Object({{"report", battle.report}, {"sums", std::move(sums)}});
    });
    WatchedBattle battle{.report = seen["report"]};
    for (const Json& sum : seen["sums"].Elements())
        battle.sums.push_back(static_cast<int>(sum.Integer()));
    return battle;
}

/// Champions of any strength, in any gear.
void Arm(Database& database, Account account) {
    const uint32_t usn = account.usn;
    account.level = Draw(20, 60);
    account.energy = 100;
    account.arenaLeft = account.gloryLeft = account.caveLeft = 3;
    database.Save(account);
    database.Know<Item>();
    database.Run("DELETE FROM items WHERE usn = ?", usn);
    for (uint32_t id = 1; id <= 21; ++id) {
        // A champion is never above the account's level, which has been drawn first.
        Champion champion{.usn = usn, .id = id, .grade = Draw(1, 5), .level = Draw(1, account.level)};
        for (uint32_t slot = 0; slot < 6; ++slot) {
            // The thousands follow the slot and the hundreds are drawn: slot 2 with a 3 gives 3 *
            // 1000 + 300 + 1 = 3301.
            const uint32_t code = (slot + 1) * 1000 + 100 * static_cast<uint32_t>(Draw(1, 3)) + 1;
            // Codes that the item table lacks leave the slot empty, and so does one draw in three.
            // That draw is made only for codes that exist, so a change of the table shifts all
            // later draws of the same seed.
            if (!ItemManager::Singleton()->item(code) || Draw(1, 3) == 1) continue;
            Item item{.usn = usn, .code = code, .level = Draw(1, 40), .isWorn = true};
            for (int option = 0; option < 3; ++option)
                item.DrawOption(option);
            // Saved before its id is read for the slot, since the item is made here without one.
            // The champion follows once all six slots are settled.
            database.Save(item);
            champion.slots[slot] = item.id;
        }
        database.Save(champion);
    }
}

// A client that can also reach past the server: Judge gives it the same database that the server
// works on, so gear and won stages are there without being played for.
class Player : public HomeClient {
public:
    Player(WebServer& server, Database& database) : HomeClient(server, "Referee"), database(database) {}

    Json Change() {
        // Arm saves the whole account, so it gets a fresh copy from the database. The look comes
        // afterwards and thus shows the new champions and gear.
        Arm(database, *database.Find<Account>(usn));
        return Look();
    }

    /// All stages before it, and bosses behind them too.
    void WinUntil(int stage) {
        // For stage 17 this saves 1 to 16 and then 30, 45, 60, 75 and 90.
        for (int other = 1; other <= 90; ++other) {
            StageRecord record{.usn = usn, .stage = other, .normal = 3, .elite = 3};
            if (other < stage || other % 15 == 0) database.Save(record);
        }
    }

private:
    Database& database;
};

// Draws again whenever a champion is already in the team, so all are different and stand in the
// order drawn. The size must not exceed the 21 champions there are, or the loop would never end.
std::vector<uint32_t> DrawTeam(size_t size) {
    std::vector<uint32_t> team;
    while (team.size() < size)
        if (const auto champion = static_cast<uint32_t>(Draw(1, 21)); std::ranges::find(team, champion) == team.end())
            team.push_back(champion);
    return team;
}
Json ToList(const std::vector<uint32_t>& team) {
    Json list = Json::List();
    for (const uint32_t champion : team)
        list.Add(champion);
    return list;
}

// One battle in two forms: `battle` is what the game is played from, while `start` with `wish`
// asks the server for the same battle and `end` names the request that reports it. Both forms must
// describe the same teams and places.
struct Course {
    std::string name;
    Battle battle;
    WebServerRequest::Code start;
    Json::Entries wish;
    std::string end;
};

Course Choose(Player& player, int kind, Json look) {
    // The look has to stay the first answer: Judge takes it from there for the battle before.
    const std::vector<Battle::Answer> answers{{WebServerRequest::user_info_get, std::move(look)}};
    if (kind == 0) {
        // Only each 15th stage can be drawn as elite. Stage 30 is sent to the server as 30, but
        // the battle counts from 0 and gets dungeon 1, stage 14; the name shows it as 2, 15.
        const int stage = Draw(1, 90), level = stage % 15 == 0 ? Draw(0, 1) : 0;
        player.WinUntil(stage);
        const auto team = DrawTeam(3);
        return {
            engine::Format("stage {0}, {1}, {2}", (stage - 1) / 15 + 1, (stage - 1) % 15 + 1, level),
            {.mode = GameTerms::Mode::Campaign,
             .dungeon = (stage - 1) / 15,
             .stage = (stage - 1) % 15,
             .difficulty = level,
             .squad = team,
             .answers = answers},
            WebServerRequest::game_campaign_start,
            {{"stgid", stage}, {"mode", level ? "E" : "N"}, {"slot1", team[0]}, {"slot2", team[1]}, {"slot3", team[2]}},
            "game_campaign_finish"};
    }
    if (kind == 1) {
        // Both are drawn from 0. The request counts them from 1, and the battle sets the dungeon
        // off by FirstChallenge instead.
        const int dungeon = Draw(0, 1), level = Draw(0, 1);
        const auto team = DrawTeam(5);
        return {engine::Format("challenge {0}, {1}", dungeon, level),
                {.mode = GameTerms::Mode::Challenge,
                 .dungeon = DungeonManager::FirstChallenge + dungeon,
                 .stage = level,
                 .squad = team,
                 .answers = answers},
                WebServerRequest::game_chmode_start,
                {{"dungeon", ToText(dungeon + 1)}, {"lv", level + 1}, {"champ", ToList(team)}},
                "game_chmode_finish"};
    }
    if (kind == 2) {
        std::string team;
        // The three champions take places 2, 5 and 8, which gives a text such as "2:7,5:12,8:3".
        for (int place = 2; const uint32_t champion : DrawTeam(3)) {
            team += engine::Format("{0}{1}:{2}", team.empty() ? "" : ",", place, champion);
            place += 3;
        }
        player.Ask("colosseum_def_set", {{"team", team}});
        const Json offers = player.Ask("colosseum_list");
        // An index into the offers, which must therefore hold at least three. The battle keeps the
        // index, while the request names the opponent by his usn.
        const int chosen = Draw(0, 2);
        const Json& other = offers["colosseum"].At(static_cast<size_t>(chosen));
        const Json defence = player.Ask("colosseum_info", {{"usn", other["usn"].Integer()}});
        Course course{"arena against " + other["nickname"].Text(),
                      {.mode = GameTerms::Mode::Arena, .formation = team, .opponent = chosen, .answers = answers},
                      WebServerRequest::game_colosseum_start,
                      {{"team", team}, {"fusn", other["usn"].ToText()}, {"defteam", defence["slot"].Text()}},
                      "game_colosseum_finish"};
        // The battle takes along the very answers that the opponent was chosen from, so index and
        // defence still fit when it is played.
        course.battle.answers.emplace_back(WebServerRequest::colosseum_list, offers);
        course.battle.answers.emplace_back(WebServerRequest::colosseum_info, defence);
        return course;
    }
    // Any kind not handled above ends here. Both sides are of equal size, but they are drawn apart
    // and may share champions.
    const int map = Draw(1, 2);
    const auto size = static_cast<size_t>(Draw(1, 3));
    const auto team = DrawTeam(size), enemies = DrawTeam(size);
    return {engine::Format("match of {0} on map {1}", size, map),
            {.mode = GameTerms::Mode::NormalMatch,
             .map = static_cast<GameTerms::Map>(map),
             .squad = team,
             .enemies = enemies,
             .answers = answers},
            WebServerRequest::game_start,
            {{"champid", team[0]}, {"map", map}, {"champs", ToList(team)}, {"enemies", ToList(enemies)}},
            "game_finish"};
}

// The player's game runs in one process and the referee's in another, with the server between
// them: it allows the start, takes the report and hands out the battle and record that the referee
// plays from. True means that their sums agree to the end; a start that isn't allowed counts as
// false.
bool Judge(int number, int kind) {
    Database database(":memory:");
    WebServer server(database, 1);
    Player player(server, database);
    const Course course = Choose(player, kind, player.Change());
    const std::string startName(WebServerRequest::NameOf(course.start));
    const Json started = player.Ask(startName, course.wish);
    if (started["code"].Integer() != 200) {
        std::printf("%s: not allowed, %s\n", course.name.c_str(), started.Write().c_str());
        return false;
    }
    // Another battle for the player's process only; the server is never asked to start it. The
    // referee isn't given it, so anything it leaves behind in the player's game can come to light
    // as a difference.
    const Battle before = Choose(player, Draw(0, 9) == 0 ? 3 : Draw(0, 1), course.battle.answers[0].second).battle;
    const WatchedBattle own = WatchApart([&] {
        return WatchedBattle::ByPlayer(course.battle, static_cast<uint32_t>(number), {course.start, started}, before);
    });
    // The server lives in this process, so by its clock the report arrives an hour after the
    // start, though the playing took far less. The clock isn't set back, and the referee's process
    // starts with the later time too.
    engine::Clock::SetMilliseconds(engine::Clock::Milliseconds() + 3'600'000);
    Json::Entries report = own.End().Members();
    report.push_back({"gameid", started["gameid"]});
    report.push_back({WebServerRequest::RecordMember, own.Record()});
    // The referee gets what the server gives back, not `course.battle`, so a battle that is kept
    // or read wrongly shows up as well.
    const FoughtBattle fought = server.BattleOf(player.Query(course.end, report)).value_or(FoughtBattle());
    const Battle battle = Battle::Read(Json::Parse(fought.battle).value_or(Json()));
    const auto begin = std::chrono::steady_clock::now();
    const WatchedBattle seen = WatchApart([&] { return WatchedBattle::ByReferee(battle, fought.record); });
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
    // Negative when no turn differs, otherwise the turn from which the two part.
    const int difference = own.FirstDifference(seen);
    const Json words = seen.End();
    std::printf("%s %s: %zu turns, record of %zu bytes, %.2f s, %s\n", difference < 0 ? "same " : "OTHER",
                course.name.c_str(), own.sums.size(), own.Record().size(), took.count(),
                (words["clear"].IsNone() ? words["result"] : words["clear"]).ToText().c_str());
    if (difference >= 0)
        std::printf("      from turn %d of %zu\n      %s\n      %s\n", difference, seen.sums.size(),
                    own.End().Write().c_str(), words.Write().c_str());
    std::fflush(stdout);
    return difference < 0;
}

// Several players' games and a server play one match, then the referee replays the match the
// server has kept. Each player's checksums and winner are held against the referee's.
bool JudgeOnline(int number) {
    using Mode = GameTerms::Mode;
    const TemporaryFolder folder;
    OnlineMatch match{.mode = Draw(0, 1) == 0 ? Mode::PvE : Mode::RankMatch,
                      .map = static_cast<GameTerms::Map>(Draw(1, 2)),
                      .size = Draw(1, 3),
                      .seed = static_cast<uint32_t>(number),
                      .folder = folder.path};
    // With the computer there are at least two, so a drawn 1 becomes 2 and a 3 stays.
    if (match.mode == Mode::PvE) match.size = std::max(match.size, 2);
    const std::string name = engine::Format("online match {0} {1} on map {2}", match.size,
                                            match.mode == Mode::PvE ? "with the computer" : "a team", int{match.map});
    const bool isPlayed = match.Play([](const std::string& file, const std::string& nickname) {
        Database accounts(file);
        // All of one player's champions and items go into his file together; without the commit
        // none of them would stay.
        Database::Transaction transaction(accounts);
        Arm(accounts, accounts.All<Account>("WHERE nickname = ?", nickname).at(0));
        transaction.Commit();
    });
    Database server(folder.path / "server" / "accounts.db");
    const auto kept = server.All<FoughtMatch>();
    if (!isPlayed || kept.size() != 1) {
        std::printf("OTHER %s: it has not been played\n", name.c_str());
        return false;
    }
    const auto begin = std::chrono::steady_clock::now();
    const Battle battle = Battle::Read(Json::Parse(kept[0].battle).value_or(Json()));
    const WatchedBattle seen = WatchApart([&] { return WatchedBattle::ByReferee(battle, kept[0].record); });
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
    const auto winner = static_cast<int>(seen.report["winner"].Integer());
    // Without any turns from the referee the loop below would find nothing to differ, so that case
    // must start as false.
    bool isSame = !seen.sums.empty();
    for (int player = 0; player < match.Players(); ++player) {
        const auto own = Checksums::Of(match.FolderOf(player));
        int turn = 0;
        // Stops at the first turn that the player lacks or has another sum for.
        while (turn < std::ssize(seen.sums) && own.contains(turn) &&
               own.at(turn) == seen.sums[static_cast<size_t>(turn)])
            ++turn;
        // All of the referee's turns must be matched, and the winner too. Turns that the player
        // has beyond those don't count: with 500 sums here, a player who has 503 can still agree.
        const bool isLikeHis = turn == std::ssize(seen.sums) && match.WinnerFor(player) == winner;
        if (!isLikeHis)
            std::printf("      player %d: turn %d of %zu, winner %d\n", player, turn, own.size(),
                        match.WinnerFor(player));
        isSame = isSame && isLikeHis;
    }
    std::printf("%s %s: %zu turns, record of %zu bytes, %.2f s, %d has won\n", isSame ? "same " : "OTHER", name.c_str(),
                seen.sums.size(), kept[0].record.size(), took.count(), winner);
    std::fflush(stdout);
    return isSame;
}

}  // namespace

int main(int count, char** arguments) {
    const int battles = count > 1 ? std::atoi(arguments[1]) : 20, seed = count > 2 ? std::atoi(arguments[2]) : 1;
    LoadRules();
    int others = 0;
    for (int number = seed; number < seed + battles; ++number) {
        // Seeded anew for each battle, so its draws don't depend on how many battles came before
        // it.
        engine::Random::Seed(static_cast<uint32_t>(number));
        // Without a KIND, number 20 is a match, 21 campaign, 22 challenge and 23 arena. Online
        // matches are played only when 4 is asked for.
        const int kind = count > 3 ? std::atoi(arguments[3]) : number % 10 == 0 ? 3 : number % 3;
        others += kind == 4 ? !JudgeOnline(number) : !Judge(number, kind);
    }
    std::printf("%d of %d have gone another way\n", others, battles);
    // The exit code lets a script tell whether every battle went the same way.
    return others == 0 ? 0 : 1;
}
