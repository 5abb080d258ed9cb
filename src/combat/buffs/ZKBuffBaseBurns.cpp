/*
 * Hits the carrier for a share of its maximum life about once a second, with a short burst of
 * flames each time. A second flame effect stays on it from the visual start to the visual end.
 */
#include "combat/buffs/ZKBuffBaseBurns.h"

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Buff.h"
#include "data/EnumNames.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

static constexpr const char* Flames = "Hero_Agni_PassiveDebuff";

void ZKBuffBaseBurns::OnBuffAffectProcess() {
    if (effectTime < 1) {
        effectTime += ZKFixedUpdator::currentStepDelta;
        return;
    }
    // 2000 maximum life at a damageRate of 0.05 makes 100 a hit.
    ZKAffect::ApplyAffect(NameOf(buffCode), shooter, victim, ZKAffect::PlainMagical,
                          victim->LifePointMax() * damageRate);
    HeldEffect::On(victim, victim->GetRenderingTransform(), Flames, 1);
    effectTime = 0;
    // Starting from 3, the third hit brings the count to 0 and ends the buff.
    if (--damageCount == 0) parent->BuffEnded(buffCode);
}

void ZKBuffBaseBurns::OnBuffVisualStart() {
    meshEffectObj = HeldEffect::On(victim, victim->Center(), Flames);
}

void ZKBuffBaseBurns::OnBuffVisualEnd() {
    meshEffectObj.Tell("EndEvent");
    meshEffectObj.Dispose();
}
