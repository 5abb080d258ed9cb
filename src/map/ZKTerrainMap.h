#pragma once

#include <memory>

struct ZKResInfo_TerrainMap;

/// Where everything of a battlefield stands: bases, lanes, camps and supply points.
class ZKTerrainMap {
public:
    std::shared_ptr<const ZKResInfo_TerrainMap> mapInformation;
};
