/*
 * Hands out content files from a folder on the device and fetches those that are not there yet. A
 * load returns at once and finishes later, either from a posted read of the stored file or from
 * the callback of a web transfer, which checks the bytes, stores them and then opens them. Both
 * ways set the bundle or the error before they finish the load.
 */
#include "engine/system/BundleCache.h"

#include <cctype>
#include <filesystem>

#include "engine/base/Cipher.h"
#include "engine/base/Files.h"
#include "engine/base/Post.h"
#include "engine/base/Ref.h"
#include "engine/system/Http.h"

namespace engine {

namespace {

/// A file name of letters, digits, "_" and "-" only, different for every address and version.
std::string PathOf(const std::string& url, int version) {
    // The last part of the address stays readable, so "ui-main.bin" gives "ui-mainbin"; the hash
    // of the whole address keeps equal names from different places apart.
    std::string name;
    for (const char c : url.substr(url.find_last_of('/') + 1))
        if (name.size() < 40 && (std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-')) name += c;
    return "Bundles/" + name + "_" + Md5(url) + "_" + std::to_string(version);
}

// A sum of 0 turns off both checks, the one of the size too.
bool IsDamaged(const std::string& bytes, int64_t size, uint32_t sum) {
    return sum != 0 && (static_cast<int64_t>(bytes.size()) != size || Crc32(bytes) != sum);
}

std::shared_ptr<Bundle> Open(const std::string& url, int version, std::string bytes) {
    auto bundle = std::make_shared<Bundle>();
    bundle->url = url;
    bundle->version = version;
    bundle->bytes = std::move(bytes);
    return bundle;
}

}  // namespace

float BundleLoad::Progress() const {
    // A load from the cache has no download and stays at 0 until it is done.
    if (Done() && error.empty()) return 1;
    return download ? download->progress.load() : 0;
}

bool BundleCache::Ready() {
    return true;
}

bool BundleCache::Has(const std::string& url, int version) {
    return Files::Exists(PathOf(url, version));
}

std::shared_ptr<BundleLoad> BundleCache::Load(const std::string& url, int version, int64_t size, uint32_t sum) {
    auto load = std::make_shared<BundleLoad>();
    if (Has(url, version)) {
        Post([load, url, version, size, sum] {
            auto bytes = Files::Read(PathOf(url, version));
            if (bytes && !IsDamaged(*bytes, size, sum)) {
                load->bundle = Open(url, version, std::move(*bytes));
            } else {
                load->error = "cannot read the cached bundle " + url;
                // Without the file the next load downloads the bundle anew.
                Files::Delete(PathOf(url, version));
            }
            load->Finish();
        });
        return load;
    }
    // The callback runs in a later frame, when `download` has been set, and may therefore use it.
    load->download = Send(WebRequest{.url = url, .longest = size}, [load, url, version, size, sum] {
        Transfer& download = *load->download;
        load->error = download.error;
        if (load->error.empty() && IsDamaged(download.text, size, sum)) load->error = "a damaged bundle: " + url;
        if (load->error.empty()) {
            if (Files::Write(PathOf(url, version), download.text)) {
                load->bundle = Open(url, version, std::move(download.text));
            } else {
                load->error = "cannot store the bundle " + url;
            }
        }
        load->Finish();
    });
    return load;
}

int64_t BundleCache::FreeSpace() {
    std::error_code problem;
    std::filesystem::path folder = std::filesystem::absolute(Files::Folder(), problem);
    // The folder may not exist yet, so the nearest parent that does is asked.
    while (!std::filesystem::exists(folder, problem) && folder.has_relative_path())
        folder = folder.parent_path();
    const auto space = std::filesystem::space(folder, problem);
    return problem ? 0 : static_cast<int64_t>(space.available);
}

}  // namespace engine
