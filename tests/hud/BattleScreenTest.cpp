/*
 * Checks what the battle screen shows for a given state of the match. OpenScreen builds the
 * interface from its layout and binds it; a test then sets turns, times, health or users by hand,
 * lets the screen process them and reads labels, sprites and visibility. Time passes for the
 * interface but not for the match, so exact texts can be expected. The mode, the room and several
 * switches live in singletons that outlast a single call, and the tests set them before use or put
 * them back.
 */
#include <gtest/gtest.h>

#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/UserInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Widgets.h"
#include "hud/BattleScreen.h"
#include "hud/battle/UIButtonFeature.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/UIOptionPopup.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "hud/input/ZKCameraManager.h"
#include "map/ZKTerrainMap.h"
#include "match/DungeonData.h"
#include "match/DungeonManager.h"
#include "match/ZKGameMission_Arena.h"
#include "match/ZKGameMission_Campaign.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKCustomTime.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"

using engine::Object;
using engine::Sprite;
using Mode = GameInfo::Mode;
using Message = ZKUILabel_PlayMessage::Type;

namespace {

/// The whole screen over a match world, set up as the match scene does it.
struct OpenScreen : BattleScreen {
    // The base class has already made uiEvent, so ui can refer to it. The mode comes first because
    // it decides the layout, and the layout is handed to the scene before Initialize(), which
    // looks up its parts in it. The remaining calls fill those parts and need them bound.
    explicit OpenScreen(Mode mode, std::unique_ptr<ZKGameMissionBase> mission = nullptr)
        : BattleScreen(std::move(mission)) {
        GameInfo::Singleton()->mode = mode;
        Object* rig = Object::Make("CameraRig");
        eye = Object::Make("Camera", rig)->Add<engine::Camera>();
        rig->Add<ZKCameraManager>();
        const char* layout = mode == Mode::Arena ? "ArenaUI" : "NewBattleUI2";
        root = engine::Instantiate(std::string("Base/UI/Prefabs/") + layout);
        scene->object_UIScreenSpace = root;
        EXPECT_TRUE(ui.Initialize());
        ui.SetMiniMap();
        ui.SetInformation();
        ui.InitializeTimeLabel();
    }

    /// Frames of the screen; the match stands still.
    void Run(float seconds) {
        // Steps of 0.05 seconds. The small margin keeps a rounding remainder from adding a frame,
        // so Run(0.1f) is two steps.
        for (float left = seconds; left > 0.001f; left -= 0.05f) {
            match.app.Frame(0.05f);
            // The interface is driven by hand after each frame of the app, since no running match
            // does it here.
            ui.Process();
        }
    }
    static std::string TextOf(const engine::Label* label) { return label ? label->text : "missing"; }

    // The camera of the match, not the one of the interface; its picture turns grey while the
    // champion is dead.
    engine::Camera* eye;
    Object* root;
    // Belongs to the scene, so it holds as long as uiEvent isn't replaced.
    ZKUIEvent_GamePlay& ui = *scene->uiEvent;
};

}  // namespace

// Layouts ------------------------------------------------------------------------------------------------------------

