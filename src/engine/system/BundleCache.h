#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Task.h"

namespace engine {

class Transfer;

/// An opened bundle: a file of content that was downloaded once and is kept on the device.
class Bundle {
public:
    std::string url;
    int version = 0;
    std::string bytes;  // as the server keeps them
};

/// A bundle on its way from the cache or the network.
class BundleLoad : public Pending {
public:
    float Progress() const;          // 0 to 1
    std::string error;               // empty when it went well
    std::shared_ptr<Bundle> bundle;  // null until done and after a failure; dropping it closes it, the cache keeps it

private:
    friend class BundleCache;
    std::shared_ptr<Transfer> download;  // null when it comes from the cache
};

/// Downloaded bundles on the device, kept by address and version.
class BundleCache {
public:
    static bool Ready();
    static bool Has(const std::string& url, int version);
    /// Downloads what is missing: no more than the bytes that its list names. With their `sum` in the list (`Crc32`)
    /// damaged ones are refused, and forgotten.
    static std::shared_ptr<BundleLoad> Load(const std::string& url, int version, int64_t size, uint32_t sum = 0);
    static int64_t FreeSpace();  // bytes
};

}  // namespace engine
