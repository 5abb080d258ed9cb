#pragma once

#include <cstdint>
#include <memory>
#include <string>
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

/// One glyph of a text, put in its place.
struct TextGlyph {
    uint32_t glyph = 0;  // for `Fonts`
    Vector2 pen;  // on the base line, in interface units from the text's top left; y counts up, so it is negative
    Color color;  // counts when `colored` is set
    bool colored = false;
};

/// How a text is to be laid out.
struct TextStyle {
    float font = 24;  // height of the letters in interface units; a line is 1.2 times as high
    float wrap = 0;   // width at which lines break; 0: none
    bool bold = false;
    bool codes = true;
    int align = 0;  // of the lines to each other: -1 left, 0 centre, 1 right

    bool operator==(const TextStyle&) const = default;
};

/// A text as lines of placed glyphs: plain data, known without any screen.
struct TextLayout {
    std::vector<TextGlyph> glyphs;
    Vector2 size;
    int lines = 0;
    TextStyle style;

    /// The pictures of all glyphs in order, kept until another size is asked for. With an outline, the pictures of the
    /// widened glyphs to be drawn below.
    const std::vector<GlyphImage>& Images(float pixels) const;
    const std::vector<GlyphImage>& Outlines(float pixels, float width) const;

private:
    struct Drawn {
        std::vector<GlyphImage> images;
        float pixels = 0, width = 0;
        unsigned version = 0;
    };
    const std::vector<GlyphImage>& Take(Drawn& drawn, float pixels, float width) const;
    mutable Drawn plain, outlined;
};

TextLayout LayOutText(std::string_view text, const TextStyle& style);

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
