#pragma once

#include <array>
#include <memory>
#include <string_view>

#include "data/GameTerms.h"
#include "engine/base/Task.h"
#include "engine/scene/Object.h"
#include "hud/battle/UIButton_Player.h"
#include "hud/battle/ZKUIEventBase.h"
#include "sim/Component_Feature.h"

class UIButtonAuto;
class UIButtonFeature;
class UIFeaturePopup;
class UIOptionPopup;
class UIVotePopup;
class ZKComponent_Inventory;
class ZKGameMissionBase;
class ZKGameMission_Arena;
class ZKGameMission_Waves;
class ZKGamePlay_TeamInfo;
class ZKScene_GamePlay;
class ZKUILabel_PlayMessage;
class ZKUnitEntity;
namespace engine {
class Camera;
class Label;
class Line;
class Sprite;
}  // namespace engine

/// The battle screen. Runs on frame time and feeds nothing back into the simulation. A part that the layout lacks is
/// named in the log once, and everything else goes on without it.
class ZKUIEvent_GamePlay : public ZKUIEventBase {
public:
    /// A champion's row on the score board.
    struct BattleInfoSlot {
        engine::Ref<engine::Label> levelLabel, userNameLabel, heroNameLabel, killDeathLabel;
        std::array<engine::Ref<engine::Object>, 4> itemSlot;  // upgrades, each with a sign for every step
    };

    explicit ZKUIEvent_GamePlay(ZKScene_GamePlay& scene);
    ~ZKUIEvent_GamePlay() override;

    // Set-up, in this order: before the world exists, with the world, and once its champions stand.
    bool Initialize();
    void SetMiniMap();
    void SetInformation();
    void InitializeTimeLabel();
    void InitBattleInfo();

    void Process();  // every frame

    // Automatic play.
    bool IsAutoMode() const;
    void RequestTempCommand(bool forOneOrder = false);  // lets the player command for a moment

    // Countdowns of the own champion, in one panel; seconds left.
    void SetRespawnCounter(bool value);
    void SetRespawnCoolTimeValue(float coolTime);
    void SetRecallCounter(bool value);
    void SetRecallTime(float time);
    void SetDisplayDeathScreenEffect(bool) {}

    void SetRewardValue(int value);  // of a challenge
    void UpdateHeroKillCount();

    // Upgrades.
    void AddInventoryObserver(ZKComponent_Inventory* inventory);  // whose money pays for them
    void OnChangedMoney(ZKComponent_Inventory&) { UpdateFeatureSlotState(); }
    void UpdateFeatureSlotState();
    void UpdateFeatureSlot(int slotNum);
    engine::Vector3 GetFeatureSlotPosition(int slotNum) const;  // of its button, in the world
    void OpenFeatureUpgradePopup(int slotNum);                  // closes it when it is open for that slot
    bool CloseFeatureUpgradePopup();                            // true when it was open
    bool CloseSkillInfo();

    void OnClickBack();
    bool IsCovered() const;  // by a panel that the player has opened
    void ShowBattleUI(bool isShow);
    engine::Object* GetBattleUI() const { return battleUI; }

    // Single play only; an online match goes on.
    void GameStop();
    void GameResume();

    // Small map.
    void UpdateMiniMap();
    void GenerateMinimapIcon(ZKUnitEntity* unit);
    void InitializeMiniMap(ZKUnitEntity* unit);  // how its sign looks
    void PingMiniMap(ZKUnitEntity* target, UIButtonPing::TYPE type);

    // Score board.
    void UpdateBattleInfo();
    void SetFeatureIcon(engine::Object* icon, int slot, int step, const Component_Feature::HeroFeatureSlot& feature);
    int GetTurretCount(GameTerms::Team side) const;  // that the match began with

    // The end of a match. The boards are done when they have been seen.
    void SetResultModal();  // notes the scores of both sides in the result
    void ClearAllModal();
    void CantTouchScreen();  // the match has ended
    void ResultAnimation(ZKGamePlay_TeamInfo*) {}
    void SetBlockingTouch(bool) {}
    engine::Task ShowResult(int clear);  // 1 victory, 0 defeat
    engine::Task ShowResultCampaign(int clear);
    engine::Task ShowResultArena(int clear);

