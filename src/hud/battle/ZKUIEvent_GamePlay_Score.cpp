// The score board, and what a match ends with.

#include "data/FeatureInfo.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/UserInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "hud/battle/UIButtonFeature.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "lobby/ArenaResult.h"
#include "lobby/CampaignResult.h"
#include "lobby/ResultPlate.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKGameWorld.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Label;
using engine::Object;
using engine::Sprite;
using engine::Task;
using engine::ToText;
using Team = GameInfo::Team;

// Fills the score board of lane matches, copies its rows into the match result and plays the
// closing boards. InitBattleInfo builds six rows, three for each side, and AddRow leaves a null
// slot where no champion stands. The row number ties everything together: HeroOfRow turns it into
// side and place, and the result's arrays use the same index. InitBattleInfo therefore has to come
// before UpdateBattleInfo and SetResultModal, which skip rows without a slot.
static constexpr size_t teamSize = 3;
// The order is part of the row numbering: Blue must stay first, since rows 0 to 2 are divided down
// to index 0 and rows 3 to 5 to index 1.
static constexpr Team sides[] = {GameInfo::Blue, GameInfo::Red};

static std::string Score(int kills, int deaths, int assists) {
    return engine::Format("{0} / {1} / {2}", kills, deaths, assists);
}
// A champion without a record counts as "0 / 0 / 0", so its label and result are never left blank.
static std::string ScoreOf(const ZKUnitEntity& hero) {
    const ZKComponent_Achievement* record = hero.Achievement();
    return record ? Score(record->KillCount, record->DeathCount, record->AssistCount) : Score(0, 0, 0);
}

/// The champion of a row, Blue's first; null for a free place.
static ZKUnitEntity* HeroOfRow(size_t row) {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    const ZKGamePlay_TeamInfo* team = world ? world->GetTeamInfoByForce(sides[row / teamSize]) : nullptr;
    // Row 4 is place 1 of Red. The size is tested before the list is read, so a side with fewer
    // than three champions gives null for the rest.
    return team && row % teamSize < team->contHero.size() ? team->contHero[row % teamSize] : nullptr;
}

/// Whoever plays a champion; null for the computer, which passes for a player in practice matches alone.
static const UserInfo* PlayerOf(const ZKUnitEntity& hero) {
    const UserInfo* user = hero.linkedUserData.get();
    return user && (user->usn != 0 || !GameInfo::Singleton()->isMultiPlay()) ? user : nullptr;
}

// Set-up -------------------------------------------------------------------------------------------------------------

void ZKUIEvent_GamePlay::InitBattleInfo() {
    GameInfo* game = GameInfo::Singleton();
    if (!game->isLaneMatch()) return;
    // Cleared because SetResultModal writes names, icons and skins for players only. Rows of the
    // computer would otherwise keep those of the match before.
    game->result.userName = {};
    game->result.userIcon = {};
    game->result.skin = {};

    battleInfoPanel = FindPart(ownerScene->object_UIScreenSpace, "ScoreBoard");
    if (!battleInfoPanel) return;
    const Object* title = FindPart(battleInfoPanel, "Title");
    battleInfoKillCount = {FindPart<Label>(title, "Label - BlueScore"), FindPart<Label>(title, "Label - RedScore")};
    battleInfoTurretCount = {FindPart<Label>(title, "Label - BlueTurret"), FindPart<Label>(title, "Label - RedTurret")};
    for (size_t row = 0; row < battleInfoSlot.size(); ++row)
        AddRow(row);
    // Hidden only after the rows are in. UpdateBattleInfo does no work until the board is shown.
    battleInfoPanel->SetVisible(false);
}