TEST(BattleLayout, HasEveryPartThatIsLookedFor) {
    std::string missing;
    // A part that can't be found is reported in the log, so listening there catches them all at
    // once. Lower levels are more severe, hence the "<=" for warnings and worse.
    const auto hear = [&missing](const engine::LogEntry& entry) {
        if (entry.level <= engine::LogLevel::Warning) missing += entry.text + "\n";
    };
    for (const Mode mode : {Mode::Campaign, Mode::Arena, Mode::Challenge, Mode::NormalMatch, Mode::PvE}) {
        const auto before = engine::Log::SetHook(hear);
        // On while the screen is bound, so that the parts for the turn display are looked for as
        // well.
        ZKBuildOptionDefine::displayTurn = true;
        OpenScreen open(mode);
        open.ui.InitBattleInfo();
        ZKBuildOptionDefine::displayTurn = false;
        // Put back within the round: the hook refers to a local variable and must not outlive this
        // test.
        engine::Log::SetHook(before);
    }
    EXPECT_EQ(missing, "") << "parts that the screen itself binds";

    // Paths below the battle interface that have to exist in the layout. An empty list asks for
    // the part alone, and of a numbered row a single member may stand for the rest. The fourth
    // skill button is checked for two level marks, the first three for four.
    struct {
        std::string part;
        std::vector<std::string> children;
    } const looked[] = {
        {"Skillbuttons/SkillButton1",
         {"Icon/Icon", "Icon/Foreground", "SkillUp", "ManaLock", "ToggleState", "CoolTime", "Level/Level4"}},
        {"Skillbuttons/SkillButton2", {"Icon/Icon", "Level/Level4"}},
        {"Skillbuttons/SkillButton3", {"Icon/Icon", "Level/Level4"}},
        {"Skillbuttons/SkillButton4", {"Icon/Icon", "Level/Level2"}},
        {"Skillbuttons/SkillPassive", {"Icon", "Foreground"}},
        {"Skillbuttons/AttackButton", {"Lock"}},
        {"Skillbuttons/TargetButton1", {"Lock"}},
        {"AutoButton", {"AutoEffect"}},
        {"OptionButton", {}},
        {"StatusButton", {}},
        {"ReturnButton", {}},
        {"VirtualPad", {"Base", "Knob"}},
        {"TeamInfo/Player5", {"Picture"}},
        {"EnemyInfo/Player3", {"Lock"}},
        {"TrainSlot/Slot4", {"Icon1", "Icon2", "Icon3", "plus"}},
        {"TrainSlot/UpgradePopup",
         {"SelectedEffect", "Buy", "ArrowEffect", "List5/IconSlot/Icon", "List5/Label - Desc", "List5/Cost/Label"}},
        {"Vote", {"Frame/Yes", "Frame/No"}},
        {"SkillInfo", {"Scroll View/Table/Slot4/Icon", "Scroll View/Table/Slot4/Label - Name"}},
    };
    OpenScreen open(Mode::NormalMatch);
    for (const auto& [part, children] : looked) {
        const Object* found = open.ui.GetBattleUI()->Find(part);
        // Stops here because the children are searched in this part; a missing child is merely
        // noted, so that one run reports them all.
        ASSERT_TRUE(found) << part;
        for (const std::string& child : children)
            EXPECT_TRUE(found->Find(child)) << part << " has no " << child;
    }
}

// Head of the screen -------------------------------------------------------------------------------------------------

TEST(BattleHead, CountsDownAndShowsTheConnection) {
    OpenScreen open(Mode::PvE);
    // A digit stays for five turns, as 5 - turn / 5: turn 4 still shows 5, turn 5 shows 4, turn 24
    // shows 1, and at 25 the countdown is gone. Before the first turn, at -1, it already shows 5.
    const struct {
        int turn;
        const char* digit;
    } turns[] = {{-1, "countdown_05"}, {4, "countdown_05"}, {5, "countdown_04"}, {24, "countdown_01"}, {25, ""}};
    for (const auto& [turn, digit] : turns) {
        open.match.updator.currentTurn = turn;
        open.ui.Process();
        EXPECT_EQ(open.ui.Countdown->Visible(), *digit != 0) << turn;
        if (*digit) {
            EXPECT_EQ(open.ui.CountdownSprite->sprite, digit) << turn;
        }
    }
    // A bound belongs to the better side: 50 milliseconds still give three bars, 51 give two.
    // Above 150 none are left.
    const std::pair<int, int> pings[] = {{0, 3}, {50, 3}, {51, 2}, {100, 2}, {101, 1}, {150, 1}, {151, 0}};
    for (const auto& [milliseconds, bars] : pings) {
        MyInfo::Singleton()->user->ping = milliseconds;
        open.ui.Process();
        EXPECT_EQ(open.ui.pingMark->sprite, "Ui_icon_network_" + std::to_string(bars)) << milliseconds;
    }
}

