/*
 * Lists the stages of the dungeon chosen in DungeonManager, with stars and locks for one of three
 * levels, and starts or sweeps the chosen stage. InitStage builds the rows and then runs
 * UpdateStage and UpdateInfo, in that order, because the first works out `last`, against which the
 * second checks the go button. A new level repeats both, a tap on a stage only the second. The
 * chosen stage lives in DungeonManager, while the level lives here and is handed over just before
 * a match or a sweep. A second component lists the dungeons themselves.
 */
#include "lobby/modes/UILobbyStage.h"

#include <algorithm>

#include "account/CampaignRules.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "match/DungeonManager.h"
#include "net/Web.h"

using engine::Object;
using engine::ToText;

static constexpr int LevelToggles = 4;  // their group
static constexpr int Sweeps = 1;        // at once, for a ticket each
static constexpr const char* Bright = "[f8f8f8]";

// Stages -------------------------------------------------------------------------------------------------------------

static void Enable(engine::Button* button, bool on) {
    if (!button) return;
    // The button and its toggle sit on the same object and are switched together, so that a closed
    // level can be neither pressed nor chosen.
    button->usable = on;
    if (auto* toggle = button->Get<engine::Toggle>()) toggle->usable = on;
}

// The drops come as bare codes, so each is shown with a count of 1. Without a grid, FillRows is
// given null as the parent.
static void ShowRewards(engine::Grid* grid, const std::vector<uint32_t>& codes) {
    FillRows(grid ? grid->object : nullptr, "Lobby/Slot_Item", codes, [](Object* row, uint32_t code) {
        auto item = std::make_shared<ItemInfo>();
        item->code = code;
        item->count = 1;
        row->SetLocalScale({0.8f, 0.8f, 1});
        row->Get<UILobbyItemSlot>()->Init(item);
    });
}

void UILobbyStage::InitStage() {
    DungeonManager& dungeons = *DungeonManager::Singleton();
    const DungeonData* dungeon = dungeons.getDungeon();
    // An empty list must leave here, because back() below needs at least one stage.
    if (!dungeon || dungeon->stageList.empty() || !stageGrid) return;
    const std::string code = ToText(dungeon->code);
    SetText(FindPart<engine::Label>(Info, "Dungeon/label"), Bright + dungeon->name);
    SetText(FindPart<engine::Label>(Info, "Dungeon/text"), Bright + ZKLocalization::getString("DungeonContent" + code));
    // The last stage decides which levels open: stars there on normal (index 0) open elite, and
    // stars there on elite (index 1) open raid.
    const auto& clear = dungeon->stageList.back().clear;
    Enable(eliteBtn, clear[0] != 0);
    Enable(raidBtn, clear[1] != 0);
    level = dungeons.Level();
    // The order is that of the level numbers, 0 normal, 1 elite, 2 raid, because the loop compares
    // the index with `level`.
    engine::Toggle* toggles[] = {normalBtn, eliteBtn ? eliteBtn->Get<engine::Toggle>() : nullptr,
                                 raidBtn ? raidBtn->Get<engine::Toggle>() : nullptr};
    for (int i = 0; i < 3; ++i)
        if (toggles[i]) toggles[i]->SetQuiet(i == level);
    int number = 0;
    FillRows(stageGrid->object, "Lobby/Stage", dungeon->stageList, [&](Object* row, const StageData& stage) {
        // The name carries the row's index: OnClickStage reads it back as the stage number, and
        // the title's key is built from it. In a dungeon with code 3 the second row is named 1 and
        // takes its title from Stage3_1.
        row->name = ToText(number);
        // Five borders take turns, so row 7 gets img_s2.
        if (auto* border = FindPart<engine::Sprite>(row, "InnerBorder")) border->sprite = "img_s" + ToText(number % 5);
        SetText(FindPart<engine::Label>(row, "Label - Title"),
                Bright + ZKLocalization::getString("Stage" + code + "_" + row->name));
        ShowPart(FindPart(row, "Boss"), stage.isBoss);
        ShowPart(FindPart(row, "Select"), number == dungeons.Stage());
        ++number;
    });
    UpdateStage();
    UpdateInfo();
}

/// A stage opens with the one before it.
void UILobbyStage::UpdateStage() {
    const DungeonData* dungeon = DungeonManager::Singleton()->getDungeon();
    if (!dungeon || !stageGrid) return;
    // The first stage is open at all times, and each later one needs a star on the stage before
    // it. With stars 3, 1, 0, 0 the rows 0 to 2 are open, row 3 is locked and `last` ends as 2.
    bool isOpen = true;
    // The shorter of the two counts keeps both the row and the stage index in range if the grid
    // and the list differ.
    const int count = std::min(stageGrid->object->ChildCount(), static_cast<int>(dungeon->stageList.size()));
    for (int i = 0; i < count; ++i) {
        const Object* row = stageGrid->object->Child(i);
        const int stars = dungeon->stageList[static_cast<size_t>(i)].clear[static_cast<size_t>(level)];
        ShowPart(FindPart(row, "Star"), isOpen);
        ShowPart(FindPart(row, "Lock"), !isOpen);
        for (int star = 0; star < 3; ++star)
            ShowPart(FindPart(row, "Star/" + ToText(star)), star < stars);
        // Overwritten by each open row, so the highest open index remains after the loop.
        if (isOpen) last = i;
        isOpen = isOpen && stars != 0;
    }
}

