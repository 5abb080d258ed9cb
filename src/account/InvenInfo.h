#pragma once

#include <map>
#include <memory>

#include "data/ItemInfo.h"

/// What an account holds, by key.
class InvenInfo {
public:
    int GetCount(uint32_t code) const {  // of the first item of that code
        for (const auto& [key, item] : items)
            if (item->code == code) return item->count;
        return 0;
    }
    void InsertItem(std::shared_ptr<ItemInfo> item) { items[item->key] = std::move(item); }

    std::map<uint32_t, std::shared_ptr<ItemInfo>> items;
};
