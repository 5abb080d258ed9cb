#pragma once

#include <array>
#include <functional>

#include "account/AchieveManager.h"
#include "engine/interface/Widgets.h"

class UILobbyItemSlot;

/// An achievement in the list: what is asked, how far it is, what it gives, and the button that takes that or leads on.
class UILobbyAchieveSlot : public engine::Component {
public:
    using CallbackOnClick = std::function<void(UILobbyAchieveSlot*)>;

    /// Counts what the account has done for it; a goal that is reached waits to be claimed.
    static void Check(AchieveData& achieve);

    void Init(AchieveData* next);
    void SetCallback(CallbackOnClick callback) { callbackOnClick = std::move(callback); }
    void OnClickReward();
    static void setRewardPopup(const AchieveData& achieve, std::function<void()> close);  // what it has given
    static void CompleteAchievement(const AchieveData& achieve);                          // to the phone's game service

    // From the layout.
    engine::Ref<engine::Label> title, objective, progressLabel;
    engine::Ref<UILobbyItemSlot> reward;
    engine::Ref<engine::Bar> progress;
    engine::Ref<engine::Button> rewardBtn;

    AchieveData* achieve = nullptr;
    CallbackOnClick callbackOnClick;

private:
    void ShowProgress();
    void ShowButton();
};

void RegisterUILobbyAchieveSlot();
