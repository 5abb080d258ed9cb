/*
 * Pays for hits from a pool and ends the buff at a later process call once that is empty.
 */
#include "combat/buffs/BuffAbsorbDamage.h"

#include <utility>

#include "combat/ZKComponent_Buff.h"

void BuffAbsorbDamage::OnBuffAffectProcess() {
    if (totalDamage <= 0) parent->BuffEnded(buffCode);
}

float BuffAbsorbDamage::AbsorbDamage(float damage) {
    totalDamage -= damage;
    // A pool of 50 hit for 80 falls to -30, so 30 gets through and 0 is left.
    return totalDamage >= 0 ? 0 : -std::exchange(totalDamage, 0.0f);
}
