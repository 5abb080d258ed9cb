/*
 * Keeps the settings as one JSON object in memory, with a file in the folder of `Files` behind it.
 * Reading calls look only at the copy in memory. Changing calls go through `Change`, which takes a
 * turn on the files, reads the file again, applies the change and writes the whole object back.
 * When the folder has changed, the copy in memory is dropped before the next use.
 */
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
    Stored() { Read(); }
    void Read();

    std::string folder;
    Json values;
    bool isWritten = true;  // the disk has them all
};

void Stored::Read() {
    folder = Files::Folder();
    values = Json::Object();
    if (!Files::Exists(fileName)) return;
    const std::optional<std::string> text = Files::Read(fileName);
    // Text that cannot be read, is not JSON or is JSON but not an object, such as a bare 5, falls
    // through to the warning; the values then stay the empty object from above.
    if (std::optional<Json> read = text ? Json::Parse(*text) : std::nullopt; read && read->IsObject()) {
        values = std::move(*read);
        return;
    }
    Log::Warning("The stored settings are damaged; they are set aside");
    Files::SetAside(fileName);
}

Single<Stored> stored;

Stored& Current() {
    if (stored->folder != Files::Folder()) stored.Drop();
    return *stored;
}

/// Changes one value. Another copy of the game may have changed others meanwhile.
template <class Call>
void Change(Call call) {
    const Files::Turn turn;
    Stored& now = Current();
    // After a failed write the memory is ahead of the disk, and reading again would lose those
    // values. They stay, and the next change that alters something writes them too.
    if (now.isWritten) now.Read();
    if (!call(now.values)) return;
    now.isWritten = Files::Write(fileName, now.values.Write());
    if (!now.isWritten) Log::Error("The stored settings cannot be written to {0}", now.folder);
}

void Set(std::string_view key, const Json& value) {
    Change([&](Json& values) {
        Json& place = values[key];
        if (place == value) return false;
        place = value;
        return true;
    });
}

}  // namespace

int Settings::Int(std::string_view key) {
    // The const access cannot add a member, so asking for an absent key leaves the values as they
    // are.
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

std::string Settings::KeepText(std::string_view key, std::string_view first) {
    std::string kept;
    Change([&](Json& values) {
        Json& place = values[key];
        // A number counts as no text here and is replaced, as is an empty text. A second copy of
        // the game with another `first` waits for its turn, reads the text of the earlier one and
        // keeps that.
        const bool isNew = place.Text().empty();
        if (isNew) place = first;
        kept = place.Text();
        return isNew;
    });
    return kept;
}

bool Settings::Has(std::string_view key) {
    return Current().values.Find(key) != nullptr;
}

void Settings::Delete(std::string_view key) {
    Change([key](Json& values) { return values.Remove(key); });
}

}  // namespace engine
