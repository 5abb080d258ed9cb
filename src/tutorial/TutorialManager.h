#pragma once

#include <cstdint>

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

class UITutorialPopup;

/// Decides which lesson runs, runs it and goes on with the next one; every scene has its own.
class TutorialManager : public engine::Component {
public:
    enum class TutorialType {
        Tutorial0,  // none
        Tutorial1,
        Tutorial2,
        Tutorial3,
        Tutorial4,
        Tutorial5,
        Tutorial6,
        Tutorial7,
        Tutorial8,
        Tutorial9,
        Tutorial9_1,
        Tutorial10,
        Tutorial11,
        Tutorial12,
        Tutorial13,
        Tutorial14,
        Tutorial15,
        Tutorial16,
        Count,
    };
    enum Place : int { Lobby, Battle, MatchRoom };

    static TutorialManager* Singleton();
    static bool& isPlayTutorial() { return *playing; }  // a lesson runs; screens then block what would lead away

    static void StartAt(Place place);  // the lesson that waits there, if any
    void Initialize() {}
    bool CheckValidTutorial(int mode);  // a lesson waits at that place: `checkList`
    void StartTutorial();
    void CompleteTutorial(TutorialType type);

    // What has happened; only the lesson that waits for it is told.
    void FinishStage();  // the battle is over
    void GacharResult();
    void EquipItem();
    void LevelUpChampResult();
    void ExtractResult();
    void UpgradeItemResult();
    void CloseResultPopup();  // what a battle or quest has brought was seen
    void AcceptMailResult();
    void UpgradeChamp();
    void DragSkill();  // the player has dragged a skill from its button

    // Tips, each told once on a device, when it first matters in a match. `mode`: 0 on the bridge, 1 on the arena.
    enum class DivineBridgeTip : int {
        MinionTarget = 1,
        Reawrd,
        LevelUp,
        UseSkill,
        ChampTarget,
        FirstKill,
        TowerTarget,
        LowHP,
        GetItem,
        Complete,  // all have been told
    };
    enum class DivineArenaTip : int {
        Bush = 1,
        ImpTarget,
        ElementalTarget,
        RedDevilTarget,
        UpoTarget,
        LowHP,
        GetItem,
        Complete,
    };
    static constexpr const char* keyTip[] = {"DivineBridgeTip", "DivineArenaTip"};  // of the stored bits, by `mode`

    static void StartTips();  // of the map of this match, once its champion is there
    void StartDivineBridgeTip() { WatchFor(0); }
    void StartDivineArenaTip() { WatchFor(1); }
    void LoadTip(int mode);
    void SaveTip(int mode);
    bool CheckDivineBridgeTip(DivineBridgeTip tip) const { return IsTold(divineBridgeTipProgress, tip); }
    bool CheckDivineArenaTip(DivineArenaTip tip) const { return IsTold(divineArenaTipProgress, tip); }
    void CompleteDivineBridgeTip(DivineBridgeTip tip) { divineBridgeTipProgress |= BitOf(tip); }
    void CompleteDivineArenaTip(DivineArenaTip tip) { divineArenaTipProgress |= BitOf(tip); }
    static bool IsCompleteTip(int mode);  // on this device

    int GetPopupStep() const;
    bool IsTouchBlock() const;
    bool IsPracticeMode() const {  // a battle against weak opponents
        return currentTutorial == TutorialType::Tutorial8 || currentTutorial == TutorialType::Tutorial15;
    }
    static uint32_t GetMainChamp() { return 5; }  // whom the lessons are about

    void Destroyed() override;

    engine::Ref<UITutorialPopup> uiPopup;
    TutorialType checkList = TutorialType::Tutorial0;             // starts next
    TutorialType currentTutorial = TutorialType::Tutorial0;       // the latest that was started
    int divineBridgeTipProgress = 0, divineArenaTipProgress = 0;  // bits of the tips that have been told

private:
    using Report = void (UITutorialPopup::*)();
    void Tell(std::initializer_list<TutorialType> lessons, Report report);
    engine::Task TutorialProcess();

    template <class Tip>
    static constexpr int BitOf(Tip tip) {
        return 1 << static_cast<int>(tip);
    }
    template <class Tip>
    static bool IsTold(int progress, Tip tip) {
        return (progress & BitOf(tip)) != 0;
    }
    int& TipProgress(int mode) { return mode == 0 ? divineBridgeTipProgress : divineArenaTipProgress; }
    void WatchFor(int mode);
    engine::Task WatchMatch(int mode);
    engine::TaskHandle watcher;

    static inline engine::Single<engine::Ref<TutorialManager>> current;
    static inline engine::Single<bool> playing;
};