    ZKScene_GamePlay* ownerScene;
    engine::Ref<engine::Object> battleUI, battleUITransform, camera, resultUI, messageUI;
    engine::Ref<engine::Object> worldUIObjectsContainer, statusBarContainer;
    engine::Ref<engine::Camera> mainGameGrayScale;       // sees grey while the own champion is dead
    engine::Ref<ZKUILabel_PlayMessage> playMessageView;  // none in the arena

    // Head of the screen.
    engine::Ref<engine::Label> inGameTime;
    engine::Ref<engine::Object> stageTitle;        // until the first wave
    float time_UpdateMissionPlayTimeInterval = 0;  // seconds since the clock was written
    engine::Ref<engine::Label> goldLabel, bluekillCount, redKillCount, myKillCount, myDeathCount, mySupportCount;
    engine::Ref<engine::Sprite> pingMark;
    engine::Ref<engine::Object> Countdown;
    engine::Ref<engine::Sprite> CountdownSprite;

    // The arena's bars of life; the second of each side trails behind the first.
    engine::Ref<engine::Sprite> blueHP, redHP, blueHP2, redHP2;
    float blueValue = 1, redValue = 1;  // where the trail began
    float blueTime = 0, redTime = 0;    // seconds since

    engine::Ref<engine::Label> getItemSlotLabel;
    engine::Ref<engine::Object> getItemSlotEffct;
    engine::Ref<UIButtonAuto> autoButton;  // challenges only

    engine::Ref<engine::Object> progressPanel;
    engine::Ref<engine::Label> progressMsg, progressCount;
    engine::Ref<engine::Sprite> progressBar1, progressBar2;
    float progressMax = 0;  // the first value since the panel opened, 0: none yet

    std::array<engine::Ref<UIButton_Player>, 10> PlayerInfo;  // own side from 0, the other from 3, in the arena from 5
    std::array<engine::Ref<UIButtonFeature>, 4> trainButton;
    engine::Ref<UIFeaturePopup> featureUpgradePopup;
    int selectedFeatureSlotNum = -1;  // whose popup is open
    engine::Ref<UIOptionPopup> optionPopup;
    engine::Ref<UIVotePopup> votePopup;
    engine::Ref<engine::Object> skillInfo;
    engine::Ref<engine::Line> lineRender, lineRender2;  // how regularly turns come, for developers

    float UPDATE_TIME_MINIMAP_ICON_MINION = 1;
    float timeValue = 0;  // grows by 1/30 a frame
    engine::Ref<engine::Object> miniMapPanel, miniMapFog, miniMapObjectList;
    float worldToMinimapCoordRatio_X = 0, worldToMinimapCoordRatio_Y = 0;  // interface units for one of the world

    engine::Ref<engine::Object> battleInfoPanel;
    std::array<engine::Ref<engine::Label>, 2> battleInfoKillCount, battleInfoTurretCount;  // Blue, Red
    std::array<std::unique_ptr<BattleInfoSlot>, 6> battleInfoSlot;  // Blue from 0, Red from 3; null without a champion

private:
    enum class Progress { None, Respawn, Recall };

    void BindScores();
    void BindArena();
    void BindStage();
    void BindPortraits();
    void BindUpgrades();
    void BindOnline();
    void BindTurnGraph();

    void UpdateTime(const ZKGameMissionBase& mission);
    void ShowWave(const ZKGameMission_Waves& mission);
    void ShowArena(const ZKGameMission_Arena& mission);
    void UpdateCountdown();
    void UpdatePing();
    void UpdateTurnGraph();
    void ShowProgress(Progress next);
    void SetProgressTime(float seconds);
    void StopObserving();
    void ShowOnMiniMap(ZKUnitEntity& unit);
    void AddRow(size_t row);
    void UpdateRow(const BattleInfoSlot& slot, const ZKUnitEntity& hero);

    Progress progress = Progress::None;           // what the panel shows
    engine::Ref<ZKComponent_Inventory> observed;  // the own champion's
    int observer = 0;
};
