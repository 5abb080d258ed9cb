/*
 * Binds the parts of the battle screen by name, as the mode of the match needs them, and then
 * handles its popups, the back key and the speed of the match. Initialize chooses between arena,
 * score and stage layouts; what a mode doesn't use stays null, and the later methods check for
 * that. It has to run before SetInformation, which reads a part that it finds. Popups report
 * whether they closed something, and the back key relies on it.
 */
#include "hud/battle/ZKUIEvent_GamePlay.h"

#include "account/ArenaInfo.h"
#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Line.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "hud/battle/UIButtonAuto.h"
#include "hud/battle/UIButtonFeature.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/UIOptionPopup.h"
#include "hud/battle/UIVotePopup.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "hud/input/ZKCameraManager.h"
#include "match/DungeonManager.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKFixedUpdator.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

using engine::Label;
using engine::Log;
using engine::Object;
using engine::Sprite;
using Mode = GameTerms::Mode;

ZKUIEvent_GamePlay::ZKUIEvent_GamePlay(ZKScene_GamePlay& scene) : ownerScene(&scene) {}
ZKUIEvent_GamePlay::~ZKUIEvent_GamePlay() {
    StopObserving();
}

// Set-up -------------------------------------------------------------------------------------------------------------

bool ZKUIEvent_GamePlay::Initialize() {
    const Object* root = ownerScene->object_UIScreenSpace;
    camera = FindPart(root, "Camera");
    // Found before the Bind methods run, since they search below it; BindTurnGraph needs `camera`
    // in the same way.
    battleUI = FindPart(root, "BattleUI");
    battleUITransform = battleUI;
    worldUIObjectsContainer = FindPart(root, "WorldUIObjectsContainer");
    // Unlike its neighbours, it isn't looked up below the screen's root.
    statusBarContainer = engine::FindObject("StatusBarContainer");
    if (const auto* rig = ZKCameraManager::Singleton())
        mainGameGrayScale = FindPart<engine::Camera>(rig->object, "Camera");
    optionPopup = FindPart<UIOptionPopup>(battleUI, "Option");
    resultUI = FindPart(root, "Result");

    const Mode mode = GameTerms::Current()->mode;
    // Arena is tested by itself first, so its place in the enum doesn't matter. For the others the
    // order counts: modes from NormalMatch on have scores, those before it are stages.
    if (mode == Mode::Arena)
        BindArena();
    else if (mode >= Mode::NormalMatch)
        BindScores();
    else
        BindStage();
    BindPortraits();
    // The arena has only bars, names and portraits: upgrades, progress, messages, vote and skill
    // info stay unbound there.
    if (mode == Mode::Arena) return true;

    BindUpgrades();
    progressPanel = FindPart(battleUI, "Progress");
    progressMsg = FindPart<Label>(progressPanel, "Msg");
    progressCount = FindPart<Label>(progressPanel, "Count");
    progressBar1 = FindPart<Sprite>(progressPanel, "Bar1");
    progressBar2 = FindPart<Sprite>(progressPanel, "Bar2");
    messageUI = FindPart(root, "Message");
    // NormalMatch itself is left out: it has scores, but neither the ping mark nor the countdown.
    if (mode > Mode::NormalMatch) BindOnline();
    votePopup = FindPart<UIVotePopup>(battleUI, "Vote");
    if (ZKBuildOptionDefine::displayTurn) BindTurnGraph();
    skillInfo = FindPart(battleUI, "SkillInfo");
    return true;
}

void ZKUIEvent_GamePlay::BindScores() {
    const Object* own = FindPart(battleUI, "InfoBar");
    const Object* teams = FindPart(battleUI, "InfoBar2");
    myKillCount = FindPart<Label>(own, "Label - MyKill");
    myDeathCount = FindPart<Label>(own, "Label - MyDeath");
    mySupportCount = FindPart<Label>(own, "Label - MyAssist");
    goldLabel = FindPart<Label>(own, "Label - Gold");
    bluekillCount = FindPart<Label>(teams, "Label - BlueKill");
    redKillCount = FindPart<Label>(teams, "Label - RedKill");
    // The gold label isn't among those set to 0; it keeps the layout's text until it is first
    // updated.
    for (Label* label :
         {myKillCount.Get(), myDeathCount.Get(), mySupportCount.Get(), bluekillCount.Get(), redKillCount.Get()})
        if (label) label->text = "0";
}

