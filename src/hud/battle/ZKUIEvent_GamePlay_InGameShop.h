#pragma once

#include <cstdint>

#include "data/GameTerms.h"
#include "hud/battle/ZKUIEventBase.h"

/// The shop inside a match, which sells nothing: champions buy upgrades instead.
class ZKUIEvent_GamePlay_InGameShop : public ZKUIEventBase {
public:
    bool Initialize() { return true; }
    void Process() {}
    void UpdateScore() {}
    void UpdateItemSlotImage() {}
    void SetBuyItemSlot() {}
    void SetItemInfo(uint32_t, bool) {}  // item, whether it has been bought
    void SetSellItemSlot() {}
    void DestroyTurret(GameTerms::Team) {}
    void SelectFilter() {}
    void SelectItem() {}
    void SelectOpenItem() {}
    void UpdateItem() {}
    uint32_t GetCurrentSelectItemCode() const { return 0; }
    int GetCurrentSelectItemSlotIndex() const { return 0; }
};
