#pragma once

#include <array>

#include "engine/Object.h"
#include "engine/Task.h"
#include "hud/battle/UIButton_Player.h"

class ZKComponent_Inventory;
class ZKScene_GamePlay;
class ZKUILabel_PlayMessage;
class ZKUnitEntity;

/// The battle screen. Runs on frame time and feeds nothing back into the simulation.
class ZKUIEvent_GamePlay {
public:
    explicit ZKUIEvent_GamePlay(ZKScene_GamePlay& scene) : ownerScene(&scene) {}

    // Set-up, in this order: before the world exists, with the world, and once its champions stand.
    bool Initialize() { return true; }
    void SetMiniMap() {}
    void SetInformation() {}
    void InitializeTimeLabel() {}
    void InitBattleInfo() {}

    void Process() {}  // every frame

    bool IsAutoMode() const { return false; }
    void RequestTempCommand() {}  // lets the player command for a moment during automatic play

    // Countdowns of the own champion; seconds left.
    void SetRespawnCounter(bool) {}
    void SetRespawnCoolTimeValue(float) {}
    void SetRecallCounter(bool) {}
    void SetRecallTime(float) {}
    void SetDisplayDeathScreenEffect(bool) {}

    void UpdateHeroKillCount() {}
    void PingMiniMap(ZKUnitEntity*, UIButtonPing::TYPE) {}
    void AddInventoryObserver(ZKComponent_Inventory*) {}  // whose money is shown
    void UpdateFeatureSlot(int) {}
    engine::Vector3 GetFeatureSlotPosition(int) const { return {}; }  // of its button, in the world
    void OpenFeatureUpgradePopup(int) {}                              // closes it when it is open for that slot
    bool CloseFeatureUpgradePopup() { return false; }                 // true when it was open
    bool CloseSkillInfo() { return false; }                           //
    void OnClickBack() {}

    // Single play only; an online match goes on.
    void GameStop();
    void GameResume();

    // The end of a match.
    void SetResultModal() {}  // notes the scores of both sides in the result
    void ClearAllModal() {}
    void CantTouchScreen() {}
    engine::Task ShowResult(int clear);  // 1 victory, 0 defeat; done when the board has been seen
    engine::Task ShowResultCampaign(int clear);
    engine::Task ShowResultArena(int clear);
    void SetRewardValue(int) {}  // collected in a challenge stage
    void ShowBattleUI(bool) {}   // hidden while a boss makes its entrance

    ZKScene_GamePlay* ownerScene;
    ZKUILabel_PlayMessage* playMessageView = nullptr;  // null in the arena
    engine::Ref<engine::Object> worldUIObjectsContainer, statusBarContainer;
    std::array<engine::Ref<UIButton_Player>, 10> PlayerInfo;  // own side from 0, the other from 3, in the arena from 5
};
