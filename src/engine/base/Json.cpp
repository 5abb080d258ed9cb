#include "engine/base/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/Text.h"

namespace engine {

namespace {

using Library = nlohmann::json;

/// How deep lists and objects may lie in each other: a text from outside must not exhaust the stack later.
constexpr size_t MaxDepth = 200;

/// Builds the value while the library reads the text.
class Builder : public nlohmann::json_sax<Library> {
public:
    Json result;
    std::string error;

    bool null() override { return Put({}); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(int64_t value) override { return Put(value); }
    bool number_unsigned(uint64_t value) override {
        if (value > static_cast<uint64_t>(INT64_MAX)) return Put(static_cast<double>(value));
        return Put(static_cast<int64_t>(value));
    }
    bool number_float(double value, const std::string&) override { return Put(value); }
    bool string(std::string& text) override { return Put(std::move(text)); }
    bool binary(Library::binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(); }
    bool start_array(size_t) override { return Open(); }
    bool key(std::string& text) override { return open.back().Name(std::move(text)), true; }
    bool end_object() override { return Put(Json::Object(std::move(Close().members))); }
    bool end_array() override { return Put(Json::List(std::move(Close().elements))); }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& problem) override {
        error = problem.what();
        return false;
    }

private:
    /// A list or an object that is being read.
    struct Begun {
        std::vector<Json> elements;
        Json::Entries members;
        std::map<std::string_view, Json::Member*> places;  // of the members, once there are many
        Json::Member* next = nullptr;                      // whose value comes next

        /// The latest value of a name counts, in the place of the first.
        void Name(std::string name) {
            next = Find(name);
            if (next) return;
            next = &members.emplace_back(Json::Member{std::move(name), {}});
            if (!places.empty()) places.emplace(next->name, next);
        }
        Json::Member* Find(const std::string& name) {
            constexpr size_t many = 16;
            if (members.size() < many) {
                const auto found = std::ranges::find(members, name, &Json::Member::name);
                return found == members.end() ? nullptr : &*found;
            }
            if (places.empty())
                for (Json::Member& each : members)
                    places.emplace(each.name, &each);
            const auto found = places.find(name);
            return found == places.end() ? nullptr : found->second;
        }
    };

    bool Put(Json value) {
        if (open.empty())
            result = std::move(value);
        else if (Begun& into = open.back(); into.members.empty())
            into.elements.push_back(std::move(value));
        else
            into.next->value = std::move(value);
        return true;
    }
    bool Open() {
        if (open.size() == MaxDepth) return error = "too deep", false;
        open.emplace_back();
        return true;
    }
    Begun Close() {
        Begun ended = std::move(open.back());
        open.pop_back();
        return ended;
    }

