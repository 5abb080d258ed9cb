/*
 * Shows a wave and a mark at once, waits 1.43 seconds, then stuns enemies around the caster. The
 * wave is an effect of its own and hits nobody; the victims are gathered after the wait, from
 * where they stand then. Each one gets its own effect, which is handed on to the stun.
 */
#include "skills/monsters/GolemMeth_Skill1.h"

#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKMeshEffectContainer.h"
#include "ui/HeldEffect.h"

engine::Task GolemMeth_Skill1::OnSkillSequence(Cast) {
    constexpr float radius = 6.5, windUp = 1.43f;
    const ZKUnitEntity* unit = Unit();
    Play("Skill1");
    Warn(damageRadius, windUp);
    HeldEffect::At(unit->Position(), unit->object->Forward(), wave, 3);
    co_await WaitForSeconds{windUp};
    if (IsUnitDeadOrStunned()) co_return;
    PlaySound("Monster_Meth_Skill");
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        ZKMeshEffectWrapper* mark = ZKMeshEffectContainer::GetMeshEffect("Boss_GolemMeth_Skill1_Buff");
        // Without the effect there is nothing to attach, but the victim is stunned all the same.
        if (mark) mark->SetToAttachOnTarget(victim->GetRenderingTransform());
        Stun(victim, stunTime, mark);
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterGolemMeth_Skill1() {
    // With wave among the fields, the same sequence can serve monsters that look different.
    DescribeSkill<GolemMeth_Skill1>("GolemMeth_Skill1")
        .Fields<&GolemMeth_Skill1::damagePercent, &GolemMeth_Skill1::stunTime, &GolemMeth_Skill1::damageRadius,
                &GolemMeth_Skill1::wave>();
}
