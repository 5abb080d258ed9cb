#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Base of poisons, bleedings and burns: one magical hit on every 31st step, none at the start.
class TickingBuff : public ModifierBuff {
public:
    using ModifierBuff::ModifierBuff;

    void OnBuffAffectStart() override { effectTime = 0; }
    void OnBuffAffectProcess() override;

    float damage = 0;
    float effectTime = 0;  // seconds since the last hit

protected:
    void Hit(float amount, uint32_t bits) const;
};