void ZKUIEvent_GamePlay::BindArena() {
    const Object* bars = FindPart(battleUI, "InfoBar");
    blueHP = FindPart<Sprite>(bars, "Blue/HP");
    blueHP2 = FindPart<Sprite>(bars, "Blue/HP_");
    redHP = FindPart<Sprite>(bars, "Red/HP");
    redHP2 = FindPart<Sprite>(bars, "Red/HP_");
    // Both sides start with full bars.
    for (Sprite* bar : {blueHP.Get(), blueHP2.Get(), redHP.Get(), redHP2.Get()})
        if (bar) bar->fill = 1;
    // A name whose account or arena data isn't there keeps the text from the layout.
    const MyInfo* account = MyInfo::Singleton();
    if (auto* name = FindPart<Label>(bars, "Blue/Name"); name && account->user) name->text = account->user->nickname;
    if (auto* name = FindPart<Label>(bars, "Red/Name"); name && account->arena)
        name->text = account->arena->getOpponent().name;
}

void ZKUIEvent_GamePlay::BindStage() {
    constexpr int placeWithoutMap = -42;  // of the portraits, below the top of the screen
    for (const char* name : {"InfoBar", "InfoBar2", "ReturnButton", "StatusButton"})
        ShowPart(FindPart(battleUI, name), false);
    stageTitle = FindPart(battleUI, "StageTitle");
    // Stages have no map above the portraits, so the own team's row moves to 42 below the top
    // edge.
    if (auto* team = FindPart<engine::Widget>(battleUI, "TeamInfo")) team->top.offset = placeWithoutMap;
    // Reward slot and automatic play are for Challenge only; in other modes `autoButton` stays
    // null.
    if (GameTerms::Current()->mode != Mode::Challenge) return;

    // The first challenge pays in coins, the others in enchant stones; icon and effect have to
    // match, so both hang on this one flag.
    const bool isForCoins = DungeonManager::Singleton()->Dungeon() == DungeonManager::FirstChallenge;
    Object* reward = FindPart(battleUI, "GetItemSlot");
    ShowPart(reward, true);
    if (auto* icon = FindPart<Sprite>(reward, "Icon"))
        icon->sprite = isForCoins ? "Ui_icon_Coin" : "ui_icon_enchantstone";
    getItemSlotLabel = FindPart<Label>(reward, "Label");
    if (getItemSlotLabel) getItemSlotLabel->text = "0";
    getItemSlotEffct = FindPart(reward, isForCoins ? "coinEffect" : "estoneEffect");
    autoButton = FindPart<UIButtonAuto>(battleUI, "AutoButton");
    if (autoButton) autoButton->object->SetVisible(true);
}

void ZKUIEvent_GamePlay::BindPortraits() {
    // Own side first, then the enemies, without a gap: in the arena the own players have places 0
    // to 4 and the enemies 5 to 9, elsewhere 0 to 2 and 3 to 5.
    const size_t teamSize = GameTerms::Current()->mode == Mode::Arena ? 5 : 3;
    size_t place = 0;
    for (const char* side : {"TeamInfo", "EnemyInfo"}) {
        const Object* row = FindPart(battleUI, side);
        for (size_t i = 0; i < teamSize; ++i)
            PlayerInfo[place++] = FindPart<UIButton_Player>(row, "Player" + engine::ToText(i + 1));
    }
}

void ZKUIEvent_GamePlay::BindUpgrades() {
    Object* slots = FindPart(battleUI, "TrainSlot");
    // Without lanes there are no upgrades: the slots are hidden, and buttons and popup stay
    // unbound.
    if (!GameTerms::Current()->isLaneMatch()) return ShowPart(slots, false);
    for (size_t i = 0; i < trainButton.size(); ++i) {
        trainButton[i] = FindPart<UIButtonFeature>(slots, "Slot" + engine::ToText(i + 1));
        // The button in "Slot1" gets number 0; this number counts from 0, the layout's names from
        // 1.
        if (trainButton[i]) trainButton[i]->slotNum = static_cast<int>(i);
    }
    featureUpgradePopup = FindPart<UIFeaturePopup>(slots, "UpgradePopup");
    if (featureUpgradePopup) featureUpgradePopup->object->SetVisible(false);
    // No slot is selected.
    selectedFeatureSlotNum = -1;
}

