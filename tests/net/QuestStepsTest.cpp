/*
 * Sends commands to a scripted server and checks which quest counts the client queues once the
 * answer has been read. Expectations go through Steps, which empties the request queue, asks,
 * answers, and writes what is then queued as "mid+cnt" pairs. Match mode, map, difficulty and
 * result come from singletons, so a test sets them before it asks. The last test looks at the
 * quest list itself instead of the queue.
 */
#include <functional>

#include "account/QuestManager.h"
#include "account/states/ShopStates.h"
#include "data/GameInfo.h"
#include "match/DungeonManager.h"
#include "support/CommandsTest.h"

using engine::Json;
using Mode = GameInfo::Mode;

/// Whatever the player does counts for the quests of the day once the server has agreed.
struct QuestStepsTest : CommandsTest {
    GameInfo& game = *GameInfo::Singleton();
    DungeonManager& dungeons = *DungeonManager::Singleton();

    QuestStepsTest() {
        auto& quests = QuestManager::Singleton()->dailyQuest;
        // FirstVictory has to stay a valid index, hence the one more. A goal of 100 keeps the
        // quests in process, as the counts here are far smaller.
        quests.resize(QuestData::FirstVictory + 1);
        for (QuestData& quest : quests) {
            quest.goal = 100;
            quest.state = QuestData::STATE::Process;
        }
    }

    /// The steps that the answer to that command brings: "6+1 24+1".
    std::string Steps(const std::function<void()>& ask, Json::Entries answer = {}) {
        // Packets of an earlier call would otherwise be counted again. An expected "" therefore
        // means an empty queue, without even the answered command.
        web.requestList.clear();
        ask();
        answer.push_back({"lvup", "N"});
        EXPECT_EQ(server.Answer(Ok(std::move(answer))), WebServerRequest::Success);
        std::string steps;
        // The order of the queue matters too: "24+1 9+1" does not match "9+1 24+1".
        for (const auto& packet : web.requestList)
            steps += (steps.empty() ? "" : " ") + packet->request["mid"].Text() + "+" + packet->request["cnt"].Text();
        return steps;
    }
};

TEST_F(QuestStepsTest, MatchesCountByModeAndMap) {
    const struct {
        Mode mode;
        GameInfo::Map map;
        int victory;
        const char* steps;
    } cases[] = {{Mode::NormalMatch, GameInfo::Arena, 1, "6+1"},
                 {Mode::NormalMatch, GameInfo::Bridge, -1, "18+1"},
                 {Mode::RankMatch, GameInfo::Arena, 1, "24+1 9+1"},
                 {Mode::RankMatch, GameInfo::Arena, -1, "9+1"},
                 {Mode::RankMatch, GameInfo::Bridge, -1, "19+1"},
                 {Mode::PvE, GameInfo::Arena, 1, ""},
                 {Mode::Custom, GameInfo::Bridge, 1, ""}};
    // A ranked win in the arena brings 24 and 9, a loss just 9, so 24 belongs to the win. PvE and
    // custom matches bring nothing even when won.
    for (const auto& each : cases) {
        game.mode = each.mode;
        game.map = each.map;
        game.result.victory = each.victory;
        EXPECT_EQ(Steps([&] { web.GameFinish(); }), each.steps);
    }
}

TEST_F(QuestStepsTest, StagesCountByDifficulty) {
    // Levels 0 and 2 share quest 1, level 1 has quest 2. Loot counts by its argument, in one
    // packet of 4 and not in four packets.
    for (const auto& [level, one, four] : {std::tuple{0, "1+1", "1+4"}, {1, "2+1", "2+4"}, {2, "1+1", "1+4"}}) {
        dungeons.level = level;
        EXPECT_EQ(Steps([&] { web.DungeonFinish(); }), one) << "even when it was lost";
        EXPECT_EQ(Steps([&] { web.DungeonLoot(4); }), four);
    }
    for (const auto& [result, steps] : {std::pair{0, ""}, {1, "10+1"}}) {
        dungeons.result = result;
        EXPECT_EQ(Steps([&] { web.ChallengeModeFinish({}); }), steps);
    }
}

TEST_F(QuestStepsTest, SoDoesWhatIsDoneInTheLobby) {
    me.Inven->InsertItem(std::make_shared<ItemInfo>(ItemObject(1, 301)));
    // A pull without its lists is refused as damaged, so empty ones are sent to have it succeed.
    const Json none = Json::List();
    // Two steps for the same quest stay two packets; they are not added up to "5+2".
    EXPECT_EQ(Steps([&] { web.ExpeditionComplete(1, false); }), "5+1 5+1");
    EXPECT_EQ(Steps([&] { web.ArenaFinish(0, 9, "", ""); }), "23+1");
    EXPECT_EQ(Steps([&] { web.ItemGachar(700); }, {{"garchar", none}, {"piece", none}}), "4+1");
    EXPECT_EQ(Steps([&] { web.ItemUpgrade(1, 2, 8); }), "7+7");
    // The re-roll counts when it is asked for. RequestGrantMagicDo below adds nothing.
    EXPECT_EQ(Steps([&] { web.RequestGrantMagic(1, 2); }), "8+1");
    EXPECT_EQ(Steps([&] { web.RequestGrantMagicDo(1); }), "");
    EXPECT_EQ(Steps([&] { web.LevelUpMaxChamp(1); }), "3+1");
    // The count is taken from extractcnt in the answer, as the request names no items at all.
    EXPECT_EQ(Steps([&] { web.ItemExtract({}); }, {{"extractcnt", 3}}), "20+3");
}

TEST_F(QuestStepsTest, RewardsTellWhetherThePlayerHasRisen) {
    const QuestManager& quests = *QuestManager::Singleton();
    for (const bool rises : {true, false}) {  // to level 12, and from there
        // Both rounds send the same user, so just the first one changes the level. The "lvup": "N"
        // that Steps adds does not keep isLevelUp from becoming true.
        Steps([&] { web.QuestReward(5); }, {{"mission", 5}, {"key", 30}, {"user", UserObject()}});
        EXPECT_EQ(quests.dailyQuest[5].state, QuestData::STATE::Reward);
        EXPECT_EQ(quests.isLevelUp, rises);
        EXPECT_EQ(me.mkey, 30);
    }
}
