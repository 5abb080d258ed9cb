/*
 * Draws the campaign road and lets the player travel along it, switch between normal and elite,
 * and choose a stage. Loaded caches the layout's parts and fills its places with slots; Open picks
 * the level and calls ShowLevel, which redraws the slots and then centres the area of lastStage.
 * UpdateAllStage has to come before MoveToCurArea, because it is what brings lastStage up to date.
 * Stage data and the final choice live in DungeonManager: OnClickStage writes area, stage and
 * level there before the popup opens. curArea remembers one area for each level.
 */
#include "lobby/modes/UILobbyCampaignMap.h"

#include <algorithm>
#include <cmath>

#include "account/CampaignRules.h"
#include "account/MyInfo.h"
#include "account/states/ModeStates.h"
#include "data/GameInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "match/DungeonManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/UILobbyInfoMsg.h"
#include "ui/ZKSoundContainer.h"

using engine::Object;
using engine::ToText;

static constexpr int StagesOfArea = DungeonManager::StagesPerDungeon;
// Six areas of 15 stages give 90. A lastStage that reaches this number points at no stage, so it
// must be checked before it is used as an index.
static constexpr int Stages = UILobbyCampaignMap::MaxArea * StagesOfArea;
using enum CampaignRules::Level;

// What it is made of -------------------------------------------------------------------------------------------------

void UILobbyCampaignMap::Loaded() {
    worldMap = FindPart(object, "WorldMap");
    guideArrow = FindPart(object, "WorldMap/GuideArrow");
    for (size_t i = 0; i < lands.size(); ++i) {
        lands[i] = FindPart<engine::Picture>(worldMap, "Land" + ToText(i + 1));
        // Hidden at first, because ShowLands takes a visible land as one it has already dealt
        // with.
        if (lands[i]) lands[i]->object->SetVisible(false);
    }
    prev = FindPart(object, "Navigator/Prev");
    next = FindPart(object, "Navigator/Next");
    chapterLabel = FindPart<engine::Label>(object, "Navigator/Chapter/Label");
    starLabel = FindPart<engine::Label>(object, "Navigator/Chapter/Stars");
    levelButton = {FindPart(object, "Navigator/LevelButton/Normal"), FindPart(object, "Navigator/LevelButton/Elite")};
    stageInfoPopup = FindPart(object, "StageInfo");
    selectChampPopup = FindPart(object, "SelectChamp");
    sweepResultPopup = FindPart(object, "SweepResult");
    champTable = FindPart(object, "SelectChamp/ChampList/ScrollView/Table");
    // Needs worldMap, since the area places are looked up beneath it.
    MakeSlots();
}

/// The layout marks where stages lie; each place is named after its stage: 101 to 115, 201 and so on.
void UILobbyCampaignMap::MakeSlots() {
    for (int area = 0; area < MaxArea; ++area) {
        Object* place = areaList[static_cast<size_t>(area)] = FindPart(worldMap, "Area" + ToText(area + 1));
        const DungeonData* dungeon = DungeonManager::Singleton()->getDungeon(area);
        if (!place || !dungeon) continue;
        // The layout and the data may differ in length; the smaller count keeps the index valid in
        // both.
        const int count = std::min(place->ChildCount(), static_cast<int>(dungeon->stageList.size()));
        for (int i = 0; i < count; ++i) {
            Object* anchor = place->Child(i);
            // The fifth stage of the second area becomes 2 * 100 - 1 + 1 + 5 - 0, that is 205.
            // OnClickStage takes the number apart again, so both must keep the same scheme.
            anchor->name = ToText((area + 1) * 100 + i + 1);
            const bool isBoss = dungeon->stageList[static_cast<size_t>(i)].isBoss;
            Object* slot = engine::Instantiate(isBoss ? "Lobby/BossStageSlot" : "Lobby/NormalStageSlot", anchor);
            // OnClickStage reads the stage from the name of the object it is given, so the button
            // is bound to the named anchor and not to the slot.
            if (auto* button = slot ? slot->Get<engine::Button>() : nullptr) button->bound = anchor;
        }
    }
}

