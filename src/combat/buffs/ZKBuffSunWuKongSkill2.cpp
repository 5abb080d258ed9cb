/*
 * Switches off the riding clip once the cloud is gone; a unit without clips or without that state
 * is left alone.
 */
#include "combat/buffs/ZKBuffSunWuKongSkill2.h"

#include "engine/scene/Clips.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"

void ZKBuffSunWuKongSkill2::OnBuffVisualEnd() {
    ModifierBuff::OnBuffVisualEnd();
    engine::Clips* clips = ClipsOf(victim);
    if (engine::ClipState* riding = clips ? clips->State("Skill2_B") : nullptr) riding->enabled = false;
}