TEST(BattleHead, TellsWhoHasLeftAndWhatTheMatchWaitsFor) {
    OpenScreen open(Mode::RankMatch);
    RoomInfo& room = *GameInfo::Singleton()->room;
    const auto berta = std::make_shared<UserInfo>(5, "Berta");
    berta->state = UserInfo::GamePlay;
    // The null entries are empty seats, which the notice has to pass over.
    room.userList = {nullptr, berta, nullptr, nullptr, nullptr, nullptr};
    // Builds the expected line from the same key in the current language, so the test doesn't
    // depend on a translation.
    const auto says = [&](const char* key, const char* value) {
        const Object* plate = open.root->Find("BattleUI/ConnectionNotice/Plate");
        const std::string expected = engine::Format(ZKLocalization::getString(key), value);
        return plate->Visible() && plate->Find("Text")->Get<engine::Label>()->text == expected;
    };
    const auto isSilent = [&] { return !open.root->Find("BattleUI/ConnectionNotice/Plate")->Visible(); };
    open.Run(0.1f);
    EXPECT_TRUE(isSilent());
    berta->isAway = true;
    open.Run(0.1f);
    EXPECT_TRUE(says("play_away", "Berta"));
    // Her return and her leaving both happen while the first notice is still up. Neither may be
    // lost or replace the other, so "back" shows after about four seconds and "gone" after four
    // more.
    berta->isAway = false;
    open.Run(0.1f);
    berta->state = UserInfo::None;
    open.Run(4);
    EXPECT_TRUE(says("play_back", "Berta")) << "one after another";
    open.Run(4);
    EXPECT_TRUE(says("play_gone", "Berta"));
    open.Run(4);
    EXPECT_TRUE(isSilent());

    // Makes the match look stuck: the game is on, the room plays, and the updator waits for turn
    // 30 to become ready.
    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GamePlaying;
    room.state = RoomInfo::GamePlay;
    open.match.updator.currentState = ZKFixedUpdator::UpdatorState::WaitingForTurnReady;
    open.match.updator.Turn(open.match.updator.currentTurn = 30);
    open.Run(1);
    EXPECT_TRUE(isSilent()) << "that happens";
    // Adds up to 3.1 seconds of waiting, shown as whole seconds. After the first second there was
    // still no notice, because short waits are normal.
    open.Run(2.1f);
    EXPECT_TRUE(says("play_wait", "3"));
    room.state = RoomInfo::GamePause;
    open.Run(0.1f);
    EXPECT_TRUE(isSilent()) << "the line is gone, and a box says so";
}

TEST(BattleHead, TellsTheWaveAndWhenTheNextOneComes) {
    // The mission gets a plain pointer to this, so it is declared before the screen and destroyed
    // after it.
    auto stage = std::make_unique<StageData>();
    stage->waveList.resize(5);
    auto rules = std::make_unique<ZKGameMission_Campaign>(nullptr);
    // Taken before the move, since the screen's match owns the mission from then on.
    ZKGameMission_Campaign& mission = *rules;
    OpenScreen open(Mode::Campaign, std::move(rules));
    mission.stage = stage.get();
    ZKFixedUpdator::currentTime() = 10;
    open.ui.Process();
    EXPECT_FALSE(open.ui.inGameTime->object->Parent()->Visible()) << "before the first wave";
    EXPECT_TRUE(open.ui.stageTitle->Visible());
    EXPECT_FALSE(open.ui.stageTitle->Find("Name")->Get<engine::Label>()->text.empty());
    // Waves count from 0 inside and from 1 on the screen, so this is "2/5". The next one comes in
    // 57.9 - 10 = 47.9 seconds, and the fraction is cut off to give 00:47.
    mission.wave = 1;
    mission.nextWaveTime = 57.9f;
    open.ui.Process();
    EXPECT_TRUE(open.ui.inGameTime->object->Parent()->Visible());
    EXPECT_FALSE(open.ui.stageTitle->Visible());
    EXPECT_TRUE(open.ui.inGameTime->text.ends_with(" 2/5\n00:47")) << open.ui.inGameTime->text;
    // One second in the past: the display stops at 00:00 and doesn't go negative.
    mission.nextWaveTime = 9;
    open.ui.Process();
    EXPECT_TRUE(open.ui.inGameTime->text.ends_with("\n00:00")) << open.ui.inGameTime->text;
}

