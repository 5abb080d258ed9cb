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
    constexpr uint32_t bits =
        ZKAffect::RESULT_MAGICAL_DAMAGE | ZKAffect::RESULT_IGNORE_CRITICAL | ZKAffect::RESULT_IGNORE_AVOIDANCE;
    ZKAffect::ApplyAffect(NameOf(buffCode), shooter, victim, bits, victim->LifePointMax() * damageRate);
    HeldEffect::On(victim, victim->GetRenderingTransform(), Flames, 1);
    effectTime = 0;
    if (--damageCount == 0) parent->BuffEnded(buffCode);
}

void ZKBuffBaseBurns::OnBuffVisualStart() {
    meshEffectObj = HeldEffect::On(victim, victim->Center(), Flames);
}

void ZKBuffBaseBurns::OnBuffVisualEnd() {
    meshEffectObj.Tell("EndEvent");
    meshEffectObj.Dispose();
}
