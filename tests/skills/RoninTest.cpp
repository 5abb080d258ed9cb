/*
 * Follows a swordsman through a cut, a dash, a smoke cloud and waves of stars. The tests place
 * enemies just inside and just outside a limit, use the skill, and step the world until a hit
 * lands. They also look at what a skill must undo when it ends or is broken off, such as paused
 * movement, afterimages and hiding.
 */
#include "skills/heroes/Ronin.h"

#include <gtest/gtest.h>

#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "map/ZKComponent_MoveControl.h"
#include "skills/ChampionWorld.h"
#include "skills/SnapShot.h"

namespace {

struct Ronin : testing::Test {
    static bool IsSlow(const ZKUnitEntity* unit) { return unit->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget); }
    int Stun() { return ronin->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned); }
    float Blade() const { return ronin->PhysicalDamage(); }

    ChampionWorld world{20};
    ZKUnitEntity* ronin = world.champion;
};

}  // namespace

TEST_F(Ronin, CutsUnlessHeIsStunnedBefore) {
    ZKUnitEntity* enemy = world.Enemy({2, 0, 0});
    EXPECT_TRUE(world.Use(1, enemy));
    EXPECT_EQ(world.StepsToHit(enemy), 5);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 60 + Blade() * 0.7f, 0.01f);
    world.Step(40);
    EXPECT_TRUE(world.Use(1, enemy));
    // The blow falls on the fifth step, so a stun after the second comes in time to prevent it.
    world.Step(2);
    Stun();
    EXPECT_EQ(world.StepsToHit(enemy), 0);
}

TEST_F(Ronin, DashesToHisEnemyAndCutsOnTheWay) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    // The dash cuts what lies 0.8 beside its line and spares what lies 1.1 away.
    ZKUnitEntity* onTheWay = world.Enemy({3, 0, 0.8f});
    ZKUnitEntity* beside = world.Enemy({3, 0, -1.1f});
    EXPECT_TRUE(world.Use(2, enemy));
    // After nine steps he is at 4.5, still 1.5 from the enemy; the tenth brings him to 5, one unit
    // away and within 1.41.
    EXPECT_EQ(world.StepsToHit(enemy), 1 + 10);  // half a unit a step, to within 1.41
    EXPECT_NEAR(ronin->Position().x, 5, 0.01f);
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(2).IsSkillProcessing());
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 40 + Blade(), 0.01f);
    EXPECT_GT(ChampionWorld::Lost(onTheWay), 0);
    EXPECT_EQ(ChampionWorld::Lost(beside), 0);

    // From x = 5 the enemy at 6 is already near enough, so there is no dash step and the cut
    // follows at once.
    enemy->SetPosition({6, 0, 0});
    EXPECT_TRUE(world.Use(2, enemy));  // he stands there already
    EXPECT_EQ(world.StepsToHit(enemy), 1);
    EXPECT_NEAR(ronin->Position().x, 5, 0.01f);
}

TEST_F(Ronin, LeavesImagesThroughoutADash) {
    const SnapShot* images = ronin->object->Get<SnapShot>();
    ASSERT_TRUE(images);
    EXPECT_FALSE(images->CanBirth());
    EXPECT_TRUE(world.Use(2, world.Enemy({6, 0, 0})));
    world.Step(3);
    // Learning a level during the dash must not switch the images off early.
    world.Skill<ZKSkillScriptBase>(2).LevelUP();
    EXPECT_TRUE(images->CanBirth());
    world.Step(20);
    EXPECT_FALSE(images->CanBirth());
}

TEST_F(Ronin, GivesUpADashAfterWhomHeCannotReach) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    EXPECT_TRUE(world.Use(2, enemy));
    world.Step(3);
    // He keeps his line instead of turning after the enemy. With a reach of 7 he gives up beyond
    // 10.5, and the next half unit puts him at 11.
    enemy->SetPosition({0, 0, 20});
    EXPECT_EQ(world.StepsToHit(enemy, 40), 0);
    EXPECT_NEAR(ronin->Position().x, 11, 0.01f);  // one and a half times his reach, and a step
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(2).IsSkillProcessing());
}

