#include "engine/base/Ini.h"

#include "engine/base/Text.h"

namespace engine {

Ini::Ini(std::string_view text) {
    std::string section;
    while (!text.empty()) {
        const size_t end = std::min(text.find_first_of("\r\n"), text.size());
        const std::string_view line = Trim(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.empty() || line.front() == ';' || line.front() == '#') continue;
        if (line.front() == '[') {
            section = Lower(Trim(line.substr(1, line.find(']') - 1)));
        } else if (const size_t equals = line.find('='); equals != std::string_view::npos) {
            values[{section, Lower(Trim(line.substr(0, equals)))}] = Trim(line.substr(equals + 1));
        }
    }
}

const std::string* Ini::Find(std::string_view section, std::string_view key) const {
    const auto found = values.find({Lower(section), Lower(key)});
    return found == values.end() ? nullptr : &found->second;
}

std::string Ini::Get(std::string_view section, std::string_view key, std::string_view fallback) const {
    const std::string* value = Find(section, key);
    return value ? *value : std::string(fallback);
}

bool Ini::GetBool(std::string_view section, std::string_view key, bool fallback) const {
    const std::string value = Lower(Get(section, key));
    return value == "true" || (value != "false" && fallback);
}

}  // namespace engine
