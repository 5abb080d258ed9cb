#include "engine/draw/TextLayout.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/draw/Atlas.h"

namespace engine {

namespace {

constexpr float lineHeight = 1.2f;     // of the font size
constexpr float capitalHeight = 0.7f;  // capitals stand in the middle of their line
constexpr float longestGap = 4;        // letters that a line may lack for a phrase's sake
constexpr char32_t noWidth = 0x200B;   // what `PlainText` takes codes apart with

int HexDigit(char c) {
    return c >= '0' && c <= '9'   ? c - '0'
           : c >= 'a' && c <= 'f' ? c - 'a' + 10
           : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                  : -1;
}

/// Whether a line may break beside this character without a blank: Hanzi and kana, not Hangul.
bool BreaksAnywhere(char32_t c) {
    return (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFF00 && c <= 0xFFEF) ||
           (c >= 0x20000 && c <= 0x3FFFF);
}

/// Signs that close something never begin a line, nor do small kana, nor the blank that joins two words.
bool StaysBehind(char32_t c) {
    return std::u32string_view(
               U"、。，．：；？！）］｝」』】〉》〕・ー…!?,.:;)]}%\u00A0"
               U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ々")
               .find(c) != std::u32string_view::npos;
}

bool IsHiragana(char32_t c) {
    return c >= 0x3041 && c <= 0x3096;
}
bool IsKatakana(char32_t c) {
    return c >= 0x30A1 && c <= 0x30FF;
}
bool IsJapanese(std::string_view text) {
    for (size_t at = 0; at < text.size();)
        if (const char32_t c = NextChar(text, at); IsHiragana(c) || IsKatakana(c)) return true;
    return false;
}

/// Whether two neighbours belong to one word: letters, or katakana.
bool IsOneWord(char32_t before, char32_t c) {
    return IsKatakana(c) ? IsKatakana(before) : !BreaksAnywhere(before) && !BreaksAnywhere(c);
}

/// Whether two neighbours of a Japanese text are better kept together: Hanzi, with the number before them and the
/// hiragana behind, which are endings and particles.
bool IsOnePhrase(char32_t before, char32_t c) {
    if (IsKatakana(c) || !BreaksAnywhere(c) || !IsOtherLetter(c)) return IsOneWord(before, c);
    const bool isNumber = before >= '0' && before <= '9';
    if (IsHiragana(c)) return isNumber || IsOtherLetter(before) || before == U'ー' || before == U'々';
    return isNumber || (IsOtherLetter(before) && !IsHiragana(before) && !IsKatakana(before));
}

/// Puts glyph after glyph, and breaks lines at the last place where that was possible.
class LineBuilder {
public:
    LineBuilder(TextLayout& text, bool isJapanese)
        : text(text), font(text.style.font), wrap(text.style.wrap), isJapanese(isJapanese) {}

    void Add(char32_t character, bool bold, const Color* color) {
        const bool blank = character == ' ' || character == '\t' || character == 0x3000;
        const uint32_t glyph = Fonts::Glyph(character == '\t' ? U' ' : character, bold);
        const float advance = Fonts::Advance(glyph) * font;
        if (blank) {
            const float width = afterBlank ? betweenWords.width : x;
            x += advance;
            betweenSigns = Here(width);
            NoteWord();
            betweenPhrases = betweenSigns;
        } else {
            const bool anywhere = BreaksAnywhere(character) || BreaksAnywhere(previous);
            if (anywhere && !afterBlank && x > 0 && !StaysBehind(character)) {
                betweenSigns = Here(x);
                if (!IsOneWord(previous, character)) NoteWord();
                if (!(isJapanese ? IsOnePhrase(previous, character) : IsOneWord(previous, character)))
                    betweenPhrases = betweenSigns;
            }
            while (wrap > 0 && x > 0 && x + advance > wrap)
                BreakLine();
            text.glyphs.push_back({glyph, {x, 0}, color ? *color : Color{}, color != nullptr});
            x += advance;
        }
        afterBlank = blank;
        previous = character;
    }

    void EndLine(float width) {
        ends.push_back(text.glyphs.size());
        widths.push_back(width);
    }
    void NewLine() {
        JoinLastSign();
        EndLine(x);
        Begin();
    }

    void Finish() {
        JoinLastSign();
        EndLine(x);
        text.lines = static_cast<int>(ends.size());
        text.size = {*std::max_element(widths.begin(), widths.end()),
                     static_cast<float>(text.lines) * lineHeight * font};
        size_t at = 0;
        for (size_t line = 0; line < ends.size(); ++line) {
            const float left = (text.size.x - widths[line]) * static_cast<float>(text.style.align + 1) / 2;
            const float y = -(static_cast<float>(line) * lineHeight + (lineHeight + capitalHeight) / 2) * font;
            for (; at < ends[line]; ++at)
                text.glyphs[at].pen = {text.glyphs[at].pen.x + left, y};
        }
    }

private:
    struct Place {  // where a line may break
        bool isThere = false;
        size_t glyph = 0;        // the first one behind it
        float x = 0, width = 0;  // where that one stands, and how wide the line is before it
    };

    void Begin() {
        x = 0;
        afterBlank = false;
        betweenWords = betweenSigns = betweenPhrases = wordBefore = broken = beforeBroken = {};
        previous = 0;
    }
    void NoteWord() {
        if (betweenWords.glyph < betweenSigns.glyph) wordBefore = betweenWords;
        betweenWords = betweenSigns;
    }
    /// A sign that would stand alone in the last line takes the word before it along.
    void JoinLastSign() {
        const size_t closing = StaysBehind(previous) ? 1 : 0;
        if (!beforeBroken.isThere || broken.x != broken.width || text.glyphs.size() != broken.glyph + 1 + closing)
            return;
        const float moved = broken.x - beforeBroken.x;
        const size_t start = ends.size() > 1 ? ends[ends.size() - 2] : 0;
        if (x + moved > wrap || moved > 4 * font || beforeBroken.glyph < start + 2) return;
        for (size_t i = beforeBroken.glyph; i < text.glyphs.size(); ++i)
            text.glyphs[i].pen.x += i < broken.glyph ? -beforeBroken.x : moved;
        x += moved;
        ends.back() = beforeBroken.glyph;
        widths.back() = beforeBroken.width;
    }
    Place Here(float width) const { return {true, text.glyphs.size(), x, width}; }
    void BreakLine() {
        Place at = betweenWords.isThere ? betweenWords : betweenSigns;
        if (betweenPhrases.isThere && at.width - betweenPhrases.width <= longestGap * font) at = betweenPhrases;
        if (!at.isThere) {  // a word longer than the line is cut
            text.cutsWord = true;
            EndLine(x);
            return Begin();
        }
        ends.push_back(at.glyph);
        widths.push_back(at.width);
        for (size_t i = at.glyph; i < text.glyphs.size(); ++i)
            text.glyphs[i].pen.x -= at.x;
        x -= at.x;
        broken = at;
        beforeBroken = betweenWords.isThere && wordBefore.glyph < at.glyph ? wordBefore : Place{};
        betweenWords = betweenPhrases = wordBefore = {};
        // What was kept together for the line above may still have to be torn in this one.
        if (betweenSigns.glyph > at.glyph) {
            betweenSigns.x -= at.x;
            betweenSigns.width -= at.x;
        } else {
            betweenSigns = {};
        }
    }

    TextLayout& text;
    const float font, wrap;
    const bool isJapanese;
    float x = 0;
    bool afterBlank = false;
    char32_t previous = 0;
    Place betweenWords, betweenSigns;  // the last ones; a word is torn only where it fills a line
    Place betweenPhrases;              // the last one; words themselves, but in Japanese
    Place wordBefore;                  // the one before `betweenWords`
    Place broken, beforeBroken;        // where the line above ends, and could have ended
    std::vector<size_t> ends;          // of each line, in glyphs
    std::vector<float> widths;
};

}  // namespace

int CodeLength(std::string_view text, size_t at) {
    const std::string_view code = at < text.size() ? text.substr(at, 8) : std::string_view();
    if (code.starts_with("[-]") || code.starts_with("[b]")) return 3;
    if (code.size() < 8 || code[0] != '[' || code[7] != ']') return 0;
    return std::all_of(code.begin() + 1, code.begin() + 7, [](char c) { return HexDigit(c) >= 0; }) ? 8 : 0;
}

std::string PlainText(std::string_view foreign) {
    std::string plain;
    // A text that is a code's inside must not become one between the brackets of a pattern.
    if (CodeLength("[" + std::string(foreign.substr(0, 7)) + "]", 0)) AppendChar(plain, noWidth);
    for (size_t i = 0; i < foreign.size(); ++i) {
        const char c = foreign[i];
        if (c == '\r' && foreign.substr(i + 1, 1) == "\n") continue;
        plain += c == '\n' || c == '\r' ? ' ' : c;
        if (c == '[') AppendChar(plain, noWidth);
    }
    return plain;
}

TextLayout LayOutText(std::string_view text, const TextStyle& style) {
    TextLayout layout;
    layout.style = style;
    if (text.empty()) return layout;
    LineBuilder lines(layout, style.wrap > 0 && IsJapanese(text));
    std::vector<Color> colors;
    bool bold = style.bold;
    for (size_t at = 0; at < text.size();) {
        if (const int length = style.codes ? CodeLength(text, at) : 0) {
            const auto part = [&](size_t i) {
                return static_cast<float>(HexDigit(text[at + i]) * 16 + HexDigit(text[at + i + 1])) / 255;
            };
            if (length == 8) {
                colors.push_back({part(1), part(3), part(5), 1});
            } else if (text[at + 1] == 'b') {
                bold = true;
            } else if (!colors.empty()) {
                colors.pop_back();
            }
            at += static_cast<size_t>(length);
            continue;
        }
        const char32_t character = NextChar(text, at);
        if (character == '\n')
            lines.NewLine();
        else if ((character >= ' ' || character == '\t') && character != noWidth)
            lines.Add(character, bold, colors.empty() ? nullptr : &colors.back());
    }
    lines.Finish();
    return layout;
}

Vector2 MeasureText(std::string_view text, float font, float wrap, bool bold, bool codes) {
    return LayOutText(text, {.font = font, .wrap = wrap, .bold = bold, .codes = codes}).size;
}

const std::vector<GlyphImage>& TextLayout::Take(Drawn& drawn, float pixels, float width) const {
    if (drawn.images.size() != glyphs.size() || drawn.pixels != pixels || drawn.width != width ||
        drawn.version != Atlas::Version()) {
        drawn.images.clear();
        for (const TextGlyph& each : glyphs)
            drawn.images.push_back(Fonts::Image(each.glyph, pixels, width));
        drawn.pixels = pixels;
        drawn.width = width;
        drawn.version = Atlas::Version();
    }
    return drawn.images;
}

const std::vector<GlyphImage>& TextLayout::Images(float pixels) const {
    return Take(plain, pixels, 0);
}

const std::vector<GlyphImage>& TextLayout::Outlines(float pixels, float width) const {
    return Take(outlined, pixels, width);
}

}  // namespace engine
