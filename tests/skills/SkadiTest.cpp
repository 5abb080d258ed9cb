/*
 * Plays the four skills of champion 11 in a simulated world and judges them by position, step
 * count, life lost and buffs. A test places units around a spot, uses one slot, steps the world
 * and reads the result. Steps add up within a test, so a later expectation depends on the waits
 * before it.
 */
#include "skills/heroes/Skadi.h"

#include <gtest/gtest.h>

#include "data/ZKUtility.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKTileMapManager.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct Skadi : testing::Test {
    static bool IsFrozen(const ZKUnitEntity* unit) { return unit->Buff()->IsBuffActive(ZKBuffDefine::Skadi_Freeze); }
    static bool IsSlow(const ZKUnitEntity* unit) { return unit->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget); }
    // Adds up the whole structure layer rather than a few tiles, so a tile left barred anywhere on
    // the map shows in the number.
    static int Barred() {
        int sum = 0;
        for (const auto& column :
             ZKTileMapManager::Singleton()->GetTileMapByLayer(ZKTileMapManager::LAYER_STRUCTURE)->map)
            for (const int8_t tile : column)
                sum += tile;
        return sum;
    }

    ChampionWorld world{11};
    ZKUnitEntity* skadi = world.champion;
};

}  // namespace

TEST_F(Skadi, BreathReachesAFanAhead) {
    const auto at = [](float angle, float distance) {
        return engine::Quaternion::About(engine::Up, angle) * engine::Right * distance;
    };
    // The places close in on the edges of the fan: 24 degrees to either side is caught and 26 is
    // not, 7.5 ahead is caught and 7.6 is not.
    ZKUnitEntity* caught[] = {world.Enemy(at(24, 7)), world.Enemy(at(-24, 3)), world.Enemy(at(0, 7.5f))};
    ZKUnitEntity* missed[] = {world.Enemy(at(26, 3)), world.Enemy(at(0, 7.6f)), world.Enemy({})};
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    EXPECT_EQ(world.StepsToHit(caught[0]), 9);
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(1).IsSkillProcessing());
    for (const ZKUnitEntity* unit : caught)
        EXPECT_TRUE(ChampionWorld::Lost(unit) == 65 + 55 && IsSlow(unit)) << unit->Position().z;
    for (const ZKUnitEntity* unit : missed)
        EXPECT_FALSE(ChampionWorld::Lost(unit) > 0 || IsSlow(unit)) << unit->Position().z;
}

TEST_F(Skadi, IcebergBarsItsTilesAndOpensThemAgain) {
    ZKUnitEntity* near = world.Enemy({5, 0, 5});
    ZKUnitEntity* far = world.Enemy({5, 0, -6});
    const Vector3 corner{-ZKTileMapBase::ALL_COLUMN_LENGTH / 2, 0, ZKTileMapBase::ALL_ROW_LENGTH / 2};
    EXPECT_TRUE(world.UseAt(2, {5, 0, 0}));
    world.Step(13);
    EXPECT_EQ(Barred(), 9);
    EXPECT_TRUE(IsSlow(near));
    EXPECT_FALSE(IsSlow(far));
    skadi->SetPosWithRenderer(corner);
    EXPECT_TRUE(world.UseAt(2, corner));  // a second one, half outside
    world.Step(13);
    // Four of the nine tiles around the corner lie on the map, and they add to the 9 of the first
    // iceberg.
    EXPECT_EQ(Barred(), 9 + 4);
    world.Step(50);
    EXPECT_TRUE(IsSlow(near));
    world.Step(30);
    // The first iceberg was used 13 + 13 + 50 + 30 = 106 steps ago and is gone; the second, 93
    // steps old, still bars its four. It has to be gone at 123.
    EXPECT_EQ(Barred(), 4);
    world.Step(30);
    EXPECT_EQ(Barred(), 0);
}

