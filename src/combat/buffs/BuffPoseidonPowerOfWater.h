#pragma once

#include "combat/buffs/ModifierBuff.h"

class ZKRangeChecker;

/// A charge of water that the next melee attack lets fly: it hurts by the target's life and heals its owner.
class BuffPoseidonPowerOfWater : public ModifierBuff {
public:
    BuffPoseidonPowerOfWater() : ModifierBuff(ZKBuffDefine::Poseidon_PowerOfWater) {}

    void OnBuffAffectStart() override { isFired = false; }
    void OnBuffAffectEnd() override;
    void OnDefaultAttack(ZKUnitEntity* target) override { AttackTarget(target); }

    void AttackTarget(ZKUnitEntity* target);
    void CloseToTarget(ZKRangeChecker& checker);  // the missile has arrived

    std::string projectileName = "Hero_Poseidon_Passive_Missile", buffEffectName = "Hero_Poseidon_Passive";
    float magicalDamagePerMaxLifeRate = 0;  // percent
    float healByDamageRate = 0;             // percent
    bool isFired = false;

protected:
    View Effect() const override { return {.effect = buffEffectName, .socket = Socket::Top}; }

private:
    void Strike(ZKUnitEntity* target);
};
