/*
 * Converts between world points, tile indices and grid corners, and builds the diamond-shaped
 * footprints. The grid is centred on the world's origin: x runs from -93.75 to 93.75, z from 37.5
 * down to -37.5, and heights are 0. World points are clamped onto the grid on their way to an
 * index, whereas the table of centres is indexed unchecked. Centres and footprints are each built
 * once, at first use, and then shared.
 */
#include "map/ZKTileMap.h"

#include <cstdlib>

#include "engine/base/Log.h"

using engine::Vector3;

namespace {

// The battlefield's left and top edge.
constexpr float Left = -93.75f, Top = 37.5f;

struct Centers {
    std::array<std::array<Vector3, ZKTileMapBase::TILE_ROW_COUNT>, ZKTileMapBase::TILE_COLUMN_COUNT> at;

    // Has to use the overload that computes from two ints. The others end in GetCenterOfTileFast,
    // which reads the very table being built here.
    Centers() {
        for (int x = 0; x < ZKTileMapBase::TILE_COLUMN_COUNT; ++x)
            for (int y = 0; y < ZKTileMapBase::TILE_ROW_COUNT; ++y)
                ZKTileMapBase::GetCenterOfTile(x, y, at[static_cast<size_t>(x)][static_cast<size_t>(y)]);
    }
};

/// The tiles' centres never change, so all matches share them.
const Centers& CenterTable() {
    static const Centers centers;
    return centers;
}

int Bounded(int index, int count, float coordinate, const char* message) {
    if (index >= 0 && index < count) return index;
    engine::Log::Debug(message, index, coordinate);
    return index < 0 ? 0 : count - 1;
}

}  // namespace

void ZKTileMapBase::GetTileIndexByRealPos(Vector3 position, ZKPointInt2& tile) {
    GetTileIndexByRealPos(position.x, position.z, tile.x, tile.y);
}

void ZKTileMapBase::GetTileIndexByRealPos(float x, float z, ZKPointInt2& tile) {
    GetTileIndexByRealPos(x, z, tile.x, tile.y);
}

void ZKTileMapBase::GetTileIndexByRealPos(float x, float z, int& column, int& row) {
    // x = 0 gives 93.75 / 0.75 = column 125; x = 100 gives 258, which is logged and becomes 249.
    // For rows the sign is turned, as they grow towards -z.
    column = Bounded(engine::ToInt((x - Left) / SINGLE_TILE_SIZE), TILE_COLUMN_COUNT, x,
                     "Index X out of bound : {0}, Real Coord : {1}");
    row = Bounded(engine::ToInt(-(z - Top) / SINGLE_TILE_SIZE), TILE_ROW_COUNT, z,
                  "Index Y out of bound : {0}, Real Coord : {1}");
}

void ZKTileMapBase::GetCenterOfTile(ZKPointInt2 tile, Vector3& center) {
    GetCenterOfTileFast(tile.x, tile.y, center);
}

void ZKTileMapBase::GetCenterOfTile(Vector3 position, Vector3& center) {
    ZKPointInt2 tile;
    GetTileIndexByRealPos(position, tile);
    GetCenterOfTile(tile, center);
}

void ZKTileMapBase::GetCenterOfTile(int column, int row, Vector3& center) {
    center.x = static_cast<float>(column) * SINGLE_TILE_SIZE + Left + SINGLE_TILE_HALFSIZE;
    center.y = 0;
    center.z = Top + static_cast<float>(row) * -SINGLE_TILE_SIZE - SINGLE_TILE_HALFSIZE;
}

// Column and row must lie on the grid: a negative one turns into a huge index.
void ZKTileMapBase::GetCenterOfTileFast(int column, int row, Vector3& center) {
    center = CenterTable().at[static_cast<size_t>(column)][static_cast<size_t>(row)];
}

void ZKTileMapBase::GetPointOfIndex(int column, int row, Vector3& corner) {
    const auto bounded = [](int index, int count, const char* message) {  // the far grid lines count as inside
        if (index >= 0 && index <= count) return index;
        engine::Log::Debug(message);
        return index < 0 ? 0 : count - 1;
    };
    corner.x = static_cast<float>(bounded(column, TILE_COLUMN_COUNT, "Index X out of bound")) * SINGLE_TILE_SIZE + Left;
    corner.y = 0;
    corner.z = Top - static_cast<float>(bounded(row, TILE_ROW_COUNT, "Index Y out of bound")) * SINGLE_TILE_SIZE;
}

const ZKTileMapBase::LOSPlate& ZKTileMapBase::GetLOSPlate(int size) {
    static const std::vector<LOSPlate> plates = [] {
        std::vector<LOSPlate> made;
        CreateLOSPlateVersionTwo(made);
        return made;
    }();
    // Plates are stored by radius, so the index is size - 1: size 1 gives radius 0, and 41 or more
    // gives radius 40.
    return plates[static_cast<size_t>(engine::Clamp(size - 1, 0, TOTAL_LOS_PLATE_COUNT))];
}

void ZKTileMapBase::CreateLOSPlateVersionTwo(std::vector<LOSPlate>& plates) {
    for (int radius = 0; radius <= TOTAL_LOS_PLATE_COUNT; ++radius) {
        LOSPlate plate{radius, {}};
        for (int row = -radius; row <= radius; ++row) {
            // Row and column offset together never exceed the radius. Radius 2 has the reaches 0,
            // 1, 2, 1, 0, which makes 1 + 3 + 5 + 3 + 1 = 13 tiles.
            const int reach = radius - std::abs(row);
            plate.plate.push_back({-reach, reach, row});
        }
        plates.push_back(std::move(plate));
    }
}
