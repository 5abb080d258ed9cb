/*
 * Keeps a unit's footprint counted on the structure or unit layer of the tile grid. The counting
 * goes through AddAt with a signed value, so what is added at one tile has to be subtracted at
 * that same tile later; currentBelongingTile remembers which one that is.
 */
#include "map/ZKComponent_SelfTileUpdator.h"

#include "map/ZKTileMapManager.h"
#include "sim/ZKUnitEntity.h"

int ZKComponent_SelfTileUpdator::GetMyTypeOfTileMap() const {
    return unitEntity->IsStructure() ? ZKTileMapManager::LAYER_STRUCTURE : ZKTileMapManager::LAYER_UNIT;
}

void ZKComponent_SelfTileUpdator::AddAt(ZKPointInt2 tile, int value) {
    if (ZKTileMapManager* manager = ZKTileMapManager::Singleton())
        ZKTileUtil::SetTileValueByPlate(*manager->GetTileMapByLayer(GetMyTypeOfTileMap()), tile,
                                        unitEntity->tileModelScale, value);
}

void ZKComponent_SelfTileUpdator::StandOn(ZKPointInt2 tile) {
    AddAt(tile, 1);
    currentBelongingTile = tile;
    ZKTileLayer::GetCenterOfTile(tile, currentBelongingTilePos);
}

void ZKComponent_SelfTileUpdator::SetMarkAsWall(bool on) {
    if (on == isMarkAsBlockOn) return;
    isMarkAsBlockOn = on;
    if (on) {
        ZKPointInt2 tile;
        ZKTileLayer::GetTileIndexByRealPos(unitEntity->Position(), tile);
        return StandOn(tile);
    }
    AddAt(currentBelongingTile, -1);
    currentBelongingTile = ZKPointInt2::ZERO;
    currentBelongingTilePos = engine::Zero;
}

void ZKComponent_SelfTileUpdator::UpdateStep(float) {
    if (!isMarkAsBlockOn) return;
    ZKPointInt2 tile;
    ZKTileLayer::GetTileIndexByRealPos(unitEntity->Position(), tile);
    // Within one tile nothing changes. On a step from (4, 7) to (5, 7) the old footprint loses 1
    // before the new one gains 1.
    if (tile == currentBelongingTile) return;
    AddAt(currentBelongingTile, -1);
    StandOn(tile);
}

void ZKComponent_SelfTileUpdator::SetMarkAsWallTemporary(bool on) {
    // A large footprint is lifted by so much that others, which overlap it, don't block it either.
    const int value = unitEntity->tileModelScale == 1 ? 1 : 10;
    // Lifting comes first, with false, and notes the tile, so that the later call with true puts
    // the same value back there.
    if (!on) tempPosition = currentBelongingTile;
    AddAt(tempPosition, on ? value : -value);
}
