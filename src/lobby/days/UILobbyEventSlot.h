#pragma once

#include <array>
#include <functional>

#include "account/PostData.h"
#include "engine/interface/Widgets.h"

class UILobbyItemSlot;

/// A goal of an event in the list: what is asked, what it gives, and a button that takes that or leads to the rubies.
class UILobbyEventSlot : public engine::Component {
public:
    using CallbackOnClick = std::function<void(const RewardData&)>;

    void Loaded() override;
    void Init(const RewardData& data);
    void SetCallback(CallbackOnClick callback) { callbackOnClick = std::move(callback); }
    void OnClick();
    void ClickReward();
    void ClickRechargeRuby();

    // From the layout.
    engine::Ref<engine::Label> titleLabel, InfoMsg;
    engine::Ref<engine::Object> Slots;  // a table of the gifts
    engine::Ref<engine::Object> Ruby;   // what a VIP pays
    engine::Ref<engine::Label> RubyCost, VIPLevel;
    engine::Ref<engine::Button> RewardBtn;
    engine::Ref<engine::Object> PaymentBtn;

    RewardData rewardData;
    CallbackOnClick callbackOnClick;

private:
    void ShowItems();
    void ShowStep();

    std::array<engine::Ref<UILobbyItemSlot>, 4> itemSlots;
};

void RegisterUILobbyEventSlot();
