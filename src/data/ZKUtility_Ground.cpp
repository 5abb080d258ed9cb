#include "data/ZKUtility.h"
#include "map/ZKTileMapManager.h"
#include "map/ZKTileRayTrace.h"

using engine::Vector3;

void ZKUtility::CalcBlockingPoint(Vector3 start, Vector3 end, Vector3& result, bool& isBlocked) {
    static constexpr int Blocking = ZKTileMapManager::LAYER_TERRAIN_WALL | ZKTileMapManager::LAYER_STRUCTURE;
    ZKPointInt2 from, to;
    ZKTileMapBase::GetTileIndexByRealPos(start, from);
    ZKTileMapBase::GetTileIndexByRealPos(end, to);
    isBlocked = ZKTileRayTrace::RenewedRaytraceLayer(from, to, Blocking);
    result = end;
    if (isBlocked)
        ZKTileMapBase::GetCenterOfTile(ZKTileRayTrace::s_TileList[ZKTileRayTrace::tileBeforeBlockedIndex], result);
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
