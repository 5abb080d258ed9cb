/*
 * Spends itself on the first default attack that meets a living unit other than a structure; other
 * attacks leave it in place.
 */
#include "combat/buffs/BuffMiHoPearl.h"

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Buff.h"
#include "sim/ZKUnitEntity.h"

void BuffMiHoPearl::OnBuffAffectStart() {
    // With 200 magical damage, apRatio 0.5 and level 5 this is 100 + 15 = 115.
    damage = victim->MagicalDamage() * apRatio + static_cast<float>(victim->level + 10);
}

void BuffMiHoPearl::OnDefaultAttack(ZKUnitEntity* target) {
    if (!target->IsAlive() || target->IsStructure()) return;
    ZKAffect::ApplyAffect(victim->object->name, victim, target, ZKAffect::PlainMagical, damage);
    Stun(target, 1);
    parent->RemoveBuff(buffCode);
}
