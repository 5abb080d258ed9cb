/*
 * Checks the grid of 250 x 100 tiles on which the game keeps its walls: how positions become
 * tiles, how plates are stamped, what the layers answer, how tile files are read and how a line is
 * traced. The layer queries and the ray trace are static and take no map as an argument, so their
 * tests keep a TestWorld alive and change the layers of its manager. The trace leaves its results
 * in static members, which have to be read before the next call.
 */
#include <gtest/gtest.h>

#include "data/ZKResInfo_TerrainMap.h"
#include "map/ZKTileMapManager.h"
#include "map/ZKTileRayTrace.h"
#include "sim/ZKGameWorld.h"
#include "support/TestContent.h"
#include "support/TestWorld.h"

using engine::Vector3;

// A tile is 0.75 wide. Columns count up from x = -93.75 and rows count down from z = 37.5, so x =
// 0 gives 93.75 / 0.75 = 125.
TEST(TileMap, PointsFallOnTilesAndOutsideOnesOnTheEdge) {
    struct Case {
        float x, z;
        ZKPointInt2 tile;
    };
    // The edges are tried closely: 93.75 is already past the last column, -94.4 is less than a
    // tile outside and -94.5 a whole one. 1e30 fits no int, so it has to be limited before it is
    // converted.
    for (const Case& c : {Case{0, 0, {125, 50}}, Case{93.75f, 0, {249, 50}}, Case{93.74f, 37.5f, {249, 0}},
                          Case{-94.4f, -37.5f, {0, 99}}, Case{-94.5f, 500, {0, 0}}, Case{1e30f, -1e30f, {249, 99}}}) {
        ZKPointInt2 tile;
        ZKTileMapBase::GetTileIndexByRealPos(c.x, c.z, tile);
        EXPECT_EQ(tile, c.tile) << c.x << " " << c.z;
    }
    Vector3 center;
    // The center lies half a tile from the corner at 0, 0: to the right in x and down in z.
    ZKTileMapBase::GetCenterOfTile(ZKPointInt2{125, 50}, center);
    EXPECT_EQ(center, (Vector3{0.375f, 0, -0.375f}));
    // Points are corners of tiles, so an index one past the last tile is valid here and gives the
    // far corner of the field.
    ZKTileMapBase::GetPointOfIndex(250, 100, center);
    EXPECT_EQ(center, (Vector3{93.75f, 0, -37.5f}));
}

TEST(TileMap, PlatesAreDiamondsCutAtTheEdge) {
    const auto count = [](const ZKTileLayer& layer) {
        int tiles = 0;
        for (const auto& column : layer.map)
            for (const int8_t value : column)
                tiles += value;
        return tiles;
    };
    const auto layer = std::make_unique<ZKTileLayer>();
    // From size 1 on, a plate has 2 * size * (size - 1) + 1 tiles: 2 * 41 * 40 + 1 = 3281. That
    // one reaches from row 10 to row 90 and is not cut.
    for (const auto& [size, tiles] : {std::pair{0, 0}, {1, 1}, {2, 5}, {3, 13}, {41, 3281}}) {
        ZKTileUtil::SetTileValueByPlate(*layer, {125, 50}, size, true);
        EXPECT_EQ(count(*layer), tiles) << size;
        // Clears the plate again, so that the next count starts with an empty layer.
        ZKTileUtil::SetTileValueByPlate(*layer, {125, 50}, size, false);
    }
    ZKTileUtil::SetTileValueByPlate(*layer, {0, 0}, 3, true);
    // In the corner a quarter remains, with columns of 3, 2 and 1 tiles.
    EXPECT_EQ(count(*layer), 6);
}

TEST(TileMap, LayersAnswerForTheMasksTheyKnow) {
    TestWorld world;
    ZKTileMapManager& manager = *world.world.TileMapManager();
    // 3 has two bits set and is no single layer.
    EXPECT_EQ(manager.GetTileMapByLayer(3), nullptr);
    manager.GetTileMapByLayer(ZKTileMapManager::LAYER_RESERVED)->map[5][5] = 1;
    manager.GetTileMapByLayer(ZKTileMapManager::LAYER_TEMPMAP)->map[6][6] = 1;
    // With the same mask, the two questions look at different layers: the reserved one counts for
    // GetTileValue, the temporary one for IsLayerValuePositive.
    EXPECT_FALSE(ZKTileUtil::IsLayerValuePositive(31, 5, 5));
    EXPECT_TRUE(ZKTileUtil::GetTileValue(31, 5, 5));
    EXPECT_TRUE(ZKTileUtil::IsLayerValuePositive(31, 6, 6));
    EXPECT_FALSE(ZKTileUtil::GetTileValue(31, 6, 6));
}

