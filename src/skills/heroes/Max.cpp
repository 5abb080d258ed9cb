/*
 * Shoots from a distance, with skills that differ in how a shot finds its victim. The piercing one
 * flies along a line and deals its damage later, from a callback, after its coroutine has ended.
 * The other two follow a chosen target; their coroutines wait until the missile lands and only
 * then strike. A wound or stun can stop him while he aims, but no longer once the missile is on
 * its way. The last bullet leaves a curse that keeps hurting by its own clock.
 */
#include "skills/heroes/Max.h"

#include <algorithm>

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/buffs/BuffAddAttackDamage.h"
#include "data/ZKUtility.h"
#include "engine/draw/Line.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKMissileObject.h"
#include "ui/HeldEffect.h"

using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

// Shared by the two shots that follow a target, in units per second.
static constexpr float BulletSpeed = 20;

// Quick draw ---------------------------------------------------------------------------------------------------------

engine::Task Max_Skill1::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    PlaySound("Max_Skill1");
    // The effect has its fixed 4 seconds, whereas both speeds follow duration.
    HeldEffect::On(unit, unit->object, "Hero_Max_Skill1", 4);
    ChangeSpeed(unit, moveSpeed, duration);
    ChangeAttackSpeed(unit, attackSpeed, duration);
    co_return;
}

// Piercing shot ------------------------------------------------------------------------------------------------------

HeroSkill::Nature Max_Skill2::Describe() const {
    // The 0.6 agrees with the wait before the shot in OnSkillSequence.
    return {Aim::Arrow, 0.6f, {"Hero_Max_Skill2_Shoot", "Hero_Max_Skill2_Hit", "Hero_Max_Skill2_Missile"}};
}

engine::Task Max_Skill2::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    // Begins the count anew for this shot. It lives in the skill because the hits arrive one by
    // one after this coroutine is over.
    hitCount = 0;
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Skill2");
    co_await WaitForSeconds{0.6f};
    // Written as two branches instead of an early return, so that both reach the last line, which
    // lets him move again.
    if (IsUnitDeadOrStunned()) {
        SetSkillProcess(false);
    } else {
        ShowOn(unit, Socket::AttackEffect, "Hero_Max_Skill2_Shoot", 2, cast.dir);
        PlaySound("Max_Skill2");
        ShootAlong({.start = unit->WorldProjectileFirePos(),
                    .way = cast.dir,
                    .speed = 15,
                    .radius = 1,
                    .reach = 8,
                    .effect = "Hero_Max_Skill2_Missile"});
    }
    unit->MoveControl()->Pause(false);
}

// Runs as the flying shot meets units. If nobody has newly entered there is no damage, and the
// count does not advance, so later victims lose nothing by it.
void Max_Skill2::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    ZKUnitEntity* victim = FirstEntered(collector);
    if (!victim) return;
    DamageProcess(victim);
    ShowOn(victim, Socket::HittedEffect, "Hero_Max_Skill2_Hit", 1, collector.GetParent()->FacingDirection());
}

// Each victim takes a tenth of the full damage less than the one before. With 200 the first takes
// 200, the second 180, the third 160. From the eleventh on nothing would be left, and the lower
// bound keeps it at 1.
void Max_Skill2::DamageProcess(ZKUnitEntity* victim) {
    const float full = constant_PhysicalDamage + Unit()->PhysicalDamage() * strToDamageRatio;
    const float lost = static_cast<float>(hitCount++) * 0.1f;
    StrikeAnyhow(victim, Physical, std::max(1.0f, full - full * lost));
}

// Recoil -------------------------------------------------------------------------------------------------------------

HeroSkill::Nature Max_Skill3::Describe() const {
    return {Aim::Unit, 0.5f, {"Hero_Max_Skill3_Shoot", "Hero_Max_Skill3_Hit", "Hero_Max_Skill3_Missile"}};
}

