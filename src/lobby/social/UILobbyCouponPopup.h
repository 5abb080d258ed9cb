#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class ItemInfo;
class UILobbyItemSlot;

/// Takes a coupon's code and shows what it gives. Over the settings it stands in their place.
class UILobbyCouponPopup : public UILobbyPopup {
public:
    void Loaded() override;
    void Open() override;
    void OnClickClose() override;

    void SendCoupon();
    void OpenRewardPopup(const std::vector<std::shared_ptr<ItemInfo>>& items);
    void CloseRewardPopup();

private:
    engine::Task Redeem(std::string code);

    engine::Ref<engine::InputField> input;
    engine::Ref<engine::Object> rewardPopup, slots;
    std::array<engine::Ref<UILobbyItemSlot>, 4> itemSlot;
    bool isSettingPopup = false;  // they come back afterwards
};

void RegisterUILobbyCouponPopup();
