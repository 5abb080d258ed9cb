/*
 * Keeps the day's quests and moves them through None, Process, Complete and Reward. Check opens
 * and closes them by level, stage, meal hours and VIP gifts; Update counts steps and reports them
 * to the server, while Set and Reward take over what the server says. A change of state raises
 * isUpdate, which Check returns and clears.
 */
#include "account/QuestManager.h"

#include <utility>

#include "account/Meals.h"
#include "account/MyInfo.h"
#include "account/ServerClock.h"
#include "account/VipGifts.h"
#include "data/ItemInfo.h"
#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "data/ZKLocalization.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "match/DungeonManager.h"
#include "net/Web.h"

using QuestStep = QuestData::STATE;

static engine::Single<QuestManager> quests;

QuestManager* QuestManager::Singleton() {
    return &*quests;
}
void QuestManager::Dispose() {
    quests.Drop();
}

uint32_t QuestData::RewardCode(RTYPE kind) {
    constexpr uint32_t magicPowder = 3;
    static constexpr uint32_t codes[] = {ItemInfo::Coin,   ItemInfo::Ruby,         ItemInfo::Energy,
                                         ItemInfo::Ticket, ItemInfo::EnchantStone, magicPowder};
    // The codes stand in the order of RTYPE. The cast turns a negative kind into a huge number, so
    // one comparison catches both ends.
    const auto place = static_cast<size_t>(kind);
    return place < std::size(codes) ? codes[place] : uint32_t{ItemInfo::NoReward};
}

static QuestData ReadQuest(RequiredValues& row) {
    QuestData quest;
    quest.id = row.Int("id");
    quest.goal = row.Int("goal");
    quest.exp = row.Int("exp");
    quest.reward = row.Ints("reward");
    for (const int type : row.Ints("type"))
        quest.rtype.push_back(static_cast<QuestData::RTYPE>(type));
    // The two lists are read in parallel, an amount and its kind at the same place.
    if (quest.rtype.size() != quest.reward.size()) row.Blame("type");
    quest.openLv = row.Int("open");
    quest.keys = row.Int("keys");
    quest.sort = row.Int("sort");
    return quest;
}

QuestManager::QuestManager() {
    ReadJsonRows("QuestData", "quest", [this](RequiredValues& row) {
        QuestData quest = ReadQuest(row);
        // A rejected row doesn't lengthen the list, so the rows after it are rejected too: with
        // ids 0, 1, 3, 4 both 3 and 4 fail, since the list stays at 2.
        if (quest.id != static_cast<int>(dailyQuest.size())) row.Blame("id");  // it is the place in the list
        if (row.fault.empty()) dailyQuest.push_back(std::move(quest));
    });
}

std::string QuestData::title() const {
    return ZKLocalization::getString("Quest" + engine::ToText(id));
}
std::string QuestData::text() const {
    return ZKLocalization::getString("QuestInfo" + engine::ToText(id));
}

// Opening and closing -------------------------------------------------------------------------------------------------

/// A player who has taken one meal may already wait for the next.
void QuestManager::CheckMeals(int hour) {
    // Starts as true so that the first meal can open before it is served, as long as its hours,
    // both ends included, have come.
    bool isFed = true;
    for (const auto& meal : Meals) {
        const bool isServed = meal.IsServed(hour);
        if (hour < meal.from || hour > meal.until)
            Close(meal.quest);
        else if (isServed || isFed)
            Open(meal.quest);
        if (isServed) Update(meal.quest);  // closed ones take no step
        const QuestData* quest = Find(meal.quest);
        // Passed on to the next meal. Close leaves the state Reward alone, so a meal once taken
        // still counts after its hours.
        isFed = quest && quest->state == QuestStep::Reward;
    }
}

