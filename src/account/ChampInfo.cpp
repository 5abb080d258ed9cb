/*
 * Keeps a champion's stats in step with his grade, level and equipment, and holds the prices of
 * levels and grades. Server objects are read completely before anything is assigned, then the
 * stats are rebuilt: `SetOriginalStatus` makes the base from the table's row, `AddUpItems` sums
 * the equipment, and both write `finalStatus` as the sum of the two. The blocks are overwritten in
 * place, so whoever shares the pointers sees the new values.
 */
#include "account/ChampInfo.h"

#include <algorithm>

#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ServerValues.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Text.h"

using engine::Json;

static std::shared_ptr<const ZKResInfo_UnitStatus> RowOf(uint32_t champ) {
    const auto& table = ResourceInfoManager::Singleton()->infoTable_UnitStatus;
    return table ? table->Find(ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Hero, champ, 0)) : nullptr;
}

const int* ChampInfo::Summary(uint32_t champ) {
    const auto row = RowOf(champ);
    return row ? row->summary.data() : nullptr;
}

ChampInfo::ChampInfo(uint32_t champid) : id(champid) {
    SetOriginalStatus();
}

std::string ChampInfo::name() const {
    return ZKHeroDataDefine::HeroName(id);
}

// What the server tells -----------------------------------------------------------------------------------------------

static std::array<uint32_t, ChampInfo::SlotMax> ReadSlots(RequiredValues& values) {
    // Reads "slot0" to "slot5". Faults gather in `values`, so callers check them before they use
    // the keys.
    std::array<uint32_t, ChampInfo::SlotMax> keys{};
    for (size_t slot = 0; slot < keys.size(); ++slot)
        keys[slot] = values.Uint("slot" + engine::ToText(slot));
    return keys;
}

bool ChampInfo::updateInfo(const Json& info, std::string* fault) {
    if (info.IsNone()) return true;
    RequiredValues values(info);
    // Clamped because the grade picks entries from the tables below: 7 is read as 5.
    const int newGrade = std::clamp(values.Int("grade"), 0, HighestGrade);
    const int newLevel = values.Int("lv");
    const uint32_t newExp = values.Uint("exp");
    const int newWin = values.Int("win"), newLose = values.Int("lose");
    const int newRwin = values.Int("rwin"), newRlose = values.Int("rlose");
    const auto newItems = ReadSlots(values);
    // Everything is in locals up to here, so even a fault in the last slot leaves the champion as
    // he was.
    if (!values.fault.empty()) {
        if (fault) *fault = values.fault;
        return false;
    }
    grade = newGrade;
    level = newLevel;
    exp = newExp;
    win = newWin;
    lose = newLose;
    rwin = newRwin;
    rlose = newRlose;
    items = newItems;
    // The base comes first: it still adds the old equipment to `finalStatus`, which `AddUpItems`
    // then puts right.
    SetOriginalStatus();
    AddUpItems();
    return true;
}

bool ChampInfo::setCube(const Json& data, std::string* fault) {
    if (!data.IsNone()) {
        RequiredValues values(data);
        const auto newItems = ReadSlots(values);
        if (!values.fault.empty()) {
            if (fault) *fault = values.fault;
            return false;
        }
        items = newItems;
    }
    // Runs without data too, so the totals follow what the same keys now refer to.
    AddUpItems();
    return true;
}

// Equipment -----------------------------------------------------------------------------------------------------------

void ChampInfo::AddUpItems() {
    const auto& held = inven ? inven : MyInfo::Singleton()->Inven;
    // Cleared first, or each call would add the same items once more. Empty slots add nothing.
    statusItems->Clear();
    for (const uint32_t key : items)
        if (const auto item = key && held ? held->GetItem(key) : nullptr) statusItems->Add(item->status, 1);
    *finalStatus = *originalStatus + *statusItems;
}

void ChampInfo::updateItem(uint32_t item) {
    // Only a champion who is owned and wears the item needs new totals.
    if (grade > 0 && std::find(items.begin(), items.end(), item) != items.end()) AddUpItems();
}

std::shared_ptr<ItemInfo> ChampInfo::getEquip(int slot) const {
    return MyInfo::Singleton()->Inven->GetItem(items[static_cast<size_t>(slot)]);
}

/// What the champion brings into a fight at the match's first level.
void ChampInfo::SetOriginalStatus() {
    constexpr int part = ZKStatusData::VALUETYPE_CONSTANT;
    // Copying the row before adding growth makes repeated calls start afresh instead of piling up.
    // Without a row the base stays as it was.
    if (const auto row = RowOf(id)) {
        *originalStatus = row->status;
        const float growth = ZKResInfo_UnitStatus::GrowthOfChampion(grade, level);
        originalStatus->AddLife(part, growth * row->levelHP);
        originalStatus->AddPhysicalDamage(part, growth * row->levelAD);
        originalStatus->AddMagicalDamage(part, growth * row->levelAP);
    }
    *finalStatus = *originalStatus + *statusItems;
}

// Levels --------------------------------------------------------------------------------------------------------------

int ChampInfo::CoinsForLevel(int level) {
    // Each stretch goes on from the last price with a steeper step: level 20 costs 2000, 21 costs
    // 3000, 38 costs 20000, 39 costs 25000, 44 costs 50000 and 45 costs 60000.
    if (level <= 20) return level * 100;
    if (level <= 38) return level * 1000 - 18000;
    if (level <= 44) return level * 5000 - 170000;
    return level * 10000 - 390000;
}

int ChampInfo::CoinsForLevels(int from, int to) {
    int coins = 0;
    // `to` itself isn't paid for: from 19 to 22 costs 1900 + 2000 + 3000 = 6900. When `from` isn't
    // below `to` it is 0.
    for (int level = from; level < to; ++level)
        coins += CoinsForLevel(level);
    return coins;
}

int ChampInfo::reqCoinLevelUpMax() const {
    return CoinsForLevels(level, MyInfo::Singleton()->user->level);
}

bool ChampInfo::CanLevelUp() const {
    return CanLevelUp(level, MyInfo::Singleton()->user->level);
}

// Grades --------------------------------------------------------------------------------------------------------------

int ChampInfo::StonesForGrade(int grade) {
    // Indexed by the grade he has now: 10 stones summon him at 0, and 30 lead from 1 to 2.
    static constexpr int stones[HighestGrade] = {10, 30, 50, 100, 150};
    return grade >= 0 && grade < HighestGrade ? stones[grade] : 0;
}
int ChampInfo::StonesForOwned(int grade) {
    static constexpr int stones[HighestGrade + 1] = {0, 7, 21, 35, 70, 105};
    // Clamped rather than refused, so a grade above the highest still gives 105.
    return stones[std::clamp(grade, 0, HighestGrade)];
}
int ChampInfo::CoinsForGrade(int grade) {
    static constexpr int coins[HighestGrade] = {30000, 50000, 100000, 200000, 300000};
    return grade >= 0 && grade < HighestGrade ? coins[grade] : 0;
}

bool ChampInfo::CanRise(int grade, int stones) {
    // The grade has to be tested too: at the highest one `StonesForGrade` gives 0, which even no
    // stones would meet.
    return grade < HighestGrade && stones >= StonesForGrade(grade);
}
