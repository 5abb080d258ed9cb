#include "data/ZKResourceInfoLoader.h"

bool ZKResInfoLoader_TerrainMap::Read(ZKResInfoTable_TerrainMap&, const std::string&, std::string&) const {
    return true;
}
