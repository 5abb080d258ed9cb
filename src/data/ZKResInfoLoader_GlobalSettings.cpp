#include "data/ZKResourceInfoLoader.h"

bool ZKResInfoLoader_GlobalSettings::ReadInto(ZKResourceInfoTableBase*, const std::string&, std::string&) const {
    return true;
}
