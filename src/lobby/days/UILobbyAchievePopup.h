#pragma once

#include "lobby/UILobbyPanel.h"
#include "lobby/Ways.h"

class UILobbyAchieveSlot;

/// The achievements that are open: their rewards are claimed here, and a way leads to those still to be reached.
class UILobbyAchievePopup : public UILobbyPopup {
public:
    static Way WayOf(int type);

    void Loaded() override;
    void Open() override;
    void Init();  // counts anew what has been reached, seen or not: the lobby's sign tells of it
    void CheckReceiveQuestList(int result);
    void CheckReceiveQuestReward(int result);
    void OnClickAchieve(UILobbyAchieveSlot* slot);
    void OnClickRewardClose() { Refresh(); }
    void GoToCompleteAchieve(int type);

    int currentRewardId = 0;  // being claimed

private:
    void Redraw() override;
    bool isTold = false;  // which ones are open; until then an empty list means nothing
    engine::Ref<engine::Object> achieveTable;
    engine::Ref<engine::ScrollList> achieveScrollView;
};

void RegisterUILobbyAchievePopup();
