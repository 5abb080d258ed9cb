#pragma once

#include <memory>
#include <vector>

#include "lobby/UILobbyPanel.h"

class ChampInfo;

/// All champions as cards, own ones and those that could be.
class UILobbyChamp : public UILobbyPanel {
public:
    void Loaded() override;
    void Frame() override;
    void InitOtherPlayer(std::vector<std::shared_ptr<ChampInfo>> champs);  // before it is first shown
    engine::Object* GetChampCardObject(uint32_t code) const;
    void ScrollToChampion(uint32_t code);
    void OnClickClose() {}

    // From the layout.
    engine::Ref<engine::Object> view;        // shrinks with the screen's width
    engine::Ref<engine::Object> champTable;  // hangs in what scrolls

private:
    void Redraw() override;
    void Build();
    void FitWindow();
    bool IsOwn() const { return champInfoList.empty(); }

    std::vector<std::shared_ptr<ChampInfo>> champInfoList;  // another player's
};

void RegisterUILobbyChamp();
