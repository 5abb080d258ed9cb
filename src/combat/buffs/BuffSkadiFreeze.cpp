/*
 * Shows the ice with its curve animation set to the buff's total duration, and puts the carrier
 * into idle.
 */
#include "combat/buffs/BuffSkadiFreeze.h"

#include "sim/ZKUnitEntity.h"
#include "skills/ZKMeshEffectWrapper.h"

void BuffSkadiFreeze::OnBuffVisualStart() {
    buffEffect = HeldEffect::On(nullptr, victim->GetRenderingTransform(), "Hero_Skadi_Special_Ice");
    buffEffect.Do([end = totalDuration](ZKMeshEffectWrapper& ice) { ice.SetNcCurveAnimationTime(end); });
    PlayIdle();
}
