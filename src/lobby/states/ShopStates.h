#pragma once

// Shop, gacha, items and workshop.

#include <array>
#include <memory>

#include "account/ProductManager.h"
#include "data/ItemInfo.h"
#include "engine/base/Date.h"
#include "lobby/states/ScreenState.h"

struct ShopState : ScreenState<ShopState> {
    std::array<ProductData, 6> ItemProduct;                      // the rows that change; code 0: empty
    int sold = 0;                                                // bits of them
    engine::Date resetTime;                                      // when they change
    bool CanRequestShop = false;                                 // they may be asked for then
    int refreshNormal = 0, refreshGoblin = 0, RefreshCount = 0;  // today
    bool goblinTimeCheck = false;
};

struct GacharState : ScreenState<GacharState> {
    std::array<std::shared_ptr<ItemInfo>, 10> gachaRelicList;  // what the last pull gave; null where there is none
    int selectType = 0;                                        // the chosen book
    bool isFree = false;
};

struct InvenState : ScreenState<InvenState> {};

struct ItemMagicState : ScreenState<ItemMagicState> {
    Signal<int, int> MagicResult;  // the answer's code, and the number for undoing it
};

/// One item: how often it is being raised.
struct ItemState : ScreenState<ItemState> {
    int itemLevelUpCount = 0;
};

struct WorkshopState : ScreenState<WorkshopState> {
    std::shared_ptr<ItemInfo> craftResultItem;
    std::array<int, 4> getherItems{};  // enchant stones, magic powder, and the better ones of both
};

/// The collection of champions.
struct ChampState : ScreenState<ChampState> {
    uint32_t summonChampID = 0;  // whose grade is being raised
};
