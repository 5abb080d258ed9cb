/*
 * Adds a glow on the body to the base's effect, and a sound if the carrier is visible to the
 * camera at the start, and ends them with it.
 */
#include "combat/buffs/ZKBuffChiwooStormPower.h"

#include "sim/ZKUnitEntity.h"

ZKBuffChiwooStormPower::~ZKBuffChiwooStormPower() = default;

void ZKBuffChiwooStormPower::OnBuffVisualStart() {
    ModifierBuff::OnBuffVisualStart();
    glow = BodyLook(victim, "Custom/ChiwooRim");
    if (victim->VisibleToCamera()) buffSound = {"Chiyou_Skill4", victim};
}

void ZKBuffChiwooStormPower::OnBuffVisualEnd() {
    glow.End();
    buffEffect.Tell("EndEvent");
    ModifierBuff::OnBuffVisualEnd();
    buffSound.End();
}
