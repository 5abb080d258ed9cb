/*
 * Sets the damage of a tick from the caster's stats at the start and leaves the ticking to the
 * base class.
 */
#include "combat/buffs/BuffMedusaIgenition.h"

#include "sim/ZKUnitEntity.h"

void BuffMedusaIgenition::OnBuffAffectStart() {
    TickingBuff::OnBuffAffectStart();
    // With 100 magical damage, apRatio 0.2, level 8 and three overlaps this is (20 + 10) * 3 = 90.
    if (shooter)
        damage = (shooter->MagicalDamage() * apRatio + static_cast<float>(shooter->level + 2)) *
                 static_cast<float>(overlapCount);
}

void BuffMedusaIgenition::OnBuffAffectProcess() {
    if (effectTime >= 1 && victim->IsDead()) {
        effectTime = 0;
        return;
    }
    // Read before the base call, which may change effectTime.
    const bool burns = effectTime >= 1;
    TickingBuff::OnBuffAffectProcess();
    isDinson |= burns && isActive;
}

ModifierBuff::View BuffMedusaIgenition::Effect() const {
    if (victim->IsDead()) return {};
    return {.effect = buff, .socket = Socket::Center};
}
