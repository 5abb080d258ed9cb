#include "engine/system/Settings.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"

namespace engine {

namespace {

constexpr const char* fileName = "Settings.json";

/// One member for each key, a number or a text.
struct Stored {
    Stored() : folder(Files::Folder()) {
        std::optional<std::string> text = Files::Read(fileName);
        if (!text) return;
        if (std::optional<Json> read = Json::Parse(*text); read && read->IsObject()) {
            values = std::move(*read);
            return;
        }
        Log::Warning("The stored settings are damaged; they are set aside");
        Files::Write(std::string(fileName) + ".damaged", *text);
    }

    std::string folder;
    Json values = Json::Object();
};

Single<Stored> stored;

Stored& Current() {
    if (stored->folder != Files::Folder()) stored.Drop();
    return *stored;
}

void Write() {
    if (!Files::Write(fileName, Current().values.Write()))
        Log::Error("The stored settings cannot be written to {0}", Files::Folder());
}

void Set(std::string_view key, Json value) {
    Json& place = Current().values[key];
    if (place == value) return;
    place = std::move(value);
    Write();
}

}  // namespace

int Settings::Int(std::string_view key) {
    return static_cast<int>(std::as_const(Current().values)[key].Integer());
}

std::string Settings::Text(std::string_view key) {
    return std::as_const(Current().values)[key].Text();
}

void Settings::SetInt(std::string_view key, int value) {
    Set(key, value);
}

void Settings::SetText(std::string_view key, std::string_view value) {
    Set(key, value);
}

bool Settings::Has(std::string_view key) {
    return Current().values.Find(key) != nullptr;
}

void Settings::Delete(std::string_view key) {
    if (Current().values.Remove(key)) Write();
}

}  // namespace engine
