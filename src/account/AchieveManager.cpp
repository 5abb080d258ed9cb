/*
 * Keeps the achievements and how far each has come, in one list that is read from the table when
 * the manager is made. Open takes a goal from None to Process, GetReward asks the server only for
 * a goal at Complete, and ReCheck marks it as rewarded and starts the next of its chain. Changes
 * made by Open and Reset raise a shared flag, which Check hands out once.
 */
#include "account/AchieveManager.h"

#include <algorithm>
#include <utility>

#include "account/states/EventStates.h"
#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "data/ZKLocalization.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "match/DungeonManager.h"
#include "net/Web.h"

using engine::ToText;
using AchieveStep = AchieveData::STATE;

static engine::Single<AchieveManager> achievements;

AchieveManager* AchieveManager::Singleton() {
    return &*achievements;
}
void AchieveManager::Dispose() {
    achievements.Drop();
}

// The table -----------------------------------------------------------------------------------------------------------

std::string AchieveData::title() const {
    return engine::Format(ZKLocalization::getString("Achieve" + ToText(atype)), sort);
}

std::string AchieveData::text() const {
    const std::string many = "AchieveInfo" + ToText(atype), one = many + "_1";
    // A goal of 1 takes the singular text if the language has one; otherwise the general text
    // serves.
    const std::string pattern = ZKLocalization::getString(goal == 1 && ZKLocalization::Contains(one) ? one : many);
    switch (atype) {
        case ChampionStar:
            return engine::Format(pattern, goal, goal);
        case ItemUpgrade:
            // The sort names the colour and also gives the level, ten for each step: sort 3 shows
            // 30.
            return engine::Format(pattern, ZKLocalization::getString("AchieveColor" + ToText(sort)), goal, sort * 10);
        case CampaignNormal:
            return engine::Format(pattern, goal / DungeonManager::StagesPerDungeon);
        case CampaignElite:
            return engine::Format(pattern, sort);
        default:
            return engine::Format(pattern, goal);
    }
}

AchieveManager::AchieveManager() {
    ReadJsonRows("AchieveData", "achieve", [&](RequiredValues& row) {
        AchieveData achieve;
        achieve.id = row.Int("id");
        achieve.sort = row.Int("sort");
        achieve.sorting = row.Int("sorting");
        achieve.atype = row.Int("atype");
        achieve.goal = row.Int("goal");
        achieve.openLv = row.Int("openLv");
        achieve.items = row.Text("items");
        achieve.googleId = row.Text("googleId");
        achieve.apple = row.Text("apple");
        // A row with a missing or wrong value is left out whole, so its id won't be found later.
        if (row.fault.empty()) achieveData.push_back(std::move(achieve));
    });
}

// States --------------------------------------------------------------------------------------------------------------

AchieveData* AchieveManager::GetAchieveData(int id) {
    // The pointer leads into the vector itself and holds only as long as no rows are added or
    // removed.
    const auto found =
        std::find_if(achieveData.begin(), achieveData.end(), [id](const auto& one) { return one.id == id; });
    return found == achieveData.end() ? nullptr : &*found;
}

bool AchieveManager::Check() {
    // Reading clears the flag, so of several callers only the first hears of a change.
    return std::exchange(isUpdate, false);
}

void AchieveManager::Open(int id) {
    AchieveData* achieve = GetAchieveData(id);
    if (!achieve || achieve->state != AchieveStep::None) return;
    achieve->state = AchieveStep::Process;
    isUpdate = true;
}

WebServerRequest::Answer AchieveManager::GetReward(int id) {
    const AchieveData* achieve = GetAchieveData(id);
    return achieve && achieve->state == AchieveStep::Complete ? Locked(Web().UserQuestReward(id)) : nullptr;
}

void AchieveManager::ReCheck(int id) {
    AchieveData* achieve = GetAchieveData(id);
    if (!achieve) return;
    achieve->state = AchieveStep::Reward;
    AchieveData* next = GetAchieveData(id + 1);
    // The next goal is found by its id, so the ids of a chain must follow one another. The type is
    // compared because id + 1 may already belong to another chain.
    if (next && next->atype == achieve->atype) next->state = AchieveStep::Process;
    // Called only to clear the flag, as the refresh follows at once.
    Check();
    AchieveState::Singleton()->Refresh();
}

void AchieveManager::Reset() {
    for (AchieveData& achieve : achieveData) {
        achieve.current = 0;
        achieve.state = AchieveStep::None;
    }
    isUpdate = true;
}
