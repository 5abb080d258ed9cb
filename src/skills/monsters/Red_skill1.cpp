/*
 * Bursts at a place after 0.73 seconds, strikes enemies around it and throws up the survivors. The
 * place is cast.areaPos if there is one, otherwise where the target stands when the cast begins.
 * It is fixed before the wait, so the mark is honest and a victim can walk off it. The throws run
 * as tasks of their own, all at the same time.
 */
#include "skills/monsters/Red_skill1.h"

#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/HeldEffect.h"

engine::Task Red_skill1::OnSkillSequence(Cast cast) {
    constexpr float radius = 4, windUp = 0.73f;
    ZKUnitEntity* unit = Unit();
    const bool isAimed = !ZKUtility::IsInfinity(cast.areaPos);
    // Without place and target there is nothing to hit. This also keeps the next line from using a
    // null target.
    if (!isAimed && !cast.target) co_return;
    const engine::Vector3 center = isAimed ? cast.areaPos : cast.target->Position();
    // The shot is turned to the target even when the burst has a place of its own.
    const engine::Vector3 way = (cast.target ? cast.target->Position() : center) - unit->Position();
    PlaySound("Monster_RedDevil_Skill");
    Warn(center, damageRadius, windUp);
    StopClips();
    if (engine::Clips* clips = parent->SelfAnimation())
        if (engine::ClipState* attack = clips->State("Attack2")) attack->layer = 2;
    CrossFade("Attack2");
    HeldEffect::At(unit->WorldProjectileFirePos(), way, "Boss_Red_NormalAttack", 2);
    co_await WaitForSeconds{windUp};
    if (IsUnitDeadOrStunned()) co_return;
    HeldEffect::At(center, unit->FacingDirection(), "Monster_RedDevil_Skill", 3);
    // Unlike PhysicalAmount, the percentage scales and does not add: 100 + 200 * 50 * 0.01 = 200.
    // At 0 percent only magicDamage is left.
    const float damage = magicDamage + unit->MagicalDamage() * damagePercent * 0.01f;
    for (ZKUnitEntity* victim : EnemiesWithin(center, radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Strike(victim, Magical, damage);
        // Only the living are thrown, and they walk on after landing without a stun.
        if (victim->IsAlive()) ZKFixedUpdator::StartCoroutine(GoingUp(victim, upSpeed, false));
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterRed_skill1() {
    DescribeSkill<Red_skill1>("Red_skill1")
        .Fields<&Red_skill1::damagePercent, &Red_skill1::upSpeed, &Red_skill1::magicDamage,
                &Red_skill1::damageRadius>();
}
