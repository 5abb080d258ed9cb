/*
 * Turns numbers, flags and text into text, reads numbers and flags back, and cuts strings into
 * pieces. A finite number first becomes a `Decimal`, a sign with its significant digits, so
 * rounding and padding work on characters and not on binary fractions. `FormatAll` finds the
 * places of a pattern and hands each form to `ByForm`, which picks `Fixed` or `ByDigitPlaces`; a
 * form that fails leaves the place as written, while `ToText` falls back to the general text. The
 * readers trim blanks, accept a text only as a whole and set their output only on success. Nothing
 * is remembered between calls.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

/// The decimal digits of a number, from which all its texts are made: 0.DIGITS times ten to the power of `point`.
struct Decimal {
    explicit Decimal(const FormatValue& value);

    void Round(int decimals);      // half away from zero
    std::string Whole() const;     // digits before the point; "" below 1
    std::string Fraction() const;  // digits behind it
    const char* Sign() const { return negative && !digits.empty() ? "-" : ""; }

    bool negative = false;
    std::string digits;  // without zeros at either end
    // 1234.5 has the digits "12345" and point 4; 0.05 has "5" and point -1. Zero has no digits at
    // all, which also keeps it from getting a minus sign.
    int point = 0;

private:
    void DropZeros() {
        while (!digits.empty() && digits.back() == '0')
            digits.pop_back();
    }
};

// Takes finite numbers only, which the callers check with `IsNumber`: the text of an infinity has
// no exponent to find. Zero leaves `digits` empty.
Decimal::Decimal(const FormatValue& value) {
    char text[32];
    if (value.type == FormatValue::Type::Int || value.type == FormatValue::Type::Unsigned) {
        negative = value.type == FormatValue::Type::Int && value.whole < 0;
        // Negating after the cast to unsigned gives the right size for the lowest int64_t too,
        // whose positive counterpart the signed type cannot hold.
        uint64_t size = negative ? -static_cast<uint64_t>(value.whole) : static_cast<uint64_t>(value.whole);
        if (size != 0) digits.assign(text, std::to_chars(text, std::end(text), size).ptr);
        point = static_cast<int>(digits.size());
    } else if (value.real != 0) {
        negative = std::signbit(value.real);
        int precision = value.type == FormatValue::Type::Float ? 7 : 15;
        const char* end =
            std::to_chars(text, std::end(text), std::fabs(value.real), std::chars_format::scientific, precision - 1)
                .ptr;
        const char* exponent = std::find(static_cast<const char*>(text), end, 'e');
        digits.assign(text, exponent - text);
        digits.erase(1, 1);
        // 0.05 as a float arrives as "5.000000e-02". `from_chars` takes a minus but no plus, so a
        // plus is skipped as well. The exponent counts from behind the first digit and `point`
        // from before it, hence the step from -2 to -1.
        exponent += exponent[1] == '+' ? 2 : 1;
        std::from_chars(exponent, end, point);
        ++point;
    }
    DropZeros();
}

// `kept` is the number of digits that survive. 9.96 with one decimal has the digits "996" and
// point 1, so 2 are kept and the 6 rounds up: both nines would turn into zeros and are dropped,
// and "1" with point 2 remains, which is 10. With `kept` at 0 the first digit alone decides, so
// 0.5 becomes 1 for no decimals; below 0 the number is too small and becomes zero.
void Decimal::Round(int decimals) {
    int kept = point + decimals;
    if (kept >= static_cast<int>(digits.size())) return;
    bool up = kept >= 0 && digits[kept] >= '5';
    digits.resize(std::max(kept, 0));
    if (up) {
        while (!digits.empty() && digits.back() == '9')
            digits.pop_back();
        if (digits.empty()) {
            digits = "1";
            ++point;
        } else {
            ++digits.back();
        }
    }
    DropZeros();
}

std::string Decimal::Whole() const {
    if (digits.empty() || point <= 0) return "";
    std::string whole = digits.substr(0, point);
    // Puts back the zeros that `digits` leaves out: 1200 is held as "12" with point 4.
    whole.resize(point, '0');
    return whole;
}

std::string Decimal::Fraction() const {
    if (digits.empty() || point >= static_cast<int>(digits.size())) return "";
    // A negative point stands for zeros right behind the decimal point: "5" with point -1 gives
    // "05".
    return point >= 0 ? digits.substr(point) : std::string(-point, '0') + digits;
}

bool IsNumber(const FormatValue& value) {
    bool real = value.type == FormatValue::Type::Float || value.type == FormatValue::Type::Double;
    if (real) return std::isfinite(value.real);
    return value.type == FormatValue::Type::Int || value.type == FormatValue::Type::Unsigned;
}

std::string Fixed(Decimal number, int decimals, bool grouped) {
    // Rounding comes first because a carry can reach the whole part and because the sign depends
    // on it: -0.4 without decimals is "0", not "-0". Afterwards the fraction is never too long, so
    // the resize below only adds zeros.
    number.Round(decimals);
    std::string whole = number.Whole();
    if (whole.empty()) whole = "0";
    // Goes from right to left, so that the positions still to come do not shift: 1234567 becomes
    // 1234,567 and then 1,234,567.
    if (grouped)
        for (int at = static_cast<int>(whole.size()) - 3; at > 0; at -= 3)
            whole.insert(at, 1, ',');
    std::string fraction = number.Fraction();
    fraction.resize(decimals, '0');
    return number.Sign() + whole + (decimals > 0 ? "." : "") + fraction;
}

bool IsDigitPlace(char c) {
    return c == '0' || c == '#';
}

/// A form of "0" (always a digit), "#" (a digit if there is one) and "."; other characters stand for themselves.
bool ByDigitPlaces(Decimal number, std::string_view form, std::string& text) {
    // Only the first point divides the form; a later one is written like any other character.
    std::string_view wholeForm = form.substr(0, form.find('.'));
    std::string_view fractionForm = form.substr(std::min(wholeForm.size() + 1, form.size()));
    int wholePlaces = static_cast<int>(std::count_if(wholeForm.begin(), wholeForm.end(), IsDigitPlace));
    int decimals = static_cast<int>(std::count_if(fractionForm.begin(), fractionForm.end(), IsDigitPlace));
    if (wholePlaces + decimals == 0) return false;

    number.Round(decimals);
    std::string whole = number.Whole(), fraction = number.Fraction();
    size_t firstZero = std::min(wholeForm.find('0'), wholeForm.size());
    // Every place from the first "0" on must be filled, even one marked "#"; in the fraction it is
    // every place up to the last "0". So "0.0#" turns 2 into "2.0" and 2.25 into "2.25".
    size_t least = std::count_if(wholeForm.begin() + firstZero, wholeForm.end(), IsDigitPlace);
    if (whole.size() < least) whole.insert(0, least - whole.size(), '0');
    size_t lastZero = fractionForm.rfind('0');
    least = lastZero == std::string_view::npos
                ? 0
                : std::count_if(fractionForm.begin(), fractionForm.begin() + lastZero + 1, IsDigitPlace);
    if (fraction.size() < least) fraction.resize(least, '0');

    text = number.Sign();
    size_t written = 0;
    // 12345 in "00:00" gives "123:45": three places follow the first, so it takes "12" and the
    // others one digit each. For 5 in "##0" the first two places write nothing.
    int placesLeft = wholePlaces;
    for (char c : wholeForm) {
        if (!IsDigitPlace(c)) {
            text += c;
            continue;
        }
        --placesLeft;  // the first place takes all the digits that the others have no room for
        for (; written + placesLeft < whole.size(); ++written)
            text += whole[written];
    }
    // Digits are left here only when the form has no place before the point, as in ".00", which
    // makes "12.50" of 12.5.
    text += whole.substr(written);
    // The point depends on the digits and not on the form, so 3 in "0.##" is "3".
    if (!fraction.empty()) text += '.';
    written = 0;
    for (char c : fractionForm) {
        if (!IsDigitPlace(c))
            text += c;
        else if (written < fraction.size())
            text += fraction[written++];
    }
    return true;
}

/// False when the form makes no sense for the value.
bool ByForm(const FormatValue& value, std::string_view form, std::string& text) {
    // Text, flags, infinities and NaN ignore the form, so "{0:D2}" with a text simply shows the
    // text.
    if (form.empty() || !IsNumber(value)) {
        text = ToText(value);
        return true;
    }
    // Clearing this bit makes "d2" the same as "D2", while digits and "#" land below 'A'. One
    // letter with nothing but digits behind it is a named form; the rest goes by digit places.
    char kind = form[0] & ~0x20;  // upper case
    if (kind < 'A' || kind > 'Z' || form.find_first_not_of("0123456789", 1) != form.npos)
        return ByDigitPlaces(Decimal(value), form, text);

    int digits = kind == 'D' ? 1 : 2;
    // A letter alone keeps the default, and two digits are the limit: "F99" works, "F100" is
    // refused.
    if (form.size() > 3 || (form.size() > 1 && !ReadInt(form.substr(1), digits))) return false;
    if (kind == 'N' || kind == 'F') {
        text = Fixed(Decimal(value), digits, kind == 'N');
        return true;
    }
    bool whole = value.type == FormatValue::Type::Int || value.type == FormatValue::Type::Unsigned;
    // "D3" is passed on as "000", so 5 becomes "005" and longer numbers keep all their digits.
    // "D0" still needs one place, since a form without places is refused.
    return kind == 'D' && whole && ByDigitPlaces(Decimal(value), std::string(std::max(digits, 1), '0'), text);
}

bool IsBlank(char c) {
    return c == ' ' || (c >= '\t' && c <= '\r');
}

char LowerLetter(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}

}  // namespace

std::string ToText(FormatValue value) {
    switch (value.type) {
        case FormatValue::Type::Text:
            return value.letter ? std::string(1, value.letter) : std::string(value.text);
        case FormatValue::Type::Bool:
            return value.whole ? "True" : "False";
        default:
            break;
    }
    if (!IsNumber(value)) return std::isnan(value.real) ? "NaN" : value.real > 0 ? "Infinity" : "-Infinity";
    Decimal number(value);
    std::string whole = number.Whole(), fraction = number.Fraction();
    return number.Sign() + (whole.empty() ? "0" : whole) + (fraction.empty() ? "" : ".") + fraction;
}

std::string ToText(FormatValue value, std::string_view form) {
    std::string text;
    return ByForm(value, form, text) ? text : ToText(value);
}

std::string FormatAll(std::string_view pattern, std::span<const FormatValue> values) {
    std::string result, text;
    if (values.empty()) return std::string(pattern);
    for (size_t at = 0; at < pattern.size();) {
        size_t open = std::min(pattern.find('{', at), pattern.size());
        result += pattern.substr(at, open - at);
        if (open == pattern.size()) break;
        // Searches for either brace, because a second "{" before the "}" means that the first
        // opens no place: "{{0}" writes one brace and then fills the place.
        size_t close = pattern.find_first_of("{}", open + 1);
        at = open + 1;
        if (close != pattern.npos && pattern[close] == '}') {
            std::string_view place = pattern.substr(at, close - at);
            // An empty place gets an index that is out of range, so `place[1]` is not read for it.
            // A character below '0' wraps to a huge index and fails the same check.
            size_t index = place.empty() ? values.size() : static_cast<size_t>(place[0] - '0');
            bool valid = index < std::min<size_t>(values.size(), 10) && (place.size() == 1 || place[1] == ':');
            if (valid && ByForm(values[index], place.substr(std::min<size_t>(place.size(), 2)), text)) {
                result += text;
                at = close + 1;
                continue;
            }
        }
        // Only the brace is written and the search goes on right behind it, so the rest is copied
        // as plain text. Values already filled in are not searched for places.
        result += '{';
    }
    return result;
}

std::string FormatAll(std::string_view pattern, const std::vector<std::string>& values) {
    // The list holds views into `values`, which is enough because the result is a string of its
    // own.
    return FormatAll(pattern, std::vector<FormatValue>(values.begin(), values.end()));
}

template <class T>
requires std::integral<T>
bool ReadInt(std::string_view text, T& value) {
    text = Trim(text);
    // `from_chars` does not know a plus. In "+-5" it stays, so that the text fails instead of
    // reading as -5.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T read = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = read;
    return true;
}

// The template's body is in this file, so other files can link only to the types listed here.
template bool ReadInt(std::string_view, signed char&);
template bool ReadInt(std::string_view, unsigned char&);
template bool ReadInt(std::string_view, short&);
template bool ReadInt(std::string_view, unsigned short&);
template bool ReadInt(std::string_view, int&);
template bool ReadInt(std::string_view, unsigned&);
template bool ReadInt(std::string_view, long&);
template bool ReadInt(std::string_view, unsigned long&);
template bool ReadInt(std::string_view, long long&);
template bool ReadInt(std::string_view, unsigned long long&);

template <class T>
static bool ReadReal(std::string_view text, T& value) {
    text = Trim(text);
    bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    T read = 0;
    if (text == "INF" || text == "Infinity") {
        read = INFINITY;
    } else if (text == "NaN") {
        read = NAN;
    } else {
        if (text.find_first_of(".0123456789") != 0) return false;  // no second sign, no other words
        const char* last = text.data() + text.size();
        auto [end, error] = std::from_chars(text.data(), last, read);
        if (end != last) return false;
        if (error == std::errc::result_out_of_range) {  // too small is 0, too large is no number
            // The error does not tell which end of the range was missed, so a wider type decides:
            // for a float, "1e-50" reads as 0 and "1e50" fails.
            long double wide = 0;
            if (std::from_chars(text.data(), last, wide).ec != std::errc() || wide > 1) return false;
            read = 0;
        } else if (error != std::errc()) {
            return false;
        }
    }
    value = negative ? -read : read;
    return true;
}

bool ReadFloat(std::string_view text, float& value) {
    return ReadReal(text, value);
}
bool ReadFloat(std::string_view text, double& value) {
    return ReadReal(text, value);
}

bool ReadBool(std::string_view text, bool& value) {
    text = Trim(text);
    bool yes = text == "true" || text == "True" || text == "1";
    if (!yes && text != "false" && text != "False" && text != "0") return false;
    value = yes;
    return true;
}

// The readers leave the value as it was when they fail.
int IntOr(std::string_view text, int otherwise) {
    ReadInt(text, otherwise);
    return otherwise;
}
float FloatOr(std::string_view text, float otherwise) {
    ReadFloat(text, otherwise);
    return otherwise;
}

std::string_view Trim(std::string_view text) {
    while (!text.empty() && IsBlank(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && IsBlank(text.back()))
        text.remove_suffix(1);
    return text;
}

std::string_view Trim(std::string_view text, char unwanted) {
    while (!text.empty() && text.front() == unwanted)
        text.remove_prefix(1);
    while (!text.empty() && text.back() == unwanted)
        text.remove_suffix(1);
    return text;
}

std::vector<std::string> Split(std::string_view text, char between) {
    std::vector<std::string> pieces;
    // Running up to and including the end gives the empty piece behind a last separator: "a,"
    // yields "a" and "".
    for (size_t at = 0; at <= text.size();) {
        size_t end = std::min(text.find(between, at), text.size());
        pieces.emplace_back(text.substr(at, end - at));
        at = end + 1;
    }
    return pieces;
}

std::vector<std::string> Lines(std::string_view text) {
    std::vector<std::string> lines;
    // Unlike in `Split`, a break at the very end opens no further line: "a\r\n" is one line,
    // "a\n\nb" is three.
    for (size_t at = 0; at < text.size();) {
        size_t end = std::min(text.find_first_of("\r\n", at), text.size());
        lines.emplace_back(text.substr(at, end - at));
        at = end + (text.substr(end, 2) == "\r\n" ? 2 : 1);
    }
    return lines;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    size_t at = 0;
    // An empty `what` would be found at the same spot forever, so the text is then copied as it
    // is. The search resumes behind each match, so inserted text is not replaced again.
    for (size_t found; !what.empty() && (found = text.find(what, at)) != text.npos; at = found + what.size()) {
        result += text.substr(at, found - at);
        result += with;
    }
    result += text.substr(at);
    return result;
}

std::string Lower(std::string_view text) {
    std::string result(text);
    // Bytes outside of A to Z stay, so multi-byte UTF-8 characters survive and the length does not
    // change.
    std::transform(result.begin(), result.end(), result.begin(), LowerLetter);
    return result;
}

}  // namespace engine
