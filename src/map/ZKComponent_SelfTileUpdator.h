#pragma once

#include "data/ZKPointInt2.h"
#include "sim/ZKComponentBase.h"

/// Keeps a unit's footprint counted on the tile grid.
class ZKComponent_SelfTileUpdator : public ZKComponentBase {
public:
    void SetType() override { type = SELF_TILE_UPDATOR; }
    void UpdateStep(float fixedTime) override;

    void SetMarkAsWall(bool on);
    void SetMarkAsWallTemporary(bool on);  // lifts it around a search of the unit's own, and puts it back
    ZKPointInt2 GetCurrentTile() const { return currentBelongingTile; }
    int GetMyTypeOfTileMap() const;  // layer

    bool isMarkAsBlockOn = false;
    ZKPointInt2 currentBelongingTile;
    engine::Vector3 currentBelongingTilePos;
    ZKPointInt2 tempPosition;  // of the last temporary lift

private:
    void AddAt(ZKPointInt2 tile, int value);
    void StandOn(ZKPointInt2 tile);
};
