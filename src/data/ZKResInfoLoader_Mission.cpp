#include "data/ZKResourceInfoLoader.h"

bool ZKResInfoLoader_Mission::Read(ZKResInfoTable_Mission&, const std::string&, std::string&) const {
    return true;
}
