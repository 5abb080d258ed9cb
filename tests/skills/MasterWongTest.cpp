/*
 * Checks a fighter's stance, a walk through others, a push in a fan and a series of blows that
 * holds one enemy. Damage is compared with his physical damage, which the stance itself raises, so
 * it matters whether a value was saved before a cast or is read afterwards. Stuns are followed to
 * the step where they end, and the series of blows is broken from either side to see that it
 * leaves nothing running.
 */
#include <gtest/gtest.h>

#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct MasterWong : testing::Test {
    ChampionWorld world{10};
    ZKUnitEntity* wong = world.champion;
};

}  // namespace

TEST_F(MasterWong, BlowsOfTheStanceSendAWaveAroundHim) {
    ZKUnitEntity* target = world.Enemy({1, 0, 0});
    ZKUnitEntity* behind = world.Enemy({-3, 0, 0});
    ZKUnitEntity* beyond = world.Enemy({3.1f, 0, 0});
    // Saved before the stance, to check both the gain and the return to it.
    const float strength = wong->PhysicalDamage(), pace = wong->AttackSpeedRate();
    EXPECT_TRUE(world.Use(1, nullptr));
    world.Step();
    EXPECT_NEAR(wong->PhysicalDamage(), strength * 1.08f, 0.01f);
    EXPECT_LT(wong->AttackSpeedRate(), pace);
    EXPECT_TRUE(world.Blow(target));
    EXPECT_NEAR(ChampionWorld::Lost(behind), wong->PhysicalDamage() * 0.25f, 0.01f);
    // The target takes the blow and the wave, 1 + 0.25 of the raised strength, while the one
    // behind takes only the wave.
    EXPECT_NEAR(ChampionWorld::Lost(target), wong->PhysicalDamage() * 1.25f, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(beyond), 0);
    world.Step(110);
    // Clears the loss from the first wave, so that 0 after the next blow proves that no wave was
    // sent.
    ChampionWorld::Heal(behind);
    EXPECT_TRUE(world.Blow(target));
    EXPECT_EQ(ChampionWorld::Lost(behind), 0);
    EXPECT_NEAR(wong->PhysicalDamage(), strength, 0.01f);
}

TEST_F(MasterWong, WalksQuicklyThroughOthers) {
    const float speed = wong->MoveSpeed();
    EXPECT_TRUE(world.Use(2, nullptr));
    // The second wait adds to the first: the effects hold at step 2 and must both be gone by step
    // 94.
    for (const auto& [steps, faster, passes] : {std::tuple{2, 1.25f, true}, {92, 1.0f, false}}) {
        world.Step(steps);
        EXPECT_NEAR(wong->MoveSpeed(), speed * faster, 0.01f);
        EXPECT_EQ(wong->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::AvoidColliding), passes);
    }
}

TEST_F(MasterWong, PalmsDriveTheFanAlongTheAim) {
    ZKUnitEntity* ahead = world.Enemy({7, 0, 0});
    // At x = 3 a fan open 30 degrees to each side is 3 * 0.577 = 1.732 wide, so 1.73 is just
    // inside and 1.75 just outside. ahead and beyond do the same for the length, at 7 and 7.1.
    ZKUnitEntity* edge = world.Enemy({3, 0, 1.73f});
    ZKUnitEntity* beside = world.Enemy({3, 0, 1.75f});
    ZKUnitEntity* beyond = world.Enemy({7.1f, 0, 0});
    EXPECT_TRUE(world.UseAlong(3, engine::Right));
    EXPECT_EQ(world.StepsToHit(ahead), 20);
    EXPECT_NEAR(ChampionWorld::Lost(ahead), 60 + wong->PhysicalDamage() * 0.5f, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(edge), ChampionWorld::Lost(ahead));
    world.Step(14);
    // Both are driven 6 along x: from 7 to 13 and from 3 to 9, with z unchanged.
    EXPECT_EQ(ahead->Position(), Vector3(13, 0, 0));
    EXPECT_EQ(edge->Position(), Vector3(9, 0, 1.73f)) << "along the aim, not away from him";
    EXPECT_EQ(ChampionWorld::Lost(beside) + ChampionWorld::Lost(beyond), 0);
    EXPECT_TRUE(IsStunned(ahead));
    world.Step(25);
    EXPECT_TRUE(IsStunned(ahead)) << "for a second more";
    world.Step(10);
    EXPECT_FALSE(IsStunned(ahead));
}

TEST_F(MasterWong, SixBlowsHoldTheEnemy) {
    ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
    EXPECT_TRUE(world.Use(4, enemy));
    // The first blow comes after 17 steps, the other five 6 apart. Each is worth half his
    // strength, which makes 3 times in all.
    for (const int steps : {17, 6, 6, 6, 6, 6})
        EXPECT_EQ(world.StepsToHit(enemy), steps);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), wong->PhysicalDamage() * 3, 0.01f);
    EXPECT_EQ(wong->Position(), Vector3(4, 0, 0));
    // The hold outlasts the sixth blow by 30 steps: still there after 29, gone with the next.
    world.Step(29);
    EXPECT_TRUE(IsStunned(enemy));
    world.Step();
    EXPECT_FALSE(IsStunned(enemy));
    EXPECT_EQ(world.StepsToHit(enemy), 0);
}

TEST_F(MasterWong, BlowsEndWithEitherOfThem) {
    for (const bool isHeStunned : {true, false}) {
        ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
        EXPECT_TRUE(world.Use(4, enemy));
        // Blows at 17 and 23 have landed, two halves of his strength. The third would be due at
        // 29, within the ten steps below, so an unchanged loss shows that it was called off.
        world.Step(24);
        const float lost = ChampionWorld::Lost(enemy);
        EXPECT_NEAR(lost, wong->PhysicalDamage(), 0.01f);
        // -1 marks the round without a stun, as the removal at the end runs in both.
        const int stun = isHeStunned ? wong->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned) : -1;
        if (!isHeStunned) enemy->ChangeAliveState(false);
        world.Step(10);
        EXPECT_EQ(ChampionWorld::Lost(enemy), lost);
        EXPECT_FALSE(IsStunned(enemy));
        EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(4).IsSkillProcessing());
        wong->BasisBuff()->RemoveBuff(stun);
    }
}
