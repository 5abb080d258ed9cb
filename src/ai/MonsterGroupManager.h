#pragma once

#include <map>
#include <vector>

class ZKEventUpdator_ManageNeutralUnit;
class ZKUnitEntity;

/// Camps of several monsters: whoever hits one has them all against him, and they come back together.
class MonsterGroupManager {
public:
    struct MonsterGroup {
        ZKUnitEntity* monster = nullptr;
        ZKEventUpdator_ManageNeutralUnit* eventUpdator = nullptr;  // brings it back
    };

    static MonsterGroupManager* SingleTon();

    void Clear() { groupList.clear(); }
    void AddMonster(ZKUnitEntity* monster, ZKEventUpdator_ManageNeutralUnit* eventUpdator);
    void SetAttackTarget(int group, ZKUnitEntity* target);
    bool IsAllDead(int group) const;  // false for an unknown group
    void StartRespawn(int group);     // of the dead ones

    std::map<int, std::vector<MonsterGroup>> groupList;  // by the monsters' `group`
};
