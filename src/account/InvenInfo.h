#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/ItemInfo.h"

/// What an account holds, by key.
class InvenInfo {
public:
    using Item = std::shared_ptr<ItemInfo>;

    int Count() const;  // items that nobody wears
    std::vector<Item> getItems() const;
    void InsertItem(Item item);  // a held one takes over what is new; code 0 is nothing
    void RemoveItem(uint32_t key) { items.erase(key); }
    Item GetItem(uint32_t key) const;
    int GetCount(uint32_t code) const;  // of the first item of that code
    int GetCountAll(uint32_t code, bool isDitchable) const;
    Item FindItem(uint32_t code, bool isDitchable = false) const;
    /// So many of them, or all there are when they are fewer.
    std::vector<Item> FindItems(uint32_t code, bool isDitchable, int count) const;
    void UseItem(uint32_t key, int count);
    void UseItemByCode(uint32_t code, int count);
    void Clear() { items.clear(); }

    void Expand();                        // offers more room
    static int GetExpandPrice(int size);  // rubies
    static constexpr int LargestSize = 200;

    int maxSize = 0;
    uint32_t lastItem = 0;  // the newest one at sign-in
    std::map<uint32_t, Item> items;
};
