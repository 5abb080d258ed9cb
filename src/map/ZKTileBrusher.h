#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "map/ZKTileMapManager.h"

namespace engine {
class Camera;
class Renderer;
}  // namespace engine

/// Paints the walls of a battlefield's tile grid with a box that follows the pointer, takes them over from the scene's
/// colliders, and reads and writes the tile file.
class ZKTileBrusher : public engine::Component {
public:
    static constexpr int TOTAL_LOS_PLATE_COUNT = 10;  // largest radius
    using LOSPlate = ZKTileLayer::LOSPlate;

    void FirstFrame() override;
    void Frame() override;
    void DebugGui() override;

    void LoadTileMap();  // what was saved last, else what the game was shipped with
    void AutoDraw();     // adds the scene's walls
    void SaveTileMap();  // into the app's data folder

    int code = -1;         // of the map
    std::string fileName;  // without ending; empty: that of the battlefield's scene
    int tileRowCount = ZKTileLayer::TILE_ROW_COUNT, tileColumnCount = ZKTileLayer::TILE_COLUMN_COUNT;  // to be written
    bool tileWritingActive = false;  // paints; else it erases
    bool tileActive = false;
    std::unique_ptr<ZKTileLayer> loadedTileMap = std::make_unique<ZKTileLayer>();
    engine::Ref<engine::Object> cube;  // the brush
    engine::Ref<engine::Renderer> cubeRenderer;
    engine::Ref<engine::Camera> view;  // through which the pointer moves the brush
    int currentBrushSize = 1;          // radius, 0 to 9
    std::vector<LOSPlate> losPlates;   // circles

private:
    void FollowPointer();
    void ShowColor();
    void Paint();
    void ShowWalls() const;
    void ChangeSize();
    std::string Path() const;  // of the tile file, without ending
};

void RegisterZKTileBrusher();
