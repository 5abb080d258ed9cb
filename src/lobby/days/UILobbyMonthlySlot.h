#pragma once

#include <memory>

#include "data/ItemInfo.h"
#include "engine/interface/Widgets.h"

class UILobbyItemSlot;

/// A day of the month's attendance: what it gives, whether it has been taken, and the VIP level that doubles it.
class UILobbyMonthlySlot : public engine::Component {
public:
    enum CheckState : int { Open, Taken, VipOpen };  // the last one: taken, but its second gift waits for a VIP level

    void Init(const std::shared_ptr<ItemInfo>& item, int slotNum, int vipLevel, int checkState);
    UILobbyItemSlot* ItemSlot() const { return itemSlot; }

    // From the layout.
    engine::Ref<UILobbyItemSlot> itemSlot;
    engine::Ref<engine::Label> dayLabel, VIPLv;
    engine::Ref<engine::Object> vip, doubleBonus, checked, HighLight;
    engine::Ref<engine::Sprite> state;
};

void RegisterUILobbyMonthlySlot();
