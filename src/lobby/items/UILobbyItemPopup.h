#pragma once

#include <memory>

#include "data/ItemInfo.h"
#include "engine/base/Ref.h"

/// Shows one item, and equips or sells it.
class UILobbyItemPopup {
public:
    /// What is being sold, shared with the box that asks how many.
    struct Sale {
        std::shared_ptr<ItemInfo> curItem;
        int curMaxCnt = 1, curSellCnt = 1;
    };
    static inline engine::Single<Sale> sale;
};
