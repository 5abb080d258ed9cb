#pragma once

#include "engine/scene/Object.h"

/// Draws the tile grid and what stands on it over a running match, for those who build battlefields. It stands in the
/// scene only while somebody needs it.
class ZKTileDrawer : public engine::Component {
public:
    static ZKTileDrawer* Singleton() { return *singleton; }  // null in scenes without one

    void Loaded() override { *singleton = this; }
    void LateFrame() override;

    bool drawLines = false;   // between the tiles
    bool drawBlocks = false;  // walls
    bool drawUnitBlocks = false, drawReservedBlocks = false, drawTempBlocks = false, drawStructureBlocks = false;
    bool isSceneApeared = false;  // the match scene has its basic objects

private:
    static void DrawGrid();

    static inline engine::Single<engine::Ref<ZKTileDrawer>> singleton;
};

void RegisterZKTileDrawer();
