/*
 * Keeps named numbers and texts in one JSON file in the folder that `Files` reports. `Stored`
 * reads the file once when it is made, and lookups are answered from memory. A setter or `Delete`
 * that changes something writes the whole file at once, so there is no separate save step. Every
 * access goes through `Current`, which notices when the folder has changed.
 */
#include "engine/Settings.h"

#include <nlohmann/json.hpp>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Ref.h"

namespace engine {

namespace {

using nlohmann::json;

constexpr const char* fileName = "Settings.json";

/// One member for each key, a number or a text.
struct Stored {
    Stored() : folder(Files::Folder()) {
        std::optional<std::string> text = Files::Read(fileName);
        if (!text) return;
        // With exceptions off, broken text gives a discarded value, which is no object either;
        // valid JSON such as `[1]` fails the same test.
        values = json::parse(*text, nullptr, false);
        if (values.is_object()) return;
        Log::Warning("The stored settings are damaged; they are set aside");
        // The copy must be made now, since the next `Write` replaces the original.
        Files::Write(std::string(fileName) + ".damaged", *text);
        values = json::object();
    }

    const json* Find(std::string_view key) const {
        auto found = values.find(key);
        return found == values.end() ? nullptr : &*found;
    }

    std::string folder;
    json values = json::object();
};

Single<Stored> stored;

Stored& Current() {
    // Values read from another folder must not be written into this one.
    if (stored->folder != Files::Folder()) stored.Drop();
    return *stored;
}

void Write() {
    // Invalid UTF-8 in a text is replaced; by default `dump` would throw.
    std::string text = Current().values.dump(4, ' ', false, json::error_handler_t::replace);
    if (!Files::Write(fileName, text)) Log::Error("The stored settings cannot be written to {0}", Files::Folder());
}

template <class T>
void Set(std::string_view key, const T& value) {
    // A new key starts as null, which equals no number or text, so even a first 0 is stored.
    json &place = Current().values[std::string(key)], next = value;
    if (place == next) return;
    place = std::move(next);
    Write();
}

}  // namespace

int Settings::Int(std::string_view key) {
    const json* value = Current().Find(key);
    return value && value->is_number_integer() ? value->get<int>() : 0;
}

std::string Settings::Text(std::string_view key) {
    const json* value = Current().Find(key);
    return value && value->is_string() ? value->get<std::string>() : "";
}

void Settings::SetInt(std::string_view key, int value) {
    Set(key, value);
}

void Settings::SetText(std::string_view key, std::string_view value) {
    Set(key, value);
}

bool Settings::Has(std::string_view key) {
    return Current().Find(key) != nullptr;
}

void Settings::Delete(std::string_view key) {
    if (Current().values.erase(std::string(key)) > 0) Write();
}

}  // namespace engine
