/*
 * Tests an archer's four skills: a poisoned arrow, traps, a fan of arrows and a heavy arrow that
 * gains from earlier poison. The fixture offers damage as a share of her current physical damage
 * and places units by angle and distance. Times are counted in steps of a thirtieth of a second,
 * and StepsToHit both advances the world and returns how long the next hit took, or 0 if none
 * came.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "map/ZKComponent_MoveControl.h"
#include "skills/ChampionWorld.h"
#include "skills/heroes/Robin.h"

using engine::Vector3;

namespace {

struct Robin : testing::Test {
    static bool Has(const ZKUnitEntity* unit, ZKBuffDefine::Code code) { return unit->Buff()->IsBuffActive(code); }
    float Strength(float share) const { return world.champion->PhysicalDamage() * share; }
    // Angles turn about the vertical axis, starting from Right, which is the direction the fan is
    // shot in.
    static Vector3 Toward(float degrees, float distance) {
        return engine::Quaternion::FromEuler({0, degrees, 0}) * engine::Right * distance;
    }

    ChampionWorld world{3};
};

}  // namespace

TEST_F(Robin, ArrowPoisonsAndStrikes) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    EXPECT_TRUE(world.Use(1, enemy));
    EXPECT_EQ(world.StepsToHit(enemy), 15 + 9);  // draw and flight
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 30 + Strength(0.5f), 0.001f);
    EXPECT_TRUE(Has(enemy, ZKBuffDefine::Robin_Poison));
    // Healing takes the arrow's own damage out of the sum. The 150 steps that follow, five
    // seconds, hold four bites of 18, so 72.
    ChampionWorld::Heal(enemy);
    world.Step(150);
    EXPECT_FLOAT_EQ(ChampionWorld::Lost(enemy), 4 * (8 + 10));
}

TEST_F(Robin, ArrowsLoseWhoHidesOrDies) {
    for (const int slot : {1, 4}) {
        for (const bool dies : {false, true}) {
            ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
            EXPECT_TRUE(world.Use(slot, enemy));
            // By step 21 both arrows are in the air and neither has landed: the first leaves at 15
            // and hits at 24, the heavy one leaves at 20 and hits at 29.
            world.Step(21);
            if (dies)
                enemy->ChangeAliveState(false);
            else
                enemy->Buff()->ApplyBuff(std::make_shared<ZKBuffBase>(ZKBuffDefine::Hide), 1, enemy);
            world.Step(2);
            // Being seen again must not help the arrow; once it has lost its target it stays lost.
            enemy->Buff()->RemoveBuff(ZKBuffDefine::Hide);
            world.Step(60);
            EXPECT_EQ(ChampionWorld::Lost(enemy), 0) << slot;
            EXPECT_FALSE(Has(enemy, ZKBuffDefine::Robin_Poison));
        }
    }
}

TEST_F(Robin, HeavyArrowTakesMoreFromWhomShePoisoned) {
    using Type = BuffRobinPoison::BuffType;
    const float plain = 160 + Strength(0.8f);
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    EXPECT_TRUE(world.Use(4, enemy));
    EXPECT_EQ(world.StepsToHit(enemy), 20 + 9);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), plain, 0.001f);
    for (const Type type : {Type::Poison1, Type::Poison2}) {
        world.Step(30);
        enemy = world.Enemy({6, 0, 0});
        // The poison is put on directly, so the loss measured afterwards is the heavy arrow's
        // alone: the plain damage plus 12 percent of full life, with either kind of poison.
        enemy->Buff()->ApplyBuff(std::make_shared<BuffRobinPoison>(type), 1, world.champion);  // without damage
        EXPECT_TRUE(world.Use(4, enemy));
        world.StepsToHit(enemy);
        EXPECT_NEAR(ChampionWorld::Lost(enemy), plain + 0.12f * enemy->LifePointMax(), 0.001f);
    }
}

TEST_F(Robin, TrapCatchesOneOfEachSide) {
    EXPECT_FALSE(world.UseAt(2, {5.1f, 0, 0}));
    EXPECT_TRUE(world.UseAt(2, {4, 0, 0}));
    ZKUnitEntity* minion = world.Enemy({4, 0, 0}, ZKGameDataDefine::ENTITYTYPE_MINION);
    // He stands 1.5 from the trap while the second stands right on it, yet he is the one caught,
    // so distance does not decide. The camp counts as a side of its own and gets caught too,
    // whereas the minion does not set the trap off.
    ZKUnitEntity* first = world.Enemy({5.5f, 0, 0});
    ZKUnitEntity* second = world.Enemy({4, 0, 0});
    ZKUnitEntity* camp = world.Enemy({4, 0, 1}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    EXPECT_EQ(world.StepsToHit(first), 18);  // armed after half a second
    for (const ZKUnitEntity* victim : {first, camp}) {
        EXPECT_NEAR(ChampionWorld::Lost(victim), 50 + Strength(0.3f), 0.001f);
        EXPECT_TRUE(IsStunned(victim) && Has(victim, ZKBuffDefine::Robin_Poison2));
    }
    world.Step(32);
    EXPECT_FALSE(IsStunned(first));
    EXPECT_EQ(ChampionWorld::Lost(second) + ChampionWorld::Lost(minion), 0);
}

TEST_F(Robin, TrapsCatchMinionsWhereNothingElseComes) {
    GameTerms::Current()->mode = GameTerms::Mode::Challenge;
    EXPECT_TRUE(world.UseAt(2, {4, 0, 0}));
    EXPECT_GT(world.StepsToHit(world.Enemy({4, 0, 0}, ZKGameDataDefine::ENTITYTYPE_MINION)), 0);
}

TEST_F(Robin, TwoTrapsStandAndTheOldestGoes) {
    const Vector3 places[] = {{4, 0, 0}, {-4, 0, 0}, {0, 0, 4}};
    // The victims come only after all three traps are laid and armed; an enemy placed earlier
    // would spring one, and then it would not be the limit of two that removed it.
    for (const Vector3 place : places) {
        EXPECT_TRUE(world.UseAt(2, place));
        world.Step(20);
    }
    ZKUnitEntity* victims[3];
    for (size_t i = 0; i < 3; ++i)
        victims[i] = world.Enemy(places[i]);
    world.Step(2);
    for (size_t i = 0; i < 3; ++i)
        EXPECT_EQ(ChampionWorld::Lost(victims[i]) > 0, i > 0) << i;
}

TEST_F(Robin, TrapsShutAfterFourMinutes) {
    EXPECT_TRUE(world.UseAt(2, {4, 0, 0}));
    // 17 steps for arming and 7200 for four minutes at 30 steps a second.
    world.Step(17 + 7200);
    world.Enemy({4, 0, 0});
    EXPECT_EQ(world.StepsToHit(world.Enemy({4, 0, 0})), 0);
}

TEST_F(Robin, LearningTrapsQuickensHerOnceALevel) {
    const float before = world.champion->AttackSpeedRate();
    world.Skill<Robin_Skill2>(2).LevelUP();
    // A smaller rate means faster attacks. The bonus grows from 5 to 10 percent, a ratio of about
    // 1.048. If the new level were added on top of the old, it would be about 1.095 and fail.
    EXPECT_NEAR(before / world.champion->AttackSpeedRate(), 1.10f / 1.05f, 0.005f);
}

TEST_F(Robin, FanPiercesAndSlows) {
    // Divides the loss by the damage of one arrow, which gives the number of arrows that hit.
    const auto hits = [&](const ZKUnitEntity* unit) {
        return static_cast<int>(std::lround(ChampionWorld::Lost(unit) / (15 + Strength(0.25f))));
    };
    ZKUnitEntity* close = world.Enemy(Toward(-5, 1.5f));
    ZKUnitEntity* left = world.Enemy(Toward(-25, 9.5f));
    ZKUnitEntity* behind = world.Enemy(Toward(-25, 10));
    ZKUnitEntity* right = world.Enemy(Toward(25, 9.5f));
    ZKUnitEntity* beyond = world.Enemy(Toward(-5, 12.5f));
    EXPECT_TRUE(world.UseAlong(3, engine::Right));
    EXPECT_EQ(world.StepsToHit(close), 16);
    EXPECT_TRUE(Has(close, ZKBuffDefine::SlowTarget));
    world.Step(40);
    // Close to the bow the arrows have hardly spread, so five of them hit the same unit. At -25
    // degrees one arrow passes through both units in line. The fan is not symmetrical: nothing
    // reaches +25 degrees.
    EXPECT_EQ(hits(close), 5);
    EXPECT_EQ(hits(left), 1);
    EXPECT_EQ(hits(behind), 1);
    EXPECT_EQ(hits(right) + hits(beyond), 0);
}

TEST_F(Robin, FanIsNotShotByTheStunned) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    EXPECT_TRUE(world.UseAlong(3, engine::Right));
    world.Step(5);
    world.champion->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    EXPECT_EQ(world.StepsToHit(enemy), 0);
    // Shooting holds her in place, so a broken-off shot has to release her movement too, or she
    // would stay rooted after the stun.
    EXPECT_NE(world.champion->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
}
