#include "engine/scene/Resources.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <system_error>

#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

namespace fs = std::filesystem;
using Extensions = std::initializer_list<std::string_view>;

const Extensions textKinds = {"txt", "xml", "json", "csv", "ini"};

struct Entry {
    int folder;             // 0 for generated files, which come first
    std::string path;       // without extension, as on disk
    std::string extension;  // small letters, without the point
    std::string file;       // where it lies
};

/// What both folders held when the run began. Any thread may look things up.
struct Listing {
    std::string folders[2];
    std::multimap<std::string, Entry, std::less<>> entries;  // by path in small letters

    void Add(int folder);
    const Entry* Find(std::string_view path, Extensions extensions) const;
};

const Entry* Listing::Find(std::string_view path, Extensions extensions) const {
    auto [first, last] = entries.equal_range(Lower(path));
    for (int folder : {0, 1})
        for (std::string_view extension : extensions)
            for (auto at = first; at != last; ++at)
                if (at->second.folder == folder && at->second.extension == extension) return &at->second;
    return nullptr;
}

void Listing::Add(int folder) {
    const std::string& top = folders[folder];
    if (top.empty()) return;
    std::error_code failed;
    std::vector<std::string> files;
    for (fs::recursive_directory_iterator at(top, failed), end; !failed && at != end; at.increment(failed))
        if (at->is_regular_file(failed)) files.push_back(at->path().lexically_relative(top).string());
    if (failed) Log::Error("The folder {0} cannot be read: {1}", top, failed.message());

    std::sort(files.begin(), files.end());  // whatever the disk's own order
    for (const std::string& file : files) {
        size_t name = file.rfind('/') + 1, point = std::min(file.rfind('.'), file.size());
        if (file[name] == '.' || point < name) continue;
        Entry entry{folder, file.substr(0, point), "", top + '/' + file};
        if (point < file.size()) entry.extension = Lower(file.substr(point + 1));
        std::string key = Lower(entry.path);
        const Entry* same = Find(key, {entry.extension});
        if (same && same->folder == folder)
            Log::Error("{0} is never found: it differs from {1} in letter case only", entry.file, same->file);
        entries.emplace(std::move(key), std::move(entry));
    }
}

std::unique_ptr<Listing> listing;

const Listing& Shipped() {
    if (!listing) Resources::SetFolders(BuiltContentFolder(), BuiltGeneratedFolder());
    return *listing;
}

}  // namespace

void Resources::SetFolders(const std::string& content, const std::string& generated) {
    if (listing && listing->folders[0] == generated && listing->folders[1] == content) return;
    listing = std::make_unique<Listing>();
    listing->folders[0] = generated;
    listing->folders[1] = content;
    listing->Add(0);
    listing->Add(1);
    if (content != BuiltContentFolder() || generated != BuiltGeneratedFolder()) DropWithApp([] { listing.reset(); });
}

std::optional<std::string> Resources::Text(std::string_view path) {
    std::optional<std::string> text = Bytes(path, textKinds);
    if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);
    return text;
}

std::optional<std::string> Resources::Bytes(std::string_view path, Extensions extensions) {
    const Entry* entry = Shipped().Find(path, extensions);
    return entry ? detail::ReadWhole(entry->file) : std::nullopt;
}

std::string Resources::File(std::string_view path, Extensions extensions) {
    const Entry* entry = Shipped().Find(path, extensions);
    return entry ? entry->file : "";
}

bool Resources::Has(std::string_view path, Extensions extensions) {
    return Shipped().Find(path, extensions) != nullptr;
}

std::vector<std::string> Resources::List(std::string_view folder, Extensions extensions) {
    std::vector<std::string> paths;
    std::string start = folder.empty() ? "" : Lower(folder) + '/', last;
    const auto& entries = Shipped().entries;
    for (auto at = entries.lower_bound(start); at != entries.end() && at->first.starts_with(start); ++at) {
        const Entry* entry = at->first == last ? nullptr : Shipped().Find(at->first, extensions);
        last = at->first;
        if (entry) paths.push_back(entry->path);
    }
    return paths;
}

}  // namespace engine