void UILobbyStage::UpdateInfo() {
    const DungeonManager& dungeons = *DungeonManager::Singleton();
    const StageData* stage = DungeonManager::Singleton()->getStage();
    // Without a chosen stage the rewards, prices and buttons stay as they were.
    if (!stage) return;
    ShowRewards(rewardGrid, stage->getDrops());
    const std::string energy = ToText(CampaignRules::Energy(*stage, level));
    SetText(FindPart<engine::Label>(goBtn, "Energy"), energy);
    SetText(FindPart<engine::Label>(lootBtn, "Energy"), energy);
    SetText(FindPart<engine::Label>(lootBtn, "Ticket"), ToText(Sweeps));
    // Going needs only an open stage. A sweep asks for more: the stage must count as mastered with
    // the stars it has on this very level.
    if (goBtn) goBtn->usable = dungeons.Stage() <= last;
    if (lootBtn) lootBtn->usable = CampaignRules::IsMastered(*stage, stage->clear[static_cast<size_t>(level)]);
}

void UILobbyStage::OnChangeLevel() {
    const engine::Toggle* chosen = engine::Toggle::ActiveOf(LevelToggles);
    const std::string name = chosen ? chosen->object->name : "";
    // The level is read from the name of the active toggle's object, so these strings must equal
    // the names in the layout letter for letter. No active toggle, or another name, means normal.
    const int next = name == "Eilte" ? 1 : name == "Raid" ? 2 : 0;
    if (next == level) return;
    // DungeonManager isn't told yet. InitStage reads the level from there, so a choice that led to
    // no match or sweep is replaced when the list is shown again.
    level = next;
    UpdateStage();
    UpdateInfo();
}

void UILobbyStage::OnClickStage(Object* row) {
    if (!row || !stageGrid) return;
    DungeonManager& dungeons = *DungeonManager::Singleton();
    // The old mark has to go before SetStage, since Stage() is the only record of which row had
    // it. Tapping the same row again hides its mark and shows it once more below.
    if (const Object* before = stageGrid->object->Child(dungeons.Stage())) ShowPart(FindPart(before, "Select"), false);
    dungeons.SetStage(engine::IntOr(row->name));
    ShowPart(FindPart(row, "Select"), true);
    UpdateInfo();
}

// Ways to it ---------------------------------------------------------------------------------------------------------

void UILobbyStage::OnClickGo() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    MyInfo& me = *MyInfo::Singleton();
    // The order matters: the stage is tested for null before its energy is asked for, and the
    // energy is looked at only if there is space.
    if (!stage || !me.isSpace() || !me.checkEnergy(CampaignRules::Energy(*stage, level))) return;
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::Campaign;
    game.team = GameInfo::Blue;
    game.match = GameInfo::Three;
    // Everything about the match is written to the shared objects before the scene is loaded, as
    // LoadScene is given nothing but a name.
    DungeonManager::Singleton()->SetLevel(level);
    engine::LoadScene("MatchRoom");
}

static engine::Task Sweep() {
    const int result = co_await Locked(Web().DungeonLoot(Sweeps));
    // The spoils are shown only after the server has agreed; any other result ends the task
    // without them.
    if (result == WebServerRequest::Success) UILobbyCampaignMap::ShowSpoils();
}

void UILobbyStage::OnClickLoot() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    if (!stage || !UILobbyCampaignMap::CanSweep(*stage, level, Sweeps)) return;
    // The request carries just the number of sweeps, so mode and level are set in the shared
    // objects before it is sent.
    GameInfo::Singleton()->mode = GameInfo::Mode::Campaign;
    DungeonManager::Singleton()->SetLevel(level);
    // Handed to LobbyManager rather than started on this component, so the sweep doesn't belong to
    // the list that was tapped.
    LobbyManager::Run(Sweep());
}

// Dungeons -----------------------------------------------------------------------------------------------------------

void UILobbyDungeon::Loaded() {
    // The position is the value of DungeonData::day, 0 for Monday to 6 for Sunday, and the strings
    // are keys for the localization, so neither order nor spelling can change alone.
    static constexpr const char* days[] = {"Mon", "Tue", "Wen", "Thu", "Fri", "Sat", "Sun"};
    int number = 0;
    FillRows(dungeonGrid ? dungeonGrid->object : nullptr, "Lobby/Dungeon", DungeonManager::Singleton()->dungeonList,
             [&number](Object* row, const DungeonData& dungeon) {
                 row->name = ToText(dungeon.code);
                 SetText(FindPart<engine::Label>(row, "Label - Title"), dungeon.name);
                 // A day outside 0 to 6 means that no day is named, and the description is left
                 // empty.
                 const bool hasDay = dungeon.day >= 0 && dungeon.day < static_cast<int>(std::size(days));
                 SetText(FindPart<engine::Label>(row, "Label - Desc"),
                         hasDay ? ZKLocalization::getString(days[dungeon.day]) + "  [f3c02a]" +
                                      ZKLocalization::getString("OPEN") + Bright
                                : std::string());
                 // The number isn't wrapped round as it is for stages, so each dungeon in the list
                 // needs a picture of its own.
                 if (auto* border = FindPart<engine::Sprite>(row, "InnerBorder"))
                     border->sprite = "img_d" + ToText(number);
                 ++number;
             });
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyStage() {
    using Stages = UILobbyStage;
    // The fields named here are those that come from the layout. `level` and `last` are worked out
    // while running and stay out.
    engine::Describe<Stages>("UILobbyStage")
        .Fields<&Stages::stageGrid, &Stages::rewardGrid, &Stages::normalBtn, &Stages::eliteBtn, &Stages::raidBtn,
                &Stages::goBtn, &Stages::lootBtn, &Stages::Info>()
        .Operations<&Stages::OnClickStage, &Stages::OnChangeLevel, &Stages::OnClickGo, &Stages::OnClickLoot>();
    engine::Describe<UILobbyDungeon>("UILobbyDungeon").Fields<&UILobbyDungeon::dungeonGrid>();
    engine::Describe<UILobbySingleMode>("UILobbySingleMode").Base<UILobbyPanel>();
}
