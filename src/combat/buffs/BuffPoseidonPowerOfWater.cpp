/*
 * Spends a single charge on a missile: AttackTarget launches it, CloseToTarget takes its arrival,
 * and Strike deals the damage and heals the owner. isFired closes the charge at launch, while the
 * buff itself stays until the missile lands or its time is up. Its end, by either way, resets the
 * passive's skill count.
 */
#include "combat/buffs/BuffPoseidonPowerOfWater.h"

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMissileFactory.h"
#include "skills/ZKMissileObject.h"

void BuffPoseidonPowerOfWater::AttackTarget(ZKUnitEntity* target) {
    // Stops a second launch while the first missile is under way. A target that is refused here
    // leaves the charge for the next attack.
    if (isFired || !target || !ZKUtility::IsSpecialMagicalAttackEffective(target)) return;
    ZKMissileObject* missile = ZKMissileFactory::Singleton()->GetNewMissile();
    const engine::Vector3 start = victim->WorldProjectileFirePos();
    // The missile may arrive after the buff has ended, so it keeps it.
    missile->LaunchAfter(target, start, 20,
                         [buff = shared_from_this(), this](ZKRangeChecker& checker) { CloseToTarget(checker); });
    // Only the visual depends on the camera; the missile flies and strikes without it.
    if (ZKUtility::IsPositionVisibleToCamera(start)) missile->SetLinkedEffect(projectileName, 0);
    isFired = true;
    buffEffect.Dispose();
}

void BuffPoseidonPowerOfWater::CloseToTarget(ZKRangeChecker& checker) {
    ZKUnitEntity* target = checker.GetTargetUnit();
    // If the target died on the way nothing is struck or healed, but the missile is still given
    // back and the charge is lost.
    if (target && target->IsAlive()) Strike(target);
    ZKMissileFactory::Singleton()->DisposeMissile(checker.GetParentMissileObject());
    // The buff may have run out during the flight, so it is ended only while it still counts as
    // active.
    if (parent->IsBuffActive(buffCode)) parent->BuffEnded(buffCode);
}

void BuffPoseidonPowerOfWater::Strike(ZKUnitEntity* target) {
    // Taken from maximum life, not what is left: 2000 at a rate of 5 gives 100.
    const float damage = target->LifePointMax() * magicalDamagePerMaxLifeRate * 0.01f;
    ZKAffect::ApplyAffect(victim->object->name, victim, target, ZKAffect::PlainMagical, damage);
    if (target->VisibleToCamera())
        HeldEffect::On(nullptr, ZKUtility::GetSocketBone(target, Socket::HittedEffect), "Hero_Poseidon_Passive_Hit", 1);

    ZKComponent_Combat* combat = victim->Combat();
    // Based on the damage worked out above, not on what the target really lost: 100 damage, a rate
    // of 30 and level 10 heal 40.
    const float heal = damage * (healByDamageRate + static_cast<float>(victim->level)) * 0.01f;
    combat->SetCurrentLifePoint(combat->CurrentLifePoint() + heal);
    ZKDebugTracer::Trace("\nPoseidonPoserOfWater Heal : {0} HP : {1}", TargetName(), combat->CurrentLifePoint());
    if (victim->VisibleToCamera())
        HeldEffect::On(nullptr, victim->GetRenderingTransform(), "Hero_Poseidon_Passive_heal", 2);
}

void BuffPoseidonPowerOfWater::OnBuffAffectEnd() {
    const ZKComponent_Skill* skills = victim->Skill();
    if (skills && skills->passiveSkill) skills->passiveSkill->SkillCountReset();
}
