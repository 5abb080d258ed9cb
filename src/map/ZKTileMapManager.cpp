/*
 * Keeps the counts that tell which tiles are taken, fills the wall layer for a match and answers
 * questions about tiles. Initialize empties the layers, then writes slot 0, either from XML
 * through ReadTiles, ParseNode_Data and ParseNode_TileInfo, or as walls around a free disc. The
 * other layers start at 0 and are changed by adding, so whoever adds to a tile has to take the
 * same amount away later. Queries take a mask of layer bits, and they differ in which bits they
 * heed.
 */
#include "map/ZKTileMapManager.h"

#include "data/ZKResInfo_TerrainMap.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/scene/Resources.h"
#include "sim/ZKGameWorld.h"

using engine::XmlNode;
using engine::XmlReader;

ZKTileMapManager::ZKTileMapManager() {
    for (auto& layer : tileMapLayer)
        layer = std::make_unique<ZKTileLayer>();
}

ZKTileMapManager* ZKTileMapManager::Singleton() {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    return world ? world->TileMapManager() : nullptr;
}

bool ZKTileMapManager::Initialize(const ZKResInfo_TerrainMap& info) {
    // Only the contents are replaced, so pointers from GetTileMapByLayer stay valid across another
    // Initialize.
    for (auto& layer : tileMapLayer)
        *layer = {};
    if (info.tileMapDataPath.empty())
        InitTileDungeonMap();
    else
        LoadTileMap(info.tileMapDataPath);
    return true;
}

void ZKTileMapManager::InitTileDungeonMap() {
    constexpr float radius = 10;  // a free disc around the world's origin
    for (int x = 0; x < ZKTileLayer::TILE_COLUMN_COUNT; ++x)
        for (int y = 0; y < ZKTileLayer::TILE_ROW_COUNT; ++y) {
            engine::Vector3 center;
            ZKTileLayer::GetCenterOfTile(x, y, center);
            // Compares squares to spare the root. In row 50, column 137 has its centre at x =
            // 9.375 and stays free, while column 138 at x = 10.125 becomes a wall.
            tileMapLayer[0]->map[static_cast<size_t>(x)][static_cast<size_t>(y)] = center.SqrLength() > radius * radius;
        }
}

void ZKTileMapManager::LoadTileMap(const std::string& tileMapPath) {
    const auto text = engine::Resources::Text(tileMapPath);
    if (!text) return engine::Log::Debug("Cannot open the XML file {0}", tileMapPath);
    ReadTiles(*text, *tileMapLayer[0]);
}

void ZKTileMapManager::ReadTiles(const std::string& document, ZKTileLayer& layer) {
    XmlReader reader(document);
    while (reader.Read())
        if (reader.IsElement("Data")) ParseNode_Data(reader, layer);
    if (reader.Failed()) engine::Log::Error("Tiles: {0}", reader.Error());
}

void ZKTileMapManager::ParseNode_Data(XmlReader& reader, ZKTileLayer& layer) {
    reader.Read();
    while (reader.Node() != XmlNode::None && !reader.AtEnd() && !reader.Failed()) {
        // Noted before the reader moves on, since the calls below change the current node.
        const bool leaves = reader.IsEnd("Data");
        if (reader.IsElement("TileInfo")) ParseNode_TileInfo(reader, layer);  // the node behind it is passed over too
        reader.Read();
        if (leaves) return;
    }
}

void ZKTileMapManager::ParseNode_TileInfo(XmlReader& reader, ZKTileLayer& layer) {
    int columns = 0;
    engine::ReadInt(reader.Attribute("X"), columns);
    columns = std::min(columns, ZKTileLayer::TILE_COLUMN_COUNT);

    reader.Read();
    for (int row = 0; !reader.AtEnd() && !reader.Failed();) {
        // Rows are taken in order only: while Row1 is awaited, Row2 is passed over, so a gap drops
        // the rows behind it.
        if (reader.IsElement("Row" + std::to_string(row))) {
            // Leaves the reader behind the row's end: the node there is passed over, whatever it is.
            const std::string tiles = reader.Inner();
            int column = 0;
            for (const char tile : tiles) {
                if ((tile & 0xC0) == 0x80) continue;  // goes on with a character of several bytes
                if (column >= columns || row >= ZKTileLayer::TILE_ROW_COUNT) break;
                // Any character but 0 makes a wall: 0110 blocks columns 1 and 2. A short row
                // leaves its remaining columns as they were.
                layer.map[static_cast<size_t>(column++)][static_cast<size_t>(row)] = tile != '0';
            }
            ++row;
            reader.Read();
            continue;
        }
        const bool leaves = reader.IsEnd("TileInfo");
        reader.Read();
        if (leaves) return;
    }
}

