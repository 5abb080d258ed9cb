#pragma once

#include <string_view>
#include <vector>

#include "data/GameTerms.h"

class ZKUnitEntity;

/// One side of a match: its units and structures, how far it may break into the enemy's, and its score.
class ZKGamePlay_TeamInfo {
public:
    explicit ZKGamePlay_TeamInfo(GameTerms::Team force) : forceCode(force) {}

    GameTerms::Team ForceCode() const { return forceCode; }
    int DestructableTier() const { return destructableTier; }
    void IncreaseDestrctableTier() { ++destructableTier; }
    bool IsAbleToAttack(const ZKUnitEntity* target) const;  // its tier is open to this team
    int KillCount_EnemyMinion() const { return killCount_EnemyMinion; }
    void AddKillCount_EnemyMinion() { ++killCount_EnemyMinion; }

    // Calls the operation of that name.
    void SendMessageToCitadel(std::string_view methodName);
    void SendMessageToTurret(std::string_view methodName);
    void SendMessageToStructure(std::string_view methodName);

    GameTerms::Team forceCode;
    std::vector<ZKUnitEntity*> contHero;
    ZKUnitEntity* citadel = nullptr;
    std::vector<ZKUnitEntity*> contTurret;
    int destructableTier = 0;                // highest tier of enemy structures that it may damage
    std::vector<ZKUnitEntity*> ourUnitList;  // all of them, dead and inactive ones too
    int spawnningCount_SuperMinion = 0;
    int killCount = 0, deathCount = 0, assistCount = 0;  // of heroes
    int killCount_EnemyMinion = 0;
};
