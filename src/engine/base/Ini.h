#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

/// Settings in sections, read from INI text. Sections and keys match in any letter case, the last of equal keys
/// counts, ";" and "#" begin comments. Lines that are none of this are passed over.
class Ini {
public:
    Ini() = default;
    explicit Ini(std::string_view text);

    const std::string* Find(std::string_view section, std::string_view key) const;  // null when missing
    std::string Get(std::string_view section, std::string_view key, std::string_view fallback = {}) const;
    /// "true" or "false" in any letter case; anything else is the fallback.
    bool GetBool(std::string_view section, std::string_view key, bool fallback) const;

private:
    std::map<std::pair<std::string, std::string>, std::string> values;  // by section and key, in lower case
};

}  // namespace engine
