#pragma once

#include <algorithm>
#include <cstdio>
#include <string>
#include <utility>
#include <vector>

/// Files packed as in a downloaded bundle, a tar archive: paths of the content folder, and their texts.
inline std::string Pack(const std::vector<std::pair<std::string, std::string>>& files) {
    constexpr size_t block = 512;
    std::string archive;
    for (const auto& [path, text] : files) {
        std::string head(block, '\0');
        std::copy(path.begin(), path.end(), head.begin());
        char size[12];
        std::snprintf(size, sizeof size, "%011zo", text.size());
        std::copy(size, size + 11, head.begin() + 124);
        head[156] = '0';
        head.replace(257, 8, "ustar\00000", 8);
        archive += head + text;
        archive.resize((archive.size() + block - 1) / block * block);
    }
    return archive + std::string(2 * block, '\0');
}
