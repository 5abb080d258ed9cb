/*
 * Runs four skills that deal damage and then, for each victim that survives, set off a passive
 * that lays a growing bleeding on it. One skill throws a missile and strikes later, in the
 * callback for what the missile meets; the other three strike from within their coroutines. Three
 * of them pause his movement, or make him invincible as well, and have to undo this on every way
 * out, so a stun there leads through the clean-up and not straight to the end. RegisterZhaoyun
 * ties the classes and the passive to their names.
 */
#include "skills/heroes/Zhaoyun.h"

#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "data/GameTerms.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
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

// Shared by the spear, the charge and the special: physical damage that also carries the flag for
// ignoring avoidance.
static constexpr uint32_t Thrust = ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_AVOIDANCE;

// Flying spear -------------------------------------------------------------------------------------------------------

engine::Task Zhaoyun_Skill1::OnSkillSequence(Cast cast) {
    constexpr float speed = 15;
    ZKUnitEntity* unit = Unit();
    // Both branches below meet again at the matching Pause(false). An early return between the two
    // would leave him unable to walk.
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Skill1");
    PlaySound("Zhaoyun_Skill1");
    co_await WaitForSeconds{0.36f};
    if (IsUnitDeadOrStunned()) {
        SetSkillProcess(false);
    } else {
        const Vector3 hand = unit->WorldProjectileFirePos();
        // Only starts the flight; the damage is dealt in UnitCollectorHasChanged. The reach goes
        // past the skill's distance: 8 and a beyondRange of 2 give 10, which a speed of 15 covers
        // in about 0.67 seconds.
        ZKMissileObject* spear =
            ShootAlong({.start = hand, .way = cast.dir, .speed = speed, .radius = 1, .reach = distance + beyondRange});
        // Only the look depends on the camera. The missile flies and hits without its effect too.
        if (ZKUtility::IsPositionVisibleToCamera(hand)) spear->SetLinkedEffect("Hero_Zhaoyun_Skill1_Spear", 0);
    }
    unit->MoveControl()->Pause(false);
}

void Zhaoyun_Skill1::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    // Null when no fitting unit has entered, and then the spear flies on.
    ZKUnitEntity* victim = FirstEntered(collector);
    if (!victim) return engine::Log::Debug("Target is null ");
    ZKMissileObject* spear = collector.GetParent();
    // His attack value is read at the hit, not at the throw, so a buff that he gains or loses
    // during the flight counts.
    Strike(victim, Thrust, physicalDamage + Unit()->PhysicalDamage() * adRatio);
    ShowOn(victim, Socket::HittedEffect, "Hero_Zhaoyun_Skill1_Hit", 2, spear->FacingDirection() * -1);
    if (Survives(victim)) TriggerPassive(victim);
    // The spear ends with its first victim and doesn't pierce. It goes last, because its direction
    // is still needed for the effect above.
    Dispose(spear);
}

// Dragon sweep -------------------------------------------------------------------------------------------------------

