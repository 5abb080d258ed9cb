/*
 * A tile editor that runs inside the scene. Each frame the cube follows the pointer, the tiles
 * around it are painted into loadedTileMap if painting is active, and the walls are drawn as red
 * lines. The buttons switch between adding and removing, change the brush, derive walls from the
 * scene's colliders, and load or save the map. FirstFrame has to run before painting, because it
 * builds the plates that the brush picks from.
 */
#include "map/ZKTileBrusher.h"

#include <algorithm>
#include <pugixml.hpp>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Xml.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Line.h"
#include "engine/draw/Renderer.h"
#include "engine/interface/DebugGui.h"
#include "engine/scene/App.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"

using engine::Color;
using engine::Log;
using engine::Vector3;

constexpr float TileSize = ZKTileLayer::SINGLE_TILE_SIZE;

// Builds one filled circle for each radius from 0 up, stored at the index equal to its radius.
// Each row holds its first and last column relative to the centre. For radius 2, row 0 reaches
// from -2 to 2, row 1 from -1 to 1, since 2 * 2 + 1 * 1 exceeds 4, and row 2 covers just column 0.
static std::vector<ZKTileBrusher::LOSPlate> Circles() {
    std::vector<ZKTileBrusher::LOSPlate> circles;
    for (int radius = 0; radius <= ZKTileBrusher::TOTAL_LOS_PLATE_COUNT; ++radius) {
        ZKTileBrusher::LOSPlate circle{radius, {}};
        for (int row = -radius; row <= radius; ++row) {
            int reach = radius;
            while (reach * reach + row * row > radius * radius)
                --reach;
            circle.plate.push_back({-reach, reach, row});
        }
        circles.push_back(std::move(circle));
    }
    return circles;
}

void ZKTileBrusher::FirstFrame() {
    losPlates = Circles();
    if (cube) {
        cube->SetLocalScale(engine::One * TileSize);
        cubeRenderer = cube->Get<engine::Renderer>();
    }
    if (fileName.empty() && engine::Scene::Current()) fileName = engine::Scene::Current()->name;
}

// Painting -----------------------------------------------------------------------------------------------------------

void ZKTileBrusher::Frame() {
    // The cube moves first, so that painting uses this frame's pointer position and the walls
    // drawn last include what was just painted.
    FollowPointer();
    ShowColor();
    if (tileActive && cube) Paint();
    ShowWalls();
}

void ZKTileBrusher::FollowPointer() {
    engine::Vector2 pointer;
    if (!cube || !view || !engine::Input::Pointer(pointer)) return;
    // Over the buttons the cube stays where it is, so that a click on one doesn't drag the brush
    // along.
    if (engine::gui::HasPointer() || engine::gui::Covers(pointer)) return;
    const engine::Ray ray = view->ThroughScreen(pointer);
    float distance = 0;
    // The plane lies at the cube's own height, so the cube slides sideways and keeps its height.
    if (engine::Plane{engine::Up, cube->Position().y}.Hit(ray, distance)) cube->SetPosition(ray.At(distance));
}

void ZKTileBrusher::ShowColor() {
    if (!cubeRenderer) return;
    // Grey means painting is off, green that it adds walls, white that it removes them.
    const Color wanted = !tileActive         ? Color{0.5f, 0.5f, 0.5f, 1}
                         : tileWritingActive ? Color{0, 1, 0, 1}
                                             : Color{1, 1, 1, 1};
    engine::Material* material = cubeRenderer->FirstMaterial();
    if (material->GetColor("_Color") != wanted) material->colors["_Color"] = wanted;
}

void ZKTileBrusher::Paint() {
    ZKPointInt2 center;
    ZKTileLayer::GetTileIndexByRealPos(cube->Position(), center);
    ZKTileLayer::ForTiles(losPlates[static_cast<size_t>(currentBrushSize)], center, [this](int x, int y) {
        int8_t& tile = loadedTileMap->map[x][y];
        // A tile changes by at most 1 a frame and stops at the limit, so holding the brush still
        // doesn't pile up counts. Adding takes 0 to 1 and leaves it there; removing takes 3 to 0
        // in three frames.
        if (tileWritingActive ? tile < 1 : tile > 0) tile = static_cast<int8_t>(tile + (tileWritingActive ? 1 : -1));
    });
}

/// Hatches the walls, as high as the brush: a line through each run of them.
void ZKTileBrusher::ShowWalls() const {
    const Vector3 height{0, cube ? cube->Position().y : 0, 0}, half{TileSize / 2, 0, 0};
    for (int y = 0; y < ZKTileLayer::TILE_ROW_COUNT; ++y)
        for (int x = 0; x < ZKTileLayer::TILE_COLUMN_COUNT; ++x) {
            // With walls at columns 4 to 6, first is 4 and x stops at 7, so the line runs from the
            // left edge of tile 4 to the right edge of tile 6. The outer loop then steps past
            // column 7, which is already known to be open.
            const int first = x;
            while (x < ZKTileLayer::TILE_COLUMN_COUNT && loadedTileMap->map[x][y] > 0)
                ++x;
            if (x == first) continue;
            Vector3 from, to;
            ZKTileLayer::GetCenterOfTile(first, y, from);
            ZKTileLayer::GetCenterOfTile(x - 1, y, to);
            engine::DrawDebugLine(from + height - half, to + height + half, {1, 0, 0, 1});
        }
}