TEST_F(Ronin, SmokeHidesHimWhileHeIsInIt) {
    const auto slow = [&](ZKUnitEntity* unit, float percent) {
        auto buff = std::make_shared<ZKBuffMoveSpeed>();
        buff->addSpeed = percent;
        buff->totalDuration = 60;
        unit->Buff()->ApplyBuff(buff, 1, ronin);
    };
    ZKUnitEntity* inside = world.Enemy({2, 0, 2.2f});
    ZKUnitEntity* outside = world.Enemy({2, 0, -3.1f});
    // This slow lasts far longer than the test, so it cannot have run out when it is found missing
    // below. The smoke takes it from a unit outside; the same slow put on after the smoke has gone
    // stays.
    slow(outside, -10);
    EXPECT_TRUE(world.UseAt(3, {2, 0, 0}));
    EXPECT_EQ(world.StepsToHit(inside), 12);
    EXPECT_EQ(ChampionWorld::Lost(outside), 0);
    EXPECT_TRUE(IsSlow(inside));
    EXPECT_FALSE(IsSlow(outside));
    EXPECT_TRUE(ronin->RoninSkill3_Hide);
    EXPECT_NE(ronin->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
    // That is 3.1 from the middle of the smoke, just outside. Hiding depends on where he stands
    // now, so it ends here and returns when he steps back in.
    ronin->SetPosition({-1.1f, 0, 0});
    world.Step();
    EXPECT_FALSE(ronin->RoninSkill3_Hide);
    ronin->SetPosition({0, 0, 0});
    // With the step before, this makes 90 since the smoke first struck, three seconds; one more
    // step and it is gone.
    world.Step(89);
    EXPECT_TRUE(ronin->RoninSkill3_Hide);
    world.Step();
    EXPECT_FALSE(ronin->RoninSkill3_Hide);
    slow(outside, -10);
    world.Step();
    EXPECT_TRUE(IsSlow(outside));
}

TEST_F(Ronin, FourWavesOfStarsAndTheFirstStuns) {
    const auto at = [](float angle, float distance) {
        return engine::Quaternion::About(engine::Up, angle) * engine::Right * distance;
    };
    // Just within the limits of the fan. The two missed units lie just past them, one by angle at
    // 41 degrees and one by distance at 7.3.
    ZKUnitEntity* edge = world.Enemy(at(39.9f, 7.1f));
    ZKUnitEntity* missed[] = {world.Enemy(at(41, 5)), world.Enemy(at(0, 7.3f))};
    EXPECT_TRUE(world.UseAlong(4, engine::Right));
    EXPECT_EQ(world.StepsToHit(edge), 9);
    EXPECT_TRUE(IsStunned(edge));
    // He arrives after the first wave, so he is never stunned and takes three of four equal parts,
    // 75 percent of the damage.
    ZKUnitEntity* late = world.Enemy(at(0, 3));
    for (int wave = 1; wave < 4; ++wave)
        EXPECT_EQ(world.StepsToHit(edge), 8);
    EXPECT_FALSE(IsStunned(late));
    EXPECT_NEAR(ChampionWorld::Lost(edge), 260 + Blade() * 0.8f, 0.1f);
    EXPECT_NEAR(ChampionWorld::Lost(late), (260 + Blade() * 0.8f) * 0.75f, 0.1f);
    EXPECT_EQ(ChampionWorld::Lost(missed[0]) + ChampionWorld::Lost(missed[1]), 0);
    // Movement stays locked past the fourth wave and is released within the next eight steps.
    EXPECT_EQ(ronin->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
    world.Step(8);
    EXPECT_NE(ronin->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
}
