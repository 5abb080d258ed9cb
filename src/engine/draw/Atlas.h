#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Math.h"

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

/// Packs sprites, pictures and glyphs side by side onto shared pages, so that a screen goes out in few calls.
///
/// Sprites lie in the folder "Sprites" as SVG or PNG, with the border in a file of the same name that ends in
/// ".border": one number, or left, right, top, bottom. Or they are words, a text file with lines such as
///     text=Victory
///     font=64
///     color=#FFF3C0
/// and, if wanted, "bottom" (the colour towards which it changes), "outline" (its colour), "width" (of the outline) and
/// "bold=false". The name "white" is a plain box.
class Atlas {
public:
    static const SpriteInfo* Find(std::string_view sprite);  // null when the name is empty or unknown
    /// The sprite's picture, drawn at first use, fit for being shown with so many pixels to one of its own.
    static AtlasImage Image(std::string_view sprite, float scale = 1);

    // The same for any picture, by path.
    static const SpriteInfo* FindPicture(std::string_view path);
    static AtlasImage Picture(std::string_view path, float scale = 1);

    static AtlasImage White();  // a plain white spot

    /// Puts four-channel pixels, rows from the bottom, onto a page. What is too large gets a page of its own.
    static AtlasImage Pack(const uint32_t* pixels, int width, int height);

    /// Before anything of a frame is drawn: gives up all pages when there are too many, and answers true; what is shown
    /// is packed anew.
    static bool Tidy();
    static void Drop();         // gives them up in any case
    static unsigned Version();  // goes up with that
};

/// The size of a sprite of the atlas in whole pixels, known without a graphics context; 0,0 for an unknown name.
Vector2 SpriteSize(std::string_view name);

}  // namespace engine