// Coming and going ---------------------------------------------------------------------------------------------------

void UILobbyCampaignMap::Open() {
    DungeonManager& dungeons = *DungeonManager::Singleton();
    // The level last used is taken up again, but elite only if the first area has been won
    // through; otherwise the map opens on normal.
    level = dungeons.Level() == 1 && IsOpenElite(0) ? 1 : 0;
    for (const auto& popup : {stageInfoPopup, selectChampPopup, sweepResultPopup})
        ShowPart(popup, false);
    ShowLevel();
    if (!dungeons.IsRetry()) return;
    // Cleared before the popups open, so that the next Open shows the plain map again.
    dungeons.SetIsRetry(false);
    OpenStageInfo();
    OnClickReady();
}

// Returns true when the call has been used up here: a popup was closed, or a single close was
// swallowed while spoils are being laid out. With all set, every popup that is open is closed and
// the result is false.
bool UILobbyCampaignMap::ClosePanel(bool all) {
    if (isSweepProgress && !all) return true;
    // The order matters: closing the sweep result opens the stage info again, and as that stands
    // last, the loop still reaches it when all is set.
    for (const auto& popup : {sweepResultPopup, selectChampPopup, stageInfoPopup}) {
        if (!Entrance::IsThere(popup)) continue;
        if (popup == sweepResultPopup)
            OnCliclCloseSweepResult();
        else
            Entrance::Show(popup, false);
        if (!all) return true;
    }
    return false;
}

void UILobbyCampaignMap::Frame() {
    UILobbyPanel::Frame();
    CheckGoblin();
    ShowLands();
}

/// A land's picture is large, so it is loaded when the land comes into sight; its neighbours one by one while the map
/// rests, so that it glides on to them.
void UILobbyCampaignMap::ShowLands() {
    const engine::Root* root = engine::SurroundingsOf(object).root;
    if (!worldMap || !root) return;
    rest += engine::Clock::FrameTime();
    for (const auto& land : lands) {
        if (!land || land->object->Visible()) continue;
        constexpr float neighbour = 1000, pause = 0.5f;  // units; seconds
        const float place = worldMap->LocalPosition().x + land->object->LocalPosition().x;
        // The gap between the land's edge and the screen's edge. With a land 1000 wide, a screen
        // 1200 wide and the land's centre 1300 away, it is 1300 - 1100 = 200; below 0 the land is
        // in sight.
        const float away = std::abs(place) - (land->size.x + root->Width()) / 2;
        // A land in sight is shown at once. One less than 1000 units off has to wait until rest
        // has passed half a second.
        if (away >= (rest > pause ? neighbour : 0)) continue;
        land->object->SetVisible(true);
        // Starts the pause anew, so a second neighbour cannot follow in the same frame. Lands
        // already in sight do not touch the pause.
        if (away >= 0) rest = 0;
    }
}

/// The goblin visits a player who has played enough stages.
void UILobbyCampaignMap::CheckGoblin() {
    CampaignState& state = *CampaignState::Singleton();
    const MyInfo& me = *MyInfo::Singleton();
    const bool isDue = state.goblinCheck && me.goblin == 0 &&
                       CampaignRules::IsGoblinDue(me.user->level, GameInfo::Singleton()->campainCompleteCount);
    if (!isDue || Entrance::IsThere(sweepResultPopup) || MessageBox::Current())
        return;  // a lock would take the open box's place
    // Cleared before the request goes out, as this runs every frame and would otherwise send it
    // again and again.
    state.goblinCheck = false;
    Locked(Web().ShopInfo("G", "1"));
}

// Progress -----------------------------------------------------------------------------------------------------------

bool UILobbyCampaignMap::IsOpenElite(int areaNum) const {
    // Compares with the count of stages up to the end of the area: area 0 needs a MaxStage of 15,
    // area 1 needs 30.
    return DungeonManager::Singleton()->MaxStage() >= (areaNum + 1) * StagesOfArea;
}

/// In the elite campaign only bosses are fought.
static bool IsPassed(const StageData& stage, int level) {
    return level == 0 ? stage.clear[Normal] != 0 : !stage.isBoss || stage.clear[Elite] != 0;
}

