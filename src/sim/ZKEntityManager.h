#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "data/GameTerms.h"
#include "engine/base/Ref.h"
#include "sim/ZKEntityObject.h"

/// All units of a match, in the order in which they step. None is ever removed: who dies is deactivated and used again.
class ZKEntityManager {
public:
    /// An activation or deactivation that waits for its time.
    struct ActivationInfo {
        bool IsActivateTime() const;

        int entityID = -1;
        float delayTime = 0;  // seconds of the match clock
        bool enable = false;
        float markedStartTime = 0;
    };

    static ZKEntityManager* Singleton();  // of the current world; null outside a match
    ZKEntityManager();

    bool AddEntity(int id, ZKEntityObject* entity);
    void RemoveEntity(ZKEntityObject* entity);
    void RemoveEntity(int id);
    template <class T = ZKUnitEntity>
    T* GetEntityByID(int id) const {  // null when there is none or it is something else
        return dynamic_cast<T*>(Find(id));
    }
    ZKEntityObject* Find(int id) const;
    ZKEntityObject* FindDeactivatedEntity(uint32_t entityCode, GameTerms::Team force) const;
    std::vector<int> GetListOfEntityNumbers() const;
    void PutEntityTransform(engine::Object* object);  // under the container

    void ActivateEntity(ZKEntityObject* entity);
    void ActivateEntity(int id);
    void ActivateEntity(ZKEntityObject* entity, float delay);
    void ActivateEntity(int id, float delay);
    void DeactivateEntity(ZKEntityObject* entity);
    void DeactivateEntity(int id);
    void DeactivateEntity(ZKEntityObject* entity, float delay);
    void DeactivateEntity(int id, float delay);
    void EnableEntity(int id, float delay, bool enable);

    void UpdateStep(float fixedTime);
    void KillThemAll(GameTerms::Team) {}

    std::unordered_map<int, ZKEntityObject*> contEntity;  // for look-up alone: walk the list
    std::vector<ZKEntityObject*> contEntityList;          // in registration order
    std::vector<ActivationInfo> contActivationInfo;
    engine::Ref<engine::Object> entityContainer;

private:
    void Switch(ZKEntityObject* entity, bool enable);
    void Switch(ZKEntityObject* entity, bool enable, float delay);
    void CarryOutOneActivation();  // at most one a step
};
