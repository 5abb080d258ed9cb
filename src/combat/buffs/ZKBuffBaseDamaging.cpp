/*
 * Takes a percentage of maximum life and mana from `Target` once, when the buff starts, and traces
 * both amounts. Nothing happens without a target that has a combat component.
 */
#include "combat/buffs/ZKBuffBaseDamaging.h"

#include "combat/ZKComponent_Combat.h"
#include "data/EnumNames.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "sim/ZKUnitEntity.h"

void ZKBuffBaseDamaging::OnBuffAffectStart() {
    ZKComponent_Combat* combat = Target ? Target->Combat() : nullptr;
    if (!combat) return;
    // Measured by the maximum, not by what is left: 1000 with a ratio of 20 gives 200.
    const float life = combat->CurrentLifePointMax() * Ratio_Life * 0.01f;
    if (combat->CurrentLifePoint() > 0 && Ratio_Life > 0) {
        combat->SetCurrentLifePoint(combat->CurrentLifePoint() - life);
        ZKDebugTracer::Trace("\nBuff Damaging : {0} HP : {1}", TargetName(), victim->LifePoint());
    }
    // Worked out even if no mana is taken, because the last trace prints both amounts.
    const float magic = combat->CurrentMagicPointMax() * Ratio_Magic * 0.01f;
    if (combat->CurrentMagicPoint() > 0 && Ratio_Magic > 0) {
        // The limit keeps mana from going negative: 50 less 80 ends at 0.
        combat->SetCurrentMagicPoint(
            ZKUtility::GetLimitedNumber<float>(0, combat->CurrentMagicPointMax(), combat->CurrentMagicPoint() - magic));
        ZKDebugTracer::Trace("\nBuff Damaging : {0} HP : {1}", TargetName(), victim->MagicPoint());
    }
    ZKDebugTracer::Trace(
        "\nOnBuffAffectStart : ZKBuffBaseDamaging\nBuffID : {0}\n{1} > {2}\nDamageToLife : {3}\nDamageToMana : {4}",
        NameOf(buffCode), ShooterName(), TargetName(), life, magic);
}

// Gives nothing back: the loss outlasts the buff.
void ZKBuffBaseDamaging::OnBuffAffectEnd() {
    ZKDebugTracer::Trace("\nOnBuffAffectEnd : ZKBuffBaseDamaging\nBuffID : {0}\n{1} > {2}", NameOf(buffCode),
                         ShooterName(), TargetName());
}
