#pragma once

#include <string>

/// Where the template of a code lies.
struct ZKResInfo_CachePrefab {
    int resourceCode = -1;
    std::string filePath;
};
