/*
 * Checks the commands that start and finish matches, campaign stages, challenges and expeditions.
 * What was played is first set in `GameInfo` and `DungeonManager`, because the reports are built
 * from there; the answer then changes the player in `me` and the results that the boards show.
 * Many tables are run in order on the same state, so the expected numbers of a row can depend on
 * the rows before it.
 */
#include "account/states/EventStates.h"
#include "account/states/ModeStates.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "engine/base/Clock.h"
#include "match/DungeonManager.h"
#include "support/CommandsTest.h"

using engine::Date;
using engine::Json;
using Mode = GameInfo::Mode;

struct GameCommandsTest : CommandsTest {
    GameInfo& game = *GameInfo::Singleton();
    DungeonManager& dungeons = *DungeonManager::Singleton();

    GameCommandsTest() {
        // Nine dungeons are needed because the challenge test chooses the index 8, and each needs
        // its stages before one can be selected.
        dungeons.dungeonList.resize(9);
        for (DungeonData& dungeon : dungeons.dungeonList)
            dungeon.stageList.resize(DungeonManager::StagesPerDungeon);
    }

    /// The chosen stage ends with so many stars.
    int Finish(int stars, Json::Entries members = {}) {
        // The stars have to be set before the request, which reports them. "lvup" is added to each
        // answer, so callers list only the members they care about.
        dungeons.SetResult(stars);
        web.DungeonFinish();
        members.push_back({"lvup", "N"});
        return server.Answer(Ok(std::move(members)));
    }
};

TEST_F(GameCommandsTest, TheServerIsToldWhoPlaysInWhichPlace) {
    me.user->usn = 101;
    me.user->hero = 5;
    // Only place 0 is taken; the five empty ones are reported as 0.
    game.room->userList.resize(6);
    game.room->userList[0] = me.user;
    game.enemy = {7, 9, 11};
    // In PvE the enemies 7, 9 and 11 take the places 1, 3 and 5, between the places of the
    // player's side. They have no user number, so "player" shows 0 for them. In a ranked match the
    // same enemies are left out.
    const std::pair<Mode, const char*> cases[] = {{Mode::PvE, "5,7,0,9,0,11"}, {Mode::RankMatch, "5,0,0,0,0,0"}};
    for (const auto& [mode, champs] : cases) {
        game.mode = mode;
        web.GameStartMulti();
        EXPECT_EQ(server.Sent()["player"].Text(), "101,0,0,0,0,0");
        EXPECT_EQ(server.Sent()["champ"].Text(), champs);
    }
}

TEST_F(GameCommandsTest, ReportsOfMatchesDifferByModeAndOutcome) {
    // A normal match reports "sync":"Y" even though the room says false; only the ranked one
    // follows the room. PvE leaves out mode, sync and result altogether.
    const struct {
        Mode mode;
        int victory;
        bool sync;
        const char* members;
    } cases[] = {
        {Mode::RankMatch, 1, false, R"("mode":"M","sync":"N","result":"W",)"},
        {Mode::RankMatch, -1, true, R"("mode":"M","sync":"Y","result":"L",)"},
        {Mode::NormalMatch, 1, false, R"("mode":"S","sync":"Y","result":"W",)"},
        {Mode::PvE, 0, true, ""},
    };
    for (const auto& each : cases) {
        // Set in every pass, because `GameFinish` empties it once the report is made.
        web.GameID = "g7";
        game.mode = each.mode;
        game.result.victory = each.victory;
        game.result.resultType = "0";
        game.room->sync = each.sync;
        web.GameFinish();
        // Only the beginning up to "ckill" is compared; the figures behind it don't matter here.
        const std::string begin = R"({"gameid":"g7",)" + std::string(each.members) + R"("ftype":"0","ckill")";
        EXPECT_EQ(Asked().substr(0, begin.size()), begin);
        EXPECT_EQ(web.GameID, "");
    }
}

TEST_F(GameCommandsTest, AMatchBringsWhatTheBoardShows) {
    game.mode = Mode::RankMatch;
    web.GameFinish();
    const std::string answer =
        Ok({{"exp", 30}, {"coin", 200}, {"boostcoin", 100}, {"lvup", "Y"}, {"user", UserObject()}});
    EXPECT_EQ(server.Answer(answer), WebServerRequest::Success);
    EXPECT_EQ(game.result.rewardGold, 200);
    EXPECT_EQ(game.result.boostGold, 100);
    EXPECT_TRUE(game.result.isLevelup);
    EXPECT_EQ(me.coin, 1200);
    web.GameFinish();
    // Unlike the other members, "lvup" is required: without it even code 200 ends as an error.
    EXPECT_EQ(server.Answer(Ok()), WebServerRequest::Result::Error) << "whether he has risen has to be told";
}

