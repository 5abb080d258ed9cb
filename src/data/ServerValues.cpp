/*
 * Turns loosely typed JSON members into C++ values in two ways that share the same readers. The
 * free functions replace what is missing or unreadable by a fixed value, while `RequiredValues`
 * goes on reading but notes the first bad name in `fault`. It also remembers which members were
 * asked for, so that unexpected ones can be found afterwards. It holds a reference to the object,
 * which therefore has to outlive it.
 */
#include "data/ServerValues.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>

#include "engine/base/Text.h"

using engine::Json;

// The answer tells whether `number` can be used; callers put in their own substitute when it is
// false.
template <class Number>
static bool ReadWhole(const Json& value, Number& number) {
    if (value.IsText()) return engine::ReadInt(value.Text(), number);
    if (!value.IsNumber()) return false;
    const int64_t whole = value.Integer();
    // Refuses instead of wrapping round: 3000000000 fits a `uint32_t` but not an `int`, and -1 is
    // no `uint32_t`.
    if (!std::in_range<Number>(whole)) return false;
    number = static_cast<Number>(whole);
    return true;
}

static bool ReadReal(const Json& value, float& number) {
    if (value.IsText()) return engine::ReadFloat(value.Text(), number) && std::isfinite(number);
    if (!value.IsNumber()) return false;
    number = static_cast<float>(value.Number());
    // A number too large for a float, such as 1e39, ends up infinite and is refused here.
    return std::isfinite(number);
}

int IntOf(const Json& value) {
    int number = -1;
    return ReadWhole(value, number) ? number : -1;
}
static int Held(int count) {
    // Twenty-one counts of this size still add up to less than the largest `int`, 2147483647.
    constexpr int most = 100'000'000;
    return std::clamp(count, -most, most);
}
int CountOf(const Json& value) {
    return Held(IntOf(value));
}
uint32_t UintOf(const Json& value) {
    uint32_t number = 0;
    return ReadWhole(value, number) ? number : 0;
}

int GetIntValue(const Json& object, std::string_view name) {
    return IntOf(object[name]);
}
int GetCountValue(const Json& object, std::string_view name) {
    return CountOf(object[name]);
}
uint32_t GetUintValue(const Json& object, std::string_view name) {
    return UintOf(object[name]);
}

float GetSingleValue(const Json& object, std::string_view name) {
    float number = -1;
    return ReadReal(object[name], number) ? number : -1;
}

std::string GetStringValue(const Json& object, std::string_view name) {
    const Json& value = object[name];
    return value.IsNone() ? std::string() : value.ToText();
}

const std::vector<Json>& GetObjectCollectionArrayValue(const Json& object, std::string_view name) {
    // Static, since the function answers a reference that has to stay valid after it returns.
    static const std::vector<Json> none;
    const std::vector<Json>& elements = object[name].Elements();
    return std::all_of(elements.begin(), elements.end(), std::mem_fn(&Json::IsObject)) ? elements : none;
}

// --------------------------------------------------------------------------------------------------------------------

void RequiredValues::Blame(std::string_view name) {
    // Later faults don't replace the first one.
    if (fault.empty()) fault = name;
}

const Json& RequiredValues::Member(std::string_view name) {
    // Keeps the address of the member, not its name; `Unread` compares these addresses with those
    // of the object's own members.
    return *read.emplace_back(&object[name]);
}

std::string RequiredValues::Unread() const {
    for (const auto& [name, value] : object.Members())
        if (std::ranges::find(read, &value) == read.end()) return name;
    return {};
}

int RequiredValues::Int(std::string_view name) {
    int number = 0;
    if (!ReadWhole(Member(name), number)) Blame(name);
    return number;
}

int RequiredValues::Count(std::string_view name) {
    return Held(Int(name));
}

uint32_t RequiredValues::Uint(std::string_view name) {
    uint32_t number = 0;
    if (!ReadWhole(Member(name), number)) Blame(name);
    return number;
}

float RequiredValues::Single(std::string_view name) {
    float number = 0;
    if (!ReadReal(Member(name), number)) Blame(name);
    return number;
}

std::string RequiredValues::Text(std::string_view name) {
    const Json& value = Member(name);
    if (!value.IsText() && !value.IsNumber()) Blame(name);
    // A missing member gives "" here, besides the blame.
    return GetStringValue(object, name);
}

std::vector<int> RequiredValues::Ints(std::string_view name) {
    std::vector<int> numbers;
    // Going through `Text` also marks the member as read. An entry that can't be read keeps its
    // place in the list, and the name is blamed.
    for (const std::string& text : engine::Split(Text(name), ','))
        if (!engine::ReadInt(text, numbers.emplace_back())) Blame(name);
    return numbers;
}

engine::Date RequiredValues::Time(std::string_view name, engine::Date whenEmpty, std::string_view pattern) {
    const Json& value = Member(name);
    // Leaves `fault` alone: a time may be absent, unlike the other values.
    if (value.IsNone() || (value.IsText() && value.Text().empty())) return whenEmpty;
    const auto date = engine::Date::Read(value.Text(), pattern);
    if (!date) Blame(name);
    return date.value_or(whenEmpty);
}