TEST(BattleHead, LifeOfArenaTeamsTrailsBehind) {
    auto rules = std::make_unique<ZKGameMission_Arena>(nullptr);
    ZKGameMission_Arena& mission = *rules;
    OpenScreen open(Mode::Arena, std::move(rules));
    mission.BlueHP = mission.BlueHPMax = mission.RedHP = 400;
    // With a maximum of 0 there is nothing to divide by, and the bar has to be empty.
    mission.RedHPMax = 0;
    open.Run(0.05f);
    EXPECT_EQ(open.ui.inGameTime->text, "99");
    EXPECT_EQ(open.ui.redHP->fill, 0) << "a team without life";
    mission.isMissionStarted = true;
    // 42.5 seconds are left and stay so, because the match time stands still; the label cuts them
    // to 42.
    mission.endTime = ZKFixedUpdator::currentTime() + 42.5f;
    mission.BlueHP = 200;
    // The front bar drops to 200 / 400 = 0.5 at once. The one behind it moves at about 0.5 per
    // second: after half a second it is halfway, near 0.75, and after 1.1 seconds it has stopped
    // exactly at 0.5.
    open.Run(0.5f);
    EXPECT_EQ(open.ui.inGameTime->text, "42");
    EXPECT_EQ(open.ui.blueHP->fill, 0.5f);
    EXPECT_NEAR(open.ui.blueHP2->fill, 0.75f, 0.03f);
    open.Run(0.6f);
    EXPECT_EQ(open.ui.blueHP2->fill, 0.5f);
    mission.endTime = -1;
    open.Run(0.05f);
    EXPECT_EQ(open.ui.inGameTime->text, "42") << "the end keeps the last second";
}

TEST(BattleHead, OnePanelCountsRespawnAndRecall) {
    OpenScreen open(Mode::NormalMatch);
    ZKUIEvent_GamePlay& ui = open.ui;
    ui.SetRecallCounter(true);
    ui.SetRecallTime(8);
    EXPECT_FALSE(open.eye->grey);

    ui.SetRespawnCounter(true);  // the champion has died on its way home
    // The label rounds up, so 7.2 shows 8 and a running count doesn't show 0 early. As the first
    // value it also becomes the whole of the bar.
    ui.SetRespawnCoolTimeValue(7.2f);
    EXPECT_EQ(ui.progressCount->text, "8");
    EXPECT_EQ(ui.progressBar1->fill, 1);
    EXPECT_TRUE(open.eye->grey);
    // Late calls of the interrupted recall. Neither its time nor its end may touch a panel that
    // now counts the respawn.
    ui.SetRecallTime(1);
    ui.SetRecallCounter(false);
    // Opening the counter again while it runs keeps 7.2 as the whole, so 3.6 fills half the bar; a
    // fresh start would fill it completely.
    ui.SetRespawnCounter(true);
    ui.SetRespawnCoolTimeValue(3.6f);
    EXPECT_TRUE(ui.progressPanel->Visible()) << "the end of a recall hides only a recall";
    EXPECT_EQ(ui.progressCount->text, "4");
    EXPECT_FLOAT_EQ(ui.progressBar2->fill, 0.5f);
    ui.SetRespawnCounter(false);
    EXPECT_FALSE(ui.progressPanel->Visible());
    EXPECT_FALSE(open.eye->grey);
}

// Upgrades and keys --------------------------------------------------------------------------------------------------

TEST(BattleUpgrades, OneFreeSlotAtATime) {
    OpenScreen open(Mode::NormalMatch);
    // The slots and the popup look upgrades up in this table, so it is loaded before they are
    // used.
    ResourceInfoManager::Singleton()->featureInfo = FeatureInfo::Load();
    using State = UIButtonFeature::SlotState;
    // Reads the slots in order, so one comparison shows that a single slot at most is free.
    const auto states = [&] {
        std::vector<State> all;
        for (const UIButtonFeature* slot : open.ui.trainButton)
            all.push_back(slot->State());
        return all;
    };
    // From here on the slots hear of the champion's money, which decides about the plus sign.
    open.ui.AddInventoryObserver(open.hero->Inventory());
    EXPECT_EQ(states(), (std::vector{State::Unlock, State::Lock, State::Lock, State::Lock}));
    EXPECT_FALSE(open.ui.trainButton[0]->plusInfo->Visible());
    open.hero->Inventory()->SetMoneyReal(5000);
    // Observers are told by this call and not by the match, which stands still.
    open.hero->Inventory()->ProcessNotifyToObserver();
    EXPECT_TRUE(open.ui.trainButton[0]->plusInfo->Visible()) << "money has come";

    // Filling a slot frees the next one. Emptying it below locks that one again, so the states
    // follow from the upgrades at hand and not from what was once unlocked.
    open.hero->Feature()->SetFeature(0, 1, 2);
    open.ui.UpdateFeatureSlot(0);
    EXPECT_EQ(states(), (std::vector{State::IsSet, State::Unlock, State::Lock, State::Lock}));
    open.hero->Feature()->featureSlot[0] = {};
    open.ui.UpdateFeatureSlot(0);
    EXPECT_EQ(states(), (std::vector{State::Unlock, State::Lock, State::Lock, State::Lock})) << "taken back";

    const auto isOpen = [&] { return open.ui.featureUpgradePopup->IsOpened(); };
    open.ui.OpenFeatureUpgradePopup(0);
    EXPECT_TRUE(isOpen());
    // A call for another slot switches the open popup over; a second call for the slot it already
    // shows closes it.
    open.ui.OpenFeatureUpgradePopup(1);
    EXPECT_TRUE(isOpen()) << "for the other slot";
    open.ui.OpenFeatureUpgradePopup(1);
    EXPECT_FALSE(isOpen());
}

