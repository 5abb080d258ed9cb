#pragma once

#include <array>

#include "sim/ZKComponentBase.h"

/// A champion's record in the match: kills, deaths, assists, and who hit or helped whom lately.
class ZKComponent_Achievement : public ZKComponentBase {
public:
    void SetType() override { type = ACHIEVEMENT; }
    bool Initialize() override;

    void setAttack(ZKUnitEntity* attacker);
    void setAssist(ZKUnitEntity* assistor);
    void Kill(ZKUnitEntity* victim);
    void Assist(ZKUnitEntity* victim);
    void Death(ZKUnitEntity* killer);
    void AddGold(int gold) { GoldCount += gold; }

    int KillCount = 0, AssistCount = 0, DeathCount = 0;  // of champions
    int comboKill = 0, comboAssist = 0, comboDeath = 0;
    std::array<int, 10> attacker{};  // by champion ID: turn of its last hit or help
    int killTime = 0;                // turn of the last kill
    int KillCountMinion = 0, KillCountStructure = 0, KillCountMonster = 0, KillCountUpo = 0;
    int GoldCount = 0;

private:
    int Streak() const { return comboKill + comboAssist; }
    bool IsTracked(const ZKUnitEntity* unit) const;
    ZKUnitEntity* EnemyChampion(int id) const;
    ZKUnitEntity* LastAttacker(int since) const;  // the latest, of equal ones the first
    void KillChampion(ZKUnitEntity& victim);
};