// Handed to CampaignRules as the way to look up stars. Stages count from 0 here but from 1 in
// FindStage; a stage that is not found has no stars.
static int StarsOf(int stage, int level) {
    const StageData* data = DungeonManager::Singleton()->FindStage(stage + 1);
    return data ? data->clear[static_cast<size_t>(level)] : 0;
}

void UILobbyCampaignMap::CheckLastStage() {
    lastStage = CampaignRules::NextStage(level, StarsOf);
}

void UILobbyCampaignMap::UpdateAllStage() {
    // Comes first, since both the arrow and the open stages below depend on lastStage.
    CheckLastStage();
    UpdateGuideArrow();
    for (int area = 0; area < MaxArea; ++area) {
        const Object* place = areaList[static_cast<size_t>(area)];
        DungeonData* dungeon = DungeonManager::Singleton()->getDungeon(area);
        if (!place || !dungeon) continue;
        bool isOpen = true;
        const int count = std::min(place->ChildCount(), static_cast<int>(dungeon->stageList.size()));
        for (int i = 0; i < count; ++i) {
            StageData& stage = dungeon->stageList[static_cast<size_t>(i)];
            // A passed stage keeps the verdict of the one before it. If stages 0 to 3 are passed
            // and 4 is lastStage, all five are open and an unpassed 5 is not. In elite, ordinary
            // stages count as passed, so they follow the last unpassed boss before them.
            if (!IsPassed(stage, level)) isOpen = area * StagesOfArea + i == lastStage;
            // The guide arrow may hang from the same anchor, so the slot has to stay its first
            // child.
            if (Object* slot = place->Child(i)->Child(0)) UpdateStageSlot(slot, stage, isOpen);
        }
    }
}

static void ShowStars(const Object* stars, int count) {
    for (int i = 1; i <= 3; ++i)
        ShowPart(FindPart(stars, "Star" + ToText(i)), i <= count);
}

void UILobbyCampaignMap::UpdateStageSlot(Object* slot, StageData& stage, bool isOpen) {
    // This is written into the shared stage data, not just drawn: with a star here, OnClickStage
    // ignores taps on ordinary stages in the elite campaign.
    if (!stage.isBoss) stage.clear[Elite] = 1;  // there is nothing to win here
    const int stars = stage.clear[static_cast<size_t>(level)];
    // In elite, ordinary stages show no lock even when they are not open, as only bosses are
    // fought there.
    ShowPart(FindPart(slot, "Lock"), !isOpen && (stage.isBoss || level == 0));
    if (!stage.isBoss) {
        const bool isAhead = !isOpen && stage.clear[Normal] == 0;
        // There are three looks: still ahead, open but without stars, and won. Only the middle one
        // lets its button grow.
        if (auto* sprite = FindPart<engine::Sprite>(slot, "Sprite"))
            sprite->sprite = isAhead     ? "map_stage"
                             : stars < 1 ? "Ui_button_normalstage_open"
                                         : "Ui_button_normalstage_closed";
        if (auto* button = slot->Get<engine::Button>()) button->grow = !isAhead && stars < 1;
        return;
    }
    if (auto* light = FindPart<engine::Sprite>(slot, "light"))
        light->sprite = level == 1 ? "Ui_button_bossstage_elite" : "Ui_button_bossstage_normal";
    ShowPart(FindPart(slot, "ChampStone"), level == 1);
    if (auto* icon = FindPart<engine::Picture>(slot, "ChampStone/Icon"); icon && level == 1)
        icon->picture = engine::Format("CircleIcon/cb_{0:00}", stage.getChampStone());
    Object* const clear = FindPart(slot, "ClearStar");
    ShowPart(clear, isOpen && stars != 0);
    ShowStars(clear, stars);
    if (auto* boss = FindPart<engine::Sprite>(slot, "Boss")) {
        boss->sprite = "Ui_boss_" + ToText(stage.BossID());
        boss->TakeNaturalSize();
        boss->grey = !isOpen;
    }
}