TEST_F(Skadi, IcebergPushesOutWhoeverStandsThere) {
    skadi->SetPosWithRenderer({4.5f, 0, -0.5f});
    const ZKUnitEntity* inside[] = {skadi, world.Enemy({5, 0, 0}), world.Enemy({5.7f, 0, 0.7f})};
    const ZKUnitEntity* beside = world.Enemy({7, 0, 0});
    EXPECT_TRUE(world.UseAt(2, {5, 0, 0}));
    world.Step(13);
    for (const ZKUnitEntity* unit : inside) {
        EXPECT_FALSE(ZKUtility::IsPositionBlockedWithStructureTile(unit->Position()));
        EXPECT_LT(engine::Distance(unit->Position(), {5, 0, 0}), 2.3f);
    }
    EXPECT_EQ(beside->Position(), Vector3(7, 0, 0));
}

TEST_F(Skadi, SpearFreezesTheFirstAndHitsThoseBeside) {
    ZKUnitEntity* camp = world.Enemy({4, 0, 0.2f}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* first = world.Enemy({4, 0, 0});
    ZKUnitEntity* behind = world.Enemy({6.5f, 0, 0});
    EXPECT_TRUE(world.UseAlong(3, engine::Right));
    world.Step(3);
    EXPECT_EQ(skadi->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
    EXPECT_GT(world.StepsToHit(first), 6);
    EXPECT_EQ(ChampionWorld::Lost(first), 70 + 55);
    // Half of the 125 that the first one takes.
    EXPECT_EQ(ChampionWorld::Lost(camp), 62.5f);
    EXPECT_TRUE(IsFrozen(first));
    EXPECT_FALSE(IsFrozen(camp));
    world.Step(60);
    // It stands 2.5 beyond the first, so the spear must stop there and its splash must not reach
    // this far.
    EXPECT_EQ(ChampionWorld::Lost(behind), 0);
    EXPECT_NE(skadi->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
}

TEST_F(Skadi, BlizzardFreezesWhoIsStillInside) {
    ZKUnitEntity* stays = world.Enemy({5, 0, 3.9f});
    ZKUnitEntity* leaves = world.Enemy({5, 0, 0});
    ZKUnitEntity* outside = world.Enemy({5, 0, -4.1f});
    EXPECT_TRUE(world.UseAt(4, {5, 0, 0}));
    EXPECT_EQ(world.StepsToHit(stays), 3);
    // The gusts fall at steps 3, 34 and 65. Waiting for one unit steps the whole world, so the
    // others in the area take the same three.
    EXPECT_EQ(world.StepsToHit(stays), 31);
    EXPECT_EQ(world.StepsToHit(stays), 31);
    leaves->SetPosition({12, 0, 0});
    world.Step(30);
    EXPECT_FALSE(IsFrozen(stays));
    // The freeze comes at step 65 + 31 = 96 and takes those inside at that moment, whatever hit
    // them earlier.
    world.Step();
    EXPECT_TRUE(IsFrozen(stays));
    EXPECT_FALSE(IsFrozen(leaves) || IsFrozen(outside));
    EXPECT_EQ(ChampionWorld::Lost(leaves), 3 * (90 + 38.5f));
    EXPECT_EQ(ChampionWorld::Lost(outside), 0);
}

TEST_F(Skadi, StunnedSheEndsTheBlizzardAtTheNextGust) {
    ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
    EXPECT_TRUE(world.UseAt(4, {5, 0, 0}));
    world.Step(10);
    skadi->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    // 10 + 23 = 33 steps, one short of the second gust at 34. Her stun takes effect there: the
    // freeze comes early and no second damage is dealt.
    world.Step(23);
    EXPECT_FALSE(IsFrozen(enemy));
    world.Step();
    EXPECT_TRUE(IsFrozen(enemy));
    EXPECT_EQ(ChampionWorld::Lost(enemy), 90 + 38.5f);
}
