/*
 * Checks how units grow during a match: levels from experience, minions raised to a level,
 * upgrades bought and given back, and the commands for developers. Each test puts units into the
 * world of a Battlefield, calls the static functions of ZKGameWorldEvent on them and reads level,
 * life, money or speed. Prices come from the feature table, so those expectations follow the data,
 * while the experience totals are written out as numbers.
 */
#include <gtest/gtest.h>

#include "combat/FightWorld.h"
#include "combat/ZKComponent_Combat.h"
#include "data/FeatureInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "match/Battlefield.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Inventory.h"
#include "skills/ZKComponent_Skill.h"

using Define = ZKGameDataDefine;
using Event = ZKGameWorldEvent;

namespace {

struct GrowthTest : testing::Test {
    Battlefield field;
    TestWorld& fixture = field.fixture;

    GrowthTest() {
        // The minion test counts on these 100 points of life for each level.
        for (uint32_t kind : {Define::ENTITYTYPE_HERO, Define::ENTITYTYPE_MINION})
            FightWorld::Add(kind)->lvUpStatus.SetLife(0, 100);
    }
    /// One of the game's own, with its skills.
    ZKUnitEntity* Champion(uint32_t id, GameTerms::Team force) {
        auto user = std::make_shared<UserInfo>();
        user->hero = id;
        ZKUnitEntity* hero = field.fixture.world.GenerateUserHero(user, force);
        // Entered into the team's list by hand, as the hero is made directly and not by a mission.
        hero->TeamInfo()->contHero.push_back(hero);
        return hero;
    }
};

}  // namespace

