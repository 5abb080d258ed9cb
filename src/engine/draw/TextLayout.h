#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Font.h"

namespace engine {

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
    bool cutsWord = false;  // one is longer than a line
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

int CodeLength(std::string_view text, size_t at);  // of the colour code that begins there, else 0
std::string PlainText(std::string_view foreign);   // codes show as typed, line breaks become blanks
Vector2 MeasureText(std::string_view text, float font, float wrap = 0, bool bold = false, bool codes = true);

}  // namespace engine
