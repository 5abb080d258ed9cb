#include "account/QuestManager.h"

#include "engine/base/Ref.h"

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
void QuestManager::Open(int) {}
void QuestManager::Close(int) {}
void QuestManager::Set(int, int) {}
void QuestManager::Update(int, int) {}
void QuestManager::Reward(int, bool) {}
void QuestManager::GetReward(int) {}
void QuestManager::Reset() {}
