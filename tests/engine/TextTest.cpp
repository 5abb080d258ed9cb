/*
 * Checks the conversions between values and text and the handling of characters, mostly with
 * tables of input and expected result. ToText writes one value, and Format and FormatAll put
 * values into the numbered places of a pattern, leaving as written what they can't fill. ReadInt,
 * ReadFloat and ReadBool report failure through their result, while IntOr and FloatOr give a
 * fallback instead. The rest covers splitting, trimming, UTF-8 and UTF-16, including malformed
 * input.
 */
#include "engine/base/Text.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace engine;

TEST(Text, GeneralTextOfNumbers) {
    // A float shows up to seven significant digits and a double up to fifteen, written out without
    // an exponent. 16777217.0f is stored as 16777216 and so appears as 16777220. Minus zero loses
    // its sign.
    const std::pair<FormatValue, const char*> cases[] = {
        {0, "0"},
        {-42, "-42"},
        {std::numeric_limits<int64_t>::min(), "-9223372036854775808"},
        {std::numeric_limits<uint64_t>::max(), "18446744073709551615"},
        {uint8_t{200}, "200"},
        {0.1f, "0.1"},
        {-2.50f, "-2.5"},
        {100.0f, "100"},
        {1.0f / 3, "0.3333333"},
        {16777217.0f, "16777220"},
        {1e12f, "1000000000000"},
        {0.00001234f, "0.00001234"},
        {-0.0f, "0"},
        {0.1, "0.1"},
        {2.0 / 3, "0.666666666666667"},
        {true, "True"},
        {false, "False"},
        {INFINITY, "Infinity"},
        {-INFINITY, "-Infinity"},
        {std::nan(""), "NaN"},
        {'x', "x"},
    };
    for (const auto& [value, text] : cases)
        EXPECT_EQ(ToText(value), text);
}

