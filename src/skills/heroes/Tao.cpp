#include "skills/heroes/Tao.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffChangeView.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKMissileObject.h"
#include "ui/HeldEffect.h"

using engine::Vector3;

// Fireworks ----------------------------------------------------------------------------------------------------------

HeroSkill::Nature Tao_Skill1::Describe() const {
    return {Aim::Area, 0.4f, {"Hero_Tao_Skill1_Firework", "Hero_Tao_Skill1_Explosion"}, false};
}

void Tao_Skill1::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    areaRad = effectRadius;
}

engine::Task Tao_Skill1::OnSkillSequence(Cast cast) {
    constexpr int bursts = 3;
    constexpr float lift = 0.2f, interval = 1;  // seconds
    const Vector3 way = WayTo(cast.areaPos);
    Begin(way, "Skill1");
    PlaySound("Tao_Skill1");
    MarkGround(cast.areaPos, effectRadius, lift + (bursts - 1) * interval);
    co_await WaitForSeconds{lift};
    ShowAt(Unit()->Position(), "Hero_Tao_Skill1_Firework", 2, way);
    ShowArea(cast.areaPos, "Hero_Tao_Skill1_Explosion", 4);
    for (int burst = 0; burst < bursts; ++burst) {
        Burst(cast.areaPos);
        co_await WaitForSeconds{interval};
    }
}

void Tao_Skill1::Burst(Vector3 center) const {
    constexpr float sight = 0.5f;
    const ZKUnitEntity* unit = Unit();
    for (ZKUnitEntity* victim : EnemiesWithin(center, effectRadius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        StrikeAnyhow(victim, Magical,
                     magicalDamage + unit->PhysicalDamage() * adRatio + unit->MagicalDamage() * apRatio);
        if (Survives(victim)) {
            ChangeSpeed(victim, -slowRate, slowDuration);
            Give(victim, std::make_shared<BuffChangeView>(sight), slowDuration);
        }
        Reveal(victim);
    }
}

// Sugar rush ---------------------------------------------------------------------------------------------------------

engine::Task Tao_Skill2::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    PlaySound("Tao_Skill2");
    HeldEffect view;
    if (ZKUtility::IsPositionVisibleToCamera(unit->Position()))
        view = HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Tao_Skill2");
    const int haste = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::ChangeAttackSpeed,
                                                        ZKBasisBuffDefine::ValueType::AddPercent, attackSpeedRate);
    ReduceCoolTime(reduceCoolTime);
    co_await WaitForSeconds{buffDuration};
    unit->BasisBuff()->RemoveBuff(haste);
    view.Dispose();
}

// Snack time ---------------------------------------------------------------------------------------------------------

void Tao_Skill3::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    if (LevelData(level)) EatInBushes();
}

void Tao_Skill3::OnUnitAlive() {
    if (currentSkillLevel > 0) EatInBushes();  // death has taken it away
}

bool Tao_Skill3::MakesSenseNow() const {
    return NeedsHealing(Unit());
}

void Tao_Skill3::EatInBushes() const {
    auto muncher = std::make_shared<BuffTaoCuteMuncher>();
    muncher->hpRegenRate = hpRegenRate;
    muncher->hpRatio = hpRatio;
    Unit()->Buff()->ApplyBuff(std::move(muncher), 1, Unit());
}

engine::Task Tao_Skill3::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    PlaySound("Tao_Skill3");
    if (ZKUtility::IsPositionVisibleToCamera(unit->Position()))
        HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Tao_Skill3", 4);
    unit->Combat()->SetCurrentLifePoint(std::clamp(unit->LifePoint() + healPoint, 0.0f, unit->LifePointMax()));
    ZKDebugTracer::Trace("\nTao Skill3 : {0} HP : {1}", unit->object->name, unit->LifePoint());
    ChangeSpeed(unit, moveSpeedRate, duration);
    co_return;
}

// Big rocket ---------------------------------------------------------------------------------------------------------

HeroSkill::Nature Tao_Skill4::Describe() const {
    return {Aim::Arrow, 0.03f, {"Hero_Tao_Special_Firing", "Hero_Tao_Special_Missile", "Hero_Tao_Special_Explosion"}};
}