bool QuestManager::Check() {
    const MyInfo& me = *MyInfo::Singleton();
    const int level = me.user->level;
    isComplited = false;
    for (size_t id = 1; id < dailyQuest.size(); ++id) {
        // Open acts only on quests in state None, so repeating this at each check does no harm.
        // The loop starts at 1, so entry 0 isn't opened here.
        if (level >= dailyQuest[id].openLv) Open(static_cast<int>(id));
        if (dailyQuest[id].state == QuestStep::Complete) isComplited = true;
    }
    if (DungeonManager::Singleton()->MaxStage() >= DungeonManager::StagesPerDungeon) Open(QuestData::CampaignElite);
    if (level >= LevelOfMeals) CheckMeals(ServerClock::Now().Hour());
    // For VIP players the benefit replaces the amounts from the table.
    if (QuestData* tickets = Find(QuestData::DailyTicket); tickets && me.vip > 0)
        tickets->reward = {me.getVipBenefit(MyInfo::Ticket)};
    for (const int gift : VipGifts::Quests) {
        if (VipGifts::Own().IsDue(gift, engine::Date::Now())) Open(gift);
        // A gift just opened takes its step at once; in any state but Process this does nothing.
        Update(gift);
    }
    // Returns the flag and clears it, so a change is reported once.
    return std::exchange(isUpdate, false);
}

// Steps. Whatever isn't in the list has none. -------------------------------------------------------------------------

QuestData* QuestManager::Find(int id) {
    return id >= 0 && static_cast<size_t>(id) < dailyQuest.size() ? &dailyQuest[static_cast<size_t>(id)] : nullptr;
}

void QuestManager::Open(int id) {
    QuestData* quest = Find(id);
    if (!quest || quest->state != QuestStep::None) return;
    quest->state = QuestStep::Process;
    isUpdate = true;
}

void QuestManager::Close(int id) {
    QuestData* quest = Find(id);
    // A quest whose reward has been taken stays that way, or it could be opened again the same
    // day.
    if (!quest || (quest->state != QuestStep::Process && quest->state != QuestStep::Complete)) return;
    quest->state = QuestStep::None;
    isUpdate = true;
}

void QuestManager::Set(int id, int process) {
    QuestData* quest = Find(id);
    if (!quest) return;
    const bool isDone = quest->state == QuestStep::Complete || quest->state == QuestStep::Reward;
    quest->current = process;
    // With a goal of 3, a process of 3 means Complete and 4 means Reward. With 2, a finished quest
    // falls back to None for Check to open again, while any other keeps its state.
    if (process >= quest->goal)
        quest->state = process > quest->goal ? QuestStep::Reward : QuestStep::Complete;
    else if (isDone)  // that was yesterday
        quest->state = QuestStep::None;
    isUpdate = true;
}

void QuestManager::Update(int type, int count) {
    QuestData* quest = Find(type);
    if (!quest || quest->state != QuestStep::Process) return;
    isUpdate = true;
    quest->current += count;
    if (quest->current >= quest->goal) {
        // Capped, because a value above the goal is how Set recognizes a reward already taken. The
        // server is still sent the full count.
        quest->current = quest->goal;
        quest->state = QuestStep::Complete;
    }
    Web().QuestUpdate(type, count);
}

void QuestManager::Reward(int id, bool levelUp) {
    QuestData* quest = Find(id);
    if (!quest) return;
    quest->state = QuestStep::Reward;
    isLevelUp = levelUp;
    isUpdate = true;
}

WebServerRequest::Answer QuestManager::GetReward(int id) {
    const QuestData* quest = Find(id);
    // Only a completed quest asks the server. The state doesn't change here; that is left to
    // Reward.
    return quest && quest->state == QuestStep::Complete ? Locked(Web().QuestReward(id)) : nullptr;
}

void QuestManager::Reset() {
    for (QuestData& quest : dailyQuest) {
        quest.current = 0;
        // Quests stay shut until the next Check opens those that are due.
        quest.state = QuestStep::None;
    }
    isUpdate = true;
}
