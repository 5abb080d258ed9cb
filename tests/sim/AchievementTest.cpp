/*
 * Checks how a death is booked: who gets the kill and the assist, how much gold is paid, and which
 * counters of hero and team move. The fixture sets up two blue heroes, a red one and a blue
 * turret, and the tests report deaths straight to the victim's achievement component, without any
 * combat. Turns are moved by hand through currentTurn, since credit for a hit or for help runs out
 * with time.
 */
#include <gtest/gtest.h>

#include "data/ZKGlobalData.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKComponent_Inventory.h"
#include "support/TestWorld.h"

namespace {

struct AchievementTest : testing::Test {
    TestWorld world;
    ZKUnitEntity *blue = nullptr, *healer = nullptr, *red = nullptr, *turret = nullptr;

    void SetUp() override {
        ZKGameDataDefine::Settings settings;
        settings.inPlayMoneyRealMax = 100000;
        settings.champRewardGold = 300;
        ZKGlobalData::Singleton()->gameData = std::make_shared<ZKGameDataDefine>(settings);
        blue = world.Hero(GameTerms::Blue);
        healer = world.Hero(GameTerms::Blue);
        red = world.Hero(GameTerms::Red);
        turret = world.Structure(GameTerms::Blue);
        world.updator.currentTurn = 100;
    }
    // The victim's component does the booking; the killer is only its argument and may be a turret
    // or null.
    static void Die(ZKUnitEntity* victim, ZKUnitEntity* killer) { victim->Achievement()->Death(killer); }
    static int Money(const ZKUnitEntity* hero) { return hero->Inventory()->Money(); }
    static int Kills(const ZKUnitEntity* hero) { return hero->Achievement()->KillCount; }
};

}  // namespace

TEST_F(AchievementTest, TheFirstKillPaysMoreAndHelpersShare) {
    blue->Achievement()->setAssist(healer);
    world.updator.currentTurn += 10;
    red->Achievement()->setAttack(blue);
    Die(red, blue);
    // A kill is worth 300 and the first one 100 more. The healer's help is ten turns old and earns
    // 100.
    EXPECT_EQ(Money(blue), 400);
    EXPECT_EQ(Money(healer), 100);
    EXPECT_EQ(healer->Achievement()->AssistCount, 1);
    EXPECT_EQ(red->Achievement()->DeathCount, 1);
    EXPECT_EQ(blue->TeamInfo()->killCount, 1);
    EXPECT_EQ(blue->TeamInfo()->assistCount, 1);
    EXPECT_EQ(red->TeamInfo()->deathCount, 1);

    // By this death the help is 70 turns old, so only blue is paid: 400 + 300 = 700.
    world.updator.currentTurn += 60;
    Die(red, blue);
    EXPECT_EQ(Money(blue), 700);
    EXPECT_EQ(Money(healer), 100);  // too long ago
}

TEST_F(AchievementTest, ATurretsKillBelongsToWhoHitLast) {
    red->Achievement()->setAttack(blue);
    world.updator.currentTurn += 30;
    Die(red, turret);
    // Blue's hit is 30 turns old here and still earns the turret's kill. At the next death it is
    // 60 turns old and no longer does.
    EXPECT_EQ(Kills(blue), 1);
    EXPECT_EQ(blue->TeamInfo()->killCount, 1);

    world.updator.currentTurn += 30;
    Die(red, turret);
    EXPECT_EQ(Kills(blue), 1);
    // With no hero to credit, the turret's kill still counts for its team.
    EXPECT_EQ(blue->TeamInfo()->killCount, 2);
    Die(red, nullptr);
    EXPECT_EQ(blue->TeamInfo()->killCount, 2);
    EXPECT_EQ(red->Achievement()->DeathCount, 3);
}

TEST_F(AchievementTest, StreaksGrowToThreeAndStartAgain) {
    std::vector<int> streaks;
    // A pause of 49 turns carries the streak on and one of 50 breaks it. The kill after a streak
    // of three starts at 1 again, however quick it is.
    for (int pause : {0, 49, 49, 49, 49, 50}) {
        world.updator.currentTurn += pause;
        blue->Achievement()->Kill(red);
        streaks.push_back(blue->Achievement()->comboKill);
    }
    EXPECT_EQ(streaks, (std::vector{1, 2, 3, 1, 2, 1}));
}

TEST_F(AchievementTest, RewardsFollowTheVictimsFortune) {
    blue->TeamInfo()->killCount = 5;  // no first blood
    // Kills and assists count together: 3 + 1 pays the plain 300, 3 + 2 pays 450. Deaths raise the
    // reward too, by 90 in the cases of 390 and 540.
    for (const auto& [kills, assists, deaths, reward] :
         {std::tuple(3, 1, 0, 300), {3, 2, 0, 450}, {0, 0, 1, 300}, {0, 0, 3, 390}, {3, 2, 2, 540}}) {
        ZKComponent_Achievement& victim = *red->Achievement();
        victim.comboKill = kills;
        victim.comboAssist = assists;
        victim.comboDeath = deaths;
        // Emptied so that the balance after the kill is this one reward.
        blue->Inventory()->SetMoneyReal(0);
        Die(red, blue);
        EXPECT_EQ(Money(blue), reward);
        EXPECT_EQ(victim.comboKill + victim.comboAssist, 0);
    }
}

TEST_F(AchievementTest, CountsKindsOfVictims) {
    ZKComponent_Achievement& record = *blue->Achievement();
    for (ZKUnitEntity* victim : {world.Minion(GameTerms::Red), world.Structure(GameTerms::Red), world.Monster()})
        record.Kill(victim);
    // A null victim must leave all the counters below as they are.
    record.Kill(nullptr);
    EXPECT_EQ(record.KillCountMinion, 1);
    EXPECT_EQ(record.KillCountStructure, 1);
    EXPECT_EQ(record.KillCountMonster, 1);
    EXPECT_EQ(record.KillCount, 0);
}

TEST_F(AchievementTest, CampaignsKeepNoRecord) {
    GameTerms::Current()->mode = GameTerms::Mode::Challenge;
    red->Achievement()->setAttack(blue);
    Die(red, blue);
    EXPECT_EQ(red->Achievement()->attacker[0], 0);
    EXPECT_EQ(red->Achievement()->DeathCount, 0);
    EXPECT_EQ(Kills(blue), 0);
    EXPECT_EQ(Money(blue), 0);
}