void UILobbyCampaignMap::UpdateGuideArrow() {
    // With 15 stages to an area, 37 becomes area 2, stage 7. When all is done, 90 gives area 6,
    // which is past the end of areaList; the next line guards against that.
    const int area = lastStage / StagesOfArea, stage = lastStage % StagesOfArea;
    const Object* place = lastStage < Stages ? areaList[static_cast<size_t>(area)].Get() : nullptr;
    Object* anchor = place ? place->Child(stage) : nullptr;
    ShowPart(guideArrow, anchor != nullptr);
    if (!guideArrow || !anchor) return;
    // The parent is changed first, because the position set next is relative to the new anchor.
    guideArrow->SetParent(anchor, false);
    guideArrow->SetLocalPosition({0, 45, 0});
    constexpr float overBoss = 50, overStage = 26;  // whoever stands there is taller
    const bool isBoss = DungeonManager::Singleton()->getDungeon(area)->stageList[static_cast<size_t>(stage)].isBoss;
    if (Object* pointer = FindPart(guideArrow, "Pointer"))
        pointer->SetLocalPosition({0, isBoss ? overBoss : overStage, 0});
}

// Levels -------------------------------------------------------------------------------------------------------------

void UILobbyCampaignMap::SetLevelButton(int setLevel) {
    static constexpr const char* icons[] = {"Ui_icon_mode_normal_", "Ui_icon_mode_elite_"};
    for (size_t i = 0; i < levelButton.size(); ++i) {
        const bool isOn = static_cast<int>(i) == setLevel;
        if (auto* icon = FindPart<engine::Sprite>(levelButton[i], "Icon"))
            icon->sprite = icons[i] + ToText(isOn ? 1 : 0);
        ShowPart(FindPart(levelButton[i], "Selected"), isOn);
    }
}

void UILobbyCampaignMap::ShowLevel() {
    // A scroll left running would move the map away again and, at its end, store its area under
    // the level now shown.
    scroll.Stop();
    SetLevelButton(level);
    UpdateAllStage();
    MoveToCurArea();
}

void UILobbyCampaignMap::OnChangeLevel(Object* button) {
    // Whatever is not named Normal asks for elite, a missing button included. If elite is still
    // shut, level stays as it is and the map merely returns to the current area.
    const bool isNormal = button && button->name == "Normal";
    if (isNormal || IsOpenElite(0))
        level = isNormal ? 0 : 1;
    else
        UILobbyInfoMsg::Popup("Popup03", 0);
    ZKSoundContainer::PlaySound("UI_Click");
    ShowLevel();
}

// Areas --------------------------------------------------------------------------------------------------------------

static engine::Vector3 Centred(const Object* area) {
    // The map is moved by the opposite of the area's place: an area at x 1200 needs the map at x
    // -1200 to stand in the middle.
    return area ? engine::Vector3{} - area->LocalPosition() : engine::Vector3{};
}

void UILobbyCampaignMap::MoveToCurArea() {
    const int area = lastStage / StagesOfArea;
    // When everything is won the division gives MaxArea, which is no area, so the map goes back to
    // the first one.
    curArea[static_cast<size_t>(level)] = area < MaxArea ? area : 0;
    ShowArea();
}

void UILobbyCampaignMap::ShowArea() {
    const int area = CurArea();
    if (worldMap) worldMap->SetLocalPosition(Centred(areaList[static_cast<size_t>(area)]));
    // The number shown counts from 1 but the text key from 0: area 2 is headed "3." with the text
    // of dungeon2.
    SetText(chapterLabel, ToText(area + 1) + ". " + ZKLocalization::getString("dungeon" + ToText(area)));
    int won = 0, all = 0;
    if (const DungeonData* dungeon = DungeonManager::Singleton()->getDungeon(area))
        for (const StageData& stage : dungeon->stageList)
            if (stage.isBoss) won += stage.clear[static_cast<size_t>(level)], all += 3;
    SetText(starLabel, ToText(won) + "/" + ToText(all));
    CheckNextArea();
}

