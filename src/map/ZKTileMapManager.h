#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "map/ZKTileMap.h"

struct ZKResInfo_TerrainMap;
namespace engine {
class XmlReader;
}

/// Counts what blocks a tile. Above 0 it is taken.
using ZKTileLayer = ZKTileMap<int8_t>;

/// The layers of the match's tile grid.
class ZKTileMapManager {
public:
    static constexpr int MAX_LAYER_COUNT = 5;
    static constexpr int LAYER_TERRAIN_WALL = 1;
    static constexpr int LAYER_TEMPMAP = 2;   // for one search
    static constexpr int LAYER_RESERVED = 4;  // by walking units
    static constexpr int LAYER_UNIT = 8;      // where they stand
    static constexpr int LAYER_STRUCTURE = 16;

    ZKTileMapManager();                    // with free layers
    static ZKTileMapManager* Singleton();  // of the current world; null outside a match

    bool Initialize(const ZKResInfo_TerrainMap& info);
    void InitTileDungeonMap();
    void LoadTileMap(const std::string& tileMapPath);
    ZKTileLayer* GetTileMapByLayer(int layer) const;  // null unless it is a single bit

    std::array<std::unique_ptr<ZKTileLayer>, MAX_LAYER_COUNT> tileMapLayer;

    static void ReadTiles(const std::string& document, ZKTileLayer& layer);  // rows that it lacks stay as they are
    static void ParseNode_Data(engine::XmlReader& reader, ZKTileLayer& layer);
    static void ParseNode_TileInfo(engine::XmlReader& reader, ZKTileLayer& layer);
};

/// The layers of a mask that block ways, looked up once for many tiles. Reserved tiles never count.
class ZKBlockingLayers {
public:
    explicit ZKBlockingLayers(int mask);

    bool IsTaken(int x, int y) const {
        for (int i = 0; i < count; ++i)
            if (layers[static_cast<size_t>(i)]->map[static_cast<size_t>(x)][static_cast<size_t>(y)] > 0) return true;
        return false;
    }

private:
    std::array<const ZKTileLayer*, ZKTileMapManager::MAX_LAYER_COUNT> layers{};
    int count = 0;
};

/// Operations on tiles of layers.
class ZKTileUtil {
public:
    static void IncrementPersonCountOnTile(ZKTileLayer& layer, int x, int y) { AddValueToTile(layer, x, y, 1); }
    static void DecrementPersonCountOnTile(ZKTileLayer& layer, int x, int y) { AddValueToTile(layer, x, y, -1); }
    static void AddValueToTile(ZKTileLayer& layer, int x, int y, int value) {
        layer.map[x][y] = static_cast<int8_t>(layer.map[x][y] + value);
    }
    static bool IsTileBlockedAtIndex(const ZKTileLayer& layer, int x, int y);  // also outside the grid
    static bool IsTileBlockedAtIndex(const ZKTileLayer& layer, ZKPointInt2 tile) {
        return IsTileBlockedAtIndex(layer, tile.x, tile.y);
    }
    // These two look at different layers of a mask.
    static bool IsLayerValuePositive(int layerBit, int x, int y);  // never at `LAYER_RESERVED`
    static bool GetTileValue(int layerBit, int x, int y);          // never at `LAYER_TEMPMAP`
    static bool GetTileValue(int layerBit, ZKPointInt2 tile) { return GetTileValue(layerBit, tile.x, tile.y); }

    static void SetTileValueByPlate(ZKTileLayer& layer, ZKPointInt2 position, int size, bool value) {
        SetTileValueByPlate(layer, position, size, value ? 1 : -1);
    }
    static void SetTileValueByPlate(ZKTileLayer& layer, ZKPointInt2 position, int size, int value);  // adds
};
