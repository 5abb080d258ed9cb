#pragma once

#include <array>

#include "lobby/UILobbyPanel.h"

/// The best players of normal and ranked matches and of the arena, the own place, and what a season brings.
class UILobbyRankingPopup : public UILobbyPopup {
public:
    enum Tab : int { Normal, Ranked, Arena };

    void Loaded() override;
    void Open() override;
    void SetTab(int tab);
    void OnChangeTab();

private:
    static constexpr size_t Rows = 10;

    void Redraw() override;
    void DrawOwnPlace() const;
    void DrawRewards() const;

    engine::Ref<engine::ScrollList> rankView;
    engine::Ref<engine::Object> rankTable, lowObj, arenaObj;
    engine::Ref<engine::Label> myRank, myPoint, myRate, rankTitle, helpLable, rankLabel4, rankLabel5;
    std::array<std::array<engine::Ref<engine::Label>, 3>, Rows> rewards;  // rubies, coins, stones
    int type = Normal;
};

void RegisterUILobbyRankingPopup();