    std::vector<Begun> open;  // from the outermost
};

void WriteText(const std::string& text, std::string& into) {
    into += Library(text).dump(-1, ' ', false, Library::error_handler_t::replace);
}

void WriteNumber(double value, std::string& into) {
    if (!std::isfinite(value)) {
        into += "null";
        return;
    }
    char digits[32];
    into.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}

void WriteTo(const Json& json, std::string& into) {
    const char* between = "";
    switch (json.GetType()) {
        case Json::Type::None:
            into += "null";
            break;
        case Json::Type::Bool:
            into += json.Bool() ? "true" : "false";
            break;
        case Json::Type::Integer:
            into += std::to_string(json.Integer());
            break;
        case Json::Type::Real:
            WriteNumber(json.Number(), into);
            break;
        case Json::Type::Text:
            WriteText(json.Text(), into);
            break;
        case Json::Type::List:
            into += '[';
            for (const Json& each : json.Elements()) {
                into += std::exchange(between, ",");
                WriteTo(each, into);
            }
            into += ']';
            break;
        case Json::Type::Object:
            into += '{';
            for (const auto& [name, value] : json.Members()) {
                into += std::exchange(between, ",");
                WriteText(name, into);
                into += ':';
                WriteTo(value, into);
            }
            into += '}';
            break;
    }
}

template <class T>
const T nothing{};

}  // namespace

Json::Json(float value) : value(0.0) {  // 0.1f is written as 0.1, not as the double nearest to it
    char digits[32];
    const char* end = std::to_chars(digits, digits + sizeof digits, value).ptr;
    double wide = value;
    if (std::isfinite(value)) std::from_chars(digits, end, wide);
    this->value = wide;
}

Json Json::List() {
    Json list;
    list.value = Items();
    return list;
}

Json Json::Object() {
    Json object;
    object.value = Entries();
    return object;
}

Json Json::List(std::vector<Json> elements) {
    Json list;
    list.value = std::move(elements);
    return list;
}

Json Json::Object(Entries members) {
    Json object;
    object.value = std::move(members);
    return object;
}

std::optional<Json> Json::Parse(std::string_view text, std::string* error) {
    Builder builder;
    if (Library::sax_parse(text.begin(), text.end(), &builder)) return std::move(builder.result);
    if (error) *error = builder.error;
    return std::nullopt;
}

std::string Json::Write() const {
    std::string text;
    WriteTo(*this, text);
    return text;
}

bool Json::Bool(bool fallback) const {
    const bool* flag = std::get_if<bool>(&value);
    return flag ? *flag : fallback;
}

double Json::Number(double fallback) const {
    if (const int64_t* whole = std::get_if<int64_t>(&value)) return static_cast<double>(*whole);
    const double* real = std::get_if<double>(&value);
    return real ? *real : fallback;
}

int64_t Json::Integer(int64_t fallback) const {
    if (const int64_t* whole = std::get_if<int64_t>(&value)) return *whole;
    const double* real = std::get_if<double>(&value);
    if (!real || std::isnan(*real)) return fallback;
    const double nearest = std::nearbyint(*real);
    if (nearest >= 0x1p63) return INT64_MAX;
    if (nearest < -0x1p63) return INT64_MIN;
    return static_cast<int64_t>(nearest);
}

const std::string& Json::Text() const {
    const std::string* text = std::get_if<std::string>(&value);
    return text ? *text : nothing<std::string>;
}

std::string Json::ToText() const {
    switch (GetType()) {
        case Type::None:
            return "";
        case Type::Bool:
            return engine::ToText(Bool());
        case Type::Integer:
            return std::to_string(Integer());
        case Type::Real:
            return engine::ToText(Number());
        case Type::Text:
            return Text();
        default:
            return Write();
    }
}

size_t Json::Size() const {
    return IsList() ? Elements().size() : Members().size();
}

const std::vector<Json>& Json::Elements() const {
    const Items* items = std::get_if<Items>(&value);
    return items ? *items : nothing<Items>;
}

const Json::Entries& Json::Members() const {
    const Entries* entries = std::get_if<Entries>(&value);
    return entries ? *entries : nothing<Entries>;
}

const Json* Json::Find(std::string_view name) const {
    for (const Member& each : Members())
        if (each.name == name) return &each.value;
    return nullptr;
}

const Json& Json::operator[](std::string_view name) const {
    const Json* found = Find(name);
    return found ? *found : nothing<Json>;
}

Json& Json::operator[](std::string_view name) {
    if (!IsObject()) value = Entries();
    Entries& entries = std::get<Entries>(value);
    for (Member& each : entries)
        if (each.name == name) return each.value;
    return entries.emplace_back(Member{std::string(name), Json()}).value;
}

const Json& Json::At(size_t index) const {
    return index < Elements().size() ? Elements()[index] : nothing<Json>;
}

Json& Json::Add(Json element) {
    if (!IsList()) value = Items();
    return std::get<Items>(value).emplace_back(std::move(element));
}

bool Json::Remove(std::string_view name) {
    Entries* entries = std::get_if<Entries>(&value);
    return entries && std::erase_if(*entries, [&](const Member& each) { return each.name == name; }) > 0;
}

bool Json::operator==(const Json& other) const {
    return value == other.value;
}

}  // namespace engine
