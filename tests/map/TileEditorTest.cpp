/*
 * Runs the tile editor scene in a headless app and checks which tiles become walls. The fixture
 * waits until the scene is loaded, finds the brusher in it, and then works the editor with mouse
 * events and frames, as a hand would. What the tests look at is the brusher's loadedTileMap, which
 * painting, drawing from colliders and loading a file all change. The last test sets up its own
 * app to open the editor beside a stage.
 */
#include <gtest/gtest.h>

#include "RegisterRooms.h"
#include "engine/base/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/system/Input.h"
#include "map/ZKTileBrusher.h"

using engine::Object;
using engine::Vector3;

namespace {

struct TileEditor : testing::Test {
    engine::App app{{.headless = true}};
    ZKTileBrusher* brusher = nullptr;

    void SetUp() override {
        RegisterRooms();
        const auto load = engine::AddScene("TileEditor");
        // Loading goes on over several frames, so the brusher can be looked for only when it is
        // done.
        while (!load->Done())
            app.Frame(0.02f);
        brusher = engine::FindFirst<ZKTileBrusher>();
        brusher->fileName = "Own";
    }
    void Press(float x, float y) {  // pixels from the top left
        // Input counts from the bottom of a window 720 pixels high: a press at 80 is fed as 640.
        engine::Input::FeedMouseMove({x, 720 - y});
        engine::Input::FeedMouseButton(0, true);
        app.Frame(0.02f);
        engine::Input::FeedMouseButton(0, false);
        app.Frame(0.02f);  // buttons answer at its end
        app.Frame(0.02f);
    }
    void PressWrite() { Press(20, 80); }
    void PressActive() { Press(20, 140); }
    void PressSize() { Press(20, 320); }
    int Walls() const {
        int walls = 0;
        for (const auto& column : brusher->loadedTileMap->map)
            for (const int8_t tile : column) {
                // The sum is the number of walls only as long as tiles are 0 or 1.
                EXPECT_TRUE(tile == 0 || tile == 1);
                walls += tile;
            }
        return walls;
    }
    // Answers the walls of the whole map, not just the new ones. The second frame must not change
    // the number.
    int Paint(Vector3 place) {
        brusher->cube->SetPosition(place);
        app.Frame(0.02f);
        app.Frame(0.02f);  // again, over the same tiles
        return Walls();
    }
};

}  // namespace

TEST_F(TileEditor, PaintsAndErasesWithRoundBrushes) {
    EXPECT_EQ(Paint({}), 0);
    PressWrite();
    PressActive();
    EXPECT_EQ(Walls(), 5);
    PressWrite();
    // The brush has not moved, so erasing takes away the same five tiles.
    EXPECT_EQ(Walls(), 0);
    PressWrite();
    // Each press makes the brush one larger, and after 9 it starts again at 0. Radius 2 covers 5 +
    // 2 * 3 + 2 * 1 = 13 tiles.
    const int tiles[] = {13, 29, 49, 81, 113, 149, 197, 253, 1, 5};  // of circles with radius 2 to 9, 0 and 1
    for (const int count : tiles) {
        PressSize();
        *brusher->loadedTileMap = {};
        EXPECT_EQ(Paint({}), count) << brusher->currentBrushSize;
    }
    *brusher->loadedTileMap = {};
    // The brush has radius 1 again and stands on tile 0, 0. Two of its five tiles fall outside.
    EXPECT_EQ(Paint({-93.5f, 0, 37.4f}), 3);  // at the corner of the field
}

TEST_F(TileEditor, BrushGoesToWhereThePointerIsHeld) {
    Press(640, 360);
    EXPECT_LT(engine::Distance(brusher->cube->Position(), {0, 30, 0}), 0.2f);
    // A pixel is 0.15 units: 300 to the right of the middle are 45, and 100 above it are 15.
    Press(940, 260);  // 108 units are 720 pixels
    EXPECT_LT(engine::Distance(brusher->cube->Position(), {45, 30, 15}), 0.2f);
}

TEST_F(TileEditor, TakesWallsFromCollidersAndKeepsThemInAFile) {
    const auto box = [](const char* layer, Vector3 place, Vector3 size) {
        Object* object = Object::Make("Box");
        object->SetLayer(layer);
        object->SetPosition(place);
        object->Add<engine::BoxCollider>()->size = size;
    };
    box("WallCollision", {0, 1, 0}, {3, 2, 1.5f});      // 4 x 2 tiles
    box("WallCollision", {20, 0, 0}, {3, 0.1f, 1.5f});  // too flat
    box("Ground", {40, 1, 0}, {3, 2, 1.5f});            // no wall
    brusher->loadedTileMap->map[5][7] = 1;
    Press(1180, 360);
    // Eight tiles come from the first box, and the one set by hand stays.
    EXPECT_EQ(Walls(), 9);

    // Only the first 7 columns and 9 rows are written. The box's tiles, near column 125, are left
    // out, while map[5][7] is the sixth digit of Row7.
    brusher->code = 12;
    brusher->tileColumnCount = 7;
    brusher->tileRowCount = 9;
    Press(1180, 80);
    const std::string file = "Base/TerrainMap/TileData/Own.xml";
    const auto text = engine::Files::Read(file);
    ASSERT_TRUE(text);
    EXPECT_TRUE(
        text->ends_with("        <Row6>0000000</Row6>\n        <Row7>0000010</Row7>\n"
                        "        <Row8>0000000</Row8>\n    </TileInfo>\n</Data>"))
        << *text;
    EXPECT_NE(text->find("<Data>\n    <REFCode>12</REFCode>\n    <TileInfo X=\"7\" Y=\"9\">\n        <Row0>0"),
              text->npos);

    // Loading replaces the whole map, so the eight tiles that were not written are gone.
    Press(1180, 660);
    EXPECT_EQ(Walls(), 1);
    EXPECT_EQ(brusher->loadedTileMap->map[5][7], 1);
    Press(1180, 80);
    EXPECT_EQ(engine::Files::Read(file), text);
}

/// As `./play --scenes Stage1,TileEditor` opens them.
TEST(TileEditorBesideABattlefield, TakesItsWalls) {
    engine::App app{{.headless = true}};
    RegisterRooms();
    engine::LoadScene("Stage1");
    const auto editor = engine::AddScene("TileEditor");
    // Quitting ends the wait too, so that the check below can report it.
    while (!editor->Done() && !app.Quitting())
        app.Frame(0.02f);
    app.Frame(0.02f);
    ASSERT_FALSE(app.Quitting()) << "there is no match to play, but a field to paint";
    auto* brusher = engine::FindFirst<ZKTileBrusher>();
    brusher->AutoDraw();
    // A copy, because loading overwrites the map it is compared with.
    const auto drawn = brusher->loadedTileMap->map;
    brusher->LoadTileMap();
    int other = 0;
    for (size_t x = 0; x < drawn.size(); ++x)
        for (size_t y = 0; y < drawn[x].size(); ++y)
            other += drawn[x][y] != brusher->loadedTileMap->map[x][y];
    EXPECT_EQ(other, 0);
}