TEST(Text, FormsOfNumbers) {
    // The sign doesn't count towards the digits of D2, and halves round away from zero, so 1234.5
    // gives 1,235. A value that rounds to zero drops its minus. In patterns of 0 and #, digits
    // fill the places from the right and the surplus goes to the leftmost: 12345 in 00:00 gives
    // 123:45.
    const struct {
        FormatValue value;
        const char *form, *text;
    } cases[] = {
        {7, "D2", "07"},
        {-7, "D2", "-07"},
        {123, "D2", "123"},
        {1234567, "N0", "1,234,567"},
        {5500u, "n0", "5,500"},
        {-999, "N0", "-999"},
        {1234.5f, "N0", "1,235"},
        {0.4f, "N0", "0"},
        {-0.4f, "N0", "0"},
        {12.5f, "F3", "12.500"},
        {99.996f, "F2", "100.00"},
        {3, "F2", "3.00"},
        {0.0049, "F2", "0.00"},
        {0.25f, "0.#", "0.3"},  // away from zero
        {-0.25f, "0.#", "-0.3"},
        {0.35f, "0.#", "0.4"},  // from the general text, though the float lies below
        {2.0f, "0.##", "2"},
        {2.5f, "##0.##", "2.5"},
        {0.0f, "##0.##", "0"},
        {1234.567f, "##0.##", "1234.57"},
        {0.5f, ".#", ".5"},
        {12.34f, ".#", "12.3"},
        {0.0f, ".#", ""},
        {7.25f, "000.00", "007.25"},
        {9.96f, "00.0", "10.0"},
        {3, "00", "03"},
        {1234, "00", "1234"},
        {1234, "00:00", "12:34"},
        {12345, "00:00", "123:45"},
        {INFINITY, "F2", "Infinity"},
        {"text", "00", "text"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(ToText(each.value, each.form), each.text) << each.form;
}

TEST(Text, PatternsAreFilled) {
    EXPECT_EQ(Format("{0:D2} : {1:D2}", 3, 59), "03 : 59");
    EXPECT_EQ(Format("{1} {0} {1}", "a", std::string("b")), "b a b");
    EXPECT_EQ(Format("\\{0:n0} ${1:0.##}", 5500, 4.99f), "\\5,500 $4.99");
    EXPECT_EQ(Format("{0:F2}% {1}/{2}", 50.0f, 1, 2), "50.00% 1/2");
    EXPECT_EQ(FormatAll("{0}-{1}", std::vector<std::string>{"{1}", "x"}), "{1}-x") << "values are not filled again";
    EXPECT_EQ(Format("{9}", 0, 1, 2, 3, 4, 5, 6, 7, 8, 9), "9");
}

TEST(Text, WrongPlacesStayAsWritten) {
    // {00} isn't taken for place 0, a blank before the brace spoils the place, and {1} has no
    // value when just one is given.
    for (const char* pattern :
         {"{1}", "{}", "{", "}", "{0", "{x}", "{-1}", "{00}", "{0:Q2}", "{0 }", "{0:D999}", "{10}"})
        EXPECT_EQ(Format(pattern, 5), pattern);
    EXPECT_EQ(Format("{0:D2}", 1.5f), "{0:D2}") << "only whole numbers have digits alone";
    // The outer brace begins no place, so the search must go on behind it to find the inner {0}.
    EXPECT_EQ(Format("{a {0}}", 5), "{a 5}");
    // Doubled braces aren't an escape: they stay doubled.
    EXPECT_EQ(Format("100% {0} {{x}}"), "100% {0} {{x}}");
    EXPECT_EQ(FormatAll("{0}", std::vector<std::string>{}), "{0}");
}

TEST(Text, WholeNumbersAreRead) {
    int value = 5;
    EXPECT_TRUE(ReadInt(" \t-12\r\n", value));
    EXPECT_EQ(value, -12);
    EXPECT_TRUE(ReadInt("+7", value));
    EXPECT_EQ(value, 7);
    for (const char* wrong : {"", " ", "x", "1x", "1 2", "1.0", "1e3", "--1", "+-1", "2147483648", "0x10", "1,000"}) {
        // A failed read must leave the variable alone, which is why value still holds the 7 read
        // above.
        EXPECT_FALSE(ReadInt(wrong, value)) << wrong;
        EXPECT_EQ(value, 7) << wrong;
        EXPECT_EQ(IntOr(wrong, -1), -1);
    }
    uint8_t small = 0;
    // The range is that of the variable's type: 255 fits into uint8_t, while 256 and -1 are
    // refused and not wrapped around.
    EXPECT_TRUE(ReadInt("255", small));
    EXPECT_FALSE(ReadInt("256", small));
    EXPECT_FALSE(ReadInt("-1", small));
    int64_t large = 0;
    EXPECT_TRUE(ReadInt("9000000000", large));
    EXPECT_EQ(large, 9000000000);
}

TEST(Text, RealNumbersAreRead) {
    const std::pair<const char*, float> cases[] = {
        {"1.5", 1.5f},      {" -0.25 ", -0.25f}, {"+2", 2.0f},        {".5", 0.5f}, {"3.", 3.0f},  {"1e3", 1000},
        {"1.5E-2", 0.015f}, {"INF", INFINITY},   {"-INF", -INFINITY}, {"1e-60", 0}, {"1e-400", 0},
    };
    for (const auto& [text, expected] : cases) {
        // Starts at a value that isn't expected anywhere in the table, so a read that succeeds
        // without storing is noticed. Numbers too small for a float, such as 1e-60, count as read
        // and give 0.
        float value = 7;
        EXPECT_TRUE(ReadFloat(text, value)) << text;
        EXPECT_EQ(value, expected) << text;
    }
    EXPECT_TRUE(std::isnan(FloatOr("NaN", 1)));
    double wide = 0;
    // Too large is a failure, unlike too small: 1e60 fits a double, but as a float it is among the
    // wrong ones below.
    EXPECT_TRUE(ReadFloat("1e60", wide));
    for (const char* wrong : {"", "-", "inf", "nan", "1,5", "1.5f", "1e60", "--1", "- 1", "0x1p3", "1e"})
        EXPECT_EQ(FloatOr(wrong, -1), -1) << wrong;
}

TEST(Text, FlagsAreRead) {
    bool flag = false;
    for (const char* text : {"true", "1", "True", " true "})
        EXPECT_TRUE(ReadBool(text, flag) && flag) << text;
    // Passes when the read fails and flag is still true from the loop before, so the order of
    // these loops matters.
    for (const char* wrong : {"", "yes", "2"})
        EXPECT_FALSE(ReadBool(wrong, flag) || !flag) << wrong;
    for (const char* text : {"false", "0", "False"})
        EXPECT_TRUE(ReadBool(text, flag) && !flag) << text;
}

TEST(Text, PiecesOfText) {
    EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
    // Empty text is one empty piece, not an empty list, just as a separator at the end leaves an
    // empty piece behind it.
    EXPECT_EQ(Split("", ','), std::vector<std::string>{""});
    // What was put in isn't searched again; otherwise X to XX would find new matches without end.
    EXPECT_EQ(Replace("aXXbX", "X", "XX"), "aXXXXbXX");
    EXPECT_EQ(Replace("a", "", "b"), "a");
    // The length is given because a view made from the bare literal would end at its first zero
    // byte.
    EXPECT_EQ(Trim(std::string_view("\0\0ab\0", 5), '\0'), "ab");
}

TEST(Text, CharactersOfUtf8) {
    const std::string text = "a한字😀";
    // Counts characters, not bytes: the text takes 1 + 3 + 3 + 4 = 11 bytes.
    EXPECT_EQ(CharCount(text), 4);
    EXPECT_EQ(FirstChars(text, 2), "a한");
    EXPECT_EQ(FirstChars(text, 9), text);
    EXPECT_EQ(FirstChars(text, -1), "");

    // These belong to the Unicode category of letters without case (Lo). U+D7A3 is the last Hangul
    // syllable, so the code point after it is among the others below; ー is a modifier letter and
    // isn't counted either.
    for (char32_t letter : {U'한', U'字', U'か', U'カ', U'א', U'ª', U'𠀀', U'\uD7A3'})
        EXPECT_TRUE(IsOtherLetter(letter));
    for (char32_t other : {U'a', U'é', U'1', U'ー', U'Ж', U'。', U' ', U'😀', U'\uD7A4'})
        EXPECT_FALSE(IsOtherLetter(other));
}

TEST(Text, MalformedCharactersAreReplaced) {
    // In turn: a byte UTF-8 doesn't use, a continuation byte alone, an overlong lead, a sequence
    // cut short, a surrogate, a value above U+10FFFF and another sequence cut short.
    for (const char* wrong : {"\xFF", "\x80", "\xC0", "\xE0\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xE5\xAD"}) {
        size_t at = 0;
        EXPECT_EQ(NextChar(wrong, at), U'\uFFFD');
        // Going on by a single byte, whatever length the lead byte promised, keeps valid text
        // behind the damage readable.
        EXPECT_EQ(at, 1u) << "the next character is not swallowed";
    }
}

TEST(Text, Utf16GoesBothWays) {
    // Low byte first: 한 is U+D55C, stored as 5C D5, and 😀 is U+1F600, stored as the pair D83D
    // DE00.
    const std::vector<uint8_t> bytes = {'a', 0, 0x5C, 0xD5, 0x3D, 0xD8, 0x00, 0xDE};
    EXPECT_EQ(ToUtf16("a한😀"), bytes);
    EXPECT_EQ(FromUtf16(bytes), "a한😀");
    EXPECT_EQ(FromUtf16(std::vector<uint8_t>{0x3D, 0xD8, 'b', 0, 0x00, 0xDE, 'c'}), "\uFFFDb\uFFFD\uFFFD")
        << "half a pair, and an odd byte at the end";
}
