#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

/// A number, flag or text on its way into `ToText` or `Format`. Made on the fly from the value; never kept.
class FormatValue {
public:
    enum class Type { Int, Unsigned, Float, Double, Bool, Text };

    template <class T>
    requires(std::is_integral_v<T> || (std::is_enum_v<T> && std::is_convertible_v<T, int>)) FormatValue(T value) {
        if constexpr (std::is_same_v<T, bool>) {
            type = Type::Bool, whole = value;
        } else if constexpr (std::is_same_v<T, char>) {
            type = Type::Text, letter = value, text = {};
        } else if constexpr (std::is_unsigned_v<T>) {
            type = Type::Unsigned, whole = static_cast<int64_t>(value);
        } else {
            type = Type::Int, whole = static_cast<int64_t>(value);
        }
    }
    FormatValue(float value) : type(Type::Float), real(value) {}
    FormatValue(double value) : type(Type::Double), real(value) {}
    FormatValue(std::string_view value) : type(Type::Text), text(value) {}
    FormatValue(const std::string& value) : type(Type::Text), text(value) {}
    FormatValue(const char* value) : type(Type::Text), text(value ? value : "") {}

    Type type = Type::Int;
    int64_t whole = 0;  // bits of the number for `Unsigned`
    double real = 0;
    std::string_view text;
    char letter = 0;  // a single character stands in place of `text`
};

/// General text: 7 significant digits of a float, 15 of a double, no exponent, no trailing zeros; "True", "False",
/// "Infinity", "NaN". The same in every language.
std::string ToText(FormatValue value);
/// By a form: "D2", "N0", "F3" or digits such as "00", "0.##", "##0.#".
std::string ToText(FormatValue value, std::string_view form);

/// Fills the places {0} to {9}, each with an optional form: `Format("{0:D2} : {1:D2}", minutes, seconds)`. A place
/// that makes no sense stays as written; without values the pattern is left alone.
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values);
/// The same with a list whose length is known at run time only.
std::string FormatAll(std::string_view pattern, std::span<const FormatValue> values);
std::string FormatAll(std::string_view pattern, const std::vector<std::string>& values);

/// Reads a whole number of any integer type; blanks around it are fine. False, and `value` as it was, when the text is
/// anything else or out of range.
template <class T>
requires std::integral<T>
bool ReadInt(std::string_view text, T& value);
/// Reads decimals, exponents, "INF", "-INF" and "NaN".
bool ReadFloat(std::string_view text, float& value);
bool ReadFloat(std::string_view text, double& value);
bool ReadBool(std::string_view text, bool& value);  // "true", "false", "1", "0"; also "True" and "False"

int IntOr(std::string_view text, int otherwise = 0);
float FloatOr(std::string_view text, float otherwise = 0);

// Plain pieces of text. Letter case is that of the letters A to Z.
std::string_view Trim(std::string_view text);                         // without blanks at both ends
std::string_view TrimTyped(std::string_view text);                    // likewise, the wide ones of other scripts too
std::string_view Trim(std::string_view text, char unwanted);          // without that character at both ends
std::vector<std::string> Split(std::string_view text, char between);  // empty pieces too; one piece for ""
std::vector<std::string> Lines(std::string_view text);                // ended by LF, CR or both; none for ""
std::string Replace(std::string_view text, std::string_view what, std::string_view with);  // all of them
std::string Lower(std::string_view text);

// Characters of UTF-8 text. What is malformed reads as U+FFFD.
char32_t NextChar(std::string_view text, size_t& at);  // the character at that byte; moves behind it
void AppendChar(std::string& text, char32_t character);
int CharCount(std::string_view text);
std::string FirstChars(std::string_view text, int count = 1);
bool IsOtherLetter(char32_t character);  // Unicode category Lo: Hangul, Hanzi, kana and the like

std::vector<uint8_t> ToUtf16(std::string_view text);  // little-endian, without mark
std::string FromUtf16(std::span<const uint8_t> bytes);

template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
    if constexpr (sizeof...(Values) == 0) {
        return std::string(pattern);
    } else {
        const FormatValue list[] = {FormatValue(values)...};
        return FormatAll(pattern, std::span<const FormatValue>(list));
    }
}

}  // namespace engine
