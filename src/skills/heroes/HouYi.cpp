/*
 * Gives a champion four skills and a passive and describes them to the registry. The first skill's
 * arrow reports whom it meets through `UnitCollectorHasChanged`, which strikes and burns them. The
 * second and third act within the step in which they are used. The fourth fixes its targets,
 * waits, then starts one coroutine for each arrow. Near its end a use calls `TriggerPassive` on
 * the champion himself.
 */
#include "skills/heroes/HouYi.h"

#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffChangeView.h"
#include "combat/buffs/BuffPersistentDamage.h"
#include "combat/buffs/BuffReduceDamage.h"
#include "combat/buffs/ZKBuffAttackSpeed.h"
#include "data/GameTerms.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

// It takes the base class of skills so that a passive can pass itself too. `damage` is what one
// second of burning costs, not a total to be shared out over `seconds`.
static void SetOnFire(const ZKSkillScriptBase& skill, ZKUnitEntity* victim, float damage, float seconds) {
    auto fire = std::make_shared<BuffPersistentDamage>(damage, 1.0f, victim->GetRenderingTransform());
    fire->effect = "Hero_Houyi_Skill1_Hit";
    skill.Give(victim, std::move(fire), seconds);
}

// Sun arrow ----------------------------------------------------------------------------------------------------------

HeroSkill::Nature HouYi_Skill1::Describe() const {
    return {Aim::Arrow, 1, {"Hero_HouYi_skill1", "Hero_Houyi_Skill1_Hit", "Hero_Houyi_Skill1_jiqi"}};
}

engine::Task HouYi_Skill1::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    StopClips();
    Begin(cast.dir, "Skill1");
    ShowAt(unit->WorldProjectileFirePos(), "Hero_Houyi_Skill1_jiqi", 2, cast.dir);
    co_await WaitForSeconds{0.4f};
    // Death or a stun in the 0.4 seconds of drawing costs him the arrow and the passive.
    // `SetSkillProcess(false)` stands outside the condition so that both ways reach it.
    if (!IsUnitDeadOrStunned()) {
        PlaySound("Houyi_Skill1");
        ShootAlong({.start = unit->WorldProjectileFirePos(),
                    .way = cast.dir,
                    .speed = 20,
                    .radius = 1,
                    .reach = 10,
                    .effect = "Hero_HouYi_skill1"});
        TriggerPassive(unit);
    }
    SetSkillProcess(false);
}

// The missile is not disposed of here, which lets the arrow fly on through those it hits.
void HouYi_Skill1::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    if (ZKUnitEntity* victim = FirstEntered(collector)) DamageProcess(victim);
}

// With the initial values and 100 physical and 50 magical damage of his own, the hit is 80 + 100 *
// 0.5 = 130 and the fire 40 + 50 * 1 = 90 a second. His values are read at the hit, not at the
// shot.
void HouYi_Skill1::DamageProcess(ZKUnitEntity* victim) const {
    Strike(victim, Physical, physicalDamage + Unit()->PhysicalDamage() * adRatio);
    SetOnFire(*this, victim, magicDamage + Unit()->MagicalDamage() * apRatio, fireTime);
}

// Sun shield ---------------------------------------------------------------------------------------------------------

engine::Task HouYi_Skill2::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    PlaySound("Houyi_Skill2");
    HeldEffect view;
    if (ZKUtility::IsPositionVisibleToCamera(unit->Position()))
        view = HeldEffect::On(unit, unit->Hitted(), "Hero_HouYi_skill2", buffTime, true);
    auto shield = std::make_shared<BuffReduceDamage>(100.0f);
    // The sequence ends at once but the light stays with the shield, so the callback keeps its own
    // copy of the handle. Out of the camera's sight the handle stays empty, and the shield is
    // given all the same.
    shield->SetCallBack([view]() mutable { view.Dispose(); });
    Give(unit, std::move(shield), buffTime);
    TriggerPassive(unit);
    co_return;
}

// Blinding light -----------------------------------------------------------------------------------------------------

engine::Task HouYi_Skill3::OnSkillSequence(Cast) {
    constexpr float radius = 9, sight = 0.5f;
    ZKUnitEntity* unit = Unit();
    TraceUse();
    PlaySound("Houyi_Skill3");
    if (IsUnitDeadOrStunned()) co_return;
    ShowOn(unit, Socket::Center, "Hero_HouYi_skill3", 0.8f);
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        Give(victim, std::make_shared<BuffChangeView>(sight), buffTime);
        ChangeSpeed(victim, -reduceMoveSpeedRatio, buffTime);
    }
    TriggerPassive(unit);
}

// Nine arrows --------------------------------------------------------------------------------------------------------

HeroSkill::Nature HouYi_Skill4::Describe() const {
    Nature nature{Aim::Self, 1.5f, {"Hero_HouYi_skill4_Spear"}};
    // One mention makes one effect ready, and each of the nine arrows shows its own hit.
    nature.effects.insert(nature.effects.end(), 9, "Hero_HouYi_skill4_Hit");
    return nature;
}

void HouYi_Skill4::OnCreate() {
    HeroSkill::OnCreate();
    SkillAvailable = [this] { return Check(); };
}

/// Against champions one must stand in front of him. Asked in every step, it also finds who hides there.
bool HouYi_Skill4::Check() const {
    if (GameTerms::Current()->isStage()) return true;
    for (ZKUnitEntity* enemy : Unit()->EnemyInfo()->contHero) {
        if (!IsInFront(enemy)) continue;
        Reveal(enemy);
        return true;
    }
    return false;
}

