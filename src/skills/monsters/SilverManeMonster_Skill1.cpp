/*
 * Holds the caster still for a leap of 2.7 seconds, then strikes enemies around a point ahead of
 * it and throws up the survivors. The place of the cast is not used: LandingPlace works from the
 * caster's own position and facing. It is asked twice, for the mark and for the hit, and the pause
 * on movement helps the two to agree.
 */
#include "skills/monsters/SilverManeMonster_Skill1.h"

#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

static constexpr float Radius = 4;

void SilverManeMonster_Skill1::InfoCollectingStage() {
    areaRad = 3;
    AreaMonsterSkill::InfoCollectingStage();
}
engine::Task SilverManeMonster_Skill1::OnSkillSequence(Cast) {
    constexpr float leap = 2.7f;
    ZKUnitEntity* unit = Unit();
    unit->MoveControl()->Pause(true);
    CrossFade("Skill2_Jump");
    if (IsOnCamera()) HeldEffect::At(unit->Position(), unit->FacingDirection(), "Monster_Silver_mane_Skill", 6);
    Warn(LandingPlace(), Radius, leap);
    co_await WaitForSeconds{leap};
    // A condition and not an early return, because movement must be given back in either case.
    if (!IsUnitDeadOrStunned()) Land();
    unit->MoveControl()->Pause(false);
}

engine::Vector3 SilverManeMonster_Skill1::LandingPlace() const {
    constexpr float ahead = 5;
    // From the origin, facing along z with length 1, this gives z = 5; the radius of 4 then covers
    // z from 1 to 9.
    return Unit()->Position() + Unit()->FacingDirection() * ahead;
}

void SilverManeMonster_Skill1::Land() const {
    for (ZKUnitEntity* victim : EnemiesWithin(LandingPlace(), Radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Strike(victim, Physical, PhysicalAmount());
        // Started and not awaited, so that all rise together; true adds a stun after the landing.
        if (victim->IsAlive()) ZKFixedUpdator::StartCoroutine(GoingUp(victim, upSpeed, true));
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterSilverManeMonster_Skill1() {
    DescribeSkill<SilverManeMonster_Skill1>("SilverManeMonster_Skill1")
        .Fields<&SilverManeMonster_Skill1::damagePercent, &SilverManeMonster_Skill1::upSpeed>();
}
