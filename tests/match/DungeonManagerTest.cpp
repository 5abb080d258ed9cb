/*
 * Checks the dungeon table itself and what the manager makes of selections, server answers and
 * battle results. The fixture starts a headless app, registers the rooms and takes the manager
 * singleton, whose table the tests then read directly. Server answers are given as JSON text, and
 * their effects are looked up in the stage they should have reached. Stages are addressed in two
 * ways: by dungeon and stage index from 0, and by one running number from 1, with fifteen numbers
 * to a dungeon.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "RegisterRooms.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/SkillInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "engine/base/Json.h"
#include "engine/scene/App.h"
#include "match/DungeonManager.h"

using engine::Json;

namespace {

struct DungeonManagerTest : testing::Test {
    // The result is dereferenced unchecked, so the text has to be valid JSON.
    static Json Parse(std::string_view text) { return *Json::Parse(text); }
    // Both indices start at 0 and are not checked. Stage(1, 0) is the stage the server calls 16.
    StageData& Stage(int dungeon, int stage) {
        return manager.dungeonList[static_cast<size_t>(dungeon)].stageList[static_cast<size_t>(stage)];
    }

    static DungeonManager& Load() {
        RegisterRooms();
        return *DungeonManager::Singleton();
    }

    // Members are initialised in the order they are declared, so the app has to stand before the
    // manager: it must exist when Load registers the rooms and asks for the singleton.
    engine::App app{{.headless = true}};
    DungeonManager& manager = Load();
};

// The field is a circle of radius 9.5 around the origin. Comparing squares saves the root, and the
// height plays no part.
bool IsOnField(StageData::GroundPoint point) {
    return point.x * point.x + point.z * point.z <= 9.5f * 9.5f;
}

}  // namespace

TEST_F(DungeonManagerTest, EveryStageCanBeFoughtAndGetsHarder) {
    // The first six dungeons are the campaign. After them come a dungeon with a single stage and
    // the two challenges with six stages each.
    constexpr size_t stages[] = {15, 15, 15, 15, 15, 15, 1, 6, 6};
    ASSERT_EQ(manager.dungeonList.size(), std::size(stages));
    EXPECT_EQ(manager.challengeDungeonReward.size(), 2u);
    ResourceInfoManager* tables = ResourceInfoManager::Singleton();
    // The unit table has to be loaded before the loops below look up enemies in it.
    tables->Initialize();
    tables->StartLoadResourceInfo();
    int hardest = 0;
    for (size_t d = 0; d < std::size(stages); ++d) {
        const DungeonData& dungeon = manager.dungeonList[d];
        ASSERT_EQ(dungeon.stageList.size(), stages[d]);
        EXPECT_NE(dungeon.name, "dungeon" + std::to_string(d));
        // The six campaign dungeons form one rising series, so the level reached is carried from
        // one into the next. From dungeon 6 on each starts again from 0.
        if (d >= 6) hardest = 0;
        for (const StageData& stage : dungeon.stageList) {
            // The distance from the first element is the stage's index, since the list lies in one
            // piece of memory.
            SCOPED_TRACE("dungeon " + std::to_string(d) + ", stage " + std::to_string(&stage - &dungeon.stageList[0]));
            // Three waves are the rule; a fourth is allowed in the campaign only.
            EXPECT_TRUE(stage.waveList.size() == 3 || (d < 6 && stage.waveList.size() == 4));
            ASSERT_EQ(stage.levelList.size(), stage.waveList.size());
            ASSERT_EQ(stage.spawnList.size(), stage.waveList.size());
            for (const auto& place : stage.spawn)
                EXPECT_TRUE(IsOnField(place));
            for (size_t wave = 0; wave < stage.waveList.size(); ++wave)
                for (size_t slot = 0; slot < StageData::Slots; ++slot) {
                    const int code = stage.waveList[wave][slot];
                    // A code of -1 marks an empty slot, which needs neither a unit nor a place.
                    if (code == -1) continue;
                    EXPECT_TRUE(tables->infoTable_UnitStatus->Find(static_cast<uint32_t>(code)));
                    EXPECT_TRUE(IsOnField(stage.spawnList[wave][slot]));
                }
            EXPECT_EQ(stage.isBoss, stage.BossID() != 0);
            if (stage.isBoss) {
                // The boss stands in its own slot of the last wave. It must have special skills
                // and a real name, not one that still begins with its text key.
                const auto boss = static_cast<uint32_t>(stage.waveList.back()[StageData::BossSlot]);
                EXPECT_FALSE(tables->infoTable_UnitStatus->Find(boss)->skillInfo->specialSkillList.empty());
                EXPECT_FALSE(ZKHeroDataDefine::BossName(boss).starts_with("bossName"));
                if (d < 6) {  // the elite campaign's, for those who have been farther
                    ASSERT_EQ(stage.eliteLevelList.size(), stage.waveList.size());
                    EXPECT_GT(stage.eliteLevelList.back()[StageData::BossSlot],
                              stage.levelList.back()[StageData::BossSlot]);
                }
            }
            // The first enemy of the first wave stands for the whole stage. Its level may stay the
            // same but not fall, and up to dungeon 6 it may rise by 10 at most: after a stage of
            // level 12 the next may open with 12 to 22.
            EXPECT_GE(stage.levelList[0][0], hardest);
            if (d < 7) {  // challenges open with the player's levels
                EXPECT_LE(stage.levelList[0][0], hardest + 10);
            }
            hardest = stage.levelList[0][0];
        }
    }
}

TEST_F(DungeonManagerTest, NoTwoOfTheFirstStagesInARowAreAlike) {
    const StageData* before = nullptr;
    // The number runs through two dungeons without a break, so the last stage of the first is also
    // compared with the first stage of the second: 15 becomes dungeon 1, stage 0.
    for (int number = 0; number < 2 * DungeonManager::StagesPerDungeon; ++number) {
        const StageData& stage =
            Stage(number / DungeonManager::StagesPerDungeon, number % DungeonManager::StagesPerDungeon);
        // Only waves that both stages have are compared. The sets ignore the slots, so the same
        // enemies in another order still count as alike.
        for (size_t wave = 0; before && wave < std::min(stage.waveList.size(), before->waveList.size()); ++wave)
            EXPECT_NE(std::multiset(stage.waveList[wave].begin(), stage.waveList[wave].end()),
                      std::multiset(before->waveList[wave].begin(), before->waveList[wave].end()))
                << "stage " << number + 1 << ", wave " << wave + 1;
        before = &stage;
    }
}

TEST_F(DungeonManagerTest, RefusesWhatTheTableDoesNotHold) {
    manager.SetDungeon(1);
    manager.SetStage(14);
    manager.SetLevel(2);
    // Dungeon 1 and stage 14 make 1 * 15 + 14 + 1 = 30.
    EXPECT_EQ(manager.StageID(), 30);
    // A wrong index is dropped and the earlier choice stays, as the unchanged 30 and level 2 show.
    for (int wrong : {-1, 99}) {
        manager.SetDungeon(wrong);
        manager.SetStage(wrong);
        manager.SetLevel(wrong);
        EXPECT_FALSE(manager.getDungeon(wrong));
    }
    EXPECT_EQ(manager.StageID(), 30);
    EXPECT_EQ(manager.Level(), 2);
    EXPECT_EQ(manager.RewardValue(), 0);
    EXPECT_TRUE(manager.getStage());
    // Changing the dungeon keeps the stage index, here 14. The manager then has no current stage,
    // and clears and rewards read as 0 until a fitting stage is set.
    manager.SetDungeon(7);
    EXPECT_FALSE(manager.getStage());  // it has six stages
    EXPECT_EQ(manager.Clear(), 0);
    EXPECT_EQ(manager.RewardValue() + manager.RewardBonusValue(), 0);
    manager.SetStage(1);
    // Challenge rewards are listed from dungeon 7 on, so dungeon 7 uses entry 0.
    EXPECT_EQ(manager.RewardValue(), manager.challengeDungeonReward[0].reward[1]);
    EXPECT_EQ(manager.RewardBonusValue(), manager.challengeDungeonReward[0].bonus[1]);
}

TEST_F(DungeonManagerTest, ProgressComesFromTheServerAndFromVictories) {
    // Number 16 is index 15, thus dungeon 1, stage 0. The third level is not in the answer and
    // stays at 0.
    manager.UpdateCampaignInfo(Parse(R"({"stgid": 16, "normal": 3, "elite": 2, "rest": 1, "init": 4})"));
    const StageData& first = Stage(1, 0);
    EXPECT_EQ(first.clear, (std::array<int, 3>{3, 2, 0}));
    EXPECT_EQ(first.restCount, 1);
    EXPECT_EQ(first.initCount, 4);
    // These have to pass without effect. 112 is the closest miss: index 111 gives dungeon 7, stage
    // 6, one past its six stages.
    for (const char* wrong : {R"({"stgid": 0})", R"({"stgid": -20})", R"({"stgid": 112})", R"({"stgid": 9999})", "{}"})
        manager.UpdateCampaignInfo(Parse(wrong));

    manager.UpdateMaxStage(17);
    // The mark does not go down, and 9999 lies beyond the table, so it is refused as well.
    for (int lower : {3, 0, -1, 9999})
        manager.UpdateMaxStage(lower);
    EXPECT_EQ(manager.MaxStage(), 17);
    // A mark of 17 gives one star to the stages up to number 17 that have none, except for bosses.
    // Number 17 is dungeon 1, stage 1, and the stage after it stays untouched.
    EXPECT_EQ(Stage(0, 13).clear[0], 1);
    EXPECT_EQ(Stage(0, 14).clear[0], 0);  // bosses tell of themselves
    EXPECT_EQ(first.clear[0], 3);         // the mark takes no stars away
    EXPECT_EQ(Stage(1, 1).clear[0], 1);
    EXPECT_EQ(Stage(1, 2).clear[0], 0);

    manager.SetDungeon(1);
    manager.SetLevel(1);
    // The elite level starts with the 2 stars from the server. Result follows the last battle
    // while Clear keeps the best: 1 leaves 2, 3 raises it, 0 leaves 3.
    for (const auto& [stars, best] : {std::pair{1, 2}, {3, 3}, {0, 3}}) {
        manager.SetResult(stars);
        EXPECT_EQ(manager.Result(), stars);
        EXPECT_EQ(manager.Clear(), best);
    }
}

TEST_F(DungeonManagerTest, OpenDungeonsAndEventsAreNamedByTheServer) {
    using Type = StageData::Event::Type;
    // An event reads dungeon, stage, type. Of the five one is usable; the others have an unknown
    // type, no numbers, a stage or a dungeon that does not exist. Open dungeons outside the table
    // are passed over too.
    manager.UpdateInfo(Parse(R"({"dungeon": [0, 2, -1, 40], "event": ["1:3:4", "1:4:9", "x", "1:40:2", "-1:0:1"]})"));
    EXPECT_TRUE(manager.getDungeon(2)->isOpen);
    EXPECT_FALSE(manager.getDungeon(1)->isOpen);
    EXPECT_EQ(Stage(1, 3).eventType, Type::exp);
    EXPECT_EQ(Stage(1, 4).eventType, Type::none);
    // An answer that names nothing closes and clears what the one before it had set.
    manager.UpdateInfo(Parse("{}"));
    EXPECT_FALSE(manager.getDungeon(2)->isOpen);
    EXPECT_EQ(Stage(1, 3).eventType, Type::none);
}

TEST_F(DungeonManagerTest, SweepsShareTheirPayAndPutCurrenciesAway) {
    // These are the totals for the whole sweep. Three plays share them in whole numbers, 100 / 3 =
    // 33 and 31 / 3 = 10, and the rest is dropped.
    GameInfo::Singleton()->result.rewardGold = 100;
    GameInfo::Singleton()->result.rewardExp = 31;
    auto inventory = std::make_shared<InvenInfo>();
    auto held = std::make_shared<ItemInfo>();
    held->key = held->code = 1;
    held->count = 10;
    inventory->InsertItem(held);
    MyInfo::Singleton()->Inven = inventory;
    const std::string rest =
        R"("lv":1,"exp":0,"state":0,"belong":0,"gm":0,"p1":0,"p2":0,"p3":0,"p1v":0,"p2v":0,"p3v":0)";
    // The count from the server is the new total, so the reward is the difference to what was
    // held: 14 - 10 = 4. Item 1203 is a currency and must not enter the inventory. The empty third
    // play still takes its share.
    manager.UpdateSweepResult(Parse(R"([{"champ": 5, "relic": [{"itemid": 1, "relicid": 1, "cnt": 14, )" + rest +
                                    R"(}]}, {"relic": [{"itemid": 9, "relicid": 1203, "cnt": 1, )" + rest +
                                    "}]}, {}]"));
    ASSERT_EQ(manager.sweepResultList.size(), 3u);
    const DungeonManager::SweepResult& play = manager.sweepResultList[0];
    EXPECT_EQ(play.champCode, 5);
    EXPECT_EQ(play.coin, 33);
    EXPECT_EQ(play.exp, 10);
    EXPECT_EQ(play.rewards[0].count, 4);
    EXPECT_EQ(inventory->GetCount(1), 14);
    EXPECT_EQ(inventory->GetCount(1203), 0);
    // With no plays there is nothing to divide by; the old list must go all the same.
    manager.UpdateSweepResult(Parse("[]"));
    EXPECT_TRUE(manager.sweepResultList.empty());
}

TEST_F(DungeonManagerTest, DropsAreWhatIsNotZero) {
    StageData stage;
    stage.dropItems = "0,1203,0,1204";
    EXPECT_EQ(stage.getDrops(), (std::vector<uint32_t>{1203, 1204}));
    // A second call must give the same two again and not add to the first.
    EXPECT_EQ(stage.getDrops().size(), 2u);
    EXPECT_TRUE(StageData().getDrops().empty());
}
