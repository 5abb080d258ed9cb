// Makes a battlefield out of its drawing: DrawStage DRAWING SCENE TILES
//
// The drawing says where units walk and what stands where. Ground, walls and things of the scene and the tiles of the
// match follow from it, so that they always agree. content/README.md tells its elements.

#include <filesystem>
#include <iostream>
#include <stdexcept>

#include "stage/Scenery.h"

int main(int count, char** arguments) {
    try {
        if (count != 4) throw std::runtime_error("usage: DrawStage DRAWING SCENE TILES");
        pugi::xml_document file;
        const pugi::xml_parse_result read = file.load_file(arguments[1]);
        if (!read) throw std::runtime_error(std::string(arguments[1]) + ": " + read.description());
        const pugi::xml_node drawing = file.document_element();
        const Ground ground(drawing);
        for (const char* made : {arguments[2], arguments[3]})
            std::filesystem::create_directories(std::filesystem::path(made).parent_path());
        ground.WriteTiles(arguments[3], drawing.attribute("code").as_int(-1));
        Scenery(drawing, ground).Write(arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << "DrawStage: " << error.what() << "\n";
        return 1;
    }
}
