/*
 * Registers the units of a match, steps them and switches them on and off, at once or after a
 * delay. The map finds a unit by ID, while the list gives the order for everything that walks over
 * them. Delayed switches wait in `contActivationInfo`, and `UpdateStep` carries out what is due
 * before the units step. All the public activation calls end in the two `Switch` methods.
 */
#include "sim/ZKEntityManager.h"

#include <algorithm>

#include "data/GameTerms.h"
#include "data/ZKIDGenerator.h"
#include "engine/scene/Scene.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"

using ActivationType = ZKEntityObject::ActivationType;

bool ZKEntityManager::ActivationInfo::IsActivateTime() const {
    // Marked at 12 with a delay of 3, it is due from 15 on.
    return markedStartTime + delayTime <= ZKFixedUpdator::currentTime();
}

ZKEntityManager* ZKEntityManager::Singleton() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    return world ? world->EntityManager() : nullptr;
}

ZKEntityManager::ZKEntityManager() : entityContainer(engine::FindObject("EntityContainer")) {}

bool ZKEntityManager::AddEntity(int id, ZKEntityObject* entity) {
    if (!entity) return false;
    contEntity[id] = entity;
    contEntityList.push_back(entity);
    return true;
}

void ZKEntityManager::RemoveEntity(ZKEntityObject* entity) {
    if (entity) RemoveEntity(entity->instanceID);
}
// Map and list must lose the unit together, or it would still step though nobody can find it. An
// unknown ID does nothing.
void ZKEntityManager::RemoveEntity(int id) {
    ZKEntityObject* entity = Find(id);
    if (!entity) return;
    contEntity.erase(id);
    contEntityList.erase(std::find(contEntityList.begin(), contEntityList.end(), entity));
    ZKIDGenerator::Singleton()->WasteID(id);
}

ZKEntityObject* ZKEntityManager::Find(int id) const {
    auto found = contEntity.find(id);
    return found == contEntity.end() ? nullptr : found->second;
}

// Takes the first match in registration order. Units that wait for a switch don't qualify, so one
// that is already due to come back isn't handed out a second time.
ZKEntityObject* ZKEntityManager::FindDeactivatedEntity(uint32_t entityCode, GameTerms::Team force) const {
    for (ZKEntityObject* entity : contEntityList)
        if (entity->entityCode == entityCode && entity->forceCode == force &&
            entity->currentActivation == ActivationType::Deactivated)
            return entity;
    return nullptr;
}

// Walks the list because the order of an unordered map isn't dependable.
std::vector<int> ZKEntityManager::GetListOfEntityNumbers() const {
    std::vector<int> numbers;
    for (const ZKEntityObject* entity : contEntityList)
        numbers.push_back(entity->instanceID);
    return numbers;
}

void ZKEntityManager::PutEntityTransform(engine::Object* object) {
    // Without a container the object stays where it is.
    if (entityContainer) object->SetParent(entityContainer);
}

void ZKEntityManager::Switch(ZKEntityObject* entity, bool enable) {
    if (!entity) return;
    entity->Activate(enable ? ActivationType::Activated : ActivationType::Deactivated);
    auto& waiting = contActivationInfo;
    auto own = std::find_if(waiting.begin(), waiting.end(),
                            [&](const ActivationInfo& info) { return info.entityID == entity->instanceID; });
    // Drops the first switch that still waits for this unit, so that an older order doesn't undo
    // this one later.
    if (own != waiting.end()) waiting.erase(own);
}
void ZKEntityManager::Switch(ZKEntityObject* entity, bool enable, float delay) {
    if (!entity) return;
    // The waiting state shows at once: a unit that waits to be activated is hidden, and one that
    // waits to be deactivated stays visible until its time.
    entity->Activate(enable ? ActivationType::WaitToActivate : ActivationType::WaitToDeactivate);
    if (delay <= 0) return Switch(entity, enable);
    EnableEntity(entity->instanceID, delay, enable);
}

void ZKEntityManager::ActivateEntity(ZKEntityObject* entity) {
    Switch(entity, true);
}
void ZKEntityManager::ActivateEntity(int id) {
    Switch(Find(id), true);
}
void ZKEntityManager::ActivateEntity(ZKEntityObject* entity, float delay) {
    Switch(entity, true, delay);
}
void ZKEntityManager::ActivateEntity(int id, float delay) {
    Switch(Find(id), true, delay);
}
void ZKEntityManager::DeactivateEntity(ZKEntityObject* entity) {
    Switch(entity, false);
}
void ZKEntityManager::DeactivateEntity(int id) {
    Switch(Find(id), false);
}
void ZKEntityManager::DeactivateEntity(ZKEntityObject* entity, float delay) {
    Switch(entity, false, delay);
}
void ZKEntityManager::DeactivateEntity(int id, float delay) {
    Switch(Find(id), false, delay);
}

void ZKEntityManager::EnableEntity(int id, float delay, bool enable) {
    // Only queues the switch, with the current match time as its start. Unlike `Switch`, it leaves
    // the unit's state alone until then.
    contActivationInfo.push_back({id, delay, enable, ZKFixedUpdator::currentTime()});
}

void ZKEntityManager::UpdateStep(float fixedTime) {
    // Comes before the loop, so a unit activated now already takes part in this step.
    CarryOutOneActivation();
    // An index, since growing the list would invalidate iterators. The size is read anew each
    // time, so units added on the way step in this same step.
    for (size_t i = 0; i < contEntityList.size(); ++i)  // skills add units
        contEntityList[i]->UpdateStep(fixedTime);
}

// Takes the first due entry in the order of the queue, not the one that is longest overdue. If two
// are due, the second waits for the next step.
void ZKEntityManager::CarryOutOneActivation() {
    for (size_t i = 0; i < contActivationInfo.size(); ++i) {
        // A copy, because the entry is erased before its values are used.
        const ActivationInfo info = contActivationInfo[i];
        ZKEntityObject* entity = info.IsActivateTime() ? Find(info.entityID) : nullptr;
        // Entries that aren't due, or whose unit or object is missing, stay in the queue and don't
        // hold up those behind them.
        if (!entity || !entity->selfGameObject) continue;
        contActivationInfo.erase(contActivationInfo.begin() + static_cast<std::ptrdiff_t>(i));
        return Switch(entity, info.enable);
    }
}
