#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Its unit, a crystal, dies after a number of hits, whatever their damage.
class ZKBuffThreeHitDeath : public ModifierBuff {
public:
    ZKBuffThreeHitDeath() : ModifierBuff(ZKBuffDefine::ThreeHitDeath) {}

    void OnEvent(ZKEventObject& event) override;
    void OnBuffVisualStart() override;
    void ResultCallback(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue, float finalDamage);

    int remainingHitCount = 9;
};