TEST(BattleKeys, BackClosesOneThingAtATime) {
    OpenScreen open(Mode::NormalMatch);
    ResourceInfoManager::Singleton()->featureInfo = FeatureInfo::Load();
    open.ui.OpenFeatureUpgradePopup(0);
    open.ui.skillInfo->SetVisible(true);
    // Hides the board while filling it, so the board is shown after this call.
    open.ui.InitBattleInfo();
    open.ui.battleInfoPanel->SetVisible(true);
    // A static switch that would hold the key in later tests too, so it is cleared as soon as the
    // point is made.
    TutorialManager::isPlayTutorial() = true;
    open.ui.OnClickBack();
    EXPECT_TRUE(open.ui.featureUpgradePopup->IsOpened()) << "lessons hold the key";
    TutorialManager::isPlayTutorial() = false;
    // All three are open now, and each press takes one: first the upgrades, then the skills, then
    // the board. With nothing left to close, the fourth press opens the options.
    open.ui.OnClickBack();
    EXPECT_FALSE(open.ui.featureUpgradePopup->IsOpened());
    EXPECT_TRUE(open.ui.skillInfo->Visible());
    open.ui.OnClickBack();
    EXPECT_FALSE(open.ui.skillInfo->Visible());
    EXPECT_TRUE(open.ui.battleInfoPanel->Visible());
    open.ui.OnClickBack();
    EXPECT_FALSE(open.ui.battleInfoPanel->Visible());
    EXPECT_FALSE(open.ui.optionPopup->object->Visible());
    open.ui.OnClickBack();
    EXPECT_TRUE(open.ui.optionPopup->object->Visible());
}

// Stages -------------------------------------------------------------------------------------------------------------

TEST(BattleStage, ShowsItsRewardsAndPausesForTheOptions) {
    OpenScreen open(Mode::Campaign);
    open.ui.SetRewardValue(1);  // only challenges count
    DungeonManager::Singleton()->SetDungeon(DungeonManager::FirstChallenge + 1);
    GameInfo::Singleton()->mode = Mode::Challenge;
    // The mode and the dungeon have changed since the screen was built, and binding it again makes
    // it take them in. Campaign and Challenge share a layout, so the parts are the same.
    open.ui.Initialize();
    const Object* reward = open.ui.GetBattleUI()->Find("GetItemSlot");
    EXPECT_TRUE(reward->Visible());
    EXPECT_EQ(reward->Find("Icon")->Get<Sprite>()->sprite, "ui_icon_enchantstone");
    // Large enough to need a separator between the thousands; gaining something also starts the
    // effect.
    open.ui.SetRewardValue(12345);
    EXPECT_EQ(open.ui.getItemSlotLabel->text, "12,345");
    EXPECT_TRUE(open.ui.getItemSlotEffct->Visible());
    EXPECT_GT(open.ui.PlayerInfo[0]->object->Position().y, open.ui.inGameTime->object->Position().y - 0.05f)
        << "no small map above the portraits";

    const ZKCustomTime& time = *open.match.updator.customTime;
    // In a stage the match time stops with the speed at 0 and goes on at 1. In the online mode
    // below the same call has to leave the 1 untouched, since others are playing.
    open.ui.GameStop();
    EXPECT_EQ(time.timeSpeed, 0);
    open.ui.GameResume();
    EXPECT_EQ(time.timeSpeed, 1);
    GameInfo::Singleton()->mode = Mode::PvE;
    open.ui.GameStop();
    EXPECT_EQ(time.timeSpeed, 1) << "an online match goes on";
}

// Small map ----------------------------------------------------------------------------------------------------------

