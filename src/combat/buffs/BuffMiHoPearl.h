#pragma once

#include "combat/buffs/ModifierBuff.h"

/// A pearl that the next melee attack throws: it hurts and stuns.
class BuffMiHoPearl : public ModifierBuff {
public:
    BuffMiHoPearl() : ModifierBuff(ZKBuffDefine::MiHoPearl) {}

    void OnBuffAffectStart() override;
    void OnDefaultAttack(ZKUnitEntity* target) override;
    float BuffDamage() const { return damage; }

    float apRatio = 0;
    float damage = 0;  // fixed at the start
    std::string buffEffectName = "Hero_Miho_Passive";

protected:
    View Effect() const override { return {.effect = buffEffectName, .socket = Socket::Top}; }
};
