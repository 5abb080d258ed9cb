// Plays the recipes of a file and keeps what is heard: RenderSounds RECIPES GENERATED_FOLDER LIST
//
// LIST names the files that came out of it; those that a former run has left and that are no longer made go.
// content/README.md tells how recipes are written.

#include <fstream>
#include <iostream>
#include <set>
#include <stdexcept>

#include "sound/Render.h"

int main(int count, char** arguments) {
    try {
        if (count != 4) throw std::runtime_error("usage: RenderSounds RECIPES GENERATED_FOLDER LIST");
        const std::filesystem::path folder = std::filesystem::path(arguments[2]) / "Base" / "Sound";
        std::set<std::string> former;
        std::ifstream old(arguments[3]);
        for (std::string line; std::getline(old, line);)
            former.insert(line);
        std::string list;
        const std::vector<Recipe> recipes = ReadRecipes(arguments[1]);
        for (const Recipe& recipe : recipes) {
            if (recipe.isPart) continue;
            const std::string file = Write(Render(recipe, recipes), folder / recipe.name).string();
            former.erase(file);
            list += file + "\n";
        }
        for (const std::string& file : former)
            std::filesystem::remove(file);
        std::ofstream(arguments[3]) << list;
    } catch (const std::exception& error) {
        std::cerr << "RenderSounds: " << error.what() << "\n";
        return 1;
    }
}
