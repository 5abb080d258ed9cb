/*
 * Writes two regeneration values into the passive's status once, at the start, and has the combat
 * status recalculated.
 */
#include "combat/buffs/BuffXingtianTenaciousLife.h"

#include "combat/ZKComponent_Combat.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"

void BuffXingtianTenaciousLife::OnBuffAffectStart() {
    const ZKComponent_Skill* skills = victim->Skill();
    ZKStatusData* status = skills && skills->passiveSkill ? skills->passiveSkill->PassiveStatus() : nullptr;
    if (!status) return;
    // Uses the defence of this moment: 200 with adRatio 0.1 gives 20, and later changes in defence
    // do not alter it.
    status->SetRegenerateLife(0, victim->PhysicalDefence() * adRatio);
    status->SetRegenerateLife(1, static_cast<float>(victim->level));
    victim->Combat()->RecalculateStatus(false);
}
