#include "skills/heroes/SunWuKong.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/Servants.h"
#include "skills/SkillMoves.h"
#include "skills/SkillRegistry.h"

using engine::Vector3;

// Golden staff -------------------------------------------------------------------------------------------------------

engine::Task SunWuKong_Skill1::OnSkillSequence(Cast cast) {
    constexpr float duration = 1, interval = 0.2f;  // seconds
    ZKUnitEntity* unit = Unit();
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Skill1");
    PlaySound("Sunwukong_Skill1");
    co_await WaitForSeconds{0.36f};
    ShowAt(unit->Position(), "Hero_Sunwukong_Skill1", 2, unit->FacingDirection());
    std::vector<ZKUnitEntity*> caught;
    float sinceSweep = interval;
    for (float elapsed = 0; elapsed <= duration && !IsUnitDeadOrStunned(); elapsed += Step) {
        if (sinceSweep < interval) {
            sinceSweep += Step;
        } else {
            Sweep(caught);
            sinceSweep = 0;
        }
        co_await NextStep{};
    }
    unit->MoveControl()->Pause(false);
}

void SunWuKong_Skill1::Sweep(std::vector<ZKUnitEntity*>& caught) {
    constexpr float radius = 8, halfAngle = 0.5235988f;
    const ZKUnitEntity* unit = Unit();
    for (ZKUnitEntity* victim : EnemiesInFan(unit->FacingDirection(), radius, halfAngle)) {
        if (std::ranges::count(caught, victim) || !ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Strike(victim, Physical, physicalDamage + unit->PhysicalDamage() * apToDamageRatio);
        Reveal(victim);
        if (Survives(victim) && !isHitFlying) {
            ZKFixedUpdator::StartCoroutine(StunUnit(victim, stunTime, false));
            ZKFixedUpdator::StartCoroutine(Throw(victim));
        }
        caught.push_back(victim);
    }
}

engine::Task SunWuKong_Skill1::Throw(ZKUnitEntity* victim) {
    isHitFlying = true;
    co_await ThrowUnitUp(victim, 10);
    isHitFlying = false;
}

// Somersault cloud ---------------------------------------------------------------------------------------------------

engine::Task SunWuKong_Skill2::OnSkillSequence(Cast) {
    TraceUse();
    CrossFade("Idle");
    Play("Skill2_A");
    PlaySound("Sunwukong_Skill2");
    Give(Unit(), std::make_shared<ZKBuffSunWuKongSkill2>(addSpeedRatio), buffDuration);
    CrossFade("Skill2_B");
    co_return;
}

// Armour breaker -----------------------------------------------------------------------------------------------------

engine::Task SunWuKong_Skill3::OnSkillSequence(Cast cast) {
    const ZKUnitEntity* unit = Unit();
    const Vector3 way = WayTo(cast.target);
    Begin(way, "Skill3");
    PlaySound("Sunwukong_Skill3");
    ShowAt(unit->Position(), "Hero_Sunwukong_Skill3", 3, way);
    co_await WaitForSeconds{0.7f};
    if (IsUnitDeadOrStunned() || !cast.target->IsAlive()) co_return SetSkillProcess(false);

    Strike(cast.target, Physical, unit->PhysicalDamage() * adRatio + addDamage + unit->LifePointMax() * hpRatio);
    std::vector<int> weaknesses;
    for (const auto defence : {ZKBasisBuffDefine::ChangeMagicalDefence, ZKBasisBuffDefine::ChangePhysicalDefence})
        weaknesses.push_back(cast.target->BasisBuff()->ApplyBasicBuff(defence, ZKBasisBuffDefine::ValueType::AddPercent,
                                                                      -reduceDefenseRatio));
    co_await WaitForSeconds{reduceDefenseTime};
    for (const int weakness : weaknesses)
        cast.target->BasisBuff()->RemoveBuff(weakness);
}

// Monkey army --------------------------------------------------------------------------------------------------------

engine::Task SunWuKong_Skill4::OnSkillSequence(Cast) {
    const ZKUnitEntity* unit = Unit();
    Begin(engine::Zero, "Special");
    co_await WaitForSeconds{0.2f};
    PlaySound("Sunwukong_Skill4");
    ShowAt(unit->Position(), "Hero_Sunwukong_Special", 2);

    const std::vector<ZKUnitEntity*> doubles = CallDoubles();
    for (float elapsed = Step; unit->IsAlive(); elapsed += Step) {
        co_await NextStep{};
        if (elapsed > lifetime) break;
    }
    float left = 0;
    for (ZKUnitEntity* own : doubles) {
        if (own->IsAlive()) left += own->LifePoint();
        DismissServant(own);
    }
    if (left <= 0 || unit->IsDead()) co_return;
    unit->Combat()->SetCurrentLifePoint(unit->LifePoint() + left);
    ZKDebugTracer::Trace("\nSunwukong Skill4 : {0} HP : {1}", unit->object->name, unit->LifePoint());
}

std::vector<ZKUnitEntity*> SunWuKong_Skill4::CallDoubles() const {
    constexpr float distance = 1.5f;
    ZKUnitEntity* unit = Unit();
    const bool hasTurned = !(unit->FacingDirection() == engine::Zero);
    const Vector3 ahead = hasTurned ? unit->FacingDirection() : engine::Forward,
                  side = engine::Cross(ahead, Vector3{0, 1, 0});
    const Vector3 places[] = {side * -distance, side * distance, ahead * -distance};
    std::vector<ZKUnitEntity*> doubles;
    for (const Vector3 place : places) {
        if (cloneNum <= static_cast<float>(doubles.size())) break;
        ZKUnitEntity* own = CallServant(*unit, unit->entityCode, unit->Position() + place, unit->level);
        if (!own) break;
        own->object->name = engine::Format("sunwukong_{0}", own->instanceID);
        ZKComponent_Combat& combat = *own->Combat();
        combat.SetCurrentMagicalDefence(0);
        combat.SetCurrentPhysicalDefence(0);
        doubles.push_back(own);
    }
    return doubles;
}

// What his buffs do --------------------------------------------------------------------------------------------------

void ZKBuffSunWuKongSkill2::OnBuffVisualEnd() {
    ModifierBuff::OnBuffVisualEnd();
    engine::Clips* clips = ClipsOf(victim);
    if (engine::ClipState* riding = clips ? clips->State("Skill2_B") : nullptr) riding->enabled = false;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterSunWuKong() {
    DescribeSkill<SunWuKong_Skill1>("SunWuKong_Skill1")
        .Fields<&SunWuKong_Skill1::physicalDamage, &SunWuKong_Skill1::apToDamageRatio, &SunWuKong_Skill1::stunTime>();
    DescribeSkill<SunWuKong_Skill2>("SunWuKong_Skill2")
        .Fields<&SunWuKong_Skill2::addSpeedRatio, &SunWuKong_Skill2::buffDuration>();
    DescribeSkill<SunWuKong_Skill3>("SunWuKong_Skill3")
        .Fields<&SunWuKong_Skill3::adRatio, &SunWuKong_Skill3::addDamage, &SunWuKong_Skill3::hpRatio,
                &SunWuKong_Skill3::reduceDefenseRatio, &SunWuKong_Skill3::reduceDefenseTime>();
    DescribeSkill<SunWuKong_Skill4>("SunWuKong_Skill4")
        .Fields<&SunWuKong_Skill4::cloneNum, &SunWuKong_Skill4::lifetime>();
}
