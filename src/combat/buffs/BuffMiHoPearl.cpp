#include "combat/buffs/BuffMiHoPearl.h"

#include "sim/ZKUnitEntity.h"

void BuffMiHoPearl::OnBuffAffectStart() {
    damage = victim->MagicalDamage() * apRatio + static_cast<float>(victim->level + 10);
}
