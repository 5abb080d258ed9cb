#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "data/ZKPointInt2.h"
#include "engine/base/Math.h"

/// The battlefield cut into square tiles: columns along +x, rows along -z.
class ZKTileMapBase {
public:
    static constexpr float SINGLE_TILE_SIZE = 0.75f, SINGLE_TILE_HALFSIZE = 0.375f;
    static constexpr int TILE_COLUMN_COUNT = 250, TILE_ROW_COUNT = 100;
    static constexpr float ALL_COLUMN_LENGTH = 187.5f, ALL_ROW_LENGTH = 75;
    static constexpr int TOTAL_LOS_PLATE_COUNT = 40;

    /// The tiles of a footprint around its centre, row by row: first and last column, then the row.
    struct LOSPlate {
        int Size = 0;  // radius
        std::vector<ZKPointInt3> plate;
    };

    // The tile of a world point; points outside count to the nearest edge.
    static void GetTileIndexByRealPos(engine::Vector3 position, ZKPointInt2& tile);
    static void GetTileIndexByRealPos(float x, float z, ZKPointInt2& tile);
    static void GetTileIndexByRealPos(float x, float z, int& column, int& row);

    static void GetCenterOfTile(ZKPointInt2 tile, engine::Vector3& center);
    static void GetCenterOfTile(engine::Vector3 position, engine::Vector3& center);
    static void GetCenterOfTile(int column, int row, engine::Vector3& center);
    static void GetCenterOfTileFast(int column, int row, engine::Vector3& center);
    static void GetPointOfIndex(int column, int row, engine::Vector3& corner);

    static constexpr bool ValidTile_X(int column) { return column >= 0 && column < TILE_COLUMN_COUNT; }
    static constexpr bool ValidTile_Y(int row) { return row >= 0 && row < TILE_ROW_COUNT; }

    static const LOSPlate& GetLOSPlate(int size);  // 1 is a single tile
    static void CreateLOSPlateVersionTwo(std::vector<LOSPlate>& plates);
    /// Calls with column and row of each tile of the plate that lies on the grid.
    template <class Call>
    static void ForTiles(const LOSPlate& plate, ZKPointInt2 center, Call call) {
        for (const ZKPointInt3& row : plate.plate) {
            const int y = center.y + row.z;
            if (!ValidTile_Y(y)) continue;
            for (int x = center.x + row.x; x <= center.x + row.y; ++x)
                if (ValidTile_X(x)) call(x, y);
        }
    }
};

/// A value for every tile.
template <class T>
class ZKTileMap : public ZKTileMapBase {
public:
    std::array<std::array<T, TILE_ROW_COUNT>, TILE_COLUMN_COUNT> map{};  // [column][row]
};