/// Reads rows of a tile file and writes down the first columns and rows of the wall layer.
static std::string WallsOf(const std::string& tiles, int columns, int rows) {
    // The manager finds this file by the path without its ending, so the content has to be there
    // before Initialize.
    TestContent content{{"Tiles.xml", tiles}};
    ZKTileMapManager manager;
    ZKResInfo_TerrainMap info;
    info.tileMapDataPath = "Tiles";
    manager.Initialize(info);
    std::string walls;
    for (int y = 0; y < rows; ++y) {
        for (int x = 0; x < columns; ++x)
            walls += manager.tileMapLayer[0]->map[static_cast<size_t>(x)][static_cast<size_t>(y)] > 0 ? '#' : '.';
        walls += '/';
    }
    return walls;
}

TEST(TileFile, RowsAreTakenInOrderAndCutToTheGrid) {
    const auto file = [](const std::string& x, const std::string& rows) {
        return "<Data>\n<REFCode>-1</REFCode>\n<TileInfo X=\"" + x + "\" Y=\"9\">\n" + rows + "</TileInfo>\n</Data>";
    };
    struct Case {
        std::string what, text, walls;
    };
    // Characters other than 0 make a wall, even letters and blanks: "x 20" becomes "###.". What a
    // file leaves out stays free, and the window of 4 x 3 tiles shows that as dots.
    const Case cases[] = {
        {"whole", file("4", "<Row0>0001</Row0>\n<Row1>x 20</Row1>\n"), "...#/###./..../"},
        {"only X columns", file("2", "<Row0>1111</Row0>\n"), "##../..../..../"},
        {"short row", file("4", "<Row0>1</Row0>\n<Row1>0111</Row1>\n"), "#.../.###/..../"},
        {"a missing row ends it", file("4", "<Row0>1111</Row0>\n<Row2>1111</Row2>\n"), "####/..../..../"},
        {"back to back", file("4", "<Row0>1111</Row0><Row1>1111</Row1>\n"), "####/..../..../"},
        {"X too large", file("9999", "<Row0>1111</Row0>\n"), "####/..../..../"},
        {"X no number", file("many", "<Row0>1111</Row0>\n"), "..../..../..../"},
        {"outside of Data", "<Other><TileInfo X=\"4\">\n<Row0>1111</Row0>\n</TileInfo></Other>", "..../..../..../"},
        {"the end of Data right behind the tiles is missed",
         "<All><Data><TileInfo X=\"0\"> </TileInfo></Data><TileInfo X=\"4\">\n<Row0>1111</Row0>\n</TileInfo></All>",
         "####/..../..../"},
        {"damaged", "<Data><TileInfo X=\"4\">\n<Row0>1111</Row0>\n<Row1>11", "####/..../..../"},
    };
    for (const Case& c : cases)
        EXPECT_EQ(WallsOf(c.text, 4, 3), c.walls) << c.what;
}

TEST(TileFile, WithoutOneTheFreeGroundIsADisc) {
    ZKTileMapManager manager;
    manager.Initialize(ZKResInfo_TerrainMap{});
    int free = 0;
    for (const auto& column : manager.tileMapLayer[0]->map)
        for (const int8_t value : column)
            free += value == 0;
    // 556 tiles of 0.75 x 0.75 are 312.75 square units, close to a disc with a radius of 10 units.
    EXPECT_EQ(free, 556);
}

TEST(TileRayTrace, GoesTileByTile) {
    TestWorld world;
    auto& walls = world.world.TileMapManager()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map;
    EXPECT_FALSE(ZKTileRayTrace::RenewedRaytraceLayer({0, 0}, {3, 3}, 1));
    // The trace never steps diagonally: 3 steps in x and 3 in z make 7 tiles with the start. On a
    // tie x goes first.
    const ZKPointInt2 line[] = {{0, 0}, {1, 0}, {1, 1}, {2, 1}, {2, 2}, {3, 2}, {3, 3}};
    ASSERT_EQ(ZKTileRayTrace::totalCount, 7);
    for (int i = 0; i < 7; ++i)
        EXPECT_EQ(ZKTileRayTrace::s_TileList[i], line[i]) << i;

    // The line starts in column 0, so its indices are columns: 3 lies before the first wall, and 8
    // is the last wall.
    walls[4][0] = walls[5][0] = walls[8][0] = 1;
    EXPECT_TRUE(ZKTileRayTrace::RenewedRaytraceLayer({0, 0}, {10, 0}, 17));
    EXPECT_EQ(ZKTileRayTrace::tileBeforeBlockedIndex, 3);
    EXPECT_EQ(ZKTileRayTrace::tileOfFinalBlockedIndex, 8);
    EXPECT_TRUE(ZKTileRayTrace::RenewedRaytraceLayer({4, 0}, {10, 0}, 17));
    // The start is itself a wall. The index is then 0 and not -1.
    EXPECT_EQ(ZKTileRayTrace::tileBeforeBlockedIndex, 0);
}
