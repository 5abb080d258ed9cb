/*
 * Keeps monsters by group number so that a whole group can be set on one target, checked for
 * survivors or respawned. Monsters must be added first; for an unknown group the other calls do
 * nothing or answer false.
 */
#include "ai/MonsterGroupManager.h"

#include <algorithm>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKMonsterAI.h"
#include "engine/base/Ref.h"
#include "match/ZKEventUpdator_ManageNeutralUnit.h"
#include "sim/ZKUnitEntity.h"

MonsterGroupManager* MonsterGroupManager::SingleTon() {
    static engine::Single<MonsterGroupManager> manager;
    return &*manager;
}

void MonsterGroupManager::AddMonster(ZKUnitEntity* monster, ZKEventUpdator_ManageNeutralUnit* eventUpdator) {
    groupList[monster->group].push_back({monster, eventUpdator});
}

void MonsterGroupManager::SetAttackTarget(int group, ZKUnitEntity* target) {
    const auto found = groupList.find(group);
    if (found == groupList.end()) return;
    // Members whose AI is not a monster's are skipped.
    for (const MonsterGroup& member : found->second)
        if (ZKMonsterAI* agent = member.monster->AI()->MonsterAI()) agent->HittingGolem(target);
}

bool MonsterGroupManager::IsAllDead(int group) const {
    const auto found = groupList.find(group);
    // Without this an unknown group could pass for a dead one.
    if (found == groupList.end()) return false;
    return std::all_of(found->second.begin(), found->second.end(),
                       [](const MonsterGroup& member) { return member.monster->IsDead(); });
}

void MonsterGroupManager::StartRespawn(int group) {
    const auto found = groupList.find(group);
    if (found == groupList.end()) return;
    // Each dead member starts its own updator; living ones are left alone.
    for (const MonsterGroup& member : found->second)
        if (member.monster->IsDead()) member.eventUpdator->StartRespawn();
}