void ZKUIEvent_GamePlay::AddRow(size_t row) {
    const bool isBlue = row < teamSize;
    const std::string side = isBlue ? "blue" : "red";
    const size_t place = row % teamSize;
    Object* line = engine::Instantiate("Battle/" + side + "_hero", battleInfoPanel);
    if (!line) return;
    line->name = side + "_hero_" + ToText(place + 1);
    // Rows go down in steps of 70: Blue's stand at 141, 71 and 1, Red's at -88, -158 and -228.
    line->SetLocalPosition({-8, (isBlue ? 141.0f : -88.0f) - 70 * static_cast<float>(place), 0});
    line->SetLocalScale(engine::One);
    const ZKUnitEntity* hero = HeroOfRow(row);
    // The line for a free place is hidden and its slot stays null, which is how the other methods
    // know that the row is empty.
    if (!hero) return line->SetVisible(false);

    auto slot = std::make_unique<BattleInfoSlot>();
    slot->levelLabel = FindPart<Label>(line, "Label - Level");
    slot->userNameLabel = FindPart<Label>(line, "Label - UserName");
    slot->heroNameLabel = FindPart<Label>(line, "Label - HeroName");
    slot->killDeathLabel = FindPart<Label>(line, "Label - KillDeath");
    for (size_t i = 0; i < slot->itemSlot.size(); ++i)
        slot->itemSlot[i] = FindPart(line, "Items/Item" + ToText(i + 1));
    if (auto* portrait = FindPart<engine::Picture>(line, "Portrait/Texture")) BattleButton::ShowFace(*portrait, *hero);
    const std::string name = ZKHeroDataDefine::HeroName(hero);
    SetText(slot->heroNameLabel, name);
    const UserInfo* player = PlayerOf(*hero);
    // Without a player the champion's own name is used, marked with "AI".
    SetText(slot->userNameLabel, player ? player->nickname : name + " AI");
    // Stored last, once the labels have been looked up, so a slot that is not null belongs to a
    // row that was set up with a champion.
    battleInfoSlot[row] = std::move(slot);
}

// While it is open ---------------------------------------------------------------------------------------------------

void ZKUIEvent_GamePlay::UpdateBattleInfo() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    // The board is refreshed in each frame that it is open, and costs nothing more than this test
    // while it is closed.
    if (!world || !battleInfoPanel || !battleInfoPanel->Shown()) return;
    for (size_t i = 0; i < std::size(sides); ++i) {
        SetText(battleInfoKillCount[i], ToText(world->GetTeamInfoByForce(sides[i])->killCount));
        SetText(battleInfoTurretCount[i], ToText(GetTurretCount(sides[i])));
    }
    for (size_t row = 0; row < battleInfoSlot.size(); ++row)
        if (const ZKUnitEntity* hero = HeroOfRow(row); hero && battleInfoSlot[row])
            UpdateRow(*battleInfoSlot[row], *hero);
}

void ZKUIEvent_GamePlay::UpdateRow(const BattleInfoSlot& slot, const ZKUnitEntity& hero) {
    SetText(slot.levelLabel, ToText(static_cast<int>(hero.level)));
    SetText(slot.killDeathLabel, ScoreOf(hero));
    // Level and score are written before this, so a champion without upgrades still gets both.
    if (!hero.Feature()) return;
    for (size_t i = 0; i < slot.itemSlot.size(); ++i) {
        const auto* taken = hero.Feature()->GetSlot(static_cast<int>(i));
        if (!taken || !slot.itemSlot[i]) continue;
        for (int step = 1; step <= 3; ++step)
            SetFeatureIcon(slot.itemSlot[i]->Find("Icon" + ToText(step)), step - 1, step, *taken);
    }
}

void ZKUIEvent_GamePlay::SetFeatureIcon(Object* icon, int slot, int step,
                                        const Component_Feature::HeroFeatureSlot& feature) {
    auto* sign = icon ? icon->Get<Sprite>() : nullptr;
    if (!sign) return;
    // Picks what was chosen at this step; -1 stands for no choice yet.
    const int choice = step == 1 ? feature.step1 : step == 2 ? feature.step2 : feature.step3;
    const auto& info = ResourceInfoManager::Singleton()->featureInfo;
    // The first step's choice goes into the search at later steps too. With step1 = 0 and step2 =
    // 1, step 2 asks for GetItem(2, 0, 1).
    const auto* item = info && choice != -1 ? info->GetItem(step, feature.step1, choice) : nullptr;
    // Also hides the sign when nothing is found, so an open step shows no picture, and the sign
    // appears once the choice is made.
    icon->SetVisible(item);
    if (!item) return;
    sign->sprite = UIButtonFeature::IconName(slot, static_cast<int>(item->type) + 1);
    // Only slot 0 gets a fixed size and is moved to the middle of its parent; the others keep what
    // the layout gave them.
    if (slot != 0) return;
    sign->size = {76, 76};
    icon->SetLocalPosition({});
}

