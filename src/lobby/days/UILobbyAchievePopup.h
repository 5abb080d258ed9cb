#pragma once

#include "engine/base/Task.h"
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
    void OnClickAchieve(UILobbyAchieveSlot* slot);
    void OnClickRewardClose() { Refresh(); }
    void GoToCompleteAchieve(int type);

private:
    void Redraw() override;
    engine::Task Claim(int id);
    engine::Ref<engine::Object> achieveTable;
    engine::Ref<engine::ScrollList> achieveScrollView;
};

void RegisterUILobbyAchievePopup();
