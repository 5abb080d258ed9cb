/*
 * Lists two folders once and answers later questions from that list, so that the disk is touched
 * again only to read a file that was found. Entries are keyed by path in small letters without
 * extension; one key may have several, and `Listing::Find` chooses by source, then by extension.
 * Tar bundles add entries to the same list whose bytes lie in the archive in memory. All calls
 * share one `listing`, which `Known` makes when nobody has set folders before.
 */
#include "engine/scene/Resources.h"

#include <algorithm>
#include <charconv>
#include <cstring>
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

// The order counts: of a txt and an xml with the same path and source, `Text` gives the txt.
const Extensions textKinds = {"txt", "xml", "json", "csv", "ini"};

/// Where a file comes from, first the ones that count before the others.
enum Source : int { Generated, Shipped, Sources, Downloaded = -1 };

// `bytes` points into the string that `archive` shares, so the two must be kept together.
struct Entry {
    int source = Shipped;
    std::string path{};                            // without extension, as on disk
    std::string extension{};                       // small letters, without the point
    std::string file{};                            // where it lies
    std::shared_ptr<const std::string> archive{};  // that holds it; null for a file on disk
    std::string_view bytes{};                      // there
};

/// What the folders held when the run began, and the bundles.
struct Listing {
    // `Sources` serves as the count of folders. `Downloaded` is negative and must not be used as
    // an index here.
    std::string folders[Sources];
    std::multimap<std::string, Entry, std::less<>> entries;  // by path in small letters

    void Add(int folder);
    bool Add(const std::string& bundle, const std::shared_ptr<const std::string>& archive);
    void Add(std::string_view file, Entry entry);
    void Drop(std::string_view bundle);  // "": all
    const Entry* Find(std::string_view path, Extensions extensions) const;
};

// The source outweighs the extension: asked for png before jpg, a downloaded jpg still beats a
// shipped png. Among equals the one added first wins, because a multimap puts a new entry behind
// those with the same key.
const Entry* Listing::Find(std::string_view path, Extensions extensions) const {
    auto [first, last] = entries.equal_range(Lower(path));
    for (int source : {Downloaded, Generated, Shipped})
        for (std::string_view extension : extensions)
            for (auto at = first; at != last; ++at)
                if (at->second.source == source && at->second.extension == extension) return &at->second;
    return nullptr;
}

void Listing::Add(int folder) {
    const std::string& top = folders[folder];
    if (top.empty()) return;
    std::error_code failed;
    std::vector<std::string> files;
    for (fs::recursive_directory_iterator at(top, failed), end; !failed && at != end; at.increment(failed))
        if (at->is_regular_file(failed)) files.push_back(at->path().lexically_relative(top).string());
    // What was gathered before the error is still listed.
    if (failed) Log::Error("The folder {0} cannot be read: {1}", top, failed.message());

    // This settles which of two files wins that differ only in letter case: "A.png" sorts before
    // "a.png", goes in first and is the one found.
    std::sort(files.begin(), files.end());  // whatever the disk's own order
    for (const std::string& file : files)
        Add(file, {.source = folder, .file = top + '/' + file});
}

void Listing::Add(std::string_view file, Entry entry) {
    // Without a slash, `rfind` gives the largest value and adding 1 wraps to 0, the start of the
    // name. For "Icon/cb_01.png" `name` is 5 and `point` 10, which makes the path "Icon/cb_01" and
    // the extension "png".
    const size_t name = file.rfind('/') + 1, point = std::min(file.rfind('.'), file.size());
    if (name == file.size() || file[name] == '.' || point < name) return;
    entry.path = file.substr(0, point);
    if (point < file.size()) entry.extension = Lower(file.substr(point + 1));
    std::string key = Lower(entry.path);
    const Entry* same = Find(key, {entry.extension});
    if (same && same->source == entry.source)
        Log::Error("{0} is never found: {1} has the same name", entry.file, same->file);
    // The hidden entry goes in all the same, so one from a second bundle comes forward when the
    // first bundle is dropped.
    entries.emplace(std::move(key), std::move(entry));
}

// Bundles ------------------------------------------------------------------------------------------------------------

/// The head of a file in a tar archive: texts of fixed length, numbers in octal digits.
struct TarHead {
    char name[100], rights[24], size[12], time[12], sum[8], kind, link[100], sign[8], owner[80], folder[155], rest[12];
};
constexpr size_t TarBlock = 512;  // everything begins at a multiple of it
static_assert(sizeof(TarHead) == TarBlock);

// A text that fills its field has no zero behind it, so the search must stop at the field's
// length.
template <size_t Length>
std::string_view TextOf(const char (&field)[Length]) {
    return {field, strnlen(field, Length)};
}

