#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/ItemInfo.h"

/// One row of the table of items.
struct ItemData {
    std::string name() const;  // in the player's language

    uint32_t code = 0;
    int icon = 0;
    int reqLv = 0;     // of the player
    int reqChamp = 0;  // the one champion who may wear it; 0: all
    int statid = -1;   // main option when it is crafted, counted from 1
    int optid = -1;    // group of options that are drawn
    ItemInfo::Grade grade = ItemInfo::Normal;
    ItemInfo::Parts parts = ItemInfo::Weapon;
};

/// The table of items, and what attendance and the lucky spin give.
class ItemManager {
public:
    static ItemManager* Singleton();
    ItemManager() { Load(); }
    void Load();

    const ItemData* item(uint32_t code) const;  // null when there is none

    // Null outside; days are counted from 0.
    const ItemInfo* getMonthlyItem(int day) const;
    const ItemInfo* GetSevenDaysItem(int day) const;
    const ItemInfo* GetSpinItem(int id) const;

    std::map<uint32_t, ItemData> itemDic;
    std::vector<std::vector<uint32_t>> dropTable;  // what books and scrolls can hold, from 1
    std::array<ItemInfo, 31> monthlyEventTable;
    std::array<ItemInfo, 7> sevenDaysTable;
    std::array<ItemInfo, 9> spinItem;
};