engine::Task Zhaoyun_Skill2::OnSkillSequence(Cast cast) {
    constexpr float radius = 2;
    ZKUnitEntity* unit = Unit();
    Begin(WayTo(cast.target), "Skill2");
    if (unit->VisibleToCamera()) HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Zhaoyun_Skill2", 2, true);
    PlaySound("Zhaoyun_Skill2");
    MarkGround(cast.target, radius, 0.5f);
    co_await WaitForSeconds{0.5f};
    // The circle lies around the place where the target stands after the half second, not where it
    // stood when he began. Others near it can still get out in time.
    for (ZKUnitEntity* victim : EnemiesWithin(cast.target->Position(), radius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        StrikeAnyhow(victim, Physical, leastDamage + unit->LifePointMax() * hpRatio);
        if (Survives(victim)) TriggerPassive(victim);
        Reveal(victim);
    }
}

// Charge -------------------------------------------------------------------------------------------------------------

engine::Task Zhaoyun_Skill3::OnSkillSequence(Cast cast) {
    constexpr float speed = 20, shortOf = 2.5f;
    ZKUnitEntity* unit = Unit();
    // Declared first, so that its destructor runs on both ways out, after a stopped charge as well
    // as after the blow.
    const RestsOnOpenGround end(unit);
    // Direction and length are taken once. He runs straight at the place where the target stood at
    // the start and doesn't follow it.
    const Vector3 way = OnGround(WayTo(cast.target)), forward = DirectionTo(*cast.target);
    TraceUse();
    unit->SetFacingDirectionImm(forward);
    StopClips();
    Play("Skill3_B");
    HeldEffect wind;
    if (unit->VisibleToCamera()) wind = HeldEffect::On(unit, unit->Center(), "Hero_Zhaoyun_Skill3_Dash", 2, true);
    PlaySound("Zhaoyun_Skill3");

    unit->MoveControl()->Pause(true);
    // He stops 2.5 before the target: a way of 12.5 leaves 10, which takes 0.5 seconds. From
    // nearer than 2.5 the result is negative, the loop is skipped and he strikes at once.
    const float duration = (way.Length() - shortOf) / speed;
    bool isStopped = false;
    for (float elapsed = 0; elapsed < duration && !isStopped; elapsed += Step) {
        isStopped = IsUnitDeadOrStunned();
        if (isStopped) break;
        // Moves by one step's share of the speed, so the distance covered depends on the number of
        // steps and not on the frame rate.
        unit->SetPosition(unit->Position() + forward * speed * Step);
        unit->SetFacingDirection(forward);
        co_await NextStep{};
    }
    // What follows up to the check of isStopped is the clean-up for a finished and a broken charge
    // alike.
    wind.Dispose();
    unit->MoveControl()->Pause(false);
    SetSkillProcess(false);
    if (isStopped) co_return StopClip("Skill3_B");

    // The target may have moved during the run, so he turns to it anew before the blow.
    unit->SetFacingDirection(DirectionTo(*cast.target));
    CrossFade("Skill3_C");
    ShowOn(cast.target, Socket::Center, "Hero_Zhaoyun_Skill3_Hit", 2, forward * -1);
    Strike(cast.target, Thrust, physicalDamage + unit->PhysicalDefence() * defRatio);
    if (Survives(cast.target)) TriggerPassive(cast.target);
}

// Seven times through ------------------------------------------------------------------------------------------------

engine::Task Zhaoyun_Skill4::OnSkillSequence(Cast cast) {
    constexpr std::pair<const char*, const char*> strikes[] = {{"Skill4_A", "Hero_Zhaoyun_Special_A"},
                                                               {"Skill4_B", "Hero_Zhaoyun_Special_B"},
                                                               {"Skill4_C", "Hero_Zhaoyun_Special_C"}};
    ZKUnitEntity* unit = Unit();
    const RestsOnOpenGround end(unit);
    TraceUse();
    PlaySound("Zhaoyun_Skill4");
    // He can't be hurt while he jumps from victim to victim. Together with the pause this holds
    // for all three strikes, about one second, and ends below.
    unit->SetInvincible(true);
    unit->MoveControl()->Pause(true);
    unit->SetFacingDirectionImm(engine::Right);  // he stands where his victim does
    ZKUnitEntity* victim = nullptr;
    for (const auto& [clip, effect] : strikes) {
        // The first strike goes to the chosen target and each later one to whomever Next finds
        // from the last victim. With B near A and C near B the order can be A, B, C; with A alone
        // it is A three times.
        victim = victim ? Next(cast.target, victim) : cast.target;
        unit->SetPosition(OnGround(victim->Position()));
        // The old clip is stopped first, so that each strike starts cleanly after a jump and
        // doesn't blend with the one before.
        StopClips();
        Play(clip);
        ShowAt(victim->Position(), effect, 1, unit->object->Forward());
        Strike(victim, Thrust, physicalDamage + unit->PhysicalDamage() * adRatio);
        if (Survives(victim)) TriggerPassive(victim);
        co_await WaitForSeconds{0.33f};
    }
    unit->MoveControl()->Pause(false);
    unit->SetInvincible(false);
}

/// Somebody near the last victim, a neutral one if there is any; else the first victim again.
ZKUnitEntity* Zhaoyun_Skill4::Next(ZKUnitEntity* first, ZKUnitEntity* last) const {
    constexpr float reach = 5;
    // In a campaign anybody will do; in other modes only heroes count.
    const bool takesAnybody = GameTerms::Current()->mode == GameTerms::Mode::Campaign;
    const auto suits = [&](const ZKUnitEntity* unit) {
        // Compares squares and so needs no root: 4 away gives 16 < 25 and suits, exactly 5 away
        // doesn't. The distance is measured from the last victim, not from him.
        return unit != first && unit != last && unit->IsAlive() && (takesAnybody || unit->IsHero()) &&
               (unit->Position() - last->Position()).SqrLength() < reach * reach;
    };
    // Stays the answer when nobody suits. The loop doesn't stop at a find, so a later side in the
    // list overrides an earlier one; within a side the first that suits is taken, not the nearest.
    ZKUnitEntity* next = first;
    for (const auto& side : Unit()->GetEnemyList())
        if (const auto found = std::ranges::find_if(side, suits); found != side.end()) next = *found;
    return next;
}

// Passive ------------------------------------------------------------------------------------------------------------

/// Whom he has struck bleeds.
static void Zhaoyun_Passive(SkillPassiveDefault& passive, ZKUnitEntity& victim) {
    constexpr int most = 3;
    const auto* before = victim.Buff()->Item<BuffZhaoyun_Bleeding>(ZKBuffDefine::Zhaoyun_Bleeding);
    // The first hit gives one layer and each further hit one more, up to three: 1, 2, 3, 3. Once
    // the old bleeding is gone the count begins again at 1.
    const int layers = before ? std::min(before->OverlapCount() + 1, most) : 1;
    const std::vector<float>& numbers = passive.paramFloat;
    const ZKUnitEntity* unit = passive.Unit();
    // Reads numbers[0] to numbers[3] without a check, so the list must hold at least four. With
    // 10, 2 and 0.1, level 5 and an attack of 200 the wound is 10 + 10 + 20 = 40.
    const float wound = numbers[0] + numbers[1] * static_cast<float>(unit->level) + numbers[2] * unit->PhysicalDamage();
    auto bleeding = std::make_shared<BuffZhaoyun_Bleeding>(layers);
    // The damage of all layers goes into one buff: a wound of 40 makes 40, 80 and then 120. It is
    // fixed here, from his level and attack at this hit.
    bleeding->damage = wound * static_cast<float>(layers);
    // The last number is how long the bleeding lasts, and each hit gives a buff with the full
    // time.
    passive.Give(&victim, std::move(bleeding), numbers[3]);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZhaoyun() {
    DescribeSkill<Zhaoyun_Skill1>("Zhaoyun_Skill1")
        .Fields<&Zhaoyun_Skill1::physicalDamage, &Zhaoyun_Skill1::adRatio, &Zhaoyun_Skill1::beyondRange>();
    DescribeSkill<Zhaoyun_Skill2>("Zhaoyun_Skill2")
        .Fields<&Zhaoyun_Skill2::leastDamage, &Zhaoyun_Skill2::hpRatio, &Zhaoyun_Skill2::buffDuration,
                &Zhaoyun_Skill2::damageDecrease, &Zhaoyun_Skill2::moveSpeedUp>();
    DescribeSkill<Zhaoyun_Skill3>("Zhaoyun_Skill3")
        .Fields<&Zhaoyun_Skill3::physicalDamage, &Zhaoyun_Skill3::defRatio>();
    DescribeSkill<Zhaoyun_Skill4>("Zhaoyun_Skill4").Fields<&Zhaoyun_Skill4::physicalDamage, &Zhaoyun_Skill4::adRatio>();
    // Registers the function that the skills above reach through TriggerPassive.
    DescribePassive(ZKBuffDefine::Zhaoyun_Bleeding, Zhaoyun_Passive, 4);
}
