#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Makes a turret weaker while enemy minions stand under it.
class BuffTower : public ModifierBuff {
public:
    BuffTower() : ModifierBuff(ZKBuffDefine::TowerEffect) { isForced = true; }

    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override { Remove(buffID); }

    void CheckBuff() {  // before each physical hit
        if (!isOnBuff) StartBuff();
    }
    void StartBuff();

    bool isOnBuff = false;
    float buffTime = 0;  // seconds left
    int buffID = -1;
};
