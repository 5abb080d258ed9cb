/*
 * Fills the carrier's mana at once and pays out the life missing at the start in five parts,
 * beside a bonus to move speed. The bonus holds until StartMoveSpeedTime starts its last two
 * seconds. The buff ends itself when both are through, so a hero who leaves early still gets his
 * remaining heals. NoSpeedBuff has to be called before the start, where the bonus is applied.
 */
#include "combat/buffs/BuffHealingZone.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

void BuffHealingZone::OnBuffAffectStart() {
    // Integer division drops the rest: 503 missing life gives 100 each time and 3 are never paid,
    // while 4 missing gives 0 and Heal does nothing.
    hpPerSec = engine::ToInt(victim->LifePointMax() - victim->LifePoint()) / Heals;
    if (!noSpeedBuff) speedBuff = Apply({Type::ChangeMoveSpeed, ValueType::AddPercent, 100});
    victim->Combat()->SetCurrentMagicPoint(victim->MagicPointMax());
    WriteTrace(Lines().start);
}

void BuffHealingZone::OnBuffAffectProcess() {
    if (healCount < Heals) {
        if (elapsedHealTime >= 1) {
            elapsedHealTime = 0;
            Heal();
            ++healCount;
        } else {
            elapsedHealTime += ZKFixedUpdator::currentStepDelta;
        }
    }
    if (isMoveSpeed) {
        elapsedMoveSpeedTime += ZKFixedUpdator::currentStepDelta;
        if (elapsedMoveSpeedTime >= SpeedAfterLeaving) {
            Remove(speedBuff);
            buffEffect.Dispose();
        }
    }
    // Without the bonus its clock does not run, so noSpeedBuff has to stand in for it or the buff
    // would not end here.
    if (healCount >= Heals && (noSpeedBuff || elapsedMoveSpeedTime >= SpeedAfterLeaving)) parent->BuffEnded(buffCode);
}

void BuffHealingZone::Heal() {
    if (hpPerSec <= 0) return;
    ZKComponent_Combat* combat = victim->Combat();
    combat->SetCurrentLifePoint(combat->CurrentLifePoint() + static_cast<float>(hpPerSec));
    ZKDebugTracer::Trace("\nHealing Zone : {0} HP : {1}", TargetName(), combat->CurrentLifePoint());
    HeldEffect::On(victim, victim->GetRenderingTransform(), "SupplyItemEffect", 1);
}

void BuffHealingZone::OnBuffAffectEnd() {
    Remove(speedBuff);
    WriteTrace(Lines().end);
}
