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
    if (isFired || !target || !ZKUtility::IsSpecialMagicalAttackEffective(target)) return;
    ZKMissileObject* missile = ZKMissileFactory::Singleton()->GetNewMissile();
    const engine::Vector3 start = victim->WorldProjectileFirePos();
    missile->SetPosition(start);
    missile->rangeChecker.SetDistanceTolerance(0.25f);
    // The missile may arrive after the buff has ended, so it keeps it.
    missile->rangeChecker.SetReceiver(
        [buff = shared_from_this(), this](ZKRangeChecker& checker) { CloseToTarget(checker); });
    missile->mover.InitializeWithFollowingType(target, 20, true);
    missile->rangeChecker.SetDistCheckingTarget(target, true);
    missile->rangeChecker.StartDistChecking();
    missile->Launch();
    if (ZKUtility::IsPositionVisibleToCamera(start)) missile->SetLinkedEffect(projectileName, 0);
    isFired = true;
    buffEffect.Dispose();
}

void BuffPoseidonPowerOfWater::CloseToTarget(ZKRangeChecker& checker) {
    ZKUnitEntity* target = checker.GetTargetUnit();
    if (target && target->IsAlive()) Strike(target);
    ZKMissileFactory::Singleton()->DisposeMissile(checker.GetParentMissileObject());
    if (parent->IsBuffActive(buffCode)) parent->BuffEnded(buffCode);
}

void BuffPoseidonPowerOfWater::Strike(ZKUnitEntity* target) {
    const float damage = target->LifePointMax() * magicalDamagePerMaxLifeRate * 0.01f;
    constexpr uint32_t bits =
        ZKAffect::RESULT_MAGICAL_DAMAGE | ZKAffect::RESULT_IGNORE_CRITICAL | ZKAffect::RESULT_IGNORE_AVOIDANCE;
    ZKAffect::ApplyAffect(victim->object->name, victim, target, bits, damage);
    if (target->VisibleToCamera())
        HeldEffect::On(nullptr, ZKUtility::GetSocketBone(target, Socket::HittedEffect), "Hero_Poseidon_Passive_Hit", 1);

    ZKComponent_Combat* combat = victim->Combat();
    const float heal = damage * (healByDamageRate + static_cast<float>(victim->level)) * 0.01f;
    combat->SetCurrentLifePoint(
        ZKUtility::GetLimitedNumber<float>(0, combat->CurrentLifePointMax(), combat->CurrentLifePoint() + heal));
    ZKDebugTracer::Trace("\nPoseidonPoserOfWater Heal : {0} HP : {1}", TargetName(), combat->CurrentLifePoint());
    if (victim->VisibleToCamera())
        HeldEffect::On(nullptr, victim->GetRenderingTransform(), "Hero_Poseidon_Passive_heal", 2);
}

void BuffPoseidonPowerOfWater::OnBuffAffectEnd() {
    const ZKComponent_Skill* skills = victim->Skill();
    if (skills && skills->passiveSkill) skills->passiveSkill->SkillCountReset();
}
