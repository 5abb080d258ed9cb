#include "data/ZKResourceInfoLoader.h"

bool ZKResInfoLoader_UnitStatus::Read(ZKResInfoTable_UnitStatus&, const std::string&, std::string&) const {
    return true;
}
