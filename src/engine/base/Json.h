#pragma once

#include <cstdint>
#include <list>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

/// A JSON value. Numbers and texts are told apart, and members keep the order in which they were added or read.
class Json {
public:
    struct Member;
    using Entries = std::list<Member>;  // stay where they are while others are added

    Json() = default;  // none, "null" in text
    Json(std::nullptr_t) {}
    Json(bool value) : value(value) {}
    Json(int value) : value(int64_t{value}) {}
    Json(unsigned value) : value(int64_t{value}) {}
    Json(int64_t value) : value(value) {}
    Json(float value);
    Json(double value) : value(value) {}
    Json(const char* text) : value(std::string(text)) {}
    Json(std::string_view text) : value(std::string(text)) {}
    Json(std::string text) : value(std::move(text)) {}
    static Json List();  // empty ones
    static Json Object();
    static Json List(std::vector<Json> elements);
    static Json Object(Entries members);  // of different names

    /// None when the text is malformed; `error` then tells why.
    static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
    std::string Write() const;  // on one line, without blanks

    /// Whole numbers are kept apart from others, so that long ones lose nothing.
    enum class Type { None, Bool, Integer, Real, Text, List, Object };
    Type GetType() const { return static_cast<Type>(value.index()); }
    bool IsNone() const { return GetType() == Type::None; }
    bool IsNumber() const { return GetType() == Type::Integer || GetType() == Type::Real; }
    bool IsText() const { return GetType() == Type::Text; }
    bool IsList() const { return GetType() == Type::List; }
    bool IsObject() const { return GetType() == Type::Object; }

    // The value itself, without conversion: the fallback when it is of another type.
    bool Bool(bool fallback = false) const;
    double Number(double fallback = 0) const;
    int64_t Integer(int64_t fallback = 0) const;  // a number, to the nearest whole one, half to even
    const std::string& Text() const;              // empty when it is no text
    /// Texts as they are, numbers in their text form, "True" and "False"; lists and objects as JSON.
    std::string ToText() const;

    // Lists and objects. Everything else counts as empty.
    size_t Size() const;
    const std::vector<Json>& Elements() const;            // of a list
    const Entries& Members() const;                       // of an object
    const Json* Find(std::string_view name) const;        // null when there is no such member
    const Json& operator[](std::string_view name) const;  // none when there is no such member
    /// Adds it last when missing; anything but an object becomes one. It stays valid while members are added.
    Json& operator[](std::string_view name);
    const Json& At(size_t index) const;  // an element; none outside
    Json& Add(Json element);             // to a list; anything else becomes one
    bool Remove(std::string_view name);

    bool operator==(const Json& other) const;

private:
    using Items = std::vector<Json>;
    /// In the order of `Type`.
    std::variant<std::monostate, bool, int64_t, double, std::string, Items, Entries> value;
};

/// One named value of an object.
struct Json::Member {
    std::string name;
    Json value;

    bool operator==(const Member& other) const = default;
};

}  // namespace engine
