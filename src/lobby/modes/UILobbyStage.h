#pragma once

#include "lobby/UILobbyPanel.h"

/// The stages of the chosen area as a list: three levels, what each stage gives, and the ways to it. Fills itself
/// whenever it is shown.
class UILobbyStage : public engine::Component {
public:
    void Shown() override { InitStage(); }
    void InitStage();

    void OnClickStage(engine::Object* row);
    void OnChangeLevel();
    void OnClickGo();
    void OnClickLoot();

    // From the layout.
    engine::Ref<engine::Grid> stageGrid, rewardGrid;
    engine::Ref<engine::Toggle> normalBtn;
    engine::Ref<engine::Button> eliteBtn, raidBtn;  // each also carries a toggle
    engine::Ref<engine::Button> goBtn, lootBtn;
    engine::Ref<engine::Object> Info;

    int level = 0;  // 0 normal, 1 elite, 2 raid
    int last = 0;   // the last stage that is open

private:
    void UpdateStage();
    void UpdateInfo();
};

/// All dungeons, and the day on which each is open.
class UILobbyDungeon : public engine::Component {
public:
    void Loaded() override;

    engine::Ref<engine::Grid> dungeonGrid;  // from the layout
};

/// Both lists beside each other.
class UILobbySingleMode : public UILobbyPanel {};

void RegisterUILobbyStage();
