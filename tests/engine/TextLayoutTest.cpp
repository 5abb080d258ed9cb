/*
 * Checks how text with colour codes is recognised, measured and broken into lines. CodeLength
 * tells whether a code begins at an offset, LayOutText turns text into placed glyphs and a line
 * count, MeasureText gives the resulting size, and PlainText takes the effect out of codes in
 * foreign text. Wrap widths are multiples of a measured letter, so the cases don't depend on the
 * pixel widths of the font.
 */
#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "engine/draw/Font.h"
#include "engine/draw/TextLayout.h"

using namespace engine;

TEST(TextLayout, FindsColourCodes) {
    const struct {
        const char* text;
        size_t at;
        // Zero means that no code begins there. An offset behind the end, like 7 in "ab", is
        // allowed and gives zero too.
        int length;
    } cases[] = {
        {"[FFAE00]gold", 0, 8}, {"[ffAe00]", 0, 8}, {"a[-]b", 1, 3},   {"[b]", 0, 3},       {"[-]", 1, 0},
        {"[FFAE0]", 0, 0},      {"[FFAE0G]", 0, 0}, {"[FFAE00", 0, 0}, {"[FFAE001]", 0, 0}, {"[", 0, 0},
        {"[b", 0, 0},           {"", 0, 0},         {"ab", 7, 0},
    };
    for (const auto& each : cases)
        EXPECT_EQ(CodeLength(each.text, each.at), each.length) << each.text << " at " << each.at;
}

TEST(TextLayout, CodesNestAndOthersShowAsTyped) {
    const TextLayout text = LayOutText("a[ff0000]b[00FF00]c[-]d[-]e[-]f[x]", {});
    // The nine are a to f and the three characters of [x], which is no code. The third [-] has no
    // colour left to close and still isn't shown.
    ASSERT_EQ(text.glyphs.size(), 9u);
    const Color red{1, 0, 0, 1}, green{0, 1, 0, 1};
    // A [-] goes back to the colour before: d is red again after the green c, and e has none.
    const Color* colors[] = {nullptr, &red, &green, &red, nullptr, nullptr};
    for (size_t i = 0; i < 6; ++i) {
        EXPECT_EQ(text.glyphs[i].colored, colors[i] != nullptr) << i;
        if (colors[i]) {
            EXPECT_EQ(text.glyphs[i].color, *colors[i]) << i;
        }
    }
    EXPECT_EQ(MeasureText("[ff0000]abc[-]", 20), MeasureText("abc", 20));
    // The last argument switches codes off, so they are drawn as typed and take room.
    EXPECT_GT(MeasureText("[ff0000]abc", 20, 0, false, false).x, MeasureText("abc", 20).x);
    EXPECT_EQ(MeasureText("[b]abc", 20), MeasureText("abc", 20, 0, true));
}

TEST(TextLayout, ForeignTextStaysPlain) {
    for (const char* foreign :
         {"[FF0000]boo", "[-]", "[b]", "[[b]]", "b", "-", "FACADE", "[FF0000", "a\nb\r\nc", "[FF00\n00]"}) {
        const std::string plain = PlainText(foreign);
        // Text that is harmless alone can become a code between the brackets of a label: "b" would
        // give [b] and "FACADE" a colour. So both forms are tried.
        for (const std::string& label : {plain, "[" + plain + "]"}) {
            for (size_t i = 0; i < label.size(); ++i)
                EXPECT_EQ(CodeLength(label, i), 0) << foreign << " in " << label;
            EXPECT_EQ(LayOutText(label, {}).lines, 1) << foreign;
        }
    }
    EXPECT_EQ(PlainText("Robin 3:2"), "Robin 3:2");
    EXPECT_EQ(MeasureText(PlainText("[FF0000]boo"), 20), MeasureText("[FF0000]boo", 20, 0, false, false));
}

TEST(TextLayout, BreaksLinesWhereTheLanguageAllows) {
    const float font = 20;
    const struct {
        const char* text;
        float width;  // in letters
        int lines;
    } cases[] = {
        {"", 5, 0},
        {"one", 0, 1},
        {"one\ntwo\n", 0, 3},
        {"가나 다라 마바", 3, 3},       // whole words
        {"가나다라마바사", 3, 3},       // a word longer than the line is cut
        {"英雄出现在战场上", 3.1f, 3},  // between any two
        {"英雄出、现在", 3.1f, 3},      // but no closing sign begins a line
        {"战场   ", 2.1f, 1},           // blanks at the end need no room
    };
    for (const auto& each : cases) {
        // The first letter stands for the width of the others in its case. A wrap of 0 sets no
        // limit, and a break at the very end still opens an empty third line in "one\ntwo\n".
        const float letter = MeasureText(FirstChars(each.text), font).x;
        const TextLayout text = LayOutText(each.text, {.font = font, .wrap = each.width * letter});
        EXPECT_EQ(text.lines, each.lines) << each.text;
        // At font 20 a line is 24 high, so three lines give 72 and the empty text gives 0.
        EXPECT_FLOAT_EQ(text.size.y, static_cast<float>(each.lines) * 1.2f * font);
        if (each.width > 0 && each.lines > 1) {
            EXPECT_LE(text.size.x, each.width * letter) << each.text;
        }
    }
}

TEST(TextLayout, KeepsWordsWithoutBlanksTogether) {
    const struct {
        const char* text;
        float width;  // in letters
        const char* lines;
    } cases[] = {
        {"新英雄ショップ", 5.1f, "新英雄|ショップ"}, {"次は英雄ショップで", 6.1f, "次は英雄|ショップで"},
        {"英雄ショップ", 4.1f, "英雄|ショップ"},     {"最初の3試合ごとに", 7.1f, "最初の|3試合ごとに"},
        {"待ってます", 2.1f, "待っ|てま|す"},        {"敌人减速", 3.1f, "敌人|减速"},  // no sign stays alone
        {"敌人减速。", 3.1f, "敌人|减速。"},
    };
    for (const auto& each : cases) {
        const TextLayout text = LayOutText(each.text, {.font = 20, .wrap = each.width * MeasureText("英", 20).x});
        std::string lines;
        size_t at = 0;
        // Rebuilds the lines from the glyphs: a change of pen.y marks a new line. This pairs glyph
        // i with character i, so the cases must hold no codes.
        for (size_t i = 0; i < text.glyphs.size(); ++i) {
            if (i > 0 && text.glyphs[i].pen.y != text.glyphs[i - 1].pen.y) lines += "|";
            AppendChar(lines, NextChar(each.text, at));
        }
        EXPECT_EQ(lines, each.lines);
        EXPECT_LE(text.size.x, text.style.wrap);
    }
}

TEST(TextLayout, HasGlyphsForAllFiveLanguages) {
    // U+10FFFE is a noncharacter, so its glyph is taken as the one shown for whatever the fonts
    // lack.
    const uint32_t missing = Fonts::Glyph(0x10FFFE, false);
    for (const char32_t c : std::u32string_view(U"Aé한英雄戰場あア→★"))
        EXPECT_NE(Fonts::Glyph(c, false), missing) << static_cast<uint32_t>(c);
}
