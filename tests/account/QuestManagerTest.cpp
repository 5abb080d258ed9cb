#include "account/QuestManager.h"

#include "support/CommandsTest.h"

using State = QuestData::STATE;

struct QuestManagerTest : CommandsTest {
    QuestManager& quests = *QuestManager::Singleton();

    QuestManagerTest() {
        quests.dailyQuest.resize(QuestData::FirstVictory + 1);
        for (int id = 0; QuestData & quest : quests.dailyQuest) {
            quest.id = id++;
            quest.goal = 5;
        }
    }
};

TEST_F(QuestManagerTest, StepsCountInOpenQuestsAlone) {
    const QuestData& quest = quests.dailyQuest[3];
    quests.Update(3);
    EXPECT_TRUE(web.requestList.empty()) << "not open yet";
    quests.Open(3);
    quests.Update(3, 4);
    quests.GetReward(3);
    EXPECT_EQ(Asked(), R"({"mid":"3","cnt":"4"})");
    quests.Update(3, 4);
    EXPECT_EQ(quest.current, 5);
    EXPECT_EQ(quest.state, State::Complete);
    quests.Update(3);
    EXPECT_EQ(web.requestList.size(), 2u);
    quests.GetReward(3);
    EXPECT_EQ(Asked(), R"({"mid":"3"})");
    quests.Reward(3, true);
    quests.Close(3);
    EXPECT_EQ(quest.state, State::Reward) << "what is claimed stays so";
    for (const int id : {-1, 25, 4000}) {  // there are none
        quests.Open(id);
        quests.Set(id, 9);
        quests.Update(id);
        quests.Reward(id, false);
        quests.GetReward(id);
    }
    EXPECT_TRUE(quests.isLevelUp);
}

TEST_F(QuestManagerTest, TheServerTellsHowFarTheyAre) {
    const struct {
        State before;
        int process;
        State after;
    } cases[] = {{State::None, 4, State::None},      {State::None, 5, State::Complete},
                 {State::Process, 6, State::Reward}, {State::Process, 2, State::Process},
                 {State::Reward, 0, State::None},  // a new day
                 {State::Complete, 0, State::None}};
    for (const auto& each : cases) {
        quests.dailyQuest[18].state = each.before;
        quests.Set(18, each.process);
        EXPECT_EQ(quests.dailyQuest[18].state, each.after) << each.process;
    }
}

TEST_F(QuestManagerTest, ANewDayLeavesTheMatchesToTheServer) {
    for (QuestData& quest : quests.dailyQuest)
        quest.state = State::Reward;
    quests.Reset();
    std::vector<int> kept;
    for (const QuestData& quest : quests.dailyQuest)
        if (quest.state == State::Reward) kept.push_back(quest.id);
    EXPECT_EQ(kept, (std::vector{0, 18, 19, 20, 23, 24}));
}
