/*
 * Checks the campaign's rules as tables of cases: which stage is next and which may be entered,
 * when a stage may be swept, and when a challenge is open. The rules get the player's progress as
 * plain arguments or as a function for stars, so no account is needed.
 */
#include "account/CampaignRules.h"

#include <gtest/gtest.h>

#include "RegisterRooms.h"
#include "engine/scene/App.h"
#include "match/DungeonManager.h"

using enum CampaignRules::Level;

// In every area each third stage has a boss, from 0: 2, 5, 8, 11, 14.
TEST(CampaignRules, StagesOpenOneAfterTheOther) {
    engine::App app{{.headless = true}};
    RegisterRooms();
    // An area has 15 stages, and its elite bosses open once all of them are won: with 14 wins none
    // is open, with 15 stage 2 is. With 20 wins and five elite bosses the next stays at 14,
    // because the second area isn't won; 30 wins move it to 17. After 90 wins the next is 90,
    // which can't be entered.
    const struct {
        int done, bosses, level, next;  // normal stages won, and elite bosses
        std::vector<int> open, closed;
    } cases[] = {
        {0, 0, Normal, 0, {0}, {1, 2, -1}},    {4, 0, Normal, 4, {2, 4}, {0, 3, 5}},  // only bosses are fought again
        {90, 0, Normal, 90, {2, 89}, {0, 90}}, {14, 0, Elite, 0, {}, {0, 2}},         // the area isn't won through
        {15, 0, Elite, 2, {2}, {0, 5}},        {20, 2, Elite, 8, {2, 5, 8}, {7, 11}},
        {20, 5, Elite, 14, {14}, {17}},        {30, 5, Elite, 17, {17}, {20}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.done << ", " << each.bosses << ", " << each.level);
        const auto stars = [&](int stage, int level) {
            // Yields one star or none, enough to count as won. Two elite bosses mean stages 2 and
            // 5, as both lie below 6.
            return level == Normal ? stage < each.done : stage % 3 == 2 && stage < 3 * each.bosses;
        };
        EXPECT_EQ(CampaignRules::NextStage(each.level, stars), each.next);
        for (const int stage : each.open)
            EXPECT_TRUE(CampaignRules::MayEnter(stage, each.level, stars)) << stage;
        for (const int stage : each.closed)
            EXPECT_FALSE(CampaignRules::MayEnter(stage, each.level, stars)) << stage;
    }
}

TEST(CampaignRules, SpoilsAreForThoseWhoHaveMasteredABoss) {
    using Sweep = CampaignRules::Sweep;
    // Normal sweeps use no chances but stop at ten, and ten need VIP 4; zero or eleven answer
    // NoChances whatever the VIP level. Elite ones need a chance for each time, and three at once
    // need VIP 5. Without a boss even three stars answer NeedsStars.
    const struct {
        bool isBoss;
        int level, stars, chances, times, vip;
        Sweep sweep;
    } cases[] = {{true, Normal, 3, 0, 1, 0, Sweep::Allowed},      {true, Normal, 3, 0, 10, 4, Sweep::Allowed},
                 {true, Normal, 3, 0, 10, 3, Sweep::NeedsVip},    {true, Normal, 3, 0, 11, 16, Sweep::NoChances},
                 {true, Normal, 3, 0, 0, 16, Sweep::NoChances},   {true, Normal, 2, 3, 1, 16, Sweep::NeedsStars},
                 {false, Normal, 3, 3, 1, 16, Sweep::NeedsStars}, {true, Elite, 3, 3, 3, 5, Sweep::Allowed},
                 {true, Elite, 3, 2, 3, 5, Sweep::NoChances},     {true, Elite, 3, 3, 3, 4, Sweep::NeedsVip}};
    for (const auto& each : cases) {
        StageData stage;
        stage.isBoss = each.isBoss;
        EXPECT_EQ(CampaignRules::CheckSweep(stage, each.level, each.stars, each.chances, each.times, each.vip),
                  each.sweep)
            << &each - cases;
    }
}

TEST(CampaignRules, ChallengesAskForLevelsAndTries) {
    using Challenge = CampaignRules::Challenge;
    // Difficulty 1 opens at level 10. Difficulties outside the range, here -1 and 6, answer
    // LevelTooLow even at level 60.
    const struct {
        int difficulty, level, tries;
        Challenge challenge;
    } cases[] = {{0, 1, 1, Challenge::Allowed},      {1, 9, 5, Challenge::LevelTooLow},
                 {1, 10, 5, Challenge::Allowed},     {5, 60, 0, Challenge::NoTries},
                 {6, 60, 5, Challenge::LevelTooLow}, {-1, 60, 5, Challenge::LevelTooLow}};
    for (const auto& each : cases)
        EXPECT_EQ(CampaignRules::CheckChallenge(each.difficulty, each.level, each.tries), each.challenge)
            << &each - cases;
}
