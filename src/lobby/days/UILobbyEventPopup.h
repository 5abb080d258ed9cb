#pragma once

#include <array>

#include "account/PostData.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

/// The events that are running: a tab for each, with its goals and their gifts or with a picture and a way to what it
/// is about.
class UILobbyEventPopup : public UILobbyPopup {
public:
    void Loaded() override;
    void Frame() override;
    void Open() override;
    void Pop();         // shows itself once, unless he has looked already
    void UpdateData();  // the list is another one

    void OnChangeTab();
    void OnClickReward(const RewardData& data);
    void OnClickGoShop();

    int curTab = 0;  // the event's id; 0: the champion shop
    bool first = true;

private:
    static bool IsOffered(int tab);
    static void CountRewards();
    void Redraw() override;
    void InitVip();
    void InitPicture();
    void Select(int tab);
    engine::Task Claim(RewardData claimed);

    bool isChosen = false;  // the tab, by the player: another list leaves him there
    std::array<engine::Ref<engine::Toggle>, EventData::Max> tabs;
    engine::Ref<engine::Object> tabTable, eventTable, vipPanel, eventPanel;
};

void RegisterUILobbyEventPopup();