TEST(BattleMap, ShowsWhoIsSeenOnEvery31stFrame) {
    OpenScreen open(Mode::NormalMatch);
    // Two different factors, so that mixed-up axes would show: x gives 10 * 2 = 20 across, and z
    // gives -5 * 3 = -15 up.
    open.ui.worldToMinimapCoordRatio_X = 2;
    open.ui.worldToMinimapCoordRatio_Y = 3;
    ZKUnitEntity* minion = open.match.Minion(GameInfo::Red, {10, 0, -5});
    minion->isUIVisible = true;
    minion->currentActivation = ZKEntityObject::ActivationType::WaitToActivate;
    // With timeValue at 1 the next call redraws the map at once, which saves the wait between two
    // redraws.
    const auto refresh = [&] {
        open.ui.timeValue = 1;
        open.ui.UpdateMiniMap();
    };
    refresh();
    EXPECT_FALSE(minion->miniMapTransform) << "not there yet";
    minion->currentActivation = ZKEntityObject::ActivationType::Activated;
    // The refresh above has just redrawn the map, so the next 30 calls leave it alone although the
    // minion is now active. The 31st puts up its sign.
    for (int i = 0; i < 30; ++i)
        open.ui.UpdateMiniMap();
    EXPECT_FALSE(minion->miniMapTransform);
    open.ui.UpdateMiniMap();
    ASSERT_TRUE(minion->miniMapTransform);
    EXPECT_EQ(minion->miniMapTransform->LocalPosition(), (engine::Vector3{20, -15, 0}));
    EXPECT_EQ(minion->miniMap->sprite, "minimap_minion");
    EXPECT_EQ(minion->miniMap->color.r, 1);

    // A unit out of sight keeps its sign, which is hidden and later shown again. The pointer
    // compared below proves that no second one is made.
    minion->isUIVisible = false;
    refresh();
    EXPECT_FALSE(minion->miniMapTransform->Visible());
    minion->isUIVisible = true;
    const Object* sign = minion->miniMapTransform;
    refresh();
    EXPECT_EQ(minion->miniMapTransform, sign);
    EXPECT_TRUE(sign->Visible());
}

TEST(BattleMap, OneFindsOneselfAmongOthers) {
    OpenScreen open(Mode::NormalMatch);
    ZKUnitEntity* ally = open.match.Hero(GameInfo::Blue);
    // Both must be seen, or the map would make no signs for them.
    for (ZKUnitEntity* hero : {open.hero, ally})
        hero->isUIVisible = true;
    open.ui.timeValue = 1;
    open.ui.UpdateMiniMap();
    ASSERT_TRUE(open.hero->miniMapTransform && ally->miniMapTransform);
    EXPECT_TRUE(open.hero->miniMapTransform->Find("Own")->Visible());
    EXPECT_FALSE(ally->miniMapTransform->Find("Own")->Visible());
    // One's own picture lies above even the border of an ally, so it stays in view where signs
    // overlap.
    EXPECT_GT(open.hero->miniMapTex->depth, ally->border->depth);
    EXPECT_EQ(open.hero->border->sprite, ally->border->sprite) << "his side still shows";
}

// Score board and result ---------------------------------------------------------------------------------------------