void ZKUIEvent_GamePlay::BindOnline() {
    pingMark = FindPart<Sprite>(battleUI, "InfoBar/Ping");
    if (pingMark) pingMark->object->SetVisible(true);
    Countdown = FindPart(battleUI, "Start");
    ShowPart(Countdown, true);
    CountdownSprite = FindPart<Sprite>(Countdown, "Count");
}

void ZKUIEvent_GamePlay::BindTurnGraph() {
    Object* graph = FindPart(camera, "TurnInfo");
    ShowPart(graph, true);
    lineRender = FindPart<engine::Line>(graph, "Line");
    lineRender2 = FindPart<engine::Line>(graph, "Line2");
}

void ZKUIEvent_GamePlay::SetInformation() {
    // Left unset in the arena, where Initialize returns before it looks for messageUI.
    if (GameTerms::Current()->mode != Mode::Arena && messageUI)
        playMessageView = messageUI->Get<ZKUILabel_PlayMessage>();
}

// Popups and keys ----------------------------------------------------------------------------------------------------

static bool Hide(Object* panel) {
    // True only if the panel was open and has been closed by this call. OnClickBack takes that as
    // a sign that the key press is used up.
    if (!panel || !panel->Visible()) return false;
    panel->SetVisible(false);
    return true;
}

bool ZKUIEvent_GamePlay::CloseSkillInfo() {
    return Hide(skillInfo);
}

void ZKUIEvent_GamePlay::OnClickBack() {
    // One press closes at most one thing: a tip first, then the upgrades, the skill info and a
    // message box. During the tutorial the key does nothing.
    if (TutorialManager::isPlayTutorial() || UITutorialPopup::CloseTip()) return;
    if (CloseFeatureUpgradePopup() || CloseSkillInfo() || MessageBox::OnClickBack()) return;
    // With the options open, the battle info stays and the press goes on to close the options.
    const bool hasOptions = optionPopup && optionPopup->object->Visible();
    if (!hasOptions && Hide(battleInfoPanel)) return;
    // Nothing else was open, so the key toggles the options, which also pauses or resumes a
    // single-player match.
    if (battleUI && battleUI->Visible() && optionPopup) optionPopup->OnClick();
}

bool ZKUIEvent_GamePlay::IsCovered() const {
    // A panel that this mode hasn't bound counts as closed.
    const auto isOpen = [](const Object* panel) { return panel && panel->Visible(); };
    return isOpen(optionPopup ? optionPopup->object : nullptr) ||
           isOpen(featureUpgradePopup ? featureUpgradePopup->object : nullptr) || isOpen(skillInfo) ||
           isOpen(battleInfoPanel);
}

void ZKUIEvent_GamePlay::ShowBattleUI(bool isShow) {
    ShowPart(battleUI, isShow);
}

void ZKUIEvent_GamePlay::ClearAllModal() {
    ShowPart(battleInfoPanel, false);
    // Called whether the options are open or not, so a single-player match is also told to resume.
    if (optionPopup) optionPopup->OnClickClose();
    CloseFeatureUpgradePopup();
}

void ZKUIEvent_GamePlay::CantTouchScreen() {
    // Only puts the cover on; nothing here takes it off again.
    ShowPart(FindPart(battleUI, "TouchCover"), true);
}

// Automatic play and pause -------------------------------------------------------------------------------------------

bool ZKUIEvent_GamePlay::IsAutoMode() const {
    // False wherever there is no button, that is, outside Challenge.
    return autoButton && autoButton->IsAuto();
}
void ZKUIEvent_GamePlay::RequestTempCommand(bool forOneOrder) {
    if (autoButton) autoButton->SetTempCommand(forOneOrder);
}

static void SetSpeed(float speed) {
    ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    // An online match keeps its speed, as the other players' game goes on; only a single-player
    // one can be stopped.
    if (updator && !GameTerms::Current()->isMultiPlay()) updator->ChangeTimeSpeed(speed);
}

void ZKUIEvent_GamePlay::GameStop() {
    Log::Debug("ZKUIEvent_GamePlay - GameStop");
    // Speed 0 halts the fixed updates, and GameResume sets the normal 1 again, not the speed from
    // before.
    SetSpeed(0);
}
void ZKUIEvent_GamePlay::GameResume() {
    Log::Debug("ZKUIEvent_GamePlay - GameResume");
    SetSpeed(1);
}
