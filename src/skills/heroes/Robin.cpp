/*
 * Runs Robin's four skills: an arrow that poisons, a snare, a fan of arrows and a heavy shot that
 * hurts the poisoned more. The two aimed shots wait for the draw, follow their arrow step by step
 * and compute damage only when it lands. The fan lets its arrows go, and their hits come back
 * through UnitCollectorHasChanged. The snare's coroutine lasts as long as the trap and shares a
 * set of slots with earlier casts. The first arrow and the snare leave the poisons that the last
 * skill looks for.
 */
#include "skills/heroes/Robin.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "data/GameTerms.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKMissileObject.h"
#include "ui/HeldEffect.h"
#include "ui/ZKSoundContainer.h"

using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;
using Poison = BuffRobinPoison::BuffType;

static constexpr float ArrowSpeed = 20;

// The caller works out the damage beforehand, so the poison keeps the strength that Robin had when
// it was given.
static std::shared_ptr<BuffRobinPoison> MakePoison(Poison type, float damage) {
    auto poison = std::make_shared<BuffRobinPoison>(type);
    poison->damage = damage;
    return poison;
}

// Poisoned arrow -----------------------------------------------------------------------------------------------------

HeroSkill::Nature Robin_Skill1::Describe() const {
    return {
        Aim::Unit,
        0.4f,
        {"Hero_Robin_Skill1_Arrow", "Hero_Robin_Skill1_Hit", "Hero_Robin_Skill1_Ready", "Hero_Robin_Skill1_Poison"}};
}

// Damage and poison depend on Land: an arrow that doesn't reach its target leaves neither.
engine::Task Robin_Skill1::OnSkillSequence(Cast cast) {
    const ZKUnitEntity* unit = Unit();
    const Vector3 way = WayTo(cast.target);
    Begin(way, "Attack1");
    PlaySound("Robin_Skill1");
    co_await WaitForSeconds{0.4f};
    // Death or a stun during the draw means that no arrow leaves the bow.
    if (IsUnitDeadOrStunned()) co_return SetSkillProcess(false);
    ShowOn(unit, Socket::AttackEffect, "Hero_Robin_Skill1_Ready", 0.3f, way);
    ZKMissileObject* arrow = Shoot(cast.target, ArrowSpeed, "Hero_Robin_Skill1_Arrow");
    while (IsChasing(arrow))
        co_await NextStep{};
    if (!Land(arrow)) co_return;
    ShowOn(cast.target, Socket::HittedEffect, "Hero_Robin_Skill1_Hit", 2, way);
    // Given before the blow, so the poison is already on the target when the blow is dealt. It
    // grows with magical damage, the blow itself with physical damage.
    Give(cast.target, MakePoison(Poison::Poison1, poisonDamage + unit->MagicalDamage() * poisonAP_Ratio), buffDuration);
    Strike(cast.target, Physical, constant_PhysicalDamage + unit->PhysicalDamage() * strToDamageRatio);
}

// Snare --------------------------------------------------------------------------------------------------------------

HeroSkill::Nature Robin_Skill2::Describe() const {
    return {
        Aim::FreeArea, 0.2f, {"Hero_Robin_Skill2_TrapBlue", "Hero_Robin_Skill2_TrapRed", "Hero_Robin_Skill2_TrapShut"}};
}

// Besides the snare itself this skill gives a lasting bonus to attack speed, which is renewed here
// at each change of level.
void Robin_Skill2::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    areaRad = effectRadius;
    // No data for this level: the bonus stays as it was.
    if (!LevelData(level)) return;
    ZKComponent_BasisBuff& modifiers = *Unit()->BasisBuff();
    // The old bonus has to go first, or the levels would add up: 10 percent followed by 15 would
    // make 25.
    modifiers.RemoveBuff(rapidBuffID);
    rapidBuffID = modifiers.ApplyBasicBuff(ZKBasisBuffDefine::ChangeAttackSpeed,
                                           ZKBasisBuffDefine::ValueType::AddPercent, passiveAttackSpeedRate);
}

/// A free one; null for none. With two on the field the one that has stood longest shuts in the next step.
Robin_Skill2::RobinTrap* Robin_Skill2::TakeTrap() {
    if (std::ranges::count(traps, true, &RobinTrap::isLaid) > 1) {
        // Free slots count as -1, below any age, so a free one is never taken for the oldest.
        const auto age = [](const RobinTrap& trap) { return trap.isLaid ? trap.time : -1; };
        // Time is only made to run out. The trap's own coroutine then shuts it and frees its slot,
        // so this slot is not the one handed out below.
        std::ranges::max_element(traps, {}, age)->time = TrapLifeTime;
    }
    const auto free = std::ranges::find(traps, false, &RobinTrap::isLaid);
    return free == traps.end() ? nullptr : &*free;
}

