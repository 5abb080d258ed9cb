/*
 * Answers where on the ground something may go or stand, from the blocking layers of the tile map.
 * Positions become tile indices, the layers are asked about those tiles, and where another tile is
 * the answer its centre goes back to the caller. The last two queries look at one layer each, the
 * others at walls and structures together.
 */
#include <cstdlib>

#include "data/ZKUtility.h"
#include "map/ZKTileMapManager.h"
#include "map/ZKTileRayTrace.h"

using engine::Vector3;

static constexpr int Blocking = ZKTileMapManager::LAYER_TERRAIN_WALL | ZKTileMapManager::LAYER_STRUCTURE;

// An open way keeps `end` as it is; a blocked one stops at the centre of the last tile before the
// obstacle. That tile is read from the list of the trace just made, so no other trace may come
// between.
void ZKUtility::CalcBlockingPoint(Vector3 start, Vector3 end, Vector3& result, bool& isBlocked) {
    ZKPointInt2 from, to;
    ZKTileMapBase::GetTileIndexByRealPos(start, from);
    ZKTileMapBase::GetTileIndexByRealPos(end, to);
    isBlocked = ZKTileRayTrace::RenewedRaytraceLayer(from, to, Blocking);
    result = end;
    if (isBlocked)
        ZKTileMapBase::GetCenterOfTile(ZKTileRayTrace::s_TileList[ZKTileRayTrace::tileBeforeBlockedIndex], result);
}

// Without a manager, or when no open tile turns up, the position comes back unchanged.
Vector3 ZKUtility::NearestOpenGround(Vector3 position) {
    if (!ZKTileMapManager::Singleton()) return position;
    const ZKBlockingLayers layers(Blocking);
    ZKPointInt2 tile;
    ZKTileMapBase::GetTileIndexByRealPos(position, tile);
    if (!layers.IsTaken(tile.x, tile.y)) return position;

    Vector3 nearest = position;
    float best = Infinity;
    // Squares around the tile, each a tile wider, until none can come nearer.
    for (int reach = 1; reach < ZKTileMapBase::TILE_COLUMN_COUNT; ++reach) {
        // The position is at most half a tile from its own tile's centre, so the centres of a ring
        // are at least this far away: 1.5 tiles for ring 2.
        const float least = (static_cast<float>(reach) - 0.5f) * ZKTileMapBase::SINGLE_TILE_SIZE;
        if (best <= least * least) break;
        for (int x = tile.x - reach; x <= tile.x + reach; ++x) {
            // At reach 2 the two outer columns visit 5 tiles each and the three inner ones 2 each,
            // 16 in all.
            const int next = std::abs(x - tile.x) == reach ? 1 : 2 * reach;  // within, only its edges
            for (int y = tile.y - reach; y <= tile.y + reach; y += next) {
                if (!ZKTileMapBase::ValidTile_X(x) || !ZKTileMapBase::ValidTile_Y(y) || layers.IsTaken(x, y)) continue;
                Vector3 center;
                ZKTileMapBase::GetCenterOfTile(x, y, center);
                const float distance = SqrMagnitudeByGround(center, position);
                if (distance >= best) continue;
                best = distance;
                nearest = center;
            }
        }
    }
    return nearest;
}

static bool IsBlocked(int layer, Vector3 position) {
    ZKPointInt2 tile;
    ZKTileMapBase::GetTileIndexByRealPos(position, tile);
    return ZKTileUtil::IsTileBlockedAtIndex(*ZKTileMapManager::Singleton()->GetTileMapByLayer(layer), tile);
}
bool ZKUtility::IsPositionBlockedTile(Vector3 position) {
    return IsBlocked(ZKTileMapManager::LAYER_TERRAIN_WALL, position);
}
bool ZKUtility::IsPositionBlockedWithStructureTile(Vector3 position) {
    return IsBlocked(ZKTileMapManager::LAYER_STRUCTURE, position);
}
