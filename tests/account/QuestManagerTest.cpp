/*
 * Follows daily quests from opening to claimed reward. A quest goes from None over Process and
 * Complete to Reward, driven by the player's steps, by the progress that the server reports and by
 * Check, which looks at level, campaign, packages and the hour. The first fixture uses a plain
 * table to test the steps alone; the second keeps the game's own table to test what opens when.
 */
#include "account/QuestManager.h"

#include "engine/base/Clock.h"
#include "match/DungeonManager.h"
#include "support/CommandsTest.h"

using QuestStep = QuestData::STATE;

struct QuestManagerTest : CommandsTest {
    QuestManager& quests = *QuestManager::Singleton();

    QuestManagerTest() {
        // The index is the id, so the list must reach up to the last quest. A goal of 5 for each
        // makes the numbers below easy to follow.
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
    // At 4 of 5 there is nothing to claim, so the newest request is still the one for the steps.
    quests.GetReward(3);
    EXPECT_EQ(Asked(), R"({"mid":"3","cnt":"4"})");
    // 4 + 4 is cut to the goal of 5 and completes the quest.
    quests.Update(3, 4);
    EXPECT_EQ(quest.current, 5);
    EXPECT_EQ(quest.state, QuestStep::Complete);
    quests.Update(3);
    // A completed quest takes no more steps, so the update before this sent nothing.
    EXPECT_EQ(web.requestList.size(), 2u);
    quests.GetReward(3);
    EXPECT_EQ(Asked(), R"({"mid":"3"})");
    quests.Reward(3, true);
    quests.Close(3);
    EXPECT_EQ(quest.state, QuestStep::Reward) << "what is claimed stays so";
    // Unknown ids must be ignored by each of these methods, on both sides of the list.
    for (const int id : {-1, 25, 4000}) {  // there are none
        quests.Open(id);
        quests.Set(id, 9);
        quests.Update(id);
        quests.Reward(id, false);
        quests.GetReward(id);
    }
    // Still set by the claim of quest 3; the claims with false for unknown ids didn't clear it.
    EXPECT_TRUE(quests.isLevelUp);
}

TEST_F(QuestManagerTest, TheServerTellsHowFarTheyAre) {
    // The goal is 5: reaching it means complete, and a number above it means claimed. Progress of
    // 4 alone doesn't open a closed quest, and 0 takes a finished one back to None.
    const struct {
        QuestStep before;
        int process;
        QuestStep after;
    } cases[] = {{QuestStep::None, 4, QuestStep::None},      {QuestStep::None, 5, QuestStep::Complete},
                 {QuestStep::Process, 6, QuestStep::Reward}, {QuestStep::Process, 2, QuestStep::Process},
                 {QuestStep::Reward, 0, QuestStep::None},  // a new day
                 {QuestStep::Complete, 0, QuestStep::None}};
    for (const auto& each : cases) {
        quests.dailyQuest[18].state = each.before;
        quests.Set(18, each.process);
        EXPECT_EQ(quests.dailyQuest[18].state, each.after) << each.process;
    }
}

TEST_F(QuestManagerTest, ANewDayBeginsThemAll) {
    for (QuestData& quest : quests.dailyQuest)
        quest.state = QuestStep::Reward;
    quests.Reset();
    for (const QuestData& quest : quests.dailyQuest)
        EXPECT_EQ(quest.state, QuestStep::None) << quest.id;
}

// What opens, and when ------------------------------------------------------------------------------------------------

/// With the game's own table.
struct QuestsOfTheDayTest : CommandsTest {
    QuestManager& quests = *QuestManager::Singleton();

