/*
 * Casts a champion's skills in a small world that is moved on step by step, and compares life
 * lost, buffs and cool times with expected numbers. The test framework builds the fixture, and
 * with it the world, anew for each test. Expected damage is computed from the champion's current
 * strengths. StepsToHit moves the world on as well, so steps counted after it start from the hit.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "skills/ChampionWorld.h"
#include "skills/ZKMissileFactory.h"
#include "skills/ZKMissileObject.h"
#include "skills/heroes/Tao.h"

using engine::Vector3;

namespace {

struct Tao : testing::Test {
    static bool Has(const ZKUnitEntity* unit, ZKBuffDefine::Code code) { return unit->Buff()->IsBuffActive(code); }
    float Damage(float base, float ad, float ap) const {
        return base + world.champion->PhysicalDamage() * ad + world.champion->MagicalDamage() * ap;
    }

    ChampionWorld world{9};
};

}  // namespace

TEST_F(Tao, FireworksBurstThreeTimes) {
    // The two stand 2 and 2.1 away from the aim, so the edge of the burst lies between them.
    ZKUnitEntity* enemy = world.Enemy({5, 0, 2});
    ZKUnitEntity* outside = world.Enemy({5, 0, -2.1f});
    EXPECT_TRUE(world.UseAt(1, {5, 0, 0}));
    const float each = Damage(22, 0.15f, 0.25f);
    EXPECT_EQ(world.StepsToHit(enemy), 9);
    EXPECT_TRUE(Has(enemy, ZKBuffDefine::SlowTarget) && Has(enemy, ZKBuffDefine::ChangeView));
    // Placed after the first burst, so it can be caught by the second and third alone.
    ZKUnitEntity* late = world.Enemy({5, 0, 0});
    world.Step(31);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 2 * each, 0.01f);
    world.Step(100);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 3 * each, 0.01f);
    EXPECT_NEAR(ChampionWorld::Lost(late), 2 * each, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(outside), 0);
}

TEST_F(Tao, SugarShortensTheOtherCoolTimes) {
    const float before = world.champion->AttackSpeedRate();
    auto& fireworks = world.Skill<ZKSkillScriptBase>(1);
    auto& snack = world.Skill<ZKSkillScriptBase>(3);
    fireworks.SetRemainingCoolTime(5);
    snack.SetRemainingCoolTime(0.5f);
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step(3);
    // Sugar takes one second off: 5 becomes 4, less the tenth of a second that three steps last,
    // and a rest of 0.5 is used up.
    EXPECT_NEAR(fireworks.RemainingCoolTime(), 5 - 1, 0.15f);
    EXPECT_LE(snack.RemainingCoolTime(), 0.01f);
    EXPECT_GT(world.Skill<ZKSkillScriptBase>(2).RemainingCoolTime(), 13);
    EXPECT_LT(world.champion->AttackSpeedRate(), before);
    world.Step(125);
    EXPECT_EQ(world.champion->AttackSpeedRate(), before);
}

TEST_F(Tao, SnackHealsUpToTheGreatestLife) {
    // The snack gives 50 life: 100 missing leaves 50, while 20 missing leaves 0, as life stops at
    // its maximum.
    for (const auto& [hurt, left] : {std::pair(100.0f, 50.0f), std::pair(20.0f, 0.0f)}) {
        world.champion->Combat()->SetCurrentLifePoint(world.champion->LifePointMax() - hurt);
        EXPECT_TRUE(world.Use(3, nullptr));
        world.Step();
        EXPECT_NEAR(ChampionWorld::Lost(world.champion), left, 0.5f);
        EXPECT_TRUE(Has(world.champion, ZKBuffDefine::SlowTarget));
    }
}

TEST_F(Tao, BushesHealAfterRevivalAndByTheNewLevel) {
    auto& snack = world.Skill<Tao_Skill3>(3);
    // Looks the buff up anew on each call, since it is taken away and put on again below; 0 means
    // that it is not there.
    const auto rate = [&] {
        const auto* muncher = world.champion->Buff()->Item<BuffTaoCuteMuncher>(ZKBuffDefine::Tao_CuteMuncher);
        return muncher ? muncher->hpRegenRate : 0;
    };
    EXPECT_EQ(rate(), 50);
    snack.LevelUP();
    EXPECT_EQ(rate(), 75);
    world.champion->Buff()->RemoveAllBuff();
    snack.OnUnitAlive();
    EXPECT_EQ(rate(), 75);
}

TEST_F(Tao, RocketBurstsOnTheFirstEnemy) {
    ZKUnitEntity* first = world.Enemy({6, 0, 0});
    ZKUnitEntity* beside = world.Enemy({7.4f, 0, 0});
    ZKUnitEntity* behind = world.Enemy({9, 0, 0});
    EXPECT_TRUE(world.UseAlong(4, engine::Right));
    world.Step(90);
    const float hit = Damage(150, 0.5f, 0.6f);
    // The first takes the blow and half of it again from the burst, the one 1.4 behind it the half
    // alone. Without any strengths that is 150 + 75 = 225 against 75.
    EXPECT_NEAR(ChampionWorld::Lost(first), 1.5f * hit, 0.01f);
    EXPECT_NEAR(ChampionWorld::Lost(beside), 0.5f * hit, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(behind), 0);
}

TEST_F(Tao, RocketBurstsAtTheEndOfItsWay) {
    EXPECT_TRUE(world.UseAlong(4, engine::Right));
    world.Step(20);
    ZKMissileFactory* missiles = ZKMissileFactory::Singleton();
    const auto flying = [&] { return std::ranges::count(missiles->missileStorage, true, &ZKMissileObject::active); };
    EXPECT_EQ(flying(), 1);
    world.Step(20);
    EXPECT_EQ(flying(), 0);
}
