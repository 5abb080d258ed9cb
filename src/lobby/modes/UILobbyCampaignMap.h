#pragma once

#include <array>
#include <cstdint>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"
#include "lobby/modes/ChampPicker.h"
#include "match/DungeonManager.h"

/// The campaign: six areas along one road, and the way from a stage on it into battle, or to its spoils without one.
class UILobbyCampaignMap : public UILobbyPanel {
public:
    static constexpr int MaxArea = DungeonManager::Areas;

    void Loaded() override;
    void Frame() override;
    void Open() override;
    bool ClosePanel(bool all) override;

    // The map.
    void OnClickPrev();
    void OnClickNext();
    void OnChangeLevel(engine::Object* button);
    void OnClickStage(engine::Object* anchor);

    // The stage that was chosen.
    void OpenStageInfo();
    void CloseStageInfo();
    void OnClickReady();
    void OnClickBuyChances();

    // The champions who go there.
    void OpenSelectChampPopup();
    void OnClickCloseSelectChampPopup();
    void OnClickChamp(engine::Object* card);
    void OnClickChamp1() { SetChamp(0, 0); }
    void OnClickChamp2() { SetChamp(1, 0); }
    void OnClickChamp3() { SetChamp(2, 0); }
    void SetChamp(int slot, uint32_t champid);  // 0: nobody
    int SelectedChampCount() const { return curChamps.Count(); }
    void AutoSelectChampForTutorial(uint32_t mainChamp);
    void OnClickStartStage();

    // Its spoils without a fight.
    void OnClickSweep1();
    void OnClickSweep10();
    void OpenSweepResult();
    static void ShowSpoils();  // on the board for all rewards
    /// Whether the player can have them, so many times at once; he is told what he lacks.
    static bool CanSweep(const StageData& stage, int level, int count);
    void OnCliclCloseSweepResult();

    int CurArea() const { return curArea[static_cast<size_t>(level)]; }
    bool IsOpenElite(int areaNum) const;  // the area has been won through

    int level = 0;      // shown: 0 normal, 1 elite
    int lastStage = 0;  // counted from 0 over all areas: the next one to play; 90 when all are done
    bool isMove = false;
    bool isSweepProgress = false;  // the spoils are being laid out
    ChampPicker curChamps{3};      // the player's own first

private:
    void Redraw() override;
    void MakeSlots();
    void CheckLastStage();
    void UpdateAllStage();
    void UpdateStageSlot(engine::Object* slot, StageData& stage, bool isOpen);
    void UpdateGuideArrow();
    void SetLevelButton(int setLevel);
    void ShowLevel();
    void MoveToCurArea();
    void ShowArea();
    void ShowLands();
    void CheckNextArea();
    void ScrollTo(int area);
    engine::Task MoveToNextArea(int area);
    void CheckGoblin();

    void ShowRewards(const StageData& stage);
    int EnergyOf(const StageData& stage) const;
    void RestoreTeam();
    void FillTeam();
    bool OnTap(uint32_t champion);  // and remembers where he stands; false: the team is full
    void ShowTeam();
    static engine::Task StartStage(bool isTeamComplete);
    engine::Task BuyChances(int price, std::string left);

    void ShowSweep(const StageData& stage);
    int ManySweeps(const StageData& stage) const;  // at once
    void StartSweep(int cnt);
    engine::Task Sweep(int count);
    engine::Task SweepResultProcess();

    std::array<int, 2> curArea{};  // by level
    engine::TaskHandle scroll;

    engine::Ref<engine::Object> worldMap, guideArrow, prev, next;
    std::array<engine::Ref<engine::Picture>, MaxArea> lands;
    float rest = 0;  // seconds since the last land was loaded ahead
    std::array<engine::Ref<engine::Object>, MaxArea> areaList;
    std::array<engine::Ref<engine::Object>, 2> levelButton;
    engine::Ref<engine::Label> chapterLabel, starLabel;
    engine::Ref<engine::Object> stageInfoPopup, selectChampPopup, sweepResultPopup;
    engine::Ref<engine::Object> champTable;
};

void RegisterUILobbyCampaignMap();
