/*
 * Gives the carrier's default attack its own projectile and shows an effect over the carrier until
 * the card is spent.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// A joker that the next ranged attack throws: it stuns.
class BuffWhiteRabbitJockerCard : public ModifierBuff {
public:
    BuffWhiteRabbitJockerCard() : ModifierBuff(ZKBuffDefine::WhiteRabbit_JokerCard) {}

    void OnDefaultAttack(ZKUnitEntity* target) override;
    DefaultAttackLook LookOfAttack() const override { return {.projectile = projectileName}; }
    const std::string& ProjectileName() const { return projectileName; }

    // The effect name is read once, at the visual start, while the projectile name is read each
    // time the look is asked for.
    std::string projectileName = "Hero_Rabbit_PassiveCard", buffEffectName = "Hero_Rabbit_Passive";

protected:
    View Effect() const override { return {.effect = buffEffectName, .socket = Socket::Top}; }
};