// Lengths are compared squared: 6 ahead and 8 aside give 36 + 64 = 100, just within reach. A dot
// product of 0 passes, so enemies exactly at his side count as in front.
bool HouYi_Skill4::IsInFront(const ZKUnitEntity* enemy) const {
    constexpr float reach = 10;
    const Vector3 way = WayTo(enemy);
    return way.SqrLength() <= reach * reach && engine::Dot(way, Unit()->FacingDirection()) >= 0 &&
           ZKUtility::IsSpecialPhysicalAttackEffective(enemy);
}

static bool IsTarget(const ZKUnitEntity* enemy) {
    return enemy->IsHero() || GameTerms::Current()->isStage();
}

// Unlike `ChooseTargets` it reveals nobody. More than `Most` is refused as well, since the
// sequence would then loose no arrow.
bool HouYi_Skill4::MakesSenseNow() const {
    const auto count = std::ranges::count_if(
        Enemies(), [&](const ZKUnitEntity* enemy) { return IsInFront(enemy) && IsTarget(enemy); });
    return count > 0 && count <= Most;
}

std::vector<ZKUnitEntity*> HouYi_Skill4::ChooseTargets() const {
    std::vector<ZKUnitEntity*> targets;
    for (ZKUnitEntity* enemy : Enemies()) {
        if (!IsInFront(enemy)) continue;
        Reveal(enemy);
        if (IsTarget(enemy)) targets.push_back(enemy);
    }
    return targets;
}

engine::Task HouYi_Skill4::OnSkillSequence(Cast) {
    constexpr size_t arrows = 9;
    constexpr float pauses[Most + 1] = {0, 1.0f / 18, 0.1f, 1.0f / 6};  // seconds, by the number of targets
    ZKUnitEntity* unit = Unit();
    TraceUse();
    StopClips();
    Play("Skill4");
    PlaySound("Houyi_Skill4");
    HeldEffect::On(unit, unit->GetSocket(Socket::Weapon), "Hero_HouYi_skill4_Spear", 2);  // he rises with it
    // Chosen before the wait: who comes or goes during that second changes nothing.
    const std::vector<ZKUnitEntity*> targets = ChooseTargets();
    co_await WaitForSeconds{1};

    const size_t count = targets.size();
    const bool shoots = count > 0 && count <= Most;
    // `shoots` keeps the loop from dividing by a `count` of 0 and from reading past the end of
    // `pauses`.
    for (size_t shot = 0; shoots && shot < arrows; ++shot) {
        ZKUnitEntity* victim = targets[shot % count];
        HeldEffect::At(victim->Position(), "Hero_HouYi_skill4_Hit", 2);
        ZKFixedUpdator::StartCoroutine(ProcessDamage(victim));
        const size_t loosed = shot + 1;
        // A pause follows a full round if another full round still fits. One target: after each of
        // the first eight arrows. Two: after 2, 4 and 6, then 7, 8 and 9 go together. Three: after
        // 3 and 6.
        if (loosed % count == 0 && loosed + count <= arrows) co_await WaitForSeconds{pauses[count]};
    }
    unit->Buff()->RemoveBuff(ZKBuffDefine::Stun);
    if (unit->IsAlive()) StopClips();
    if (shoots) TriggerPassive(unit);
}

// Runs beside the volley, so its delay does not hold up the next arrow. With the initial values,
// 200 physical and 50 magical damage, an arrow does 160 + 40 + 10 = 210.
engine::Task HouYi_Skill4::ProcessDamage(ZKUnitEntity* victim) const {
    const ZKUnitEntity* unit = Unit();
    co_await WaitForSeconds{0.2f};
    Strike(victim, Physical, physicalDamage + unit->PhysicalDamage() * adRate + unit->MagicalDamage() * apRate);
}

// Passive ------------------------------------------------------------------------------------------------------------

/// His great skills quicken his hand.
static void HouYi_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    using Kind = ZKBuffAttackSpeed::ValueType;
    // The parameters are the seconds it lasts, the amount, and how the amount is read: 0 adds it
    // as a constant, anything else as a percentage.
    auto speed = std::make_shared<ZKBuffAttackSpeed>();
    speed->addSpeed = passive.paramFloat[1];
    speed->valueType = passive.paramFloat[2] == 0 ? Kind::AddConstant : Kind::AddPercent;
    passive.Give(&target, std::move(speed), passive.paramFloat[0]);
}

/// Or whom he has struck catches fire; no data ask for it now.
static void HouYi_Fire(SkillPassiveDefault& passive, ZKUnitEntity& victim) {
    // Whoever burns already is left alone, so this neither stacks nor prolongs a fire.
    if (!victim.Buff()->IsBuffActive(ZKBuffDefine::PersistentDamage))
        SetOnFire(passive, &victim, passive.Unit()->MagicalDamage(), 3);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterHouYi() {
    DescribeSkill<HouYi_Skill1>("HouYi_Skill1")
        .Fields<&HouYi_Skill1::physicalDamage, &HouYi_Skill1::adRatio, &HouYi_Skill1::magicDamage,
                &HouYi_Skill1::apRatio, &HouYi_Skill1::fireTime>();
    DescribeSkill<HouYi_Skill2>("HouYi_Skill2").Fields<&HouYi_Skill2::buffTime>();
    DescribeSkill<HouYi_Skill3>("HouYi_Skill3").Fields<&HouYi_Skill3::buffTime, &HouYi_Skill3::reduceMoveSpeedRatio>();
    DescribeSkill<HouYi_Skill4>("HouYi_Skill4")
        .Fields<&HouYi_Skill4::physicalDamage, &HouYi_Skill4::adRate, &HouYi_Skill4::apRate>();
    // The 3 matches the parameters that `HouYi_Passive` reads; `HouYi_Fire` reads none.
    DescribePassive(ZKBuffDefine::ChangeAttackSpeed, HouYi_Passive, 3);
    DescribePassive(ZKBuffDefine::PersistentDamage, HouYi_Fire);
}