TEST_F(GameCommandsTest, AllThatAStageGivesIsKeptAndTenAreShown) {
    me.exp = 33;
    // The player already has 200 stones under key 1. The answer names the new total of 250 for the
    // same key, so the stock becomes 250, not 450, and the board shows the 50 that were added.
    me.Inven->InsertItem(std::make_shared<ItemInfo>(ItemObject(1, ItemInfo::EnchantStone, 200)));
    Json won = Json::List({ItemObject(1, ItemInfo::EnchantStone, 250), ItemObject(2, ItemInfo::Ticket, 8)});
    // Ten more items make twelve in all. The board has ten places: stone, ticket and the keys 10
    // to 17, so the last one shows 1200 + 17 = 1217. The keys 18 and 19 are kept but not shown.
    for (uint32_t key = 10; key < 20; ++key)
        won.Add(ItemObject(key, 1200 + key));
    Finish(3, {{"user", UserObject()}, {"relic", won}});
    EXPECT_EQ(game.result.currentExp, 33) << "the board counts up from here";
    EXPECT_EQ(me.Inven->GetCount(ItemInfo::EnchantStone), 250);
    EXPECT_EQ(me.Inven->GetCount(ItemInfo::Ticket), 8);
    EXPECT_EQ(me.Inven->items.size(), 12u);
    EXPECT_EQ(dungeons.rewardItem[0].count, 50);
    EXPECT_EQ(dungeons.rewardItem[1].count, 1);
    EXPECT_EQ(dungeons.rewardItem[9].code, 1217u);
    Finish(3);
    EXPECT_EQ(dungeons.rewardItem[0].count, 50) << "nothing was said of items";
    // An empty list is different from a missing one: it says that nothing was won and clears the
    // board.
    Finish(3, {{"relic", Json::List()}});
    EXPECT_EQ(dungeons.rewardItem[0].code, 0u) << "nothing of the stage before";
}

TEST_F(GameCommandsTest, ClearedStagesOpenTheNextAndEliteOnesUseChances) {
    dungeons.SetStage(4);
    // The rows build on each other. At level 1 a lost stage costs nothing and a won one takes a
    // chance, 3 to 2. The win at level 0 opens the next stage, so the best goes from 0 to 5. Level
    // 2 changes neither.
    const struct {
        int level, stars, chances, best;
    } cases[] = {{1, 0, 3, 0}, {1, 2, 2, 0}, {0, 0, 2, 0}, {0, 1, 2, 5}, {2, 1, 2, 5}};
    dungeons.getStage()->restCount = 3;
    for (const auto& each : cases) {
        dungeons.SetLevel(each.level);
        Finish(each.stars);
        EXPECT_EQ(dungeons.getStage()->restCount, each.chances) << each.level << each.stars;
        EXPECT_EQ(dungeons.MaxStage(), each.best) << each.level << each.stars;
    }
    dungeons.SetLevel(1);
    web.DungeonInit();
    server.Answer(Ok({{"rest", 3}, {"init", 1}}));
    EXPECT_EQ(dungeons.getStage()->restCount, 3);
    // Two sweeps take two chances, 3 to 1, and the 100 coins are split evenly, 50 for each. The
    // stage set as 4 is called "5" in the request, since the server counts from one.
    web.DungeonLoot(2);
    EXPECT_EQ(Asked(), R"({"stgid":"5","mode":"E","loot":2})");
    server.Answer(Ok({{"lvup", "N"}, {"coin", 100}, {"drop", *Json::Parse(R"([{"champ": 4}, {"champ": 5}])")}}));
    EXPECT_EQ(dungeons.getStage()->restCount, 1);
    ASSERT_EQ(dungeons.sweepResultList.size(), 2u);
    EXPECT_EQ(dungeons.sweepResultList[1].coin, 50);
}

