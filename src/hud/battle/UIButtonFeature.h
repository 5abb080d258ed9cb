#pragma once

#include <array>

#include "engine/interface/Widgets.h"

/// One of the four slots for upgrades that the player buys in the match, each in three steps.
class UIButtonFeature : public engine::Component {
public:
    enum class SlotState { Lock, Unlock, IsSet };

    void Loaded() override;
    void OnClick();  // opens the choice

    void LockSlot(bool locked);
    void Unlock() { LockSlot(false); }
    void SetFeatureIcon(int slot, int featureId);  // step from 0; numbers from 1
    SlotState State() const { return state; }
    void UpdateData();          // from what the champion has
    int CheapestPrice() const;  // of the next step; no end when nothing can be bought
    bool CheckUpgradeAvailable(int money) const { return CheapestPrice() <= money; }
    void SetUpgradeIcon(bool b);
    /// The picture of an upgrade; those of the first step are large.
    static std::string IconName(int step, int featureId);

    int slotNum = 0;  // from 0
    SlotState state = SlotState::Lock;
    // From the layout.
    std::array<engine::Ref<engine::Sprite>, 3> icon;  // one a step
    engine::Ref<engine::Object> plusInfo;             // something can be bought
    engine::Ref<engine::Label> price;                 // of the cheapest upgrade, while the slot is free

private:
    engine::Vector2 openSize;
};

void RegisterUIButtonFeature();
