/*
 * Hits the victim at the start and then again whenever Interval has run out, with the shooter as
 * the source. StartTime is the clock between two hits.
 */
#include "combat/buffs/BuffPersistentDamage.h"

#include "combat/ZKAffect.h"
#include "data/EnumNames.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

void BuffPersistentDamage::OnBuffAffectStart() {
    StartTime = 0;
    if (!effect.empty()) heldEffect = HeldEffect::On(nullptr, attachedTransfrom, effect, effectTime, true);
    Hit();
}

void BuffPersistentDamage::OnBuffAffectProcess() {
    // The step that carries the clock past Interval only adds time; the hit falls in the step
    // after it.
    if (StartTime <= Interval) {
        StartTime += ZKFixedUpdator::currentStepDelta;
        return;
    }
    Hit();
    StartTime = 0;
}

void BuffPersistentDamage::Hit() {
    // Whatever is not PhysicsDamage counts as magical.
    const uint32_t kind =
        type == DemageType::PhysicsDamage ? ZKAffect::RESULT_PHYSICAL_DAMAGE : ZKAffect::RESULT_MAGICAL_DAMAGE;
    ZKAffect::ApplyAffect(NameOf(buffCode), shooter, victim,
                          kind | ZKAffect::RESULT_IGNORE_CRITICAL | ZKAffect::RESULT_IGNORE_AVOIDANCE, Damage);
}