// The slot is marked as laid before the first wait, so a second cast can't get the same one. It
// stays taken until the last line, after the trap has shut.
engine::Task Robin_Skill2::OnSkillSequence(Cast cast) {
    RobinTrap* trap = TakeTrap();
    if (!trap) co_return TraceUse();
    *trap = {.isLaid = true};
    Begin(WayTo(cast.areaPos), "Skill2");
    HeldEffect view =
        HeldEffect::At(cast.areaPos, Unit()->IsMyTeam() ? "Hero_Robin_Skill2_TrapBlue" : "Hero_Robin_Skill2_TrapRed");
    ZKSoundContainer::PlaySound("Robin_Skill2", cast.areaPos, Unit());
    // The trap catches nobody in its first half second, and this time doesn't count towards its
    // life.
    co_await WaitForSeconds{0.5f};
    // TakeTrap can end this loop from another cast by setting the time. If that happens in the
    // half second before, the loop doesn't run at all and the trap shuts empty.
    for (bool hasCaught = false; !hasCaught && trap->time < TrapLifeTime;) {
        trap->time += ZKFixedUpdator::currentStepDelta;
        hasCaught = Catch(cast.areaPos);
        co_await NextStep{};
    }
    ShowAt(cast.areaPos, "Hero_Robin_Skill2_TrapShut", 1.5f);
    view.Dispose();
    trap->isLaid = false;
}

// Minions walk over it, except in a stage, where they are caught like others.
bool Robin_Skill2::IsCatchable(const ZKUnitEntity* unit) {
    return (!unit->IsMinion() || GameTerms::Current()->isStage()) && ZKUtility::IsSpecialMagicalAttackEffective(unit);
}

// Looks for the first catchable unit in each list of enemies, so one step can catch several, but
// no more than one from the same list. The edge counts as inside: a radius of 2 takes squares up
// to 4.
bool Robin_Skill2::Catch(Vector3 position) const {
    const auto steps = [&](const ZKUnitEntity* unit) {
        return IsCatchable(unit) && (unit->Position() - position).SqrLength() <= effectRadius * effectRadius;
    };
    bool hasCaught = false;
    for (const auto& side : Unit()->GetEnemyList()) {  // one of each
        const auto victim = std::ranges::find_if(side, steps);
        if (victim == side.end()) continue;
        Shut(*victim);
        hasCaught = true;
    }
    return hasCaught;
}

// Strength is read when the trap shuts, not when it was laid, so what Robin has gained meanwhile
// counts.
void Robin_Skill2::Shut(ZKUnitEntity* victim) const {
    const ZKUnitEntity* unit = Unit();
    // The damage is magical but grows with his physical damage; the poison below grows with his
    // magical damage.
    StrikeAnyhow(victim, Magical, magicalDamage + unit->PhysicalDamage() * strToDamageRatio);
    // Runs on its own, because the trap's coroutine goes on to shut and free the slot while the
    // victim is still stunned.
    if (Survives(victim)) ZKFixedUpdator::StartCoroutine(StunUnit(victim, trapStunTime, true));
    Give(victim, MakePoison(Poison::Poison2, poisonDamage + unit->MagicalDamage() * poisonAP_Ratio), poisonTime);
}

// Five arrows --------------------------------------------------------------------------------------------------------

HeroSkill::Nature Robin_Skill3::Describe() const {
    return {Aim::Arrow,
            0.43f,
            {"Hero_Robin_Skill3_Bow", "Hero_Robin_Skill3_Arrow", "Hero_Robin_Skill3_Arrow", "Hero_Robin_Skill3_Arrow",
             "Hero_Robin_Skill3_Arrow", "Hero_Robin_Skill3_Arrow", "Hero_Robin_Skill3_Hit"}};
}

engine::Task Robin_Skill3::OnSkillSequence(Cast cast) {
    constexpr float turns[] = {-25, -15, -5, 5, 15};  // degrees
    ZKUnitEntity* unit = Unit();
    // He stands still for the draw. Both the broken and the finished shot come to the last line,
    // which lets him walk again.
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Skill3");
    PlaySound("Robin_Skill3");
    co_await WaitForSeconds{0.43f};
    if (IsUnitDeadOrStunned()) {
        SetSkillProcess(false);
    } else {
        ShowOn(unit, Socket::AttackEffect, "Hero_Robin_Skill3_Bow", 0.3f, cast.dir);
        for (const float turn : turns) {
            // Nothing waits for these arrows: the sequence ends once they are off. Each way is the
            // aimed direction turned about the upright axis, so they stay as level as the aim.
            ShootAlong({.start = unit->WorldProjectileFirePos(),
                        .way = engine::Quaternion::FromEuler({0, turn, 0}) * cast.dir,
                        .speed = 15,
                        .radius = 1,
                        .reach = Reach,
                        .effect = "Hero_Robin_Skill3_Arrow"});
        }
    }
    unit->MoveControl()->Pause(false);
}