void ZKTileBrusher::AutoDraw() {
    constexpr float above = 50, lowestWall = 0.05f;
    for (int y = 0; y < ZKTileLayer::TILE_ROW_COUNT; ++y)
        for (int x = 0; x < ZKTileLayer::TILE_COLUMN_COUNT; ++x) {
            Vector3 center;
            ZKTileLayer::GetCenterOfTile(x, y, center);
            engine::RayHit hit;
            // The ray falls from above onto the tile's centre, and only the first thing it hits
            // counts: a wall below a collider of another layer is not seen. Tiles already above 0
            // are skipped, so pressing the button again doesn't raise them further. Nothing is
            // removed here, so painted walls stay.
            if (engine::Physics::Cast({{center.x, above, center.z}, -engine::Up}, hit) &&
                hit.object->Layer() == "WallCollision" && hit.point.y > lowestWall && loadedTileMap->map[x][y] <= 0)
                ZKTileUtil::IncrementPersonCountOnTile(*loadedTileMap, x, y);
        }
    Log::Debug("Auto Draw!");
}

// Buttons ------------------------------------------------------------------------------------------------------------

void ZKTileBrusher::DebugGui() {
    const auto width = static_cast<float>(engine::App::Current()->Width()),
               height = static_cast<float>(engine::App::Current()->Height());
    const auto pressed = [](float x, float y, const std::string& label) {
        return engine::gui::Button({x, y, 100, 50}, label);
    };
    const auto flip = [](bool& flag, const char* name) {
        flag = !flag;
        Log::Debug("{0} : {1}", name, flag ? "On" : "Off");
    };
    if (pressed(10, 70, "TileWriteOn")) flip(tileWritingActive, "TileWrite");
    if (pressed(10, 130, "TileActive")) flip(tileActive, "TileActive");
    if (pressed(10, 310, "ChangSize" + std::to_string(currentBrushSize))) ChangeSize();
    // The right-hand buttons are placed from the window's size: 110 is the button's width of 100
    // and a margin of 10.
    if (pressed(width - 110, height - 70, "LoadTile")) LoadTileMap();
    if (pressed(width - 110, height / 2 - 25, "AutoDraw")) AutoDraw();
    if (pressed(width - 110, 70, "SaveTile")) SaveTileMap();
}

void ZKTileBrusher::ChangeSize() {
    // The remainder leads from the largest size back to 0 and keeps the index within the plates
    // built by Circles.
    currentBrushSize = (currentBrushSize + 1) % TOTAL_LOS_PLATE_COUNT;
    const float side = static_cast<float>(currentBrushSize + 1) * TileSize;
    if (cube) cube->SetLocalScale({side, TileSize, side});
}

// The tile file ------------------------------------------------------------------------------------------------------

std::string ZKTileBrusher::Path() const {
    return "Base/TerrainMap/TileData/" + fileName;
}

void ZKTileBrusher::LoadTileMap() {
    // A tile file on disk, such as one saved here, goes before the resource of the same name.
    auto text = engine::Files::Read(Path() + ".xml");
    if (!text) text = engine::Resources::Text(Path());
    // Returning here keeps the present tiles, as they are cleared only once there is text to read.
    if (!text) return Log::Debug("Cannot open the XML file {0}", Path());
    *loadedTileMap = {};
    ZKTileMapManager::ReadTiles(*text, *loadedTileMap);
}

void ZKTileBrusher::SaveTileMap() {
    // The counts are editable fields, so they are limited to the grid before they serve as loop
    // bounds into it.
    const int columns = std::clamp(tileColumnCount, 0, ZKTileLayer::TILE_COLUMN_COUNT),
              rows = std::clamp(tileRowCount, 0, ZKTileLayer::TILE_ROW_COUNT);
    pugi::xml_document document;
    pugi::xml_node data = document.append_child("Data");
    data.append_child("REFCode").text() = code;
    pugi::xml_node info = data.append_child("TileInfo");
    info.append_attribute("X") = columns;
    info.append_attribute("Y") = rows;
    for (int y = 0; y < rows; ++y) {
        std::string tiles;
        for (int x = 0; x < columns; ++x)
            tiles += std::to_string(loadedTileMap->map[x][y]);
        // Each row becomes an element named by its y, from Row0 on, with the values from x = 0
        // upwards and no separator: walls at columns 1 and 2 of four give 0110.
        info.append_child(("Row" + std::to_string(y)).c_str()).text() = tiles.c_str();
    }
    const std::string file = Path() + ".xml";
    if (engine::Files::Write(file, engine::WriteXml(document)))
        Log::Debug("{0}/{1}에 저장하였습니다.", engine::Files::Folder(), file);
    else
        Log::Error("The tiles cannot be written to {0}/{1}", engine::Files::Folder(), file);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKTileBrusher() {
    engine::Describe<ZKTileBrusher>("ZKTileBrusher")
        .Fields<&ZKTileBrusher::code, &ZKTileBrusher::fileName, &ZKTileBrusher::tileRowCount,
                &ZKTileBrusher::tileColumnCount, &ZKTileBrusher::cube, &ZKTileBrusher::view>();
}