// The former bundle goes first, so after false nothing of that name is listed. `bundle` must not
// be empty, since `Drop` takes "" for all bundles.
bool Listing::Add(const std::string& bundle, const std::shared_ptr<const std::string>& archive) {
    Drop(bundle);
    const std::string_view all = *archive;
    if (all.empty() || all.size() % TarBlock != 0) return false;
    for (size_t at = 0; at < all.size() && all[at] != '\0';) {
        TarHead head;
        std::memcpy(&head, all.data() + at, TarBlock);
        at += TarBlock;
        const std::string_view digits = Trim(TextOf(head.size));
        size_t size = 0;
        // Octal: "00000001750" is 1000 bytes. A field without digits is a fault and refuses the
        // archive.
        const auto [end, fault] = std::from_chars(digits.data(), digits.data() + digits.size(), size, 8);
        constexpr char file = '0', folder = '5';
        // `at` cannot pass the end, because both it and the whole size are multiples of a block;
        // so the subtraction does not wrap. Any kind but file and folder, such as a link, refuses
        // the whole archive.
        const bool isSound = TextOf(head.sign).starts_with("ustar") && fault == std::errc() &&
                             size <= all.size() - at && (head.kind == file || head.kind == folder);
        if (!isSound) return Drop(bundle), false;
        std::string path(TextOf(head.folder));
        path += (path.empty() ? "" : "/") + std::string(TextOf(head.name));
        if (path.starts_with("./")) path.erase(0, 2);
        if (head.kind == file)
            Add(path,
                {.source = Downloaded, .file = bundle + ':' + path, .archive = archive, .bytes = all.substr(at, size)});
        // Contents are filled up to whole blocks: after 1000 bytes the next head begins 1024
        // further on.
        at += (size + TarBlock - 1) / TarBlock * TarBlock;
    }
    return true;
}

// The colon belongs to the comparison: dropping "ui" must leave the files of "ui2" alone.
void Listing::Drop(std::string_view bundle) {
    std::erase_if(entries, [start = std::string(bundle) + ':', isAll = bundle.empty()](const auto& entry) {
        return entry.second.source == Downloaded && (isAll || entry.second.file.starts_with(start));
    });
}

std::unique_ptr<Listing> listing;

Listing& Known() {
    if (!listing) Resources::SetFolders(BuiltContentFolder(), BuiltGeneratedFolder());
    return *listing;
}

}  // namespace

void Resources::SetFolders(const std::string& content, const std::string& generated) {
    // Bundles survive a call with the same folders; other folders begin a new list without them.
    if (listing && listing->folders[Generated] == generated && listing->folders[Shipped] == content) return;
    listing = std::make_unique<Listing>();
    listing->folders[Generated] = generated;
    listing->folders[Shipped] = content;
    listing->Add(Generated);
    listing->Add(Shipped);
    if (content != BuiltContentFolder() || generated != BuiltGeneratedFolder()) DropWithApp([] { listing.reset(); });
}

bool Resources::AddBundle(const std::string& name, std::shared_ptr<const std::string> archive) {
    DropWithApp([] {
        if (listing) listing->Drop("");
    });
    return Known().Add(name, archive);
}

std::optional<std::string> Resources::Text(std::string_view path) {
    std::optional<std::string> text = Bytes(path, textKinds);
    if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);
    return text;
}

std::optional<std::string> Resources::Bytes(std::string_view path, Extensions extensions) {
    const Entry* entry = Known().Find(path, extensions);
    if (!entry) return std::nullopt;
    // Bytes from a bundle are copied, so the result stays good after the bundle is dropped.
    return entry->archive ? std::string(entry->bytes) : detail::ReadWhole(entry->file);
}

// For a file in a bundle this is "bundle:path", which cannot be opened on disk.
std::string Resources::File(std::string_view path, Extensions extensions) {
    const Entry* entry = Known().Find(path, extensions);
    return entry ? entry->file : "";
}

bool Resources::Has(std::string_view path, Extensions extensions) {
    return Known().Find(path, extensions) != nullptr;
}

std::vector<std::string> Resources::List(std::string_view folder, Extensions extensions) {
    std::vector<std::string> paths;
    // The slash keeps "Data" from matching "Database/...". Keys come in order, so `last` is enough
    // to ask only once about a path that has several extensions.
    std::string start = folder.empty() ? "" : Lower(folder) + '/', last;
    const auto& entries = Known().entries;
    for (auto at = entries.lower_bound(start); at != entries.end() && at->first.starts_with(start); ++at) {
        const Entry* entry = at->first == last ? nullptr : Known().Find(at->first, extensions);
        last = at->first;
        if (entry) paths.push_back(entry->path);
    }
    return paths;
}

}  // namespace engine
