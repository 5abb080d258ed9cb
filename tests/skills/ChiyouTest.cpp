/*
 * Puts the champion with id 1 into a small world, uses one of his four skills in each test and
 * compares what he and the units around him lose or gain with numbers worked out from his own
 * values. Those values are read before a skill can change them, as most expectations are ratios of
 * them. The tests advance the world by counted steps, so the order of uses, blows, steps and heals
 * is part of what they check.
 */
#include <gtest/gtest.h>

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;
using Define = ZKGameDataDefine;

namespace {

// GoogleTest builds a new one for every test, so no buff or cool time carries over. `world` has to
// stay above `chiyou`, whose initialiser reads it.
struct Chiyou : testing::Test {
    ChampionWorld world{1};
    ZKUnitEntity* chiyou = world.champion;
};

}  // namespace

TEST_F(Chiyou, LightningStrikesTheTargetAndThreeOthersChampionsFirst) {
    ZKUnitEntity* target = world.Enemy({1, 0, 0});
    ZKUnitEntity* minions[] = {world.Enemy({1, 0, 1}, Define::ENTITYTYPE_MINION),
                               world.Enemy({1, 0, 2}, Define::ENTITYTYPE_MINION),
                               world.Enemy({1, 0, 3}, Define::ENTITYTYPE_MINION)};
    ZKUnitEntity* hero = world.Enemy({1, 0, 4.9f});
    // 5 from the target, against 4.9 for `hero`. Within reach it would be struck before any
    // minion, being created just like `hero`. The third minion is within reach but goes without,
    // as `hero` and the two nearer minions take the three places.
    ZKUnitEntity* beyond = world.Enemy({6, 0, 0});
    // With 1000 life this would be 12 + 20 = 32.
    const float lightning = 12 + chiyou->LifePointMax() * 0.02f;
    const float speed = hero->MoveSpeed();
    EXPECT_TRUE(world.Use(1, nullptr));
    world.Step();
    EXPECT_TRUE(world.Blow(target));
    EXPECT_NEAR(ChampionWorld::Lost(target), chiyou->PhysicalDamage() + lightning, 0.01f);
    EXPECT_NEAR(ChampionWorld::Lost(hero), lightning, 0.01f);
    EXPECT_NEAR(ChampionWorld::Lost(minions[0]), lightning, 0.01f);
    EXPECT_NEAR(ChampionWorld::Lost(minions[1]), lightning, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(minions[2]) + ChampionWorld::Lost(beyond), 0);
    EXPECT_EQ(world.Skill<ZKSkillScriptBase>(1).target, nullptr) << "it would refuse the next use if that one hid";

    ZKUnitEntity* turret = world.Enemy({1, 0, 0}, Define::ENTITYTYPE_STRUCTURE);
    // Healed so that the loss checked below can come from this blow alone: the turret takes the
    // plain blow without lightning, while `hero` is struck again and slowed to 80 percent.
    ChampionWorld::Heal(hero);
    EXPECT_TRUE(world.Blow(turret));
    EXPECT_NEAR(ChampionWorld::Lost(turret), chiyou->PhysicalDamage(), 0.01f);
    EXPECT_GT(ChampionWorld::Lost(hero), 0);
    EXPECT_NEAR(hero->MoveSpeed(), speed * 0.8f, 0.01f);

    world.Step(60);  // the charge is over
    ChampionWorld::Heal(hero);
    EXPECT_TRUE(world.Blow(target));
    EXPECT_EQ(ChampionWorld::Lost(hero), 0);
    EXPECT_NEAR(hero->MoveSpeed(), speed, 0.01f);
}

TEST_F(Chiyou, CloudMakesHimQuickAndHard) {
    const float speed = chiyou->MoveSpeed();
    EXPECT_TRUE(world.Use(2, nullptr));
    // The steps add up, so the second look comes after 94.
    for (const auto& [steps, faster, hurt] : {std::tuple{2, 1.25f, 85.0f}, {92, 1.0f, 100.0f}}) {
        world.Step(steps);
        EXPECT_NEAR(chiyou->MoveSpeed(), speed * faster, 0.01f);
        ChampionWorld::Heal(chiyou);
        // Without defence the whole 100 would arrive, so the 15 that are missing are the skill's
        // doing.
        constexpr uint32_t bits = ZKAffect::PlainPhysical | ZKAffect::RESULT_IGNORE_DEFENCE;
        ZKAffect::ApplyAffect("Test", nullptr, chiyou, bits, 100);
        EXPECT_NEAR(ChampionWorld::Lost(chiyou), hurt, 1);
    }
}

TEST_F(Chiyou, BlowThrowsUpWhoStandsThere) {
    ZKUnitEntity* enemy = world.Enemy({4, 0, 0});
    // The blow is aimed at `enemy`, so its reach has to end between 2.2 and 2.3.
    ZKUnitEntity* edge = world.Enemy({4, 0, 2.2f});
    ZKUnitEntity* beyond = world.Enemy({4, 0, 2.3f});
    EXPECT_TRUE(world.UseAt(3, {4, 0, 0}));
    EXPECT_EQ(world.StepsToHit(enemy), 18);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 70 + chiyou->PhysicalDamage() * 0.6f, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(edge), ChampionWorld::Lost(enemy));
    EXPECT_EQ(ChampionWorld::Lost(beyond), 0);
    world.Step(10);
    EXPECT_TRUE(IsStunned(enemy));
    EXPECT_GT(enemy->Position().y, 1);
    world.Step(25);
    EXPECT_FALSE(IsStunned(enemy));
    EXPECT_EQ(enemy->Position().y, 0);

    EXPECT_TRUE(world.UseAt(3, {4, 0, 0}));
    world.Step(5);
    // Five steps in, while the first use took 18 to land: the stun has to end the skill before it
    // hurts anybody.
    chiyou->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    EXPECT_EQ(world.StepsToHit(enemy), 0);
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(3).IsSkillProcessing());
}

TEST_F(Chiyou, StormMakesHimGreatForATime) {
    const float life = chiyou->LifePointMax(), damage = chiyou->PhysicalDamage(), reach = chiyou->AttackRange();
    EXPECT_TRUE(world.Use(4, nullptr));
    world.Step(2);
    EXPECT_NEAR(chiyou->LifePointMax(), life + 200, 0.01f);
    // `life` is the maximum from before the skill: 1000 would give 20 + 10 = 30 more. Reckoned
    // from the raised 1200 it would be 32, which the tolerance would not let pass.
    EXPECT_NEAR(chiyou->PhysicalDamage(), damage + 20 + life * 0.01f, 0.01f);
    EXPECT_NEAR(chiyou->AttackRange(), reach * 1.4f, 0.01f);
    EXPECT_EQ(chiyou->Combat()->CurrentCriticalStrikePercent(), 15);
    world.Step(365);
    EXPECT_NEAR(chiyou->LifePointMax(), life, 0.01f);
    EXPECT_NEAR(chiyou->PhysicalDamage(), damage, 0.01f);
}
