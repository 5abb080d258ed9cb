/*
 * Lists the tiles from one tile towards another, one column or row at a time, and notes where the
 * line meets taken ones. The results go into static members, shared by all callers. Both ends must
 * lie on the grid, as layers are read unchecked; totalCount is then at most 249 + 99 + 1 = 349.
 */
#include "map/ZKTileRayTrace.h"

#include <cstdlib>

#include "map/ZKTileMapManager.h"

ZKPointInt2 ZKTileRayTrace::s_TileList[MAX_COUNT];
int ZKTileRayTrace::totalCount = 0;
int ZKTileRayTrace::tileBeforeBlockedIndex = -1;
int ZKTileRayTrace::tileOfFinalBlockedIndex = -1;

bool ZKTileRayTrace::RenewedRaytraceLayer(ZKPointInt2 start, ZKPointInt2 end, int tileLayer) {
    const auto sign = [](int from, int to) { return from < to ? 1 : from > to ? -1 : 0; };
    const int dx = std::abs(end.x - start.x), dy = std::abs(end.y - start.y);
    const int stepX = sign(start.x, end.x), stepY = sign(start.y, end.y);
    totalCount = dx + dy + 1;

    constexpr float never = 1000000;
    const float deltaX = dx == 0 ? 0 : 1.0f / static_cast<float>(dx);
    const float deltaY = dy == 0 ? 0 : 1.0f / static_cast<float>(dy);
    float nextX = dx == 0 ? never : deltaX, nextY = dy == 0 ? never : deltaY;

    const ZKBlockingLayers layers(tileLayer);
    bool blocked = false;
    ZKPointInt2 tile = start;
    for (int i = 0; i < totalCount; ++i) {
        s_TileList[i] = tile;
        if (layers.IsTaken(tile.x, tile.y)) {
            if (!blocked) tileBeforeBlockedIndex = i == 0 ? 0 : i - 1;
            tileOfFinalBlockedIndex = i;
            blocked = true;
        }
        if (i == totalCount - 1) break;  // the next tile may lie outside of the grid
        // Steps along the axis whose next crossing comes first, x on a tie: from (0,0) to (2,1) it
        // visits (1,0), (2,0), (2,1).
        if (nextY < nextX) {
            tile.y += stepY;
            nextY += deltaY;
        } else {
            tile.x += stepX;
            nextX += deltaX;
        }
    }
    return blocked;
}
