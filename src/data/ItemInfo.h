#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Json.h"

/// Something that an account holds or is given.
class ItemInfo {
public:
    ItemInfo() = default;
    explicit ItemInfo(const engine::Json& item)  // the server's object
        : key(static_cast<uint32_t>(item["itemid"].Integer())),
          code(static_cast<uint32_t>(item["relicid"].Integer())),
          count(static_cast<int>(item["cnt"].Integer(1))) {}

    std::string ToString(int) const { return ""; }  // the name, with the colour of its grade

    uint32_t key = 0;  // of the held item; 0 for rewards
    uint32_t code = 0;
    int count = 1;
    int price = 0;  // of one piece, when it is sold
};
