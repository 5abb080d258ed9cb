#include "data/ZKResourceInfoLoader.h"

bool ZKResInfoLoader_UnitFeature::Read(ZKResInfoTable_UnitFeature&, const std::string&, std::string&) const {
    return true;
}