engine::Task Max_Skill3::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    const Vector3 way = WayTo(cast.target);
    Begin(way, "Attack1");
    co_await WaitForSeconds{0.5f};
    // The last moment at which the skill can be broken off; nothing has been fired yet.
    if (IsUnitDeadOrStunned() || !cast.target->IsAlive()) co_return SetSkillProcess(false);
    PlaySound("Max_Skill3");
    ShowAt(unit->WorldProjectileFirePos(), "Hero_Max_Skill3_Shoot", 2, way);
    ZKMissileObject* shot = Shoot(cast.target, BulletSpeed, "Hero_Max_Skill3_Missile");
    // Keeps the coroutine waiting while the missile follows its target. Land then tells whether it
    // arrived; if not, there is neither damage nor push.
    while (IsChasing(shot))
        co_await NextStep{};
    if (!Land(shot)) co_return;
    ShowOn(cast.target, Socket::HittedEffect, "Hero_Max_Skill3_Hit", 2, way);
    Strike(cast.target, Physical, physicalDamage + unit->PhysicalDamage() * strToDamageRatio);
    // The push is awaited, so the skill lasts until the victim has come to rest.
    if (Survives(cast.target)) co_await KnockBack(cast.target, way);
}

// Pushes the victim back and stuns him longer if something stood in the way. The push itself takes
// about 3.5 / 15 = 0.23 seconds.
engine::Task Max_Skill3::KnockBack(ZKUnitEntity* victim, Vector3 way) const {
    constexpr float distance = 3.5f, speed = 15;
    bool isBlocked = false;
    // Must come before the path is measured and normalized: a slanted direction would shorten the
    // way along the ground.
    way.y = 0;  // whom it meets in the air
    Vector3 stop;
    const Vector3 start = victim->Position();
    // Asked before he moves, from where he stands now; after the push the start would be a
    // different one. What counts later is isBlocked.
    ZKUtility::CalcBlockingPoint(start, start + way.Normalized() * distance, stop, isBlocked);
    const int stun = victim->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    PlayIdle(victim);
    co_await PushUnit(victim, way, distance, speed);
    // This stun is just for the flight. The longer one runs in a coroutine of its own, so the
    // skill does not wait for it.
    victim->BasisBuff()->RemoveBuff(stun);
    if (isBlocked) ZKFixedUpdator::StartCoroutine(StunUnit(victim, longStun, true));
}

// Devil's bullet -----------------------------------------------------------------------------------------------------

HeroSkill::Nature Max_Skill4::Describe() const {
    return {Aim::Unit,
            1.13f,
            {"Hero_Max_Special_Aim", "Hero_Max_Special_Hit", "Hero_Max_Special_Line", "Hero_Max_Special_Missile",
             "Hero_Max_Special_Shoot", "Hero_Max_Special_Tic"}};
}

// Both ends move, so this is called in every step of aiming. If the line or one of the two bones
// is missing, the points stay as they were.
static void DrawLine(const HeldEffect& effect, const ZKUnitEntity* from, const ZKUnitEntity* to) {
    auto* line = effect ? effect.Object()->GetBelow<engine::Line>() : nullptr;
    const engine::Object* start = ZKUtility::GetSocketBone(from, Socket::AttackEffect);
    const engine::Object* end = ZKUtility::GetSocketBone(to, Socket::Center);
    if (line && start && end) line->points = {start->Position(), end->Position()};
}

engine::Task Max_Skill4::OnSkillSequence(Cast cast) {
    ZKUnitEntity *unit = Unit(), *victim = cast.target;
    StopClips();
    Begin(WayTo(victim), "Skill4");
    co_await WaitForSeconds{0.13f};
    // Made without a time, so it stays until it is disposed of below.
    HeldEffect line = HeldEffect::At(unit->Position(), "Hero_Max_Special_Line");
    PlaySound("Max_Skill4_Aim");
    if (ZKUtility::IsPositionVisibleToCamera(victim->Position()))
        HeldEffect::On(victim, victim->Center(), "Hero_Max_Special_Aim", 2);
    bool isStopped = false;
    // He aims for a second and turns after the victim all the while. With the 0.13 before, this
    // makes the 1.13 of Describe. A stop leaves the loop without waiting for another step.
    for (float aimed = 0; aimed < 1 && !isStopped; aimed += ZKFixedUpdator::currentStepDelta) {
        unit->SetFacingDirection(WayTo(victim));
        DrawLine(line, unit, victim);
        isStopped = IsUnitDeadOrStunned();
        if (!isStopped) co_await NextStep{};
    }
    // Stands before the check, so that the line vanishes whether he shoots or not.
    line.Dispose();
    // Asked once more, because the loop can end right after a wait, in which he may have been
    // stunned.
    if (isStopped || IsUnitDeadOrStunned()) co_return SetSkillProcess(false);

    ShowAt(unit->WorldProjectileFirePos(), "Hero_Max_Special_Shoot", 2, WayTo(victim));
    PlaySound("Max_Skill4");
    ZKMissileObject* bullet = Shoot(victim, BulletSpeed, "Hero_Max_Special_Missile");
    while (IsChasing(bullet))
        co_await NextStep{};
    if (Land(bullet)) Hit(victim);
}

