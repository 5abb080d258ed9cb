/*
 * Plays battles a second time from their written records and checks that the result is the same,
 * that it settles who has won, and that rewards follow from it. The first tests replay inside this
 * process, with a real Match driven turn by turn where an online record is needed. The later ones
 * send a battle through a Referee, which hands it to a separate program: the real server binary
 * for Judged, or a small shell script from Pretender where only retries and waiting matter. Judged
 * connects both ends: the lobby's finish command reaches Judge, whose report decides what the
 * account gets.
 */
#include "server/referee/Referee.h"

#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <filesystem>
#include <fstream>

#include "LobbyVisit.h"
#include "TestPlayer.h"
#include "WatchedBattle.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKTurnEventDefine.h"
#include "engine/base/Clock.h"
#include "match/BattleRecord.h"
#include "match/DungeonManager.h"
#include "match/TrialMatch.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "net/game/stRoomAttr.h"
#include "server/Goods.h"
#include "server/games/CampaignRecord.h"
#include "server/games/GameRecord.h"
#include "server/games/Match.h"
#include "server/games/Room.h"
#include "sim/CTCTurnData.h"
#include "support/TemporaryFolder.h"

using engine::Json;

// Playing again ------------------------------------------------------------------------------------------------------

TEST(Replay, SeesWhatTheRestlessPlayerHasSeen) {
    const Battle boss{.dungeon = 0, .stage = 14, .squad = {5, 2, 8}, .number = 7},
        automatic{.mode = GameTerms::Mode::Challenge,
                  .dungeon = DungeonManager::FirstChallenge,
                  .squad = {8, 2, 5, 13, 16},
                  .number = 8};
    // Only the player's run is given this second battle; the referee's run gets none. The two must
    // agree although they don't start from the same past.
    const Battle before{.dungeon = 1, .stage = 3, .squad = {1, 2, 3}};
    for (const Battle& battle : {boss, automatic}) {
        const WatchedBattle own = WatchedBattle::ByPlayer(battle, static_cast<uint32_t>(battle.number), {}, before);
        const WatchedBattle again = WatchedBattle::ByReferee(battle, own.Record());
        // More than twenty orders show that the player really acted. Two idle runs would agree too
        // and prove little.
        EXPECT_GT(BattleRecord::Read(own.Record())->orders.size(), 20u);
        EXPECT_EQ(own.FirstDifference(again), -1) << own.End().Write() << "\n" << again.End().Write();
    }
}

TEST(Replay, OnlyTheOwnChampionObeys) {
    const Battle battle{.dungeon = 0, .stage = 2, .squad = {2, 5, 8}};
    const auto play = [&](int sender) {
        // A negative sender adds no orders at all, which gives the idle battle to compare with.
        BattleRecord record{.steps = 5000};
        CTCTurnData order;
        order.SetEvent(ZKTurnEventDefine::UseSkillToDirection);
        order.direction = {1, 0, 0};
        order.sender = static_cast<uint8_t>(sender);
        // Steps 30, 60 and so on up to 270 with four skills each make 36 orders for one sender.
        for (int step = 30; step < 300; step += 30)
            for (const uint8_t skill : {1, 2, 3, 4}) {
                order.skill = skill;
                // The record takes byteData, so the fields have to be packed anew after each
                // change of skill.
                order.ToBytes();
                if (sender >= 0) record.orders.push_back({step, order.byteData});
            }
        return WatchedBattle::ByReferee(battle, record.Write()).sums;
    };
    const std::vector<int> idle = play(-1);
    int obedient = 0;
    for (int unit = 0; unit < 4; ++unit)
        obedient += play(unit) != idle;
    // Of the senders 0 to 3, exactly one may change the checksums. Orders in the name of the other
    // three leave the battle as if nobody had played.
    EXPECT_EQ(obedient, 1);
}

