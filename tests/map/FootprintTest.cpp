/*
 * Checks how many units each tile of a map layer counts while units are placed, moved, lifted and
 * taken away. The fixture stands a unit on a tile and reads the counts back, either as a row of
 * five tiles or as a sum over a whole layer. The counts show the shape of a footprint: size 1
 * covers one tile, size 2 a plus of five, size 3 a diamond of thirteen.
 */
#include <gtest/gtest.h>

#include "map/ZKComponent_SelfTileUpdator.h"
#include "map/ZKTileMapManager.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "support/TestWorld.h"

using engine::Vector3;

namespace {

struct Footprint : testing::Test {
    TestWorld world;

    /// A unit of that many tiles, on the middle of a tile.
    ZKUnitEntity* Stand(ZKPointInt2 tile, int size, uint32_t kind = ZKGameDataDefine::ENTITYTYPE_HERO) {
        ZKUnitEntity* unit = world.Unit(kind, GameTerms::Blue, Center(tile));
        // The old footprint comes off before the size changes, so that what is subtracted is what
        // was added.
        unit->SelfTileUpdator()->SetMarkAsWall(false);
        unit->tileModelScale = size;
        unit->SelfTileUpdator()->SetMarkAsWall(true);
        return unit;
    }
    static Vector3 Center(ZKPointInt2 tile) {
        Vector3 center;
        ZKTileLayer::GetCenterOfTile(tile, center);
        return center;
    }
    const ZKTileLayer& Layer(int layer = ZKTileMapManager::LAYER_UNIT) {
        return *world.world.TileMapManager()->GetTileMapByLayer(layer);
    }
    /// Five tiles of a row, around that one.
    std::vector<int> Around(ZKPointInt2 tile) {
        std::vector<int> counts;
        for (int x = tile.x - 2; x <= tile.x + 2; ++x)
            counts.push_back(Layer().map[static_cast<size_t>(x)][static_cast<size_t>(tile.y)]);
        return counts;
    }
    static int Count(const ZKTileLayer& layer) {
        int sum = 0;
        for (const auto& column : layer.map)
            for (const int8_t count : column)
                sum += count;
        return sum;
    }
};

using Counts = std::vector<int>;

}  // namespace

TEST_F(Footprint, GoesWithTheUnit) {
    ZKUnitEntity* unit = Stand({100, 50}, 3);
    Stand({102, 50}, 1);
    EXPECT_EQ(Around({100, 50}), (Counts{1, 1, 1, 1, 2}));
    unit->SetPosition(Center({101, 50}));
    unit->SelfTileUpdator()->UpdateStep(0);
    EXPECT_EQ(Around({100, 50}), (Counts{0, 1, 1, 1, 2}));
    EXPECT_EQ(Count(Layer()), 14);

    unit->SetPosition(Center({249, 99}));  // half of it outside
    unit->SelfTileUpdator()->UpdateStep(0);
    // Six of the thirteen tiles lie on the map in this corner, and the other unit adds one.
    EXPECT_EQ(Count(Layer()), 7);
    unit->SelfTileUpdator()->SetMarkAsWall(true);  // it is on already
    unit->SelfTileUpdator()->SetMarkAsWall(false);
    EXPECT_EQ(Count(Layer()), 1);
}

TEST_F(Footprint, StructuresHaveALayerOfTheirOwn) {
    Stand({100, 50}, 2, ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
    EXPECT_EQ(Count(Layer()), 0);
    EXPECT_EQ(Count(Layer(ZKTileMapManager::LAYER_STRUCTURE)), 5);
}

TEST_F(Footprint, LargeOnesAreLiftedFromUnderOthers) {
    ZKUnitEntity* large = Stand({100, 50}, 2);
    Stand({101, 50}, 2);
    large->SelfTileUpdator()->SetMarkAsWallTemporary(false);
    // Lifting takes ten off each tile of the large unit: 1 becomes -9 and the shared 2 becomes -8,
    // so these tiles are no longer positive although the other unit stands there.
    EXPECT_EQ(Around({100, 50}), (Counts{0, -9, -8, -8, 1}));
    large->SelfTileUpdator()->SetMarkAsWallTemporary(true);
    EXPECT_EQ(Around({100, 50}), (Counts{0, 1, 2, 2, 1}));

    ZKUnitEntity* small = Stand({100, 50}, 1);  // a single tile gives way only for itself
    small->SelfTileUpdator()->SetMarkAsWallTemporary(false);
    // The small unit had made column 100 a 3; lifting it takes back its own 1 and leaves 2.
    EXPECT_EQ(Around({100, 50}), (Counts{0, 1, 2, 2, 1}));
}
