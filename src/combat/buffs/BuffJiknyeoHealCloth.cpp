/*
 * Writes the carrier's level as life regeneration into the passive stats of each hero in his team.
 */
#include "combat/buffs/BuffJiknyeoHealCloth.h"

#include "combat/ZKComponent_Combat.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"

void BuffJiknyeoHealCloth::OnBuffAffectStart() {
    const ZKGamePlay_TeamInfo* team = victim->TeamInfo();
    if (!team) return;
    for (ZKUnitEntity* hero : team->contHero) {
        const ZKComponent_Skill* skills = hero->Skill();
        // A hero without skills, a passive or a status for it is passed over; the others still get
        // theirs.
        ZKStatusData* status = skills && skills->passiveSkill ? skills->passiveSkill->PassiveStatus() : nullptr;
        if (!status) continue;
        status->SetRegenerateLife(1, static_cast<float>(victim->level));
        // Follows the write, so that the recalculation can take in the new value.
        hero->Combat()->RecalculateStatus(false);
    }
}
