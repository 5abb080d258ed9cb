/*
 * Holds the dungeon tables, the choice of dungeon, stage and difficulty, and the progress made in
 * them. The constructor loads both tables, the setters ignore a choice that is out of range, and
 * getStage turns the choice into the record that results are written to. Replies of the server put
 * stars, elite plays, open dungeons and events into those same records. The StageData methods at
 * the end look back at the manager, as the chosen difficulty picks their stars and monster levels.
 */
#include "match/DungeonManager.h"

#include <algorithm>

#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ServerValues.h"
#include "data/ZKLocalization.h"
#include "data/ZKResourceInfoDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/base/XmlRecord.h"

using engine::Json;
using engine::Log;

static engine::Single<DungeonManager> manager;

DungeonManager* DungeonManager::Singleton() {
    return &*manager;
}
void DungeonManager::Dispose() {
    manager.Drop();
}

// Tables -------------------------------------------------------------------------------------------------------------

DungeonManager::DungeonManager() {
    LoadDungeons();
    LoadRewards();
}

static std::optional<std::string> ReadTable(const char* name) {
    std::optional<std::string> text = ZKResourceInfoDefine::ReadText(name);
    if (!text) Log::Debug("Cannot find {0}", ZKResourceInfoDefine::Path(name));
    return text;
}

void DungeonManager::LoadDungeons() {
    // A table that cannot be found is logged and leaves the list empty, while one that cannot be
    // read throws.
    const auto text = ReadTable("Dungeon");
    if (!text) return;
    std::string error;
    if (!engine::ReadRecord(*text, dungeonList, &error)) throw std::runtime_error("Dungeon: " + error);
    for (DungeonData& each : dungeonList) {
        each.name = ZKLocalization::getString("dungeon" + std::to_string(each.code));
        for (StageData& boss : each.stageList)
            if (boss.isBoss) boss.restCount = 3;
    }
}

void DungeonManager::LoadRewards() {
    const auto text = ReadTable("ChallengeDungeonReward");
    if (!text) return;
    std::string error;
    const auto table = Json::Parse(*text, &error);
    if (!table) throw std::runtime_error("ChallengeDungeonReward: " + error);
    const auto copy = [](const Json& from, std::array<int, 6>& to) {
        // Stops at the shorter of the two: four numbers in the table leave the last two at zero,
        // and a seventh is dropped.
        for (size_t i = 0; i < std::min(from.Size(), to.size()); ++i)
            to[i] = static_cast<int>(from.At(i).Integer());
    };
    for (const Json& entry : (*table)["ChallengeDungeonReward"].Elements()) {
        ChallengeDungeonRewardData& reward = challengeDungeonReward.emplace_back();
        copy(entry["reward"], reward.reward);
        copy(entry["bonus"], reward.bonus);
    }
}

// The choice ---------------------------------------------------------------------------------------------------------

DungeonData* DungeonManager::getDungeon(int index) {
    return index >= 0 && index < Count() ? &dungeonList[static_cast<size_t>(index)] : nullptr;
}
StageData* DungeonManager::FindStage(int dungeonIndex, int stageIndex) {
    DungeonData* found = getDungeon(dungeonIndex);
    const bool exists = found && stageIndex >= 0 && stageIndex < static_cast<int>(found->stageList.size());
    return exists ? &found->stageList[static_cast<size_t>(stageIndex)] : nullptr;
}
StageData* DungeonManager::FindStage(int stageID) {
    // IDs count from 1, with 15 to a dungeon: 17 gives 16 / 15 = 1 and 16 % 15 = 1, the second
    // stage of the second dungeon, and StageID turns that back into 1 * 15 + 1 + 1.
    return stageID > 0 ? FindStage((stageID - 1) / StagesPerDungeon, (stageID - 1) % StagesPerDungeon) : nullptr;
}
StageData* DungeonManager::getStage() {
    return FindStage(dungeon, stage);
}

void DungeonManager::SetDungeon(int index) {
    // The stage number stays as it was, so getStage can be null until SetStage picks one that the
    // new dungeon has.
    if (getDungeon(index)) dungeon = index;
}
void DungeonManager::SetStage(int index) {
    if (FindStage(dungeon, index)) stage = index;
}
void DungeonManager::SetLevel(int index) {
    if (index >= 0 && index < Levels) level = index;
}

