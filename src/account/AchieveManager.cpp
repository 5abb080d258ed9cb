#include "account/AchieveManager.h"

#include "engine/base/Ref.h"

static engine::Single<AchieveManager> achievements;

AchieveManager* AchieveManager::Singleton() {
    return &*achievements;
}
void AchieveManager::Dispose() {
    achievements.Drop();
}

AchieveManager::AchieveManager() = default;

AchieveData* AchieveManager::GetAchieveData(int) {
    return nullptr;
}
bool AchieveManager::Check() {
    return false;
}
void AchieveManager::Open(int) {}
void AchieveManager::GetReward(int) {}
void AchieveManager::ReCheck(int) {}
void AchieveManager::Reset() {}
