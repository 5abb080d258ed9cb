#pragma once

#include <array>

#include "account/QuestManager.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"
#include "lobby/Ways.h"

namespace engine {
class Tween;
}
class UILobbyQuestSlot;

/// The quests of the day: their rewards are claimed here, a way leads to those still to be done, and the keys that they
/// give open three chests. It takes the place of the lobby's main panel and brings that back.
class UILobbyDailyQuestPopup : public UILobbyPopup {
public:
    static Way WayOf(int type);

    void Loaded() override;
    void Frame() override;
    void Open() override;
    void OnClickClose() override;
    void Init(bool needRefresh);  // draws all anew; `needRefresh`: from the start of the list
    void checkKeyReward();

    void OnClickQuest(UILobbyQuestSlot* slot);
    void setRewardPopup(const QuestData& quest);
    void OnClickRewardClose();
    void GoToCompleteQuest(int type);
    void ScrollToSlot(int type);

    void OnClickReward40() { OpenChest(0); }
    void OnClickReward70() { OpenChest(1); }
    void OnClickReward100() { OpenChest(2); }

    engine::Ref<engine::Object> questTable;
    engine::Ref<engine::ScrollList> questScrollView;

private:
    struct Chest {
        engine::Ref<engine::Object> Effect, RewardOK;
        engine::Ref<engine::Button> RewardBtn;
        engine::Ref<engine::Tween> call;  // the button's
    };
    enum class Lid { Locked, Waiting, Opened };

    void Redraw() override;
    static void Show(const Chest& chest, Lid lid);
    void OpenChest(size_t place);
    engine::Task Claim(QuestData quest);
    engine::Task TakeChest(size_t place);

    std::array<Chest, 3> chests;
    engine::Ref<engine::Label> currentKey;
    engine::Ref<engine::Sprite> barB;  // the keys, three units each
    engine::Ref<engine::Object> barS;  // rides on its end
    engine::Vector3 listStart;
    bool isRefresh = false;
};

void RegisterUILobbyDailyQuestPopup();