TEST_F(GrowthTest, ExperienceGivesAsManyLevelsAsItIsEnoughFor) {
    ZKUnitEntity* hero = Champion(2, GameTerms::Blue);
    const int points = hero->Skill()->TotalSkillPoint();
    const float life = hero->LifePointMax();
    // Enough for level 2 but not for level 3. The next reward brings the total to 840 and crosses
    // two thresholds at once, from 2 to 4.
    Event::RewardExperience(hero, 479);
    EXPECT_EQ(hero->level, 2);
    Event::RewardExperience(hero, 361);  // 840
    fixture.Step(2);
    EXPECT_EQ(hero->level, 4);
    // Three levels gained give three points; a single notice for the jump from 2 to 4 would leave
    // one short.
    EXPECT_EQ(hero->Skill()->TotalSkillPoint(), points + 3) << "skills hear of every level";
    EXPECT_GT(hero->LifePointMax(), life);

    // Far more than the last level needs: the level stops at 14, but experience goes on counting,
    // 840 + 20,000 + 100 = 20,940.
    Event::RewardExperience(hero, 20'000);
    EXPECT_EQ(hero->level, 14);
    Event::RewardExperience(hero, 100);
    EXPECT_EQ(hero->level, 14);
    EXPECT_EQ(hero->experience, 20'940);

    ZKUnitEntity* dead = fixture.Hero(GameTerms::Blue);
    dead->ChangeAliveState(false);
    // 500 would be enough for level 2, as 479 was above, so only being dead keeps this hero at 1.
    Event::RewardExperience(dead, 500);
    EXPECT_EQ(dead->level, 1);
}

TEST_F(GrowthTest, MinionsAreRaisedToALevel) {
    ZKUnitEntity* minion = fixture.Minion(GameTerms::Red);
    // Applied in turn to the same minion. Targets 0 and 15 are out of range and change nothing, 2
    // does not lower a minion that is already at 3, and 14 is still accepted.
    const std::pair<int8_t, int> targets[] = {{0, 1}, {1, 1}, {15, 1}, {3, 3}, {2, 3}, {14, 14}};
    for (const auto& [target, level] : targets) {
        Event::LevelUp(minion, target);
        EXPECT_EQ(minion->level, level) << static_cast<int>(target);
        // Life follows the level reached, not the target: 1000 at level 1, 1200 at 3 and 2300 at
        // 14.
        EXPECT_EQ(minion->LifePointMax(), 900 + 100 * static_cast<float>(level));
    }
    // No unit is a valid argument and is passed over.
    Event::LevelUp(nullptr, 3);
}

TEST_F(GrowthTest, UpgradesAreBoughtStepByStep) {
    ZKUnitEntity* hero = fixture.Hero(GameTerms::Blue);
    ZKComponent_Inventory& wallet = *hero->Inventory();
    const Component_Feature& features = *hero->Feature();
    const FeatureInfo& table = *ResourceInfoManager::Singleton()->featureInfo;
    constexpr int slot = 1, first = 2;  // life
    // The second and third steps are looked up under the first choice, so the three prices belong
    // to one path: 2, then 0, then 4.
    const int costs[] = {table.GetFirst(first)->cost, table.GetSecond(first, 0)->cost, table.GetThird(first, 4)->cost};
    // Reads the slot anew at each call; -1 stands for a step not yet taken.
    const auto steps = [&] {
        const auto& taken = features.featureSlot[slot];
        return std::vector{taken.step1, taken.step2, taken.step3};
    };

    // One short of the price: the order is refused and no step is marked.
    wallet.SetMoneyReal(static_cast<float>(costs[0] - 1));
    Event::UpgradeFeature(hero, slot, first);
    EXPECT_EQ(steps(), (std::vector{-1, -1, -1}));
    // Life without upgrades, compared again at the end to show that a reset takes back exactly
    // what was given.
    const float life = hero->LifePointMax();
    for (const auto& [step, index] : {std::pair{0, first}, {1, 0}, {2, 4}}) {
        // The wallet holds the exact price, so a bad order that was charged would show at once,
        // and the good one must leave 0.
        wallet.SetMoneyReal(static_cast<float>(costs[step]));
        for (const auto& [badSlot, badIndex] : {std::pair{slot, 5}, {slot, -1}, {5, 0}, {-1, 0}})  // from other players
            Event::UpgradeFeature(hero, badSlot, badIndex);
        EXPECT_EQ(wallet.Money(), costs[step]);
        Event::UpgradeFeature(hero, slot, index);
        EXPECT_EQ(wallet.Money(), 0);
    }
    EXPECT_EQ(steps(), (std::vector{first, 0, 4}));
    // A lower bound: the first step's value must be in it, and the later steps may add to life as
    // well.
    EXPECT_GE(hero->LifePointMax(), life + static_cast<float>(table.GetFirst(first)->value));

    wallet.SetMoneyReal(5000);
    Event::UpgradeFeature(hero, slot, 0);
    EXPECT_EQ(wallet.Money(), 5000) << "three steps are all";
    // Emptied so that the balance afterwards is the refund alone, 70 percent of the three prices
    // together: 1000 spent would bring back 700.
    wallet.SetMoneyReal(0);
    // There is no slot 9; the call must neither pay nor disturb the slot that is filled.
    Event::ResetFeature(hero, 9);
    Event::ResetFeature(hero, slot);
    EXPECT_EQ(steps(), (std::vector{-1, -1, -1}));
    EXPECT_FLOAT_EQ(wallet.MoneyReal(), static_cast<float>(costs[0] + costs[1] + costs[2]) * 0.7f);
    EXPECT_EQ(hero->LifePointMax(), life);
}

TEST_F(GrowthTest, NobodyWearsTwoPairsOfShoes) {
    ZKUnitEntity* hero = fixture.Hero(GameTerms::Blue);
    const float barefoot = hero->MoveSpeed();
    constexpr int shoes = 4;
    hero->Inventory()->SetMoneyReal(5000);
    Event::UpgradeFeature(hero, 0, shoes);
    const int money = hero->Inventory()->Money();
    const float speed = hero->MoveSpeed();
    EXPECT_GT(speed, barefoot);
    // Slot 0 already holds the shoes, so the same choice in slots 1 to 4 must cost nothing and add
    // no speed.
    for (int slot = 1; slot < 5; ++slot)  // as somebody's own client orders
        Event::UpgradeFeature(hero, slot, shoes);
    EXPECT_EQ(hero->Inventory()->Money(), money);
    EXPECT_EQ(hero->MoveSpeed(), speed);

    // Once given back, the shoes may go into another slot, and the speed is the same as with the
    // first pair.
    Event::ResetFeature(hero, 0);
    Event::UpgradeFeature(hero, 1, shoes);
    EXPECT_EQ(hero->MoveSpeed(), speed);
}

TEST_F(GrowthTest, DevelopersRaiseLevelsAndRefreshSkills) {
    // Without units these commands have nobody to act on and must simply return, so they are
    // called before anyone is made.
    Event::ConsoleLevelUp();  // nobody there yet
    Event::ConsoleEnemyLevelUp();
    Event::ResetMySkill();
    // Made in this order, which matters: the command for enemies reaches the hero made last. Two
    // calls take it from 1 to 3, while the first stays at 1.
    ZKUnitEntity *own = fixture.Player(), *first = fixture.Hero(GameTerms::Red), *last = fixture.Hero(GameTerms::Red);
    Event::ConsoleLevelUp();
    Event::ConsoleEnemyLevelUp();
    Event::ConsoleEnemyLevelUp();
    EXPECT_EQ(own->level, 2);
    EXPECT_EQ(first->level, 1);
    EXPECT_EQ(last->level, 3);
    // A level given by command brings its experience along, so later rewards count on from that
    // threshold.
    EXPECT_EQ(last->experience, ZKHeroDataDefine::GetRequiredExperience(3));
}
