#include "account/QuestManager.h"

#include "engine/base/Ref.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "ui/MessageBox.h"

using State = QuestData::STATE;

static engine::Single<QuestManager> quests;

QuestManager* QuestManager::Singleton() {
    return &*quests;
}
void QuestManager::Dispose() {
    quests.Drop();
}

QuestManager::QuestManager() = default;

bool QuestManager::Check() {
    return false;
}

// Steps. Whatever isn't in the list has none. -------------------------------------------------------------------------

QuestData* QuestManager::Find(int id) {
    return id >= 0 && static_cast<size_t>(id) < dailyQuest.size() ? &dailyQuest[static_cast<size_t>(id)] : nullptr;
}

void QuestManager::Open(int id) {
    QuestData* quest = Find(id);
    if (!quest || quest->state != State::None) return;
    quest->state = State::Process;
    isUpdate = true;
}

void QuestManager::Close(int id) {
    QuestData* quest = Find(id);
    if (!quest || (quest->state != State::Process && quest->state != State::Complete)) return;
    quest->state = State::None;
    isUpdate = true;
}

void QuestManager::Set(int id, int process) {
    QuestData* quest = Find(id);
    if (!quest) return;
    const bool isDone = quest->state == State::Complete || quest->state == State::Reward;
    quest->current = process;
    if (process >= quest->goal)
        quest->state = process > quest->goal ? State::Reward : State::Complete;
    else if (isDone)  // that was yesterday
        quest->state = State::None;
    isUpdate = true;
}

void QuestManager::Update(int type, int count) {
    QuestData* quest = Find(type);
    if (!quest || quest->state != State::Process) return;
    isUpdate = true;
    quest->current += count;
    if (quest->current >= quest->goal) {
        quest->current = quest->goal;
        quest->state = State::Complete;
    }
    NetworkManager::Singleton()->webServer->QuestUpdate(type, count);
}

void QuestManager::Reward(int id, bool levelUp) {
    QuestData* quest = Find(id);
    if (!quest) return;
    quest->state = State::Reward;
    isLevelUp = levelUp;
    isUpdate = true;
}

void QuestManager::GetReward(int id) {
    const QuestData* quest = Find(id);
    if (!quest || quest->state != State::Complete) return;
    MessageBox::Lock();
    NetworkManager::Singleton()->webServer->QuestReward(id);
}

void QuestManager::Reset() {
    for (QuestData& quest : dailyQuest) {
        const bool isDaily = (quest.id >= QuestData::CampaignNormal && quest.id <= QuestData::DailyRuby1) ||
                             quest.id == QuestData::DailyRuby2 || quest.id == QuestData::DailyRuby3;
        if (!isDaily) continue;
        quest.current = 0;
        quest.state = State::None;
    }
    isUpdate = true;
}
