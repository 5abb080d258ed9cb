/*
 * Carries the amount and damage type of an extra hit for the attack to ask for, and names the
 * turning effect shown at a weapon socket meanwhile.
 */
#pragma once

#include "combat/ZKAffect.h"
#include "combat/buffs/ModifierBuff.h"

/// Adds a second, magical hit to the next ranged attack.
class BuffAddAttackDamage : public ModifierBuff {
public:
    // The caller chooses the damage type, so it need not be magical.
    BuffAddAttackDamage(float damage, ZKAffect::DamageType type)
        : ModifierBuff(ZKBuffDefine::AddAttackDamage), additionalDamage(damage), damageType(type) {}

    float AdditionalDamage() const { return additionalDamage; }
    ZKAffect::DamageType DamageType() const { return damageType; }

    float additionalDamage;
    ZKAffect::DamageType damageType;

protected:
    View Effect() const override { return {.effect = "Hero_Max_Passive", .socket = Socket::Weapon1, .turns = true}; }
};
