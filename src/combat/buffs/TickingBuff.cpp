/*
 * Lands a magical hit about once a second.
 */
#include "combat/buffs/TickingBuff.h"

#include "combat/ZKAffect.h"
#include "data/EnumNames.h"
#include "sim/ZKFixedUpdator.h"

void TickingBuff::OnBuffAffectProcess() {
    // A step either adds time or hits, never both, so the hit comes one step after the second is
    // full.
    if (effectTime < 1) {
        effectTime += ZKFixedUpdator::currentStepDelta;
        return;
    }
    effectTime = 0;
    Hit(damage, ZKAffect::PlainMagical);
}

void TickingBuff::Hit(float amount, uint32_t bits) const {
    ZKAffect::ApplyAffect(NameOf(buffCode), shooter, victim, bits, amount);
}