engine::Task Tao_Skill4::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Special");
    PlaySound("Tao_Skill4");
    co_await WaitForSeconds{0.03f};
    const Vector3 start = unit->WorldProjectileFirePos();
    ShowAt(start, "Hero_Tao_Special_Firing", 2, cast.dir);
    ShootAlong({.start = start + cast.dir.Normalized(),
                .way = cast.dir,
                .speed = 15,
                .radius = 1.5f,
                .reach = 15.5f,
                .effect = "Hero_Tao_Special_Missile"},
               [this](ZKRangeChecker& end) {
                   ZKMissileObject* rocket = end.GetParentMissileObject();
                   Explode(rocket, {rocket->Position().x, 0, rocket->Position().z});
               });
    unit->MoveControl()->Pause(false);
}

void Tao_Skill4::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    ZKUnitEntity* victim = FirstEntered(collector);
    if (!victim) return;
    if (const float damage = GetHitDamage(); damage > 0) {
        Strike(victim, Magical, damage);
        Reveal(victim);
    }
    Explode(collector.GetParent(), victim->Position());
}

float Tao_Skill4::GetHitDamage() const {
    return magicalDamage + Unit()->PhysicalDamage() * adRatio + Unit()->MagicalDamage() * apRatio;
}

/// The unit that the rocket has struck is hurt once more.
void Tao_Skill4::Explode(ZKMissileObject* rocket, Vector3 center) const {
    constexpr float radius = 1.5f;
    ShowAt(rocket->Position(), "Hero_Tao_Special_Explosion", 3);
    Dispose(rocket);
    const float damage = GetHitDamage() * blastShare;
    for (ZKUnitEntity* victim : EnemiesWithin(center, radius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        StrikeAnyhow(victim, Magical, damage);
        Reveal(victim);
    }
}

// What his buffs do --------------------------------------------------------------------------------------------------

void BuffTaoCuteMuncher::OnBuffAffectStart() {
    buffOn = false;
    elapsedTime = 0;
}

void BuffTaoCuteMuncher::OnBuffAffectProcess() {
    if (!victim->IsHideBush()) return SwitchOff();
    if (buffOn) return;
    buffID1 = Apply({Type::ChangeHPRecoveryRate, ValueType::AddPercent, hpRegenRate});
    buffID2 = Apply({Type::ChangeHPRecoveryRate, ValueType::AddConstant, victim->LifePointMax() * hpRatio});
    buffOn = true;
}

void BuffTaoCuteMuncher::SwitchOff() {
    Remove(buffID1);
    Remove(buffID2);
    buffOn = false;
}

// Passive ------------------------------------------------------------------------------------------------------------

/// Some of his blows give him mana back.
static void Tao_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    target.Combat()->SetCurrentMagicPoint(target.MagicPoint() + target.MagicPointMax() * passive.paramFloat[0] +
                                          static_cast<float>(target.level));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterTao() {
    DescribeSkill<Tao_Skill1>("Tao_Skill1")
        .Fields<&Tao_Skill1::magicalDamage, &Tao_Skill1::slowRate, &Tao_Skill1::slowDuration, &Tao_Skill1::apRatio,
                &Tao_Skill1::adRatio, &Tao_Skill1::effectRadius>();
    DescribeSkill<Tao_Skill2>("Tao_Skill2")
        .Fields<&Tao_Skill2::buffDuration, &Tao_Skill2::attackSpeedRate, &Tao_Skill2::reduceCoolTime>();
    DescribeSkill<Tao_Skill3>("Tao_Skill3")
        .Fields<&Tao_Skill3::healPoint, &Tao_Skill3::moveSpeedRate, &Tao_Skill3::hpRegenRate, &Tao_Skill3::hpRatio,
                &Tao_Skill3::duration>();
    DescribeSkill<Tao_Skill4>("Tao_Skill4")
        .Fields<&Tao_Skill4::magicalDamage, &Tao_Skill4::apRatio, &Tao_Skill4::adRatio, &Tao_Skill4::blastShare>();
    DescribePassive(ZKBuffDefine::ChangeMagicPoint, Tao_Passive, 1);
}