void UILobbyCampaignMap::CheckNextArea() {
    const int area = CurArea();
    ShowPart(prev, area > 0);
    // On normal the player may look ahead at any area. In elite the next area must itself have
    // been won through: from area 0 that takes a MaxStage of 30.
    ShowPart(next, area + 1 < MaxArea && (level == 0 || IsOpenElite(area + 1)));
}

void UILobbyCampaignMap::OnClickPrev() {
    ScrollTo(CurArea() - 1);
}
void UILobbyCampaignMap::OnClickNext() {
    ScrollTo(CurArea() + 1);
}
void UILobbyCampaignMap::ScrollTo(int area) {
    // Taps during a scroll are dropped, not queued.
    if (isMove || area < 0 || area >= MaxArea || !worldMap) return;
    scroll = engine::Start(this, MoveToNextArea(area));
}

engine::Task UILobbyCampaignMap::MoveToNextArea(int area) {
    constexpr float seconds = 0.3f;
    // Ties isMove to the life of the task, so that a scroll which ends early does not leave it set
    // and block every later one.
    struct Moving {
        explicit Moving(bool& flag) : flag(flag) { flag = true; }
        ~Moving() { flag = false; }
        bool& flag;
    };
    const Moving moving(isMove);
    const engine::Vector3 start = worldMap->LocalPosition(), end = Centred(areaList[static_cast<size_t>(area)]);
    for (float gone = 0; gone <= seconds; gone += engine::Clock::FrameTime()) {
        // Even speed: after 0.15 of the 0.3 seconds the map is halfway. The last frame may fall
        // short of the goal, which ShowArea corrects by setting the exact place.
        worldMap->SetLocalPosition(start + (end - start) * std::min(gone / seconds, 1.0f));
        co_await engine::NextFrame{};
    }
    // Stored only on arrival, so a scroll that is stopped leaves the old area in force.
    curArea[static_cast<size_t>(level)] = area;
    ShowArea();
}

// A stage is chosen --------------------------------------------------------------------------------------------------

void UILobbyCampaignMap::OnClickStage(Object* anchor) {
    const int number = anchor ? engine::IntOr(anchor->name) : 0;
    // 205 gives area 1, index 4. A missing anchor or an unreadable name gives 0 and so index -1,
    // which is refused below.
    const int area = number / 100 - 1, index = number % 100 - 1;
    DungeonManager& dungeons = *DungeonManager::Singleton();
    const DungeonData* dungeon = dungeons.getDungeon(area);
    if (!dungeon || index < 0 || index >= static_cast<int>(dungeon->stageList.size())) return;
    const StageData& stage = dungeon->stageList[static_cast<size_t>(index)];
    // Ordinary stages can be won only once; bosses go on to the check below and may be fought
    // again.
    if (!stage.isBoss && stage.clear[static_cast<size_t>(level)] != 0) return;  // done for good
    // The rules count stages over the whole road: 205 is 1 * 15 + 4 = 19.
    if (!CampaignRules::MayEnter(area * StagesOfArea + index, level, StarsOf))
        return UILobbyInfoMsg::Popup("Popup04", 0);
    // The choice is stored before the popup opens, because the sweep methods fetch the stage from
    // DungeonManager and not from this panel.
    dungeons.SetDungeon(area);
    dungeons.SetStage(index);
    dungeons.SetLevel(level);
    OpenStageInfo();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyCampaignMap() {
    using Map = UILobbyCampaignMap;
    engine::Describe<Map>("UILobbyCampaignMap")
        .Base<UILobbyPanel>()
        .Operations<&Map::OnClickPrev, &Map::OnClickNext, &Map::OnChangeLevel, &Map::OnClickStage>()
        .Operations<&Map::CloseStageInfo, &Map::OnClickReady, &Map::OnClickBuyChances>()
        .Operations<&Map::OnClickCloseSelectChampPopup, &Map::OnClickChamp, &Map::OnClickChamp1, &Map::OnClickChamp2,
                    &Map::OnClickChamp3, &Map::OnClickStartStage>()
        .Operations<&Map::OnClickSweep1, &Map::OnClickSweep10, &Map::OnCliclCloseSweepResult>();
}