/// His screen goes on with the next enemy by itself, as the player's own did. The record has that order already.
TEST(Replay, OrdersNothingByItself) {
    const Battle battle{.dungeon = 0, .stage = 2, .squad = {2, 5, 8}};
    BattleRecord record{.steps = 5000};
    CTCTurnData order;
    order.SetEvent(ZKTurnEventDefine::AttackTarget);
    PlayAgain(battle, record.Write(), [&](float) {
        // The target's number is known only inside a running battle, so a first replay without
        // orders looks it up. Zero stands for "none yet": the first living enemy found is kept,
        // and later frames don't replace it.
        for (const ZKUnitEntity* enemy : ZKGameWorld::Singleton()->EnemyInfo()->ourUnitList)
            if (enemy->IsAlive() && order.target == 0) order.target = static_cast<uint8_t>(enemy->instanceID);
    });
    ASSERT_NE(order.target, 0);
    order.ToBytes();
    // Nineteen orders, at the steps 30 to 570, all against the same enemy.
    for (int step = 30; step < 600; step += 30)
        record.orders.push_back({step, order.byteData});
    bool isFighting = false;
    size_t ordered = 0;
    PlayAgain(battle, record.Write(), [&](float) {
        isFighting |= ZKGameWorld::Singleton()->AutoTarget;
        // Overwritten at each call, so the count of the last one remains: the orders that the
        // scene itself has noted by then, apart from those it was given to replay.
        ordered = ZKScene_GamePlay::Singleton()->record.orders.size();
    });
    // Without this the zero below could merely mean that targets were never chosen automatically.
    EXPECT_TRUE(isFighting);
    EXPECT_EQ(ordered, 0u);
}

/// The game server's part of a duel, in which Red is idle.
struct RecordedDuel {
    // Both players sit and have their champions before the Match is made from the room, and both
    // report that they have loaded before the first turn passes.
    RecordedDuel() {
        for (int slot = 0; slot < std::ssize(players); ++slot) {
            TestPlayer& player = players[static_cast<size_t>(slot)];
            player.user = {.usn = 70u + static_cast<uint32_t>(slot), .level = 20};
            room.Sit(slot, player);
            room.seats[static_cast<size_t>(slot)].champ = {.hero = 2 + slot, .grade = 1, .level = 1};
        }
        room.phase = Room::Phase::Match;
        match = std::make_unique<Match>(room, 77, turnLength, 0);
        for (TestPlayer& player : players)
            match->Loaded(player, 100);
    }
    /// Blue attacks one of these units after the other, again and again.
    void Play(int turns, const std::vector<uint8_t>& targets) {
        // The end is counted from the turns already played, so calls add up: Play(20) and then
        // Play(3000) end at turn 3020 of the same match.
        for (const int end = turn + turns; turn < end;) {
            ++turn;
            // Both count as heard from at the very time that Pass gets next, so neither falls
            // silent although Red sends nothing.
            for (TestPlayer& player : players)
                player.Player::heard = turn * turnLength;
            match->Pass(turn * turnLength);
            // One order every 40 turns, which is 8 seconds at 200 ms a turn. With three targets,
            // turn 40 picks index 1, turn 80 index 2 and turn 120 index 0. An empty list has to
            // leave here, before the remainder by its size is taken.
            if (targets.empty() || turn % 40 != 0) continue;
            CTCTurnData order;
            order.SetEvent(ZKTurnEventDefine::AttackTarget);
            order.target = targets[static_cast<size_t>(turn / 40) % targets.size()];
            order.ToBytes();
            match->Command(players[0], {{order.byteData}});
        }
    }
    // Takes the record as it stands and replays it, so it can be asked in the middle of a match
    // and again later. The watch function is called during that replay, not during the match.
    int Winner(const std::function<void(float)>& watch = {}) const {
        const FoughtBattle fought = match->Record();
        const Json seen = PlayAgain(Battle::Read(*Json::Parse(fought.battle)), fought.record, watch);
        return static_cast<int>(seen["winner"].Integer());
    }

    static constexpr int turnLength = 200;  // milliseconds
    std::array<TestPlayer, 2> players{};
    Room room{1, stRoomAttr::ROOM_ATTR_PVP | stRoomAttr::ROOM_ATTR_BRIDGE | stRoomAttr::ROOM_ATTR_USERCNT_2, 5};
    std::unique_ptr<Match> match;
    int turn = 0;
};