TEST(BattleScore, TheResultTakesTheRowsOfTheBoard) {
    OpenScreen open(Mode::PvE);
    GameInfo::Result& result = GameInfo::Singleton()->result;
    // Leftovers in every row, so that a name which isn't overwritten would be noticed.
    result.userName.fill("somebody of the last match");
    open.match.Hero(GameInfo::Blue)->linkedUserData = std::make_shared<UserInfo>(6, "Kim");  // two against two
    ZKUnitEntity* rival = open.match.Hero(GameInfo::Red);
    // The number 0 marks a user as the computer; the others here have numbers of their own.
    for (ZKUnitEntity* computers : {rival, open.match.Hero(GameInfo::Red)})
        computers->linkedUserData = std::make_shared<UserInfo>(0, "Agni");
    // Carries the champion's number 7, which has to come out again as champId of the first row.
    open.hero->entityCode = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Hero, 7, 0);
    open.hero->linkedUserData = std::make_shared<UserInfo>(5, "Mo");
    open.ui.InitBattleInfo();
    EXPECT_FALSE(open.ui.battleInfoPanel->Visible());
    // Rows 0 to 2 are the blue side and 3 to 5 the red one. With two against two, rows 2 and 5
    // stay empty, but the first red row is still row 3.
    EXPECT_FALSE(open.ui.battleInfoSlot[2]);
    EXPECT_FALSE(open.ui.battleInfoPanel->Find("blue_hero_3")->Visible());
    EXPECT_EQ(open.ui.battleInfoSlot[0]->userNameLabel->text, "Mo");
    EXPECT_TRUE(open.ui.battleInfoSlot[3]->userNameLabel->text.ends_with(" AI"));

    rival->Achievement()->KillCount = 3;
    rival->Achievement()->AssistCount = 7;
    // Binding the board again has to work on a board that is already filled; the row then reads
    // kills, deaths and assists.
    open.ui.InitBattleInfo();
    open.ui.battleInfoPanel->SetVisible(true);
    open.ui.Process();
    EXPECT_EQ(open.ui.battleInfoSlot[3]->killDeathLabel->text, "3 / 0 / 7");

    ResourceInfoManager::Singleton()->featureInfo = FeatureInfo::Load();
    *open.hero->Feature()->GetSlot(1) = {.step1 = 4};
    // Just the first step of the slot is set, so one icon appears and the second stays hidden.
    open.ui.Process();
    const Object* upgrade = open.ui.battleInfoSlot[0]->itemSlot[1];
    const auto* first = upgrade->Find("Icon1")->Get<Sprite>();
    EXPECT_TRUE(first->object->Visible());
    EXPECT_EQ(first->sprite, "training_05");
    EXPECT_EQ(first->size, (engine::Vector2{76, 76}));
    EXPECT_FALSE(upgrade->Find("Icon2")->Visible()) << "not taken yet";

    // Differs from the sum of the rows, which is 3, so the team score has to come from the team
    // itself.
    open.match.world.GetTeamInfoByForce(GameInfo::Red)->killCount = 12;
    // Copies the rows into the result that outlives this screen. Places are kept, so an empty row
    // gives champion 0, and a computer's row gives no name instead of the old one.
    open.ui.SetResultModal();
    EXPECT_EQ(result.userCount, 4);
    EXPECT_EQ(result.myChampSlot, 0);
    EXPECT_EQ(result.champId[0], 7u);
    EXPECT_EQ(result.champId[5], 0u);
    EXPECT_EQ(result.userName[0], "Mo");
    EXPECT_EQ(result.userName[3], "");
    EXPECT_EQ(result.userIcon[3], 0) << "the computer's";
    EXPECT_EQ(result.userScore[3], "3 / 0 / 7");
    EXPECT_EQ(result.redTeamScore, "12 / 0 / 0");

    // The same rows under another mode: the mark " AI" belongs to PvE, and here the plain name
    // must appear.
    GameInfo::Singleton()->mode = Mode::NormalMatch;
    open.ui.InitBattleInfo();
    EXPECT_EQ(open.ui.battleInfoSlot[3]->userNameLabel->text, "Agni") << "passes for a player";
}

TEST(BattleScore, TheBoardOfAVictoryIsSeenForThreeSeconds) {
    OpenScreen open(Mode::NormalMatch);
    // Runs up to its first wait at once, so the battle interface is hidden before any frame. The
    // steps below then add up: no result at 0.3 seconds, fully visible at 2.1, still running at
    // 3.3 and done by 3.7.
    const engine::TaskHandle board = engine::Start(open.root->Get<engine::Root>(), open.ui.ShowResult(1));
    EXPECT_FALSE(open.ui.battleUI->Visible());
    open.Run(0.3f);
    EXPECT_FALSE(open.ui.resultUI->Visible());
    open.Run(1.8f);
    EXPECT_TRUE(open.ui.resultUI->Find("Win")->Shown());
    EXPECT_FALSE(open.ui.resultUI->Find("Lose")->Shown());
    EXPECT_EQ(engine::GetAlpha(open.ui.resultUI), 1);
    open.Run(1.2f);
    EXPECT_TRUE(board.Running());
    open.Run(0.4f);
    EXPECT_FALSE(board.Running());
}

// Banners ------------------------------------------------------------------------------------------------------------

