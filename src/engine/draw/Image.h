#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// The pixels of a picture: four 8-bit channels as `ToRgba` makes them, opacity not multiplied in, rows from the
/// bottom.
struct Image {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;

    explicit operator bool() const { return width > 0; }
};

/// Reads a picture (PNG, JPG or SVG) by its path under the content folder; empty when it is missing or broken. A vector
/// drawing is drawn at that scale; other pictures are made smaller for a half, a quarter and so on, never larger.
Image ReadImage(std::string_view path, float scale = 1);

/// The picture's size in whole pixels at scale 1, without reading all of it; 0,0 when it is missing.
Vector2 ImageSize(std::string_view path);

}  // namespace engine
