/*
 * Checks a champion's axe, guard, leap and whirl by the step on which each takes effect and by
 * pairs of enemies just inside and just outside its range. Thirty steps make a second. The fixture
 * fixes the move speed before any enemy is placed, so that slowing and hastening can be read as
 * ratios. Two tests break a skill off halfway, to tell what a stun stops from what it does not.
 */
#include <gtest/gtest.h>

#include "combat/buffs/BuffReduceDamage.h"
#include "map/ZKTileMapManager.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct Xingtian : testing::Test {
    Xingtian() { world.status.SetMoveSpeed(0, 3); }

    using Basis = ZKBasisBuffDefine;

    static bool Is(const ZKUnitEntity* unit, Basis::Type state) { return unit->BasisBuff()->IsBuffActive(state); }
    bool MayUse(int slot) { return world.Skill<ZKSkillScriptBase>(slot).isEnable; }

    ChampionWorld world{13};
    ZKUnitEntity* giant = world.champion;
};

}  // namespace

TEST_F(Xingtian, AxeFallsOnItsPlaceAlsoFromAStunnedHand) {
    // With the aim at 2 and a radius of 2, an enemy at 4 is struck and one at 4.1 is not. The
    // tower lies inside and is spared as a structure.
    ZKUnitEntity* edge = world.Enemy({4, 0, 0});
    ZKUnitEntity* outside = world.Enemy({4.1f, 0, 0});
    ZKUnitEntity* tower = world.Enemy({2, 0, 1}, ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
    EXPECT_EQ(world.Skill<ZKSkillScriptBase>(1).areaRad, 2);
    EXPECT_TRUE(world.UseAt(1, {2, 0, 0}));
    world.Step(3);
    giant->BasisBuff()->ApplyBasicBuff(Basis::Stunned);
    // The axe falls 20 steps after the use, of which 3 have gone; the stun does not call it back.
    EXPECT_EQ(world.StepsToHit(edge), 20 - 3);
    EXPECT_NEAR(ChampionWorld::Lost(edge), 70 + giant->PhysicalDamage() * 0.6f, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(outside) + ChampionWorld::Lost(tower), 0);
    EXPECT_TRUE(Is(edge, Basis::Stunned));
    world.Step(17);
    EXPECT_FALSE(Is(edge, Basis::Stunned));
}

TEST_F(Xingtian, GuardsHimselfAndSlowsWhoIsNear) {
    ZKUnitEntity* near = world.Enemy({8, 0, 0});
    ZKUnitEntity* far = world.Enemy({8.1f, 0, 0});
    const float speed = near->MoveSpeed();
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step(2);
    const auto* guard = giant->Buff()->Item<BuffReduceDamage>(ZKBuffDefine::ReduceDamage);
    // Ends the test here if the buff is missing, as the next line reads through the pointer.
    ASSERT_TRUE(guard);
    EXPECT_EQ(guard->ReduceDamageRatio(), 20);
    EXPECT_NEAR(near->MoveSpeed(), speed * 0.75f, 0.01f);
    EXPECT_EQ(far->MoveSpeed(), speed);
    world.Step(122);
    EXPECT_FALSE(giant->Buff()->IsBuffActive(ZKBuffDefine::ReduceDamage));
    EXPECT_EQ(near->MoveSpeed(), speed);
}

TEST_F(Xingtian, LeapsAndThrowsUpWhoStandsThere) {
    ZKUnitEntity* edge = world.Enemy({9, 0, 0});
    ZKUnitEntity* outside = world.Enemy({9.2f, 0, 0});
    EXPECT_TRUE(world.UseAt(3, {4.8f, 0, 0}));
    world.Step(9);
    EXPECT_TRUE(Is(giant, Basis::Invincible));
    EXPECT_EQ(world.StepsToHit(edge), 33 - 9);
    // He covers 23 of 24 parts of the way: 4.8 * 23 / 24 = 4.6. From there the struck enemy is 4.4
    // away and the spared one 4.6.
    EXPECT_NEAR(giant->Position().x, 4.6f, 0.001f);
    EXPECT_FALSE(Is(giant, Basis::Invincible));
    EXPECT_NEAR(ChampionWorld::Lost(edge), 60 + giant->LifePointMax() * 0.04f, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(outside), 0);
    world.Step(15);
    EXPECT_GT(edge->Position().y, 2);
    EXPECT_TRUE(Is(edge, Basis::Stunned));
    world.Step(17);
    EXPECT_EQ(edge->Position().y, 0);
    EXPECT_FALSE(Is(edge, Basis::Stunned));
}

TEST_F(Xingtian, DoesNotLeapOverWalls) {
    ZKPointInt2 wall;
    ZKTileLayer::GetTileIndexByRealPos({3, 0, 0}, wall);
    ZKTileMapManager::Singleton()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map[wall.x][wall.y] = 1;
    Vector3 before;
    // The last tile before the wall takes the place of the aim; if its centre were at 2.4, he
    // would come to rest at 2.3.
    ZKTileLayer::GetCenterOfTile(wall.x - 1, wall.y, before);
    EXPECT_TRUE(world.UseAt(3, {6, 0, 0}));
    world.Step(40);
    EXPECT_NEAR(giant->Position().x, before.x * 23 / 24, 0.01f);
}

TEST_F(Xingtian, WhirlCutsEverySecondAndLocksEverythingElse) {
    ZKUnitEntity* enemy = world.Enemy({8, 0, 0});
    const float speed = giant->MoveSpeed(), cut = 60 + giant->LifePointMax() * 0.03f;
    EXPECT_TRUE(world.Use(4, nullptr));
    // Cuts come at steps 1, 30 and 60, so the second wait is one step short of a second.
    EXPECT_EQ(world.StepsToHit(enemy), 1);
    EXPECT_EQ(world.StepsToHit(enemy), 29);
    EXPECT_EQ(world.StepsToHit(enemy), 30);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 3 * cut, 0.01f);
    EXPECT_TRUE(Is(giant, Basis::Silence));
    EXPECT_NEAR(giant->MoveSpeed(), speed * 1.25f, 0.01f);
    EXPECT_FALSE(world.Use(2, nullptr));
    world.Step(65);
    EXPECT_FALSE(Is(giant, Basis::Silence));
    EXPECT_TRUE(MayUse(1) && MayUse(2) && MayUse(3));
    EXPECT_EQ(giant->MoveSpeed(), speed);
}

TEST_F(Xingtian, WhirlEndsWithAStunOrHisDeath) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    // The stun goes first, since nothing here revives him after the pass in which he dies.
    for (const bool dies : {false, true}) {
        EXPECT_TRUE(world.Use(4, nullptr));
        world.Step(10);
        const int stun = dies ? -1 : giant->BasisBuff()->ApplyBasicBuff(Basis::Stunned);
        if (dies) giant->ChangeAliveState(false);
        world.Step();
        EXPECT_TRUE(MayUse(1) && MayUse(2) && MayUse(3)) << dies;
        EXPECT_FALSE(Is(giant, Basis::Silence));
        // Zero says that no further cut came.
        EXPECT_EQ(world.StepsToHit(enemy), 0);
        giant->BasisBuff()->RemoveBuff(stun);
    }
}
