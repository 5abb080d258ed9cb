/*
 * Checks an armed tower's choice of target and its shots. The tower stands at the origin and tests
 * place units around it, tick the world and read its target and their life. It looks around at
 * intervals, prefers minions, and turns on a hero who hurts a champion nearby.
 */
#include <gtest/gtest.h>

#include "ai/AgentWorld.h"
#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"

using Type = AgentWorld::Type;

namespace {

struct Towers : testing::Test {
    AgentWorld world;
    ZKUnitEntity* tower = nullptr;

    // The range of 6 is set before the structure is made, so the tower has it from its first tick.
    Towers() {
        world.structures->status.SetAttackRange(0, 6);
        tower = world.Armed(world.Structure(GameTerms::Blue), Type::Tower);
    }
};

}  // namespace

TEST_F(Towers, ShootMinionsBeforeHeroes) {
    // The hero is nearer, so distance alone would make him the first target.
    ZKUnitEntity* hero = world.Hero(GameTerms::Red, {2, 0, 0});
    ZKUnitEntity* minion = world.Minion(GameTerms::Red, {5, 0, 0});
    world.Tick(10);
    EXPECT_EQ(world.TargetOf(tower), minion);
    EXPECT_LT(minion->LifePoint(), 1000);
    minion->ChangeAliveState(false);
    world.Tick(20);
    EXPECT_EQ(world.TargetOf(tower), hero);
    EXPECT_LT(hero->LifePoint(), 1000);
}

TEST_F(Towers, LookAroundOnEverySixthTick) {
    world.Tick(6);  // it begins to wait, and looks on the last of these
    world.Minion(GameTerms::Red, {5, 0, 0});
    // A look has just passed, so the new minion goes unseen for five ticks and is found on the
    // sixth.
    for (int tick = 1; tick <= 5; ++tick) {
        world.Tick();
        EXPECT_EQ(world.TargetOf(tower), nullptr) << tick;
    }
    world.Tick();
    EXPECT_NE(world.TargetOf(tower), nullptr);
}

TEST_F(Towers, TurnOnWhoHurtsAChampionNearby) {
    ZKUnitEntity* victim = world.Hero(GameTerms::Blue, {0, 0, 3});
    ZKUnitEntity* minion = world.Minion(GameTerms::Red, {5, 0, 0});
    // He stands 6 from the tower, just within reach, and 3 from his victim.
    ZKUnitEntity* offender = world.Hero(GameTerms::Red, {0, 0, 6});
    world.Tick(3);
    ASSERT_EQ(world.TargetOf(tower), minion);
    ZKAffect::ApplyAffect("Test", offender, victim, ZKAffect::RESULT_PHYSICAL_DAMAGE, 10);
    world.Tick(2);
    EXPECT_EQ(world.TargetOf(tower), offender);
    world.Tick(15);
    EXPECT_LT(offender->LifePoint(), 1000);

    // Out of reach he must be forgotten, and the tower returns to the minion it had before.
    offender->SetPosition({0, 0, 30});
    world.Tick(15);
    EXPECT_EQ(world.TargetOf(tower), minion);
    EXPECT_EQ(tower->AI()->UnitAI()->abusedAllyHero, nullptr);
}

TEST_F(Towers, DoNotShootWhileStunned) {
    tower->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    const ZKUnitEntity* minion = world.Minion(GameTerms::Red, {5, 0, 0});
    world.Tick(30);
    EXPECT_EQ(minion->LifePoint(), 1000);
}
