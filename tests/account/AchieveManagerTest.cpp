/*
 * Checks how an achievement goes from opened to complete to rewarded, and how its text and title
 * read. A claim has two halves: GetReward only sends the request, and ReCheck, which the test
 * calls itself, changes the states and opens the next one.
 */
#include "account/AchieveManager.h"

#include "account/states/EventStates.h"
#include "data/ZKLocalization.h"
#include "support/CommandsTest.h"

using AchieveStep = AchieveData::STATE;

struct AchieveManagerTest : CommandsTest {
    AchieveManager& manager = *AchieveManager::Singleton();
    AchieveData& first = *manager.GetAchieveData(401);
};

TEST_F(AchieveManagerTest, AClaimedOneOpensTheNextOfItsChain) {
    // Collects each call of Refresh: still empty after the request, one entry after ReCheck.
    Hearer<> popup(AchieveState::Singleton()->Refresh);
    EXPECT_FALSE(manager.Check());
    manager.Open(401);
    manager.Open(9999);  // there is none
    EXPECT_TRUE(manager.Check());
    manager.GetReward(401);
    EXPECT_TRUE(web.requestList.empty()) << "not reached yet";
    first.state = AchieveStep::Complete;
    manager.GetReward(401);
    EXPECT_EQ(Asked(), R"({"id":"401"})");
    EXPECT_EQ(first.state, AchieveStep::Complete) << "the server hasn't agreed yet";
    EXPECT_TRUE(popup.told.empty());
    manager.ReCheck(401);
    EXPECT_EQ(first.state, AchieveStep::Reward);
    EXPECT_EQ(manager.GetAchieveData(402)->state, AchieveStep::Process);
    EXPECT_EQ(popup.told.size(), 1u);
    // 402 opened once 401 was rewarded; 405 has no successor, so 501 must stay at None.
    manager.ReCheck(405);  // the last of its chain
    EXPECT_EQ(manager.GetAchieveData(501)->state, AchieveStep::None);
    manager.Reset();
    EXPECT_EQ(first.state, AchieveStep::None);
}

TEST_F(AchieveManagerTest, TheirTextsTellTheGoal) {
    // The expected texts are the English ones, so the language is set before they are read.
    ZKLocalization::SetLanguage(ZKLocalization::English);
    const std::pair<int, const char*> cases[] = {
        {103, "Reach level 15."},
        {302, "Own 3 champions with 3 stars or more."},
        {402, "Silver hammer: enhance 6 pieces of equipment to level 20."},
        {902, "Clear every stage up to area 2."},
    };
    for (const auto& [id, text] : cases)
        EXPECT_EQ(AchieveManager::Singleton()->GetAchieveData(id)->text(), text);
    EXPECT_EQ(AchieveManager::Singleton()->GetAchieveData(402)->title(), "Smith 2");
}
