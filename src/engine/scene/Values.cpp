/*
 * Turns text from data into numbers, vectors, colours and object references, and all but the
 * references back into text. Each `ValueTypeOf` hands out one static table, built at the first
 * call, whose functions take untyped pointers, so that callers can handle a value without knowing
 * its type. The read functions answer whether the text makes sense. References are looked up in
 * the object tree while they are read, so the objects they name must be there by then.
 */
#include "engine/scene/Values.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/scene/Scene.h"

namespace engine {

// Plain types --------------------------------------------------------------------------------------------------------

template <class T>
static bool ReadWhole(void* value, std::string_view text, ReadContext&) {
    // The pointer has lost its type on the way here: it must point to the very T this table was
    // made for, and nothing checks that.
    return ReadInt(text, *static_cast<T*>(value));
}

template <class T>
static std::string WritePlain(const void* value) {
    return ToText(*static_cast<const T*>(value));
}

// Takes both functions from one T, so that reading and writing cannot disagree about the size of
// the value.
template <class T>
static constexpr ValueType Whole(std::string_view name) {
    return {.name = name, .read = ReadWhole<T>, .write = WritePlain<T>};
}

template <>
const ValueType& ValueTypeOf<bool>() {
    static const ValueType type{
        .name = "boolean",
        .read = [](void* value, std::string_view text,
                   ReadContext&) { return ReadBool(text, *static_cast<bool*>(value)); },
        .write = [](const void* value) { return std::string(*static_cast<const bool*>(value) ? "true" : "false"); },
    };
    return type;
}

template <>
const ValueType& ValueTypeOf<int8_t>() {
    static const ValueType type = Whole<int8_t>("byte");
    return type;
}
template <>
const ValueType& ValueTypeOf<uint8_t>() {
    static const ValueType type = Whole<uint8_t>("unsignedByte");
    return type;
}
template <>
const ValueType& ValueTypeOf<int16_t>() {
    static const ValueType type = Whole<int16_t>("short");
    return type;
}
template <>
const ValueType& ValueTypeOf<uint16_t>() {
    static const ValueType type = Whole<uint16_t>("unsignedShort");
    return type;
}
template <>
const ValueType& ValueTypeOf<int32_t>() {
    static const ValueType type = Whole<int32_t>("int");
    return type;
}
template <>
const ValueType& ValueTypeOf<uint32_t>() {
    static const ValueType type = Whole<uint32_t>("unsignedInt");
    return type;
}
template <>
const ValueType& ValueTypeOf<int64_t>() {
    static const ValueType type = Whole<int64_t>("long");
    return type;
}
template <>
const ValueType& ValueTypeOf<uint64_t>() {
    static const ValueType type = Whole<uint64_t>("unsignedLong");
    return type;
}

template <class T>
static bool ReadReal(void* value, std::string_view text, ReadContext&) {
    return ReadFloat(text, *static_cast<T*>(value));
}

/// With as many digits as it takes to read the same number back.
template <class T>
static std::string WriteReal(const void* value) {
    const T number = *static_cast<const T*>(value);
    // `to_chars` would spell these "inf" and "nan", so they are written by hand.
    if (std::isinf(number)) return number > 0 ? "INF" : "-INF";
    if (std::isnan(number)) return "NaN";
    // The longest shortest form of a double has 24 characters, as in -2.2250738585072014e-308, so
    // the buffer always suffices and the error code need not be looked at.
    char digits[32];
    return {digits, std::to_chars(digits, digits + sizeof digits, number).ptr};
}

template <>
const ValueType& ValueTypeOf<float>() {
    static const ValueType type{.name = "float", .read = ReadReal<float>, .write = WriteReal<float>};
    return type;
}
template <>
const ValueType& ValueTypeOf<double>() {
    static const ValueType type{.name = "double", .read = ReadReal<double>, .write = WriteReal<double>};
    return type;
}

template <>
const ValueType& ValueTypeOf<std::string>() {
    // The text is taken as it stands, spaces included, and an empty one is a value too, so reading
    // never fails.
    static const ValueType type{
        .name = "string",
        .read = [](void* value, std::string_view text,
                   ReadContext&) { return static_cast<std::string*>(value)->assign(text), true; },
        .write = [](const void* value) { return *static_cast<const std::string*>(value); },
    };
    return type;
}

// Vectors and colours ------------------------------------------------------------------------------------------------

/// "1,0,2" into the parts of a vector, written only when all can be read. A single number counts for all of them; what
/// else is left out at the end is 0.
template <class Vector, size_t Count, size_t Fewest = 1>
static bool ReadNumbers(void* value, std::string_view text, ReadContext&) {
    const std::vector<std::string> pieces = Split(text, ',');
    // For a Rect `Fewest` is 4, so there neither a single number nor a shortened list is accepted.
    if (pieces.size() < Fewest || pieces.size() > Count) return false;
    // Numbers are collected here first, so that a bad piece leaves the value untouched. The zeros
    // stay where pieces are missing: "1,2" for a Vector3 gives 1, 2, 0.
    std::array<float, Count> numbers{};
    for (size_t i = 0; i < pieces.size(); ++i)
        if (!ReadFloat(pieces[i], numbers[i])) return false;
    // "2" for a Vector3 gives 2, 2, 2, whereas "2,0" gives 2, 0, 0.
    if (pieces.size() == 1) numbers.fill(numbers[0]);
    *static_cast<Vector*>(value) = std::apply([](auto... number) { return Vector{number...}; }, numbers);
    return true;
}

template <>
const ValueType& ValueTypeOf<Vector2>() {
    static const ValueType type{.name = "Vector2", .read = ReadNumbers<Vector2, 2>, .write = [](const void* value) {
                                    auto& v = *static_cast<const Vector2*>(value);
                                    return Format("{0},{1}", v.x, v.y);
                                }};
    return type;
}
template <>
const ValueType& ValueTypeOf<Vector3>() {
    static const ValueType type{.name = "Vector3", .read = ReadNumbers<Vector3, 3>, .write = [](const void* value) {
                                    auto& v = *static_cast<const Vector3*>(value);
                                    return Format("{0},{1},{2}", v.x, v.y, v.z);
                                }};
    return type;
}

template <>
const ValueType& ValueTypeOf<Rect>() {
    static const ValueType type{.name = "Rect", .read = ReadNumbers<Rect, 4, 4>, .write = [](const void* value) {
                                    auto& r = *static_cast<const Rect*>(value);
                                    return Format("{0},{1},{2},{3}", r.x, r.y, r.width, r.height);
                                }};
    return type;
}

static int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

/// "#RRGGBB" or "#RRGGBBAA".
static bool ReadColor(void* value, std::string_view text, ReadContext&) {
    text = Trim(text);
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    // The last part stays 1, opaque, when the text has no alpha digits.
    float parts[4] = {0, 0, 0, 1};
    // Half the length, rounded down, is the number of digit pairs: 7 characters give 3, 9 give 4.
    // "#FF8000" becomes 1, 128 / 255 = 0.502, 0 and alpha 1.
    for (size_t i = 0; i < text.size() / 2; ++i) {
        int high = HexDigit(text[1 + 2 * i]), low = HexDigit(text[2 + 2 * i]);
        if (high < 0 || low < 0) return false;
        parts[i] = static_cast<float>(high * 16 + low) / 255;
    }
    *static_cast<Color*>(value) = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

static std::string WriteColor(const void* value) {
    // The lowest byte is written first, and alpha is written even when it is opaque, so the text
    // has 9 characters, a length that `ReadColor` accepts. A byte of 160 becomes "A0", high digit
    // first.
    uint32_t rgba = ToRgba(*static_cast<const Color*>(value));
    std::string text = "#";
    for (int byte = 0; byte < 4; ++byte) {
        uint32_t part = rgba >> (8 * byte) & 255;
        text += "0123456789ABCDEF"[part >> 4];
        text += "0123456789ABCDEF"[part & 15];
    }
    return text;
}

template <>
const ValueType& ValueTypeOf<Color>() {
    static const ValueType type{.name = "Color", .read = ReadColor, .write = WriteColor};
    return type;
}

// References ---------------------------------------------------------------------------------------------------------

template <>
const ValueType& ValueTypeOf<Ref<Object>>() {
    static const ValueType type{
        .name = "object",
        .read =
            [](void* value, std::string_view text, ReadContext& context) {
                auto& reference = *static_cast<Ref<Object>*>(value);
                // Set even when nothing is found, so a failed read leaves the reference null.
                // Empty text is a valid way to say "none"; any other text must lead to an object.
                reference = detail::FindByPath(text, context);
                return text.empty() || reference;
            },
    };
    return type;
}

// Walks the path a step at a time: "../Board" goes up to the parent and then to its child of that
// name. "/" alone gives the root, because nothing is left to walk once the slash is removed.
Object* detail::FindByPath(std::string_view path, const ReadContext& context) {
    if (path.empty() || !context.object) return nullptr;
    Object* at = context.object;  // null: above the outermost objects of the scene
    if (path[0] == '/') at = context.root, path.remove_prefix(1);
    while (!path.empty()) {
        size_t slash = path.find('/');
        std::string_view step = path.substr(0, slash);
        path.remove_prefix(slash == path.npos ? path.size() : slash + 1);
        if (step == ".") continue;
        if (step == "..") {
            // Nothing lies above the level of the outermost objects, so a second ".." from there
            // fails.
            if (!at) return nullptr;
            at = at->Parent();
            continue;
        }
        // At that top level the scene's roots take the place of children, so "../Board" also finds
        // a neighbour of an outermost object.
        const auto& objects = at ? at->Children() : context.object->Scene()->Roots();
        auto named = [&](const Object* object) { return object->name == step; };
        // Among objects of the same name the first in the list wins; the others cannot be reached
        // by name.
        auto found = std::find_if(objects.begin(), objects.end(), named);
        if (found == objects.end()) return nullptr;
        at = *found;
    }
    // Null when the path ends above the outermost objects, as ".." does from one of them.
    return at;
}

}  // namespace engine
