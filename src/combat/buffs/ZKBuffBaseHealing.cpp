/*
 * Restores a share of maximum life and mana on each step, through one shared formula. A value that
 * is already full is neither written nor traced.
 */
#include "combat/buffs/ZKBuffBaseHealing.h"

#include "combat/ZKComponent_Combat.h"
#include "data/EnumNames.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

void ZKBuffBaseHealing::OnBuffAffectProcess() {
    ZKComponent_Combat* combat = victim->Combat();
    if (!combat) return;
    constexpr float step = ZKFixedUpdator::currentStepDelta;
    // The rate is a fraction for a whole second: a maximum of 1000 at 0.1 gives 100 a second, of
    // which a step adds its part.
    const auto healed = [](float now, float most, float rate) {
        // The limit stops the last step at the maximum: 995 plus 10 ends at 1000.
        return ZKUtility::GetLimitedNumber<float>(0, most, now + most * rate * step);
    };
    if (combat->CurrentLifePoint() < combat->CurrentLifePointMax()) {
        combat->SetCurrentLifePoint(
            healed(combat->CurrentLifePoint(), combat->CurrentLifePointMax(), recoveryRatio_Life));
        ZKDebugTracer::Trace("\nBuff Healing : {0} HP : {1}", TargetName(), combat->CurrentLifePoint());
    }
    if (combat->CurrentMagicPoint() < combat->CurrentMagicPointMax()) {
        combat->SetCurrentMagicPoint(
            healed(combat->CurrentMagicPoint(), combat->CurrentMagicPointMax(), recoveryRatio_Magic));
        ZKDebugTracer::Trace("\nBuff Healing : {0} HP : {1}", TargetName(), combat->CurrentMagicPoint());
    }
}

// Only traces, since what was healed stays.
void ZKBuffBaseHealing::OnBuffAffectEnd() {
    ZKDebugTracer::Trace("\nOnBuffAffectEnd : ZKBuffBaseHealing\nBuffID : {0}\n{1} > {2}", NameOf(buffCode),
                         ShooterName(), TargetName());
}
