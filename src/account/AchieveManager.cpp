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

/// `number` is the goal's place in its chain, from 1.
static void SetTexts(AchieveData& achieve, int number) {
    const std::string type = ToText(achieve.atype), many = "AchieveInfo" + type, one = many + "_1";
    const int goal = achieve.goal;
    const std::string pattern = ZKLocalization::getString(goal == 1 && ZKLocalization::Contains(one) ? one : many);
    achieve.title = engine::Format(ZKLocalization::getString("Achieve" + type), number);
    switch (achieve.atype) {
        case AchieveData::ChampionStar:
            achieve.text = engine::Format(pattern, goal, goal);
            break;
        case AchieveData::ItemUpgrade: {
            const std::string color = ZKLocalization::getString("AchieveColor" + ToText(number));
            achieve.text = engine::Format(pattern, color, goal, number * 10);
            break;
        }
        case AchieveData::CampaignNormal:
            achieve.text = engine::Format(pattern, goal / DungeonManager::StagesPerDungeon);
            break;
        case AchieveData::CampaignElite:
            achieve.text = engine::Format(pattern, achieve.sort);
            break;
        default:
            achieve.text = engine::Format(pattern, goal);
    }
}

AchieveManager::AchieveManager() {
    int number = 0;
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
        if (!row.fault.empty()) return;
        number = !achieveData.empty() && achieveData.back().atype == achieve.atype ? number + 1 : 1;
        SetTexts(achieve, number);
        achieveData.push_back(std::move(achieve));
    });
}

// States --------------------------------------------------------------------------------------------------------------

AchieveData* AchieveManager::GetAchieveData(int id) {
    const auto found =
        std::find_if(achieveData.begin(), achieveData.end(), [id](const auto& one) { return one.id == id; });
    return found == achieveData.end() ? nullptr : &*found;
}

bool AchieveManager::Check() {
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
    if (next && next->atype == achieve->atype) next->state = AchieveStep::Process;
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