TEST(BattleBanner, AnnouncesOneAfterTheOther) {
    OpenScreen open(Mode::NormalMatch);
    ZKUILabel_PlayMessage& banner = *open.ui.playMessageView;
    ZKUnitEntity* rival = open.match.Hero(GameInfo::Red);
    // Read when the kill is queued, so it is set before the messages are.
    rival->Achievement()->comboKill = 2;
    banner.PlayMessage(Message::SpawnSuperMinion);
    banner.PlayMessage(Message::ChampionKill, {rival, open.hero});
    // Has a killer but no victim, and so must not produce a banner.
    banner.PlayMessage(Message::ChampionKill, {rival});
    open.Run(0.1f);
    EXPECT_EQ(banner.sprGuideLine->sprite, ZKUILabel_PlayMessage::GUIDE_LINE_PURPLE);
    EXPECT_FALSE(banner.sprLeftFrame->object->Visible());
    // At 2.9 seconds the first banner is fading; at 3.2 the second has taken its place at full
    // strength. The killer's side frames the left and the victim's the right.
    open.Run(2.8f);
    EXPECT_LT(banner.sprMessageText->color.a, 0.7f) << "it fades";
    open.Run(0.3f);
    EXPECT_EQ(banner.sprGuideLine->sprite, ZKUILabel_PlayMessage::GUIDE_LINE_RED);
    EXPECT_TRUE(banner.sprMessageText->sprite.starts_with("play_txt_07-"));
    EXPECT_EQ(banner.sprLeftFrame->sprite, "frame_Master_red");
    EXPECT_EQ(banner.sprRightFrame->sprite, "frame_Master_blue");
    EXPECT_EQ(banner.sprMessageText->color.a, 1);
    // At 5.2 seconds the kill has ended, and a third banner would be up if the message without a
    // victim had been accepted.
    open.Run(2);
    EXPECT_FALSE(banner.objMessageText->Visible()) << "a kill without a victim is none";
}

TEST(BattleBanner, SaysWhatHasHappened) {
    OpenScreen open(Mode::NormalMatch);
    ZKUILabel_PlayMessage& banner = *open.ui.playMessageView;
    ZKUnitEntity* rival = open.match.Hero(GameInfo::Red);
    ZKUnitEntity* minion = open.match.Minion(GameInfo::Blue);
    // Looks at the newest queued entry without running a frame, so nothing is played or removed in
    // between. It fits messages that are accepted, since a refused one would leave an older entry
    // at the end.
    const auto last = [&](Message type, const std::vector<ZKUnitEntity*>& units) {
        banner.PlayMessage(type, units);
        return banner.reservedPlayMessage.back();
    };
    // The one unit given is on the losing side, so its colour goes to the right frame and the left
    // one stays empty.
    auto tower = last(Message::TowerDestroyed, {minion});
    EXPECT_EQ(tower.leftFrameName, "");
    EXPECT_EQ(tower.rightFrameName, ZKUILabel_PlayMessage::TOWER_BLUE);
    EXPECT_EQ(tower.soundName, "VC_TowerDestruction");

    // One kill for his team and none for the other makes it the first of the match. Once the
    // rivals have a kill too, the same message gets the ordinary sound.
    open.hero->Achievement()->comboKill = 1;
    open.hero->TeamInfo()->killCount = 1;
    EXPECT_EQ(last(Message::ChampionKill, {open.hero, rival}).soundName, "VC_FirstKill");
    rival->TeamInfo()->killCount = 1;
    EXPECT_EQ(last(Message::ChampionKill, {open.hero, rival}).soundName, "VC_ChampionKill");
    // The voice depends on the killer's side as seen by the local player, hence another sound when
    // the rival kills.
    rival->Achievement()->comboKill = 1;
    EXPECT_EQ(last(Message::ChampionKill, {rival, open.hero}).soundName, "VC_ChampionKillFoe");
    EXPECT_EQ(last(Message::Thwarted, {rival, open.hero}).soundName, "VC_ChampionControl");

    const size_t count = banner.reservedPlayMessage.size();
    ZKGlobalData::Singleton()->isRejoining = true;
    banner.PlayMessage(Message::Start);
    // Cleared before the mode changes, so that the second refusal is due to the stage alone.
    ZKGlobalData::Singleton()->isRejoining = false;
    GameInfo::Singleton()->mode = Mode::Challenge;
    banner.PlayMessage(Message::Start);
    EXPECT_EQ(banner.reservedPlayMessage.size(), count) << "not while rejoining, not in stages";
}
