/*
 * Checks two helpers that move units by coroutine: the throw into the air and the guard that keeps
 * a unit from coming to rest in a wall. Both run while something else also sets the position, and
 * the tests look at the unit before and after the coroutine's last step.
 */
#include "skills/SkillMoves.h"

#include <gtest/gtest.h>

#include "combat/ZKComponent_BasisBuff.h"
#include "map/ZKTileMapManager.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillWorld.h"

using engine::Vector3;

namespace {

struct SkillMoves : testing::Test {
    SkillWorld world;
    ZKUnitEntity* unit = world.Fighter(GameTerms::Red, {3, 0, 0}, SkillWorld::Melee());

    static Vector3 Center(int x, int y) {
        Vector3 center;
        ZKTileMapBase::GetCenterOfTile(x, y, center);
        return center;
    }
    /// A wall of seven by five tiles.
    static void Wall(ZKPointInt2 center) {
        // Writes straight into the wall layer without a range check, so the center must lie at
        // least three columns and two rows inside the map.
        for (int x = center.x - 3; x <= center.x + 3; ++x)
            for (int y = center.y - 2; y <= center.y + 2; ++y)
                ZKTileMapManager::Singleton()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map[x][y] = 1;
    }
    bool IsStunned() const { return unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned); }
};

engine::Task Carry(ZKUnitEntity* unit, Vector3 to) {
    // The guard needs a name to live in the coroutine's frame across both waits. It acts in its
    // destructor, when the coroutine ends.
    const RestsOnOpenGround end(unit);
    co_await engine::NextFrame{};
    unit->SetPosition(to);
    co_await engine::NextFrame{};
}

}  // namespace

TEST_F(SkillMoves, ThrownUnitLandsWhateverElseMovesIt) {
    for (const auto& [speed, steps] : {std::pair(10.0f, 32), std::pair(12.0f, 38)}) {
        ZKFixedUpdator::StartCoroutine(ThrowUnitUp(unit, speed, true));
        world.Step(steps / 2);
        EXPECT_GT(unit->Position().y, 2);
        // Given in mid-air, this also sets the height to 0. The throw must still run its full time
        // and then land at the new place.
        unit->SetPosition({5, 0, 1});
        world.Step(steps - steps / 2);
        EXPECT_LT(unit->Position().y, 0);
        EXPECT_TRUE(IsStunned());
        world.Step();
        EXPECT_EQ(unit->Position(), (Vector3{5, 0, 1}));
        EXPECT_FALSE(IsStunned());
    }
}

TEST_F(SkillMoves, NobodyComesToRestInAWall) {
    const ZKPointInt2 middle{120, 50};
    Wall(middle);
    const Vector3 free = Center(110, 50) + Vector3{0.1f, 0, 0.2f};
    // The wall covers columns 117 to 123 and rows 48 to 52. From column 122 the way out to 124 is
    // two tiles, against three to row 47 or 53. The last case also loses its offset of 0.2, as a
    // displaced unit is put on the center of a tile.
    const std::pair<Vector3, Vector3> cases[] = {
        {free, free},  // stays where it is, to the letter
        {Center(122, 50), Center(124, 50)},
        {Center(120, 51), Center(120, 53)},
        {Center(118, 50) + Vector3{-0.2f, 0, 0}, Center(116, 50)},
    };
    for (const auto& [to, rest] : cases) {
        ZKFixedUpdator::StartCoroutine(Carry(unit, to));
        world.Step(2);
        EXPECT_EQ(unit->Position(), to);  // passes through
        world.Step();
        EXPECT_EQ(unit->Position(), rest);
    }
}
