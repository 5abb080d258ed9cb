#pragma once

#include <functional>

#include "account/QuestManager.h"
#include "engine/interface/Widgets.h"

/// A quest of the day in the list: what is asked, how far it is, what it gives, and the button that takes that or leads
/// on.
class UILobbyQuestSlot : public engine::Component {
public:
    using CallbackOnClick = std::function<void(UILobbyQuestSlot*)>;

    void Init(const QuestData* next);
    void SetCallback(CallbackOnClick callback) { callbackOnClick = std::move(callback); }
    void OnClickReward();

    // From the layout.
    engine::Ref<engine::Label> title, objective;
    engine::Ref<engine::Picture> reward1;
    engine::Ref<engine::Label> value1, value2;  // the second one is the experience, under its two signs
    engine::Ref<engine::Object> reward3;        // the keys
    engine::Ref<engine::Label> value3;
    engine::Ref<engine::Object> dailyReward;  // holds a place for each thing that a package gives
    engine::Ref<engine::Bar> progress;
    engine::Ref<engine::Label> progressLabel;
    engine::Ref<engine::Button> rewardBtn;

    const QuestData* quest = nullptr;
    CallbackOnClick callbackOnClick;

private:
    void InitDailyBonus();
    void ShowReward();
    void ShowProgress();
    void ShowButton();
};

void RegisterUILobbyQuestSlot();
