#pragma once

#include "combat/buffs/TickingBuff.h"

/// A curse that hurts on every whole second.
class BuffMaxDevilBullet : public TickingBuff {
public:
    BuffMaxDevilBullet() : TickingBuff(ZKBuffDefine::MaxDevilBullet) {}

    void OnBuffAffectStart() override { damageCount = 0; }
    void OnBuffAffectProcess() override;

    float apDamage = 0;
    float adRatio = 0;  // share of the carrier's own physical damage
    int damageCount = 0;
};
