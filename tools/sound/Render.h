#pragma once

#include <filesystem>

#include "sound/Instruments.h"
#include "sound/Recipe.h"

/// What both ears hear.
struct Stereo {
    Samples left, right;
};

/// Plays one sound. Its loudness fits that of all others; a loop's end leads into its beginning.
Stereo Render(const Recipe& recipe, const std::vector<Recipe>& all);

/// Writes it as `path` with the ending that suits its length: WAV, or OGG for what is long. Answers the file.
std::filesystem::path Write(const Stereo& sound, std::filesystem::path path);
