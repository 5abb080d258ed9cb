#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace engine {

class Texture;

/// What is known of a sprite without drawing it.
struct SpriteInfo {
    Vector2 size;                                    // whole pixels, which are interface units
    float left = 0, right = 0, top = 0, bottom = 0;  // edges that keep their size when the sprite is stretched

    bool HasBorder() const { return left + right + top + bottom > 0; }
};

/// A picture's place on an atlas page.
struct AtlasImage {
    Texture* page = nullptr;  // null: there is no such picture
    Rect uv;                  // from the bottom left
};

/// Packs sprites, small pictures and glyphs side by side onto shared pages, so that a screen goes out in few calls.
/// Sprites lie in the folder "Sprites": as PNG, as SVG, or as a text file with words, font and colours.
class Atlas {
public:
    static const SpriteInfo* Find(std::string_view sprite);  // null when it is empty or unknown
    /// The sprite's picture, drawn at first use, fit for being shown with so many pixels to its own.
    static AtlasImage Image(std::string_view sprite, float scale = 1);

    /// The same for a picture by path. Large ones are no part of the atlas: their page is null.
    static const SpriteInfo* FindPicture(std::string_view path);
    static AtlasImage Picture(std::string_view path, float scale = 1);

    static AtlasImage White();  // a plain white spot

    /// Puts four-channel pixels, rows from the bottom, onto a page.
    static AtlasImage Pack(const uint32_t* pixels, int width, int height);
    /// Goes up when all pages were given up because they were full: what was packed before is gone.
    static unsigned Version();
};

}  // namespace engine