int ZKUIEvent_GamePlay::GetTurretCount(Team side) const {
    // Counts the placements in the mission's data and not the turrets in the world, so the number
    // does not fall when one is destroyed. An unknown mission gives 0.
    const auto& missions = ResourceInfoManager::Singleton()->infoTable_Mission;
    const auto mission = missions ? missions->Find(GameInfo::Singleton()->mission) : nullptr;
    if (!mission) return 0;
    return static_cast<int>(mission->GetSpawningInfo(side).turretArrangementInfo.contArrangementInfo.size());
}

// The end of a match -------------------------------------------------------------------------------------------------

void ZKUIEvent_GamePlay::SetResultModal() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!world) return;
    GameInfo::Result& result = GameInfo::Singleton()->result;
    const auto scoreOf = [world](Team side) {
        const ZKGamePlay_TeamInfo& team = *world->GetTeamInfoByForce(side);
        return Score(team.killCount, team.deathCount, team.assistCount);
    };
    result.blueTeamScore = scoreOf(GameInfo::Blue);
    result.redTeamScore = scoreOf(GameInfo::Red);
    // Starts again from 0, so a second call does not add to the first. The computer's champions
    // are counted as well.
    result.userCount = 0;
    for (size_t row = 0; row < battleInfoSlot.size(); ++row) {
        // The number 0 marks an empty row, and overwrites whatever champion an earlier match left
        // there.
        if (!battleInfoSlot[row]) result.champId[row] = 0;
        const ZKUnitEntity* hero = battleInfoSlot[row] ? HeroOfRow(row) : nullptr;
        if (!hero) continue;
        ++result.userCount;
        result.champId[row] = ZKUniqueCodeInfo::GetMiddleCode(hero->entityCode);
        result.champLevel[row] = hero->level;
        result.userScore[row] = ScoreOf(*hero);
        // For the computer's champions the three entries stay as InitBattleInfo cleared them;
        // level, score and champion are recorded all the same.
        if (const UserInfo* player = PlayerOf(*hero)) {
            result.userName[row] = player->nickname;
            result.userIcon[row] = player->icon;
            result.skin[row] = player->skin;
        }
        if (hero->IsPlayer()) result.myChampSlot = static_cast<int>(row);
    }
    engine::Log::Debug("Result UserCount {0}", result.userCount);
}

Task ZKUIEvent_GamePlay::ShowResult(int clear) {
    // Taken before the first wait and held by a reference of its own, so that nothing after the
    // half second has to read a member of this screen.
    const engine::Ref<Object> board = resultUI;
    ShowBattleUI(false);
    ZKSoundContainer::PlayFanfare(clear ? "VC_Victory" : "VC_Defeat");
    co_await engine::WaitForSeconds{0.5f};
    co_await ShowResultPlate(board, clear != 0);
}

Task ZKUIEvent_GamePlay::ShowResultCampaign(int clear) {
    ShowBattleUI(false);
    // If the layout has no such board, the task is done as soon as the battle interface is hidden,
    // and whoever waits for it goes on.
    if (auto* board = resultUI ? resultUI->Get<CampaignResult>() : nullptr) co_await board->ShowResultCampaign(clear);
}

Task ZKUIEvent_GamePlay::ShowResultArena(int clear) {
    ShowBattleUI(false);
    if (auto* board = resultUI ? resultUI->Get<ArenaResult>() : nullptr) co_await board->ShowResult(clear);
}