TEST(Replay, SeesWhoHasWonOnline) {
    std::vector<uint8_t> turrets;
    const auto look = [&](float) {
        // Filled afresh at each call, so that after the replay the list holds the turrets of the
        // last look and no duplicates.
        turrets.clear();
        for (const ZKUnitEntity* unit : ZKGameWorld::Singleton()->EnemyInfo()->contTurret)
            turrets.push_back(static_cast<uint8_t>(unit->instanceID));
    };
    RecordedDuel duel;
    // Twenty turns without an order serve two ends: the replay must find no winner yet, and it
    // yields the turrets' numbers for the attack that follows.
    duel.Play(20, {});
    EXPECT_EQ(duel.Winner(look), Game::Nobody);
    ASSERT_FALSE(turrets.empty());
    duel.Play(3000, turrets);
    EXPECT_EQ(duel.Winner(), Game::Blue);
}

TEST(Replay, ADamagedRecordIsNone) {
    // 70'000 steps don't fit into 16 bits, and the two orders differ in length, so a count or size
    // that is stored too narrowly would show.
    BattleRecord record{.orders = {{3, {1}}, {500, {2, 3, 4}}}, .steps = 70'000};
    const std::string text = record.Write();
    ASSERT_TRUE(BattleRecord::Read(text));
    EXPECT_EQ(BattleRecord::Read(text)->orders, record.orders);
    EXPECT_EQ(BattleRecord::Read(text)->steps, record.steps);
    // A shortened text may still be readable up to the first order. What it must not do is pass
    // for the complete record with both orders.
    for (size_t length = 0; length < text.size(); length += 4) {
        const auto cut = BattleRecord::Read(text.substr(0, length));
        EXPECT_TRUE(!cut || cut->orders.size() < 2) << length;
    }
    // The second order is due at step 500, beyond the new end at 400.
    record.steps = 400;
    EXPECT_FALSE(BattleRecord::Read(record.Write())) << "an order after the end";
    EXPECT_FALSE(BattleRecord::Read("no record"));
}

// What the server makes of it ----------------------------------------------------------------------------------------

namespace {

// Referee and report are plain pointers that the coroutine uses after it has been suspended, so
// both must outlive the run of the context. No answer becomes an empty Json.
asio::awaitable<void> Hear(Referee* referee, FoughtBattle battle, Json* report) {
    const std::optional<Json> seen = co_await referee->Watch(std::move(battle), "home");
    *report = seen.value_or(Json());
}

/// A player whose battles are judged as they are for everybody.
struct Judged : LobbyVisit {
    // Become() comes last, after the account and the champions are changed. Tests that change them
    // further call it again.
    Judged() {
        guest.referee = [this](const WebQuery& query) { return Judge(query); };
        account.tutorial = TutorialStep::Done;
        server.database.Run("UPDATE champions SET level = 40, grade = 5");
        Become();
    }
    // Answers within the call: it has its own context and runs it until both questions are
    // answered. A query without a usable battle gets an empty report and isn't counted in judged.
    Json Judge(const WebQuery& query) {
        const auto battle = server.web.BattleOf(query);
        if (!battle) return {};
        ++judged;
        asio::io_context context;
        // The server's program is expected in the same folder as this test's own executable.
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        Referee referee(context, folder / "teambattle-server");
        Json report, again;
        // Both questions about the same battle are put before the context runs, so the second
        // doesn't wait for the first one's answer.
        for (Json* place : {&report, &again})
            asio::co_spawn(context, Hear(&referee, *battle, place), asio::detached);
        context.run();
        EXPECT_EQ(report, again) << "who asks again hears the same";
        return report;
    }
    static void PassHour() { engine::Clock::SetMilliseconds(engine::Clock::Milliseconds() + 3'600'000); }

    int judged = 0;
};

}  // namespace

namespace {

/// A program that plays no battle: it does as it is told with each and says what it was asked.
struct Pretender {
    explicit Pretender(const std::string& habits) {
        // After its habits the script becomes cat, which returns its input: the report is then the
        // question itself. The stream is a temporary and closes at the end of this statement,
        // before the script is made executable and run.
        std::ofstream(program) << "#!/bin/sh\n" << habits << "\nexec cat\n";
        std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    }

    // Must stay above program, whose path is built from it; members are initialised in the order
    // of declaration.
    TemporaryFolder folder;
    const std::string program = folder.path / "judge";
};

asio::awaitable<void> ReportTwice(Referee* referee, std::vector<std::optional<Json>>* answers) {
    for (int report = 0; report < 2; ++report) {
        FoughtBattle battle{.battle = "a battle"};
        answers->push_back(co_await referee->Watch(std::move(battle), "home"));
    }
}

}  // namespace

/// A busy machine ends what takes much memory. The player sends the same report again.
TEST(Referee, NobodyPaysForALostProcess) {
    // The script adds a line to a file beside it at each run and kills itself while there are no
    // more than two. So runs one and two die and run three answers. The other script dies every
    // time.
    const Pretender twice("echo >> $0.tries; test $(wc -l < $0.tries) -gt 2 || kill -9 $$"), always("kill -9 $$");
    asio::io_context context;
    Referee hindered(context, twice.program), hopeless(context, always.program);
    std::vector<std::optional<Json>> heard, unheard;
    asio::co_spawn(context, ReportTwice(&hindered, &heard), asio::detached);
    asio::co_spawn(context, ReportTwice(&hopeless, &unheard), asio::detached);
    context.run();
    ASSERT_EQ(heard.size(), 2u);
    EXPECT_FALSE(heard[0]);
    EXPECT_EQ((*heard[1])["battle"].Text(), "a battle");
    ASSERT_EQ(unheard.size(), 2u);
    EXPECT_FALSE(unheard[0]);
    // No value means that the player may ask again; an empty report is a final answer, here after
    // the second try.
    EXPECT_TRUE(unheard[1] && unheard[1]->IsNone()) << "nobody asks for ever";
}

TEST(Referee, NobodyKeepsAllOthersWaiting) {
    constexpr int greedy = 10, battles = 6;
    const Pretender program("");
    asio::io_context context;
    Referee referee(context, program.program);
    std::vector<std::string> heard;
    const auto fight = [&](std::string battle, std::string address) {
        // The handler adds to the list when an answer comes, so the list shows the order of
        // answers and not that of questions.
        asio::co_spawn(context, referee.Watch({std::move(battle), ""}, std::move(address)),
                       [&](const std::exception_ptr&, const std::optional<Json>& report) {
                           heard.push_back((*report)["battle"].Text());
                       });
    };
    for (int address = 0; address < greedy; ++address)
        for (int battle = 0; battle < battles; ++battle)
            fight(std::to_string(address * battles + battle), "greedy " + std::to_string(address));
    fight("another", "other");
    context.run();
    ASSERT_EQ(heard.size(), greedy * battles + 1u);
    // The other address asks last, after 60 battles. Served in the order of asking it would come
    // about 61st; it has to be among the first 20 of the 61 answers.
    EXPECT_LT(std::ranges::find(heard, "another") - heard.begin(), 2 * greedy);
}

TEST_F(Judged, AStageThatIsWonIsRewarded) {
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::Campaign;
    game.team = GameInfo::Blue;
    game.champs = {2, 1, 3};
    DungeonManager::Singleton()->SetDungeon(0);
    DungeonManager::Singleton()->SetStage(0);
    client.web.DungeonStart();
    ASSERT_EQ(client.web.ReceivePacket(), 200);
    PassHour();
    ZKGlobalData::Singleton()->isStartedFromIntro = true;
    // The first answer to the finish command gets lost on its way, so the client has to send it
    // again.
    lostAnswers = 1;
    about = "game_campaign_finish";
    engine::LoadScene("Campaign");
    RestlessPlayer player(3);
    for (int frame = 0; frame < 300; ++frame)
        player.Frame();
    // The restless player has left some orders in the record by now. The rest is hurried until the
    // server's account shows the stage, for at most 1000 rounds.
    for (int frame = 0; frame < 1000 && Held().maxstg == 0; ++frame)
        TrialMatch::Hurry();
    // The client counts stages from 0 and the server from 1: dungeon 0, stage 0 is stage 1 there.
    EXPECT_EQ(Held().maxstg, 1);
    EXPECT_EQ(DungeonManager::Singleton()->Result(), server.database.Find<StageRecord>(account.usn, 1)->normal);
    EXPECT_GT(Held().coin, account.coin);
    const int coins = Held().coin;
    Run(3);
    EXPECT_EQ(lostAnswers, 0);
    EXPECT_EQ(MyInfo::Singleton()->coin, coins) << "the answer was lost, and came with the repeat";
    // The repeat gets its answer without a second judgement, and the coins aren't paid twice.
    EXPECT_EQ(judged, 1);
}

TEST_F(Judged, AVictoryIsNotTakenForGranted) {
    server.database.Run("UPDATE champions SET level = 1, grade = 1");
    account.maxstg = 14;
    Become();
    const std::string idle = BattleRecord{.steps = 4000}.Write(), endless = BattleRecord{.steps = 40'000'000}.Write();
    guest.lastNumber = server.database.Number("SELECT MAX(lastNumber) FROM signins");
    // Each record comes with the same claim of a full clear in 60 seconds. An empty one, an
    // unreadable one, an idle battle and one of 40 million steps: only one of the four gets as far
    // as the referee.
    for (const std::string& record : {std::string(), std::string("?"), idle, endless}) {
        const Json start =
            guest.Ask("game_campaign_start", {{"stgid", 15}, {"mode", "N"}, {"slot1", 1}, {"slot2", 2}, {"slot3", 3}});
        ASSERT_EQ(start["code"].Integer(), 200);
        PassHour();
        // Read after the start, so that the comparison covers the finish alone.
        const int coins = Held().coin;
        const Json end = guest.Ask("game_campaign_finish",
                                   {{"gameid", start["gameid"]}, {"clear", "3"}, {"ctime", "60"}, {"record", record}});
        // The command itself succeeds; only the reward and the progress are withheld.
        EXPECT_EQ(end["code"].Integer(), 200);
        EXPECT_EQ(Held().coin, coins) << record;
        EXPECT_EQ(Held().maxstg, 14) << record;
    }
    EXPECT_EQ(judged, 1) << "only one could be true";
    EXPECT_EQ(
        guest.CodeOf("game_campaign_start", {{"stgid", 15}, {"mode", "N"}, {"slot1", 1}, {"slot2", 1}, {"slot3", 1}}),
        Refusal::Failed)
        << "nobody fights beside himself";
}

/// Else he would win battles that the server sees him lose.
TEST_F(Judged, HisChampionsAreAsStrongAsTheServerKnows) {
    constexpr uint32_t champion = 5;
    server.database.Run("UPDATE champions SET level = 10, grade = 2, stones = 500");
    Item armor{.usn = account.usn, .code = 2101},
        stones{.usn = account.usn, .code = ItemInfo::EnchantStone, .count = 99};
    for (int option = 0; option < 3; ++option)
        armor.DrawOption(option);
    server.database.Save(armor);
    server.database.Save(stones);
    account.coin = 1'000'000;
    Become();
    // Looks the champion up again at each call, since Become() signs in anew, and lays out every
    // part of every value in one list.
    const auto stats = [] {
        std::vector<float> parts;
        ZKStatusData& status = *MyInfo::Singleton()->getChamp(champion)->finalStatus;
        for (int index = 0; index < ZKStatusData::STATUSTYPEINDEX_END; ++index)
            for (int part = 0; part < ZKStatusData::VALUETYPE_SIZE; ++part)
                parts.push_back(status.Item(index, part));
        return parts;
    };
    const std::vector<float> before = stats();
    client.web.ItemEquip(champion, ItemInfo::Armor, armor.id);
    client.web.ItemUpgrade(armor.id, 1, 5);
    client.web.RequestGrantMagic(armor.id, 1);
    client.web.LevelUpChamp(champion);
    client.web.UpgradeChamp(champion);
    // The five requests above wait in a list, and each call takes in an answer until none is left.
    while (!client.web.requestList.empty())
        EXPECT_EQ(client.web.ReceivePacket(), 200);
    const std::vector<float> grown = stats();
    // Makes sure that the armor and the upgrades had an effect at all, or the last comparison
    // would hold for nothing.
    EXPECT_NE(grown, before);
    Become();
    // The grown values came about step by step in the client; these come from a new sign-in. They
    // must be equal to the last bit.
    EXPECT_EQ(stats(), grown);
}