int DungeonManager::Clear() {
    const StageData* chosen = getStage();
    return chosen ? chosen->Clear() : 0;
}
void DungeonManager::SetResult(int stars) {
    result = stars;
    if (StageData* chosen = getStage()) {
        // The old best is kept before it is raised, for TakeBackResult. With 2 stars on record, a
        // play of 3 leaves 2 in clearBefore and 3 in the stage.
        int& best = chosen->clear[static_cast<size_t>(level)];
        clearBefore = best;
        best = std::max(best, stars);
    }
}
void DungeonManager::TakeBackResult() {
    // clearBefore holds one number without its place, so stage and difficulty must still be those
    // of the last SetResult.
    if (StageData* chosen = getStage()) chosen->clear[static_cast<size_t>(level)] = clearBefore;
}

const ChallengeDungeonRewardData* DungeonManager::Reward() const {
    const auto entry = static_cast<size_t>(dungeon - FirstChallenge);
    // Challenge dungeons start at 7, so dungeon 8 reads entry 1. Below 7 the subtraction wraps to
    // a huge entry, which the first test already refuses. The last test keeps stage within the six
    // numbers of a row.
    const bool exists = dungeon >= FirstChallenge && entry < challengeDungeonReward.size() && stage < 6;
    return exists ? &challengeDungeonReward[entry] : nullptr;
}
int DungeonManager::RewardValue() const {
    return Reward() ? Reward()->reward[static_cast<size_t>(stage)] : 0;
}
int DungeonManager::RewardBonusValue() const {
    return Reward() ? Reward()->bonus[static_cast<size_t>(stage)] : 0;
}

// What the server tells ----------------------------------------------------------------------------------------------

static int Number(const Json& value) {
    return value.IsNone() ? 0 : CountOf(value);
}

void DungeonManager::UpdateMaxStage(int value) {
    if (value > 0 && !FindStage(value)) return Log::Warning("The server names stage {0}, which does not exist", value);
    maxStage = std::max(maxStage, value);
    int passed = 0;
    for (DungeonData& each : dungeonList)
        for (StageData& one : each.stageList) {
            // passed counts stages across the dungeons in table order. With maxStage 3 the first
            // three are passed and the fourth ends the walk. Boss stages are counted but keep
            // their stars.
            if (passed++ == maxStage) return;
            if (!one.isBoss) one.clear[0] = std::max(one.clear[0], 1);
        }
}

void DungeonManager::UpdateCampaignInfo(const Json& entry) {
    const int id = Number(entry["stgid"]);
    StageData* played = FindStage(id);
    if (!played) return Log::Warning("The server names stage {0}, which does not exist", id);
    // Overwrites instead of keeping the better number, so the server can lower stars here. The
    // third difficulty is left alone.
    played->clear[0] = Number(entry["normal"]);
    played->clear[1] = Number(entry["elite"]);
    played->restCount = Number(entry["rest"]);
    played->initCount = Number(entry["init"]);
}

/// Currencies and tickets go to the inventory at once; what is shown is how many there are more.
static void TakeOver(ItemInfo& item) {
    const auto& inventory = MyInfo::Singleton()->Inven;
    if (!item.IsStack() || !inventory) return;
    // The count in hand must be read before the insert, and the copy goes in before the
    // subtraction, so that the inventory gets the full number. With 100 held and 120 sent, 20
    // remain to be shown.
    const int before = inventory->GetCount(item.code);
    inventory->InsertItem(std::make_shared<ItemInfo>(item));
    item.count -= before;
}

void DungeonManager::UpdateSweepResult(const Json& entries) {
    sweepResultList.clear();
    const auto plays = static_cast<int>(entries.Size());
    const GameInfo::Result& game = GameInfo::Singleton()->result;
    for (const Json& entry : entries.Elements()) {
        SweepResult& play = sweepResultList.emplace_back();
        play.champCode = Number(entry["champ"]);
        // GameInfo must hold the totals of the whole sweep before this call. Whole division drops
        // the remainder: 100 gold over 3 plays shows 33 for each.
        play.coin = game.rewardGold / plays;
        play.exp = game.rewardExp / plays;
        for (const Json& relic : entry["relic"].Elements()) {
            ItemInfo item;
            std::string fault;
            if (!item.update(relic, &fault)) Log::Error("An item of a sweep makes no sense: {0}", fault);
            TakeOver(item);
            play.rewards.push_back(std::move(item));
        }
    }
}

