#include "combat/buffs/ZKBuffChiwooStormPower.h"

#include "sim/ZKUnitEntity.h"
#include "ui/ZKSoundContainer.h"

ZKBuffChiwooStormPower::~ZKBuffChiwooStormPower() = default;

void ZKBuffChiwooStormPower::OnBuffVisualStart() {
    ModifierBuff::OnBuffVisualStart();
    glow = BodyLook(victim, "Custom/ChiwooRim");
    if (victim->VisibleToCamera()) buffSound = ZKSoundContainer::PlaySound("Chiyou_Skill4", victim, 0, true, 0);
}

void ZKBuffChiwooStormPower::OnBuffVisualEnd() {
    glow.End();
    buffEffect.Tell("EndEvent");
    ModifierBuff::OnBuffVisualEnd();
    if (!buffSound) return;
    buffSound->Stop();
    buffSound->Dispose();
    buffSound = nullptr;
}
