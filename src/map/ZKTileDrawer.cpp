/*
 * Draws debug lines and boxes over the battlefield from LateFrame, once isSceneApeared is set. The
 * gizmos of the units' path finders come first, then the grid, then a coloured box on each taken
 * tile of the layers that are switched on. The boxes are read straight from the layers of
 * ZKTileMapManager, so they show its current counts. The drawing flags are registered as fields at
 * the end; isSceneApeared is not among them.
 */
#include "map/ZKTileDrawer.h"

#include "engine/draw/Line.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_Pathfinder.h"
#include "map/ZKTileMapManager.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKUnitEntity.h"

using engine::Color;
using engine::Vector3;
using Manager = ZKTileMapManager;

static void DrawTaken(const ZKTileLayer& layer, Color color) {
    // The box's middle is at height 0, so it reaches 0.1875 above the ground plane and as far
    // below it.
    constexpr Vector3 half{ZKTileLayer::SINGLE_TILE_HALFSIZE, ZKTileLayer::SINGLE_TILE_HALFSIZE / 2,
                           ZKTileLayer::SINGLE_TILE_HALFSIZE};
    for (int x = 0; x < ZKTileLayer::TILE_COLUMN_COUNT; ++x)
        for (int y = 0; y < ZKTileLayer::TILE_ROW_COUNT; ++y) {
            if (layer.map[x][y] <= 0) continue;
            Vector3 center;
            ZKTileLayer::GetCenterOfTileFast(x, y, center);
            engine::DrawDebugBox({center, half}, color);
        }
}

void ZKTileDrawer::DrawGrid() {
    constexpr Vector3 overTheGround{0, 0.1f, 0};
    const auto draw = [=](int fromX, int fromY, int toX, int toY) {
        Vector3 from, to;
        ZKTileLayer::GetPointOfIndex(fromX, fromY, from);
        ZKTileLayer::GetPointOfIndex(toX, toY, to);
        engine::DrawDebugLine(from + overTheGround, to + overTheGround, {0.5f, 0.5f, 0.5f, 1});
    };
    constexpr int columns = ZKTileLayer::TILE_COLUMN_COUNT, rows = ZKTileLayer::TILE_ROW_COUNT;
    // 250 columns have 251 edges, hence the inclusive end; GetPointOfIndex accepts 250 as the far
    // edge.
    for (int x = 0; x <= columns; ++x)
        draw(x, 0, x, rows);
    for (int y = 0; y <= rows; ++y)
        draw(0, y, columns, y);
}

void ZKTileDrawer::LateFrame() {
    if (!isSceneApeared) return;
    // These gizmos depend on none of the drawing flags. Entities that are not units, or have no
    // path finder, are passed over.
    if (const ZKEntityManager* units = ZKEntityManager::Singleton())
        for (ZKEntityObject* entity : units->contEntityList)
            if (const auto* unit = engine::As<ZKUnitEntity>(entity); unit && unit->PathAISystem())
                unit->PathAISystem()->OnDrawGizmos();

    if (drawLines) DrawGrid();
    struct Part {
        bool isOn;
        int layer;
        Color color;
    };
    const Manager* tiles = Manager::Singleton();
    for (const Part& part : {Part{drawBlocks, Manager::LAYER_TERRAIN_WALL, {1, 0, 0, 1}},
                             {drawUnitBlocks, Manager::LAYER_UNIT, {1, 0, 1, 1}},
                             {drawReservedBlocks, Manager::LAYER_RESERVED, {1, 1, 0, 1}},
                             {drawTempBlocks, Manager::LAYER_TEMPMAP, {1, 1, 1, 1}},
                             {drawStructureBlocks, Manager::LAYER_STRUCTURE, {0, 1, 1, 1}}}) {
        if (!part.isOn) continue;
        // Without a match scene just the walls can be drawn. They stand first in the list, so
        // leaving here skips nothing that could still be shown: the later parts need the scene
        // too.
        if (!tiles || (part.layer != Manager::LAYER_TERRAIN_WALL && !ZKScene_GamePlay::Singleton())) return;
        DrawTaken(*tiles->GetTileMapByLayer(part.layer), part.color);
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKTileDrawer() {
    engine::Describe<ZKTileDrawer>("ZKTileDrawer")
        .Fields<&ZKTileDrawer::drawLines, &ZKTileDrawer::drawBlocks, &ZKTileDrawer::drawUnitBlocks,
                &ZKTileDrawer::drawReservedBlocks, &ZKTileDrawer::drawTempBlocks, &ZKTileDrawer::drawStructureBlocks>();
}
