// Makes a battlefield out of its drawing: DrawStage DRAWING GENERATED_FOLDER
//
// The drawing says where units walk and what stands where. Ground, walls and things of the scene, the tiles of the
// match and the small map follow from it, so that they always agree; a drawing without a code has no lanes and makes a
// scene alone. content/README.md tells its elements.

#include <filesystem>
#include <iostream>
#include <stdexcept>

#include "stage/Picture.h"
#include "stage/Scenery.h"

int main(int count, char** arguments) {
    try {
        if (count != 3) throw std::runtime_error("usage: DrawStage DRAWING GENERATED_FOLDER");
        const std::filesystem::path source = arguments[1], folder = arguments[2];
        pugi::xml_document file;
        const pugi::xml_parse_result read = file.load_file(source.c_str());
        if (!read) throw std::runtime_error(source.string() + ": " + read.description());
        const auto made = [&](const std::string& path) {
            std::filesystem::create_directories((folder / path).parent_path());
            return (folder / path).string();
        };
        const pugi::xml_node drawing = file.document_element();
        const std::string name = source.stem().string();
        const Ground ground(drawing);
        if (ground.HasTiles()) {
            ground.WriteTiles(made("Base/TerrainMap/TileData/" + name + ".xml"));
            DrawPicture(drawing, made("Sprites/" + std::string(drawing.attribute("map").value()) + ".svg"));
        }
        Scenery(drawing, ground).Write(made("Scenes/" + name + ".xml"));
    } catch (const std::exception& error) {
        std::cerr << "DrawStage: " << error.what() << "\n";
        return 1;
    }
}
