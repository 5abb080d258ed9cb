/*
 * Takes life and mana from the carrier on each step, in proportion to the step's length. Life is
 * written directly, except in the step that would bring it below zero, which is dealt as a hit
 * through ZKAffect.
 */
#include "combat/buffs/ZKBuffBaseBleeding.h"

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Combat.h"
#include "data/EnumNames.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

void ZKBuffBaseBleeding::OnBuffAffectProcess() {
    ZKComponent_Combat* combat = victim->Combat();
    if (!combat) return;
    const float damage = bleeding_Life * ZKFixedUpdator::currentStepDelta;
    if (combat->CurrentLifePoint() - damage < 0) {  // only a hit can kill
        ZKAffect::ApplyAffect(NameOf(buffCode), shooter, victim, ZKAffect::PlainPhysical, damage);
    } else {
        combat->SetCurrentLifePoint(combat->CurrentLifePoint() - damage);
        ZKDebugTracer::Trace("\nBledding : {0} HP : {1}", TargetName(), combat->CurrentLifePoint());
    }
    // Mana is kept between 0 and its maximum: with 2 left and 3 due it ends at 0.
    if (combat->CurrentMagicPoint() > 0)
        combat->SetCurrentMagicPoint(ZKUtility::GetLimitedNumber<float>(
            0, combat->CurrentMagicPointMax(),
            combat->CurrentMagicPoint() - bleeding_Magic * ZKFixedUpdator::currentStepDelta));
    damagePerSec += damage;
}