// Deals with those that Entered reports for this arrow. However many there are, the hit is shown
// once, where the arrow is.
void Robin_Skill3::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    const std::vector<ZKUnitEntity*> victims = Entered(collector);
    for (ZKUnitEntity* victim : victims)
        DamageProcess(victim);
    if (!victims.empty()) ShowAt(collector.GetParent()->object->Position(), "Hero_Robin_Skill3_Hit", 2);
}

void Robin_Skill3::DamageProcess(ZKUnitEntity* victim) const {
    Strike(victim, Physical, physicalDamage + Unit()->PhysicalDamage() * strToDamageRatio);
    // The rate is given as a positive percentage and turned round here: 30 becomes a change of
    // -30.
    if (Survives(victim)) ChangeSpeed(victim, -slowRate, slowDuration);
}

// Heartseeker --------------------------------------------------------------------------------------------------------

HeroSkill::Nature Robin_Skill4::Describe() const {
    return {Aim::Unit,
            1,
            {"Hero_Robin_Skill4_Arrow", "Hero_Robin_Skill4_Hit", "Hero_Robin_Skill4_Ready", "Hero_Robin_Skill4_Bow"}};
}

engine::Task Robin_Skill4::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    const Vector3 way = WayTo(cast.target);
    Begin(way, "Skill4");
    if (unit->VisibleToCamera())
        HeldEffect::On(nullptr, ZKUtility::GetSocketBone(unit, Socket::Weapon), "Hero_Robin_Skill4_Bow", 0.6f, true);
    PlaySound("Robin_Skill4");
    co_await WaitForSeconds{0.6f};
    // After this point the shot can't be broken off: a stun while the arrow flies changes nothing
    // here.
    if (IsUnitDeadOrStunned()) co_return;
    ShowOn(unit, Socket::AttackEffect, "Hero_Robin_Skill4_Ready", 0.3f, way);
    ZKMissileObject* arrow = Shoot(cast.target, ArrowSpeed, "Hero_Robin_Skill4_Arrow");
    while (IsChasing(arrow))
        co_await NextStep{};
    if (!Land(arrow)) co_return;
    ShowOn(cast.target, Socket::Center, "Hero_Robin_Skill4_Hit", 1);
    // With 300 physicalDamage, a ratio of 1.5 and 200 physical damage of his, this is 600 before
    // the bonus.
    float damage = physicalDamage + unit->PhysicalDamage() * strToDamageRatio;
    const ZKComponent_Buff& buffs = *cast.target->Buff();
    // Asked when the arrow lands, so a poison that ran out during the flight no longer counts, and
    // one given meanwhile does. Either poison is enough, and both together add the bonus only
    // once. Here bonusDamage is a share, not a percentage: 0.1 of 2000 greatest life adds 200.
    if (buffs.IsBuffActive(ZKBuffDefine::Robin_Poison) || buffs.IsBuffActive(ZKBuffDefine::Robin_Poison2))
        damage += cast.target->LifePointMax() * bonusDamage;
    // Unlike the first arrow this one can't be avoided, though defence still applies.
    Strike(cast.target, ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_AVOIDANCE, damage);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterRobin() {
    // Called by name from RegisterHeroSkills, which declares it on the spot; name and signature
    // have to match that declaration.
    DescribeSkill<Robin_Skill1>("Robin_Skill1")
        .Fields<&Robin_Skill1::constant_PhysicalDamage, &Robin_Skill1::strToDamageRatio, &Robin_Skill1::buffDuration,
                &Robin_Skill1::poisonDamage, &Robin_Skill1::poisonAP_Ratio>();
    DescribeSkill<Robin_Skill2>("Robin_Skill2")
        .Fields<&Robin_Skill2::effectRadius, &Robin_Skill2::magicalDamage, &Robin_Skill2::strToDamageRatio,
                &Robin_Skill2::getGold, &Robin_Skill2::poisonDamage, &Robin_Skill2::poisonAP_Ratio,
                &Robin_Skill2::passiveAttackSpeedRate, &Robin_Skill2::trapStunTime, &Robin_Skill2::poisonTime>();
    DescribeSkill<Robin_Skill3>("Robin_Skill3")
        .Fields<&Robin_Skill3::physicalDamage, &Robin_Skill3::strToDamageRatio, &Robin_Skill3::slowRate,
                &Robin_Skill3::slowDuration>();
    DescribeSkill<Robin_Skill4>("Robin_Skill4")
        .Fields<&Robin_Skill4::physicalDamage, &Robin_Skill4::strToDamageRatio, &Robin_Skill4::bonusDamage>();
}