    void At(int hour) {  // of the server, whose clock is two hours behind
        web.deltaTime = engine::TimeSpan::Of(0, 2, 0, 0);
        // The device gets the server's hour plus the shift, so that the server's clock reads the
        // given hour and a half.
        engine::Clock::SetNow((engine::Date(2026, 3, 4, hour, 30) + web.deltaTime).ticks);
    }
    /// Those in that state after a look.
    std::vector<int> In(QuestStep state) {
        // The look isn't free of effects: it opens and completes quests and may send requests.
        quests.Check();
        std::vector<int> ids;
        for (const QuestData& quest : quests.dailyQuest)
            if (quest.state == state) ids.push_back(quest.id);
        return ids;
    }
};

TEST_F(QuestsOfTheDayTest, OpenWithLevelCampaignAndPackages) {
    // An hour without meals, so the lists hold only what level, campaign and packages bring.
    At(3);
    me.user->level = 1;
    EXPECT_EQ(In(QuestStep::Process), (std::vector{1, 6, 18}));
    EXPECT_FALSE(quests.Check()) << "nothing has changed since";
    me.user->level = 60;
    EXPECT_EQ(In(QuestStep::Process), (std::vector{1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 18, 19, 20, 23, 24}));
    DungeonManager::Singleton()->UpdateMaxStage(15);
    // Quest 2 needs the campaign, not a level, which is why it was missing at level 60.
    EXPECT_EQ(In(QuestStep::Process)[1], 2) << "the first area is done";

    me.dailyRubyTime2 = engine::Date::Now() + engine::TimeSpan::Of(1, 0, 0, 0);
    EXPECT_TRUE(In(QuestStep::Complete).empty()) << "without VIP there is no package";
    // Counted before the VIP level rises, so that only the two packages add to it.
    const size_t asked = web.requestList.size();
    me.vip = 3;
    EXPECT_EQ(In(QuestStep::Complete), (std::vector{16, 21}));
    EXPECT_EQ(quests.dailyQuest[16].reward, std::vector{me.getVipBenefit(MyInfo::Ticket)});
    // A second look finds the same packages and must not report them again.
    quests.Check();
    EXPECT_TRUE(quests.isComplited);
    EXPECT_EQ(web.requestList.size(), asked + 2) << "each is reported once";
}

TEST_F(QuestsOfTheDayTest, MealsAreServedByTheServersClock) {
    // The lowest level with meals; at level 10 the last check finds none.
    me.user->level = 11;
    // Serving depends on the hour alone, but a later meal is announced only once the one before is
    // claimed: at 9:30 meal 12 is served, and 13 opens after 12 is taken. At 11:30 meal 12 is
    // over, and without its claim nothing is open.
    const struct {
        int hour;
        int taken;  // the meal that has been claimed, 0: none
        std::vector<int> open, served;
    } cases[] = {
        {4, 0, {}, {}},     {5, 0, {12}, {}},  {9, 0, {}, {12}},   {9, 12, {13}, {}}, {11, 0, {}, {}},
        {11, 12, {13}, {}}, {12, 0, {}, {13}}, {13, 13, {14}, {}}, {14, 0, {}, {}},   {19, 0, {}, {14}},
        {19, 14, {15}, {}}, {22, 0, {}, {15}}, {23, 0, {}, {}},
    };
    const auto meals = [](std::vector<int> ids) {
        // Other quests are open at this level too; only the meals 12 to 15 matter here.
        std::erase_if(ids, [](int id) { return id < 12 || id > 15; });
        return ids;
    };
    for (const auto& each : cases) {
        // Clears the row before; the claim below has to come after it, or it would be lost.
        quests.Reset();
        At(each.hour);
        if (each.taken) quests.Reward(each.taken, false);
        EXPECT_EQ(meals(In(QuestStep::Process)), each.open) << each.hour << " " << each.taken;
        EXPECT_EQ(meals(In(QuestStep::Complete)), each.served) << each.hour << " " << each.taken;
    }
    me.user->level = 10;
    quests.Reset();
    // At this hour meal 13 was served at level 11, so only the level can be what stops it.
    At(12);
    EXPECT_TRUE(meals(In(QuestStep::Complete)).empty());
}
