#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Texture;

/// A picture of one glyph on an atlas page. Sizes and places are in pixels of the size that it was drawn for, counted
/// from the pen's place on the base line, y up.
struct GlyphImage {
    Texture* page = nullptr;  // null: nothing to draw, as for a blank
    Rect uv;                  // on the page, from the bottom left
    Rect place;
};

/// The faces that texts are drawn with: a Latin one, with others behind it for Hangul, Hanzi and kana.
class Fonts {
public:
    /// Hanzi are written a little differently from country to country: "KO", "JA", "TW", or else the mainland's way.
    static void SetHanzi(std::string_view locale);
    static unsigned Version();  // goes up with that: texts laid out before have the old forms

    static uint32_t Glyph(char32_t character, bool bold);
    static float Advance(uint32_t glyph);  // share of the font size
    /// Draws the glyph at first use. `outline` widens it by so many pixels on each side.
    static const GlyphImage& Image(uint32_t glyph, float pixels, float outline = 0);
    /// The glyph's shape as rows from the top, one byte of cover a pixel; `place` as in `GlyphImage`.
    static std::vector<uint8_t> Draw(uint32_t glyph, float pixels, float outline, Rect& place);
};

}  // namespace engine