TEST_F(GameCommandsTest, TheGoblinComesAfterTenStages) {
    // It takes level 17, no goblin already there, and the tenth stage. At level 16 the count
    // stands still at 9; with a goblin present it goes on to 10 but nobody comes. The stages are
    // finished with 0 stars, so lost ones count as well.
    const struct {
        int level, goblin, before, count;
        bool comes;
    } cases[] = {{16, 0, 9, 9, false}, {17, 0, 8, 9, false}, {17, 0, 9, 10, true}, {17, 1, 9, 10, false}};
    for (const auto& each : cases) {
        me.user->level = each.level;
        me.goblin = each.goblin;
        game.campainCompleteCount = each.before;
        // Cleared in each pass, or the third row would still show in the fourth.
        CampaignState::Singleton()->goblinCheck = false;
        Finish(0);
        EXPECT_EQ(game.campainCompleteCount, each.count) << each.level;
        EXPECT_EQ(CampaignState::Singleton()->goblinCheck, each.comes) << each.level;
    }
    // The server's number replaces the local count instead of being added to it.
    Finish(0, {{"goblinstages", 4}});
    EXPECT_EQ(game.campainCompleteCount, 4) << "the server doesn't count what was left";
}

TEST_F(GameCommandsTest, AWonChallengeShowsOneReward) {
    dungeons.SetDungeon(8);
    me.crytalCaveCount = 5;
    // A mark to show that a lost challenge leaves the reward alone. A won one overwrites it, with
    // code 0 if there were neither coins nor stones, and uses up one visit even then.
    dungeons.rewardItem[0].code = 77;
    const struct {
        int result, coins, stones;
        uint32_t code;
        int count, left;
    } cases[] = {{0, 500, 0, 77, 1, 5},
                 {1, 500, 0, ItemInfo::Coin, 500, 4},
                 {1, 0, 5, ItemInfo::EnchantStone, 5, 3},
                 {1, 0, 0, 0, 0, 2}};
    for (const auto& each : cases) {
        dungeons.SetResult(each.result);
        web.GameID = "g";
        // Three champions are given, but five are reported; the rest is filled with 0. The game id
        // stays, unlike after `GameFinish`.
        web.ChallengeModeFinish({1, 0, 1});
        EXPECT_EQ(Asked(), R"({"gameid":"g","clear":")" + std::to_string(each.result) + R"(","champ":[1,0,1,0,0]})");
        EXPECT_EQ(web.GameID, "g");
        server.Answer(Ok({{"coin", each.coins}, {"es", each.stones}}));
        EXPECT_EQ(dungeons.rewardItem[0].code, each.code);
        EXPECT_EQ(dungeons.rewardItem[0].count, each.count);
        EXPECT_EQ(me.crytalCaveCount, each.left);
    }
}

TEST_F(GameCommandsTest, AChallengeStartsWithItsShares) {
    const auto start = [&](const std::string& answer) {
        web.ChallengeModeStart();
        return server.Answer(answer);
    };
    // Five shares are expected. The fourth is kept as 1, while the 9 in the fifth place isn't
    // accepted and becomes 0.
    EXPECT_EQ(start(Ok({{"gameid", "c1"}, {"drop", "1,2,3,1,9"}})), WebServerRequest::Success);
    EXPECT_EQ(dungeons.rewards[3], 1u);
    EXPECT_EQ(dungeons.rewards[4], 0u);
    EXPECT_EQ(web.GameID, "c1");
    EXPECT_EQ(start(R"({"code": 400})"), 400);
    // Three shares are too few. The answer is refused as a whole, so its id "c2" isn't taken and
    // "c1" remains.
    EXPECT_EQ(start(Ok({{"gameid", "c2"}, {"drop", "1,2,3"}})), WebServerRequest::Result::Error);
    EXPECT_EQ(web.GameID, "c1");
}

TEST_F(GameCommandsTest, ExpeditionsEndByTheServersClock) {
    engine::Clock::SetNow(Date(2024, 5, 6, 20).ticks);
    // The server's clock is two hours behind the local one, so its 22:00 is stored as midnight,
    // the start of May 7.
    web.deltaTime = engine::TimeSpan::Of(0, 2, 0, 0);
    web.ExpeditionStart(2);
    server.Answer(Ok({{"grade", 2}, {"complete", "2024-05-06 22:00:00"}}));
    EXPECT_EQ(me.expedition, 2);
    EXPECT_EQ(me.expeditionTime, Date(2024, 5, 7));
    // The returned list is filled by the answer, with one item for the coins and one for the
    // rubies, in that order.
    const auto home = web.ExpeditionComplete(2, true);
    EXPECT_EQ(Asked(), R"({"ad":1})");
    server.Answer(Ok({{"coin", 30000}, {"ruby", 2}}));
    ASSERT_EQ(home->items.size(), 2u);
    EXPECT_EQ(home->items[0]->count, 30000);
    EXPECT_EQ(home->items[1]->code, uint32_t{ItemInfo::Ruby});
}
