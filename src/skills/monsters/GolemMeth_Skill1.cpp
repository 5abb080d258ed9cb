#include "skills/monsters/GolemMeth_Skill1.h"

#include "data/ZKUtility.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKMeshEffectContainer.h"
#include "ui/HeldEffect.h"

engine::Task GolemMeth_Skill1::OnSkillSequence(Cast) {
    constexpr float radius = 6.5;
    const ZKUnitEntity* unit = Unit();
    Play("Skill1");
    MarkGround(unit->Position(), damageRadius, 1);
    HeldEffect::At(RenderPoint(), unit->object->Forward(), "Boss_GolemMeth_Skill1", 3);
    co_await WaitForSeconds{1.43f};
    if (IsUnitDeadOrStunned()) co_return;
    PlaySound("Monster_Meth_Skill");
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        ZKMeshEffectWrapper* mark = ZKMeshEffectContainer::GetMeshEffect("Boss_GolemMeth_Skill1_Buff");
        if (mark) mark->SetToAttachOnTarget(victim->GetRenderingTransform());
        Stun(victim, stunTime, mark);
    }
}
