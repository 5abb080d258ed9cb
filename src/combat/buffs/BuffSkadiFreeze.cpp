#include "combat/buffs/BuffSkadiFreeze.h"

#include "sim/ZKUnitEntity.h"
#include "skills/ZKMeshEffectContainer.h"

void BuffSkadiFreeze::OnBuffVisualStart() {
    if (ZKMeshEffectWrapper* ice = ZKMeshEffectContainer::GetMeshEffect("Hero_Skadi_Special_Ice")) {
        ice->SetToAttachOnTarget(victim->GetRenderingTransform());
        ice->SetNcCurveAnimationTime(totalDuration);
        ice->StartEffect();
        buffEffect = ice;
    }
    PlayIdle();
}
