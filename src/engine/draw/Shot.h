#pragma once

#include <string>

namespace engine {

/// Draws the present frame off-screen and writes it to a PNG or JPG file; needs no window. False when that isn't
/// possible.
bool Shot(const std::string& file, int width = 1280, int height = 720);

}  // namespace engine