// The blow ignores avoidance. The curse is given to survivors alone.
void Max_Skill4::Hit(ZKUnitEntity* victim) const {
    if (ZKUtility::IsPositionVisibleToCamera(victim->Position()))
        HeldEffect::On(victim, victim->Hitted(), "Hero_Max_Special_Hit", 1);
    Strike(victim, ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_AVOIDANCE,
           physicalDamage + Unit()->PhysicalDamage() * strToDamageRatio);
    if (!Survives(victim)) return;
    auto curse = std::make_shared<BuffMaxDevilBullet>();
    curse->apDamage = curseDamage;
    curse->adRatio = curseRatio;
    // The curse hurts at whole seconds. The extra half second keeps it alive past the last of
    // them: with a buffTime of 3 it lasts 3.5 seconds and strikes at 1, 2 and 3.
    Give(victim, std::move(curse), buffTime + 0.5f);
}

// What his buffs do --------------------------------------------------------------------------------------------------

void BuffMaxDevilBullet::OnBuffAffectProcess() {
    // Whole seconds passed are compared with the strikes so far: at 0.9 nothing is due, at 1.0 the
    // first is. A call deals one strike at most, so after a long step the following calls catch
    // up.
    if (damageCount >= static_cast<int>(elapsedTime)) return;
    ++damageCount;
    // Measured by the physical damage of the cursed one, not of Max, so strong fighters suffer
    // more: 20 + 0.1 * 150 = 35.
    const float hit = apDamage + adRatio * victim->PhysicalDamage();
    if (hit > 0)
        Hit(hit, ZKAffect::RESULT_MAGICAL_DAMAGE | ZKAffect::RESULT_IGNORE_AVOIDANCE | ZKAffect::RESULT_IGNORE_REFLECT);
    if (ZKUtility::IsPositionVisibleToCamera(victim->Position()))
        HeldEffect::On(nullptr, Point(Socket::Top), "Hero_Max_Special_Tic", 1.5f);
}

// Passive ------------------------------------------------------------------------------------------------------------

/// After a skill his next shot is stronger.
static void Max_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    const std::vector<float>& numbers = passive.paramFloat;
    // With 100 magical damage, level 5 and the numbers 20 and 0.3 this is 100 * 0.3 + 5 + 20 = 55.
    // It is fixed when the buff is given, so a later change does not touch it.
    const float damage = target.MagicalDamage() * numbers[1] + static_cast<float>(target.level) + numbers[0];
    passive.Give(&target, std::make_shared<BuffAddAttackDamage>(damage, ZKAffect::DamageType::Magical), numbers[2]);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterMax() {
    DescribeSkill<Max_Skill1>("Max_Skill1")
        .Fields<&Max_Skill1::moveSpeed, &Max_Skill1::attackSpeed, &Max_Skill1::duration>();
    DescribeSkill<Max_Skill2>("Max_Skill2")
        .Fields<&Max_Skill2::constant_PhysicalDamage, &Max_Skill2::strToDamageRatio>();
    DescribeSkill<Max_Skill3>("Max_Skill3")
        .Fields<&Max_Skill3::physicalDamage, &Max_Skill3::strToDamageRatio, &Max_Skill3::longStun>();
    DescribeSkill<Max_Skill4>("Max_Skill4")
        .Fields<&Max_Skill4::physicalDamage, &Max_Skill4::strToDamageRatio, &Max_Skill4::buffTime,
                &Max_Skill4::curseDamage, &Max_Skill4::curseRatio>();
    // The 3 agrees with the three numbers that the passive reads: base, ratio and duration.
    DescribePassive(ZKBuffDefine::AddAttackDamage, Max_Passive, 3);
}