void DungeonManager::UpdateInfo(const Json& info) {
    for (DungeonData& each : dungeonList) {
        // Closing comes first because the reply lists just what is open: a dungeon it leaves out
        // ends up closed.
        each.isOpen = false;
        for (StageData& one : each.stageList)
            one.eventType = StageData::Event::Type::none;
    }
    for (const Json& index : info["dungeon"].Elements()) {
        if (DungeonData* open = getDungeon(Number(index)))
            open->isOpen = true;
        else
            Log::Warning("The server names dungeon {0}, which does not exist", Number(index));
    }
    for (const Json& event : info["event"].Elements()) {
        const std::vector<std::string> parts = engine::Split(event.Text(), ':');
        // The text is dungeon, stage and type, counted from 0. "2:4:3" puts coin on the fifth
        // stage of the third dungeon. A part that is absent stays -1, and the event is refused.
        int numbers[3] = {-1, -1, -1};
        for (size_t i = 0; i < std::min<size_t>(parts.size(), 3); ++i)
            engine::ReadInt(parts[i], numbers[i]);
        StageData* one = FindStage(numbers[0], numbers[1]);
        // energy is the last type, so a new one behind it has to move this bound.
        const bool isKnown = numbers[2] >= 0 && numbers[2] <= static_cast<int>(StageData::Event::Type::energy);
        if (one && isKnown)
            one->eventType = static_cast<StageData::Event::Type>(numbers[2]);
        else
            Log::Warning("The server names an event that does not exist: {0}", event.Text());
    }
}

void DungeonManager::setClear(int did, int sid, int n, int e, int r) {
    if (StageData* one = FindStage(did, sid)) one->clear = {n, e, r};
}

void DungeonManager::FindStageListForRewardItem(uint32_t itemCode) {
    std::string list = "StageList ";
    for (size_t d = 0; d < dungeonList.size(); ++d)
        for (size_t s = 0; s < dungeonList[d].stageList.size(); ++s) {
            const auto& drops = dungeonList[d].stageList[s].getDrops();
            if (std::find(drops.begin(), drops.end(), itemCode) != drops.end())
                list += std::to_string(d * StagesPerDungeon + s + 1) + " ";
        }
    Log::Debug(list);
}

// Stages -------------------------------------------------------------------------------------------------------------

const std::vector<uint32_t>& StageData::getDrops() const {
    // The first call sets the flag and parses; later ones return the kept list, so a change to
    // dropItems after that is not seen. "12,x,0,7" gives 12 and 7.
    if (std::exchange(areDropsRead, true)) return drops;
    for (const std::string& part : engine::Split(dropItems, ',')) {
        int code = 0;
        if (engine::ReadInt(part, code) && code > 0) drops.push_back(static_cast<uint32_t>(code));
    }
    return drops;
}

int StageData::Clear() const {
    return clear[static_cast<size_t>(DungeonManager::Singleton()->Level())];
}

const std::vector<std::array<int, StageData::Slots>>& StageData::Levels() const {
    const bool isElite = DungeonManager::Singleton()->Level() > 0 && !eliteLevelList.empty();
    return isElite ? eliteLevelList : levelList;
}

uint32_t StageData::BossID() const {
    if (!isBoss || waveList.empty() || waveList.back()[BossSlot] < 0) return 0;
    return ZKUniqueCodeInfo::GetMiddleCode(static_cast<uint32_t>(waveList.back()[BossSlot]));
}

void StageData::addWave() {
    waveList.emplace_back();
    levelList.emplace_back();
    // An empty elite list means that the normal levels serve every difficulty, so it must not
    // grow: a lone entry would make Levels pick it.
    if (!eliteLevelList.empty()) eliteLevelList.emplace_back();
    spawnList.emplace_back();
}
void StageData::removeWave(int index) {
    const auto remove = [index](auto& list) {
        // Tested for each list on its own, since the elite one may be empty while the others have
        // waves.
        if (index >= 0 && index < static_cast<int>(list.size())) list.erase(list.begin() + index);
    };
    remove(waveList);
    remove(levelList);
    remove(eliteLevelList);
    remove(spawnList);
}
