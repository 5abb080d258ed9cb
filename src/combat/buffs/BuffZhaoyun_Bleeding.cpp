/*
 * Sets the damage of a tick from the shooter's stats and the number of stacks.
 */
#include "combat/buffs/BuffZhaoyun_Bleeding.h"

#include "sim/ZKUnitEntity.h"

void BuffZhaoyun_Bleeding::OnBuffAffectStart() {
    TickingBuff::OnBuffAffectStart();
    // Physical damage 100, level 8 and 2 stacks give (10 + 20) * 2 / 5 = 12.
    if (shooter)
        damage = (shooter->PhysicalDamage() * 0.1f + static_cast<float>(shooter->level + 12)) *
                 static_cast<float>(overlapCount) / 5;
}
