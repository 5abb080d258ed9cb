/*
 * Ends the loss of regeneration and decides who gets to see its effect.
 */
#include "combat/buffs/ZKBuffParalyze.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "sim/ZKUnitEntity.h"

void ZKBuffParalyze::OnBuffAffectEnd() {
    ModifierBuff::OnBuffAffectEnd();
    // Comes after the base class has ended the buff; a unit without a combat component has no
    // status to refresh.
    if (victim->Combat()) victim->Combat()->RecalculateStatus(true);
}

ModifierBuff::View ZKBuffParalyze::Effect() const {
    // An effect above a hidden enemy would give its place away; the player's own team still sees
    // it.
    const bool isSecret = !victim->IsMyTeam() && parent->IsBuffActive(ZKBuffDefine::Hide);
    if (isSecret || !Point(Socket::Top)) return {};
    return {.effect = "Spell_Curse", .seconds = totalDuration, .asLargeAsUnit = true};
}
