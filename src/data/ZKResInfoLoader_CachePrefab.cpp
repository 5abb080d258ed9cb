#include "data/ZKResourceInfoLoader.h"

bool ZKResInfoLoader_CachePrefab::Read(ZKResInfoTable_CachePrefab&, const std::string&, std::string&) const {
    return true;
}