ZKTileLayer* ZKTileMapManager::GetTileMapByLayer(int layer) const {
    // Slot n belongs to bit 1 << n: 8 gives slot 3, while 9 has two bits and matches none.
    for (int slot = 0; slot < MAX_LAYER_COUNT; ++slot)
        if (layer == 1 << slot) return tileMapLayer[static_cast<size_t>(slot)].get();
    return nullptr;
}

// ZKTileUtil

bool ZKTileUtil::IsTileBlockedAtIndex(const ZKTileLayer& layer, int x, int y) {
    if (!ZKTileLayer::ValidTile_X(x)) {
        engine::Log::Debug("Tile X {0} is outside of 0 to {1}", x, ZKTileLayer::TILE_COLUMN_COUNT - 1);
        return true;
    }
    if (!ZKTileLayer::ValidTile_Y(y)) {
        engine::Log::Debug("Tile Y {0} is outside of 0 to {1}", y, ZKTileLayer::TILE_ROW_COUNT - 1);
        return true;
    }
    return layer.map[static_cast<size_t>(x)][static_cast<size_t>(y)] > 0;
}

// Outside a match no layer is gathered, and IsTaken then answers false everywhere. The layers
// belong to the manager, so this object must not outlive it.
ZKBlockingLayers::ZKBlockingLayers(int mask) {
    if (const ZKTileMapManager* manager = ZKTileMapManager::Singleton())
        for (const int bit : {ZKTileMapManager::LAYER_TERRAIN_WALL, ZKTileMapManager::LAYER_UNIT,
                              ZKTileMapManager::LAYER_TEMPMAP, ZKTileMapManager::LAYER_STRUCTURE})
            if (mask & bit) layers[static_cast<size_t>(count++)] = manager->GetTileMapByLayer(bit);
}

bool ZKTileUtil::IsLayerValuePositive(int layerBit, int x, int y) {
    return ZKBlockingLayers(layerBit).IsTaken(x, y);
}

bool ZKTileUtil::GetTileValue(int layerBit, int x, int y) {
    const ZKTileMapManager* manager = ZKTileMapManager::Singleton();
    if (!manager) return false;
    // For mask 6, the bits of LAYER_TEMPMAP and LAYER_RESERVED, this looks at the reserved layer
    // alone, whereas IsLayerValuePositive looks at the temporary one alone. The caller must keep x
    // and y on the grid.
    for (const int bit : {ZKTileMapManager::LAYER_TERRAIN_WALL, ZKTileMapManager::LAYER_UNIT,
                          ZKTileMapManager::LAYER_RESERVED, ZKTileMapManager::LAYER_STRUCTURE})
        if (layerBit & bit && manager->GetTileMapByLayer(bit)->map[static_cast<size_t>(x)][static_cast<size_t>(y)] > 0)
            return true;
    return false;
}

void ZKTileUtil::SetTileValueByPlate(ZKTileLayer& layer, ZKPointInt2 position, int size, int value) {
    // GetLOSPlate would turn 0 into a single tile, so such sizes have to end here.
    if (size <= 0) return;
    // Size 2 changes up to 5 tiles. Those off the grid are dropped alike in each call, so the same
    // position and size with the opposite value undoes it, as long as the counts stay within
    // int8_t.
    ZKTileLayer::ForTiles(ZKTileLayer::GetLOSPlate(size), position,
                          [&](int x, int y) { AddValueToTile(layer, x, y, value); });
}
