/*
 * Runs Agni's four skills as coroutines, and the passive that sets their victims on fire. The
 * burning buff is the state they share: the fireball, the meteor and the phoenix stun a victim who
 * has it and then call TriggerPassive, while the detonation needs it and uses it up. The phoenix's
 * sequence ends with the shot, and its hits come in later through UnitCollectorHasChanged.
 */
#include "skills/heroes/Agni.h"

#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/ZKBuffBaseBurns.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "ui/HeldEffect.h"

using engine::Vector3;

static bool IsBurning(const ZKUnitEntity* unit) {
    return unit->Buff()->IsBuffActive(ZKBuffDefine::Burns);
}

static void StunIfBurning(ZKUnitEntity* unit, float seconds, bool showsStars) {
    // The stun runs as a coroutine of its own, so the calling skill goes on at once.
    if (IsBurning(unit) && Survives(unit)) ZKFixedUpdator::StartCoroutine(StunUnit(unit, seconds, showsStars));
}

// Fireball -----------------------------------------------------------------------------------------------------------

engine::Task Agni_Skill1::OnSkillSequence(Cast cast) {
    Begin(WayTo(cast.target), "Skill1");
    PlaySound("Agni_Skill1");
    co_await WaitForSeconds{0.43f};
    // The last look at Agni's state: once the fireball is out, his death or a stun no longer stops
    // it here.
    if (IsUnitDeadOrStunned()) co_return;
    ZKMissileObject* fireball = Shoot(cast.target, 12, "Hero_Agni_Skill1");
    while (IsFlying(fireball))
        co_await NextStep{};
    if (Land(fireball)) Hit(cast.target);
}

void Agni_Skill1::Hit(ZKUnitEntity* victim) const {
    const float damage = static_cast<float>(constantMagicalDamage) + Unit()->MagicalDamage() * apToDamageRatio;
    // Without damage there is no hit effect, no stun and no passive either.
    if (damage <= 0) return;
    Strike(victim, Magical, damage);
    if (ZKUtility::IsPositionVisibleToCamera(victim->Position()))
        HeldEffect::On(nullptr, victim->Hitted(), "Hero_Agni_Skill1_Hit", 2);
    // Has to come before TriggerPassive, which may set the victim on fire: only a burn from an
    // earlier hit shall count for the stun.
    StunIfBurning(victim, stunTime, true);
    TriggerPassive(victim);
}

// Detonation ---------------------------------------------------------------------------------------------------------

static bool Explodes(const ZKUnitEntity* unit) {
    // Shared by MakesSenseNow and the sequence, so that the skill is held worth using exactly for
    // those it would hit.
    return IsBurning(unit) && ZKUtility::IsSpecialMagicalAttackEffective(unit);
}

bool Agni_Skill2::MakesSenseNow() const {
    // CustomConditionCheck passes this answer on, so FinishedRequest does not start the skill
    // while nobody near would explode.
    return std::ranges::any_of(EnemiesWithin(Unit()->Position(), effectRadius), Explodes);
}

engine::Task Agni_Skill2::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    PlaySound("Agni_Skill2");
    if (unit->VisibleToCamera()) HeldEffect::On(nullptr, unit->GetRenderingTransform(), "Hero_Agni_Skill2_Ring", 2);
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), effectRadius)) {
        if (!Explodes(victim)) continue;
        StrikeAnyhow(victim, Magical, magicalDamage + unit->MagicalDamage() * apToDamageRatio);
        if (victim->VisibleToCamera())
            HeldEffect::At(ZKUtility::TowardsCamera(victim->ProjectileHitPos(), 1), "Hero_Agni_Skill2_Active", 2);
        // Uses the burn up, so that the next detonation needs a new one. TriggerPassive is left
        // out of this loop, as it could light the victim again.
        victim->Buff()->RemoveBuff(ZKBuffDefine::Burns);
        Reveal(victim);
    }
    // With no co_await in the body, this is what makes the function a coroutine.
    co_return;
}

// Meteor -------------------------------------------------------------------------------------------------------------

void Agni_Skill3::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    // PullIntoReach measures with `areaRad`. With a distance of 8 and a radius of 2, a point 9.5
    // away is pulled to the edge, as 1.5 <= 2; one 11 away is refused.
    areaRad = effectRadius;
}

engine::Task Agni_Skill3::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    Begin(WayTo(cast.areaPos), "Skill3");
    ShowAt(cast.areaPos, "Hero_Agni_Meteor", 4, unit->object->Forward());
    co_await WaitForSeconds{0.3f};
    PlaySound("Agni_Skill3");
    // Gathered after the wait: who has left the circle by now is spared, who has walked in is hit.
    for (ZKUnitEntity* victim : EnemiesWithin(cast.areaPos, effectRadius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        StunIfBurning(victim, stunTime, true);
        StrikeAnyhow(victim, Magical, magicalDamage + unit->MagicalDamage() * apRatio);
        TriggerPassive(victim);
        Reveal(victim);
    }
}

// Phoenix ------------------------------------------------------------------------------------------------------------

engine::Task Agni_Skill4::OnSkillSequence(Cast cast) {
    constexpr float charge = 0.5f, lifetime = 2;  // seconds
    ZKUnitEntity* unit = Unit();
    Begin(cast.dir, "Skill4");
    co_await WaitForSeconds{0.3f};
    // Both ways out of this sequence call SetSkillProcess(false); a new early exit needs it too.
    if (IsUnitDeadOrStunned()) co_return SetSkillProcess(false);
    PlaySound("Agni_Skill4");
    HeldEffect::At(unit->object->Position(), cast.dir, "Hero_Agni_Phoenix", 4);
    // Taken before the charge, so the shot starts from here even if Agni is moved meanwhile.
    const Vector3 start = unit->Position();
    co_await WaitForSeconds{charge};
    ShootAlong(
        {.start = start, .way = cast.dir, .speed = projectileMoveSpeed, .radius = radiusOfAffect, .seconds = lifetime});
    SetSkillProcess(false);
}

void Agni_Skill4::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    for (ZKUnitEntity* victim : Entered(collector))
        DamageProcess(victim);
}

void Agni_Skill4::DamageProcess(ZKUnitEntity* victim) const {
    // Hits arrive while the phoenix flies, and a victim may have died by then.
    if (!victim->IsAlive()) return;
    // Reads Agni's magical damage at the moment of the hit, not of the shot.
    StrikeAnyhow(victim, Magical, constant_MagicalDamage + Unit()->MagicalDamage() * strToDamageRatio1);
    StunIfBurning(victim, stunTime, false);
    TriggerPassive(victim);
    Reveal(victim);
}

// Passive ------------------------------------------------------------------------------------------------------------

/// Who has been struck burns.
static void Agni_Passive(SkillPassiveDefault& passive, ZKUnitEntity& victim) {
    const std::vector<float>& numbers = passive.paramFloat;
    // The data must hold at least three numbers, as the index is not checked. With 10 and 4 in
    // front, level 5 gives 5 * 4 + 10 = 30.
    auto burns = std::make_shared<ZKBuffBaseBurns>(static_cast<float>(passive.Unit()->level) * numbers[1] + numbers[0]);
    burns->damageCount = engine::ToInt(numbers[2]);
    // The move empties `burns`, so `damageCount` has to be set before.
    passive.Give(&victim, std::move(burns), 5.1f);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterAgni() {
    DescribeSkill<Agni_Skill1>("Agni_Skill1")
        .Fields<&Agni_Skill1::constantMagicalDamage, &Agni_Skill1::apToDamageRatio, &Agni_Skill1::stunTime>();
    DescribeSkill<Agni_Skill2>("Agni_Skill2")
        .Fields<&Agni_Skill2::magicalDamage, &Agni_Skill2::apToDamageRatio, &Agni_Skill2::effectRadius>();
    DescribeSkill<Agni_Skill3>("Agni_Skill3")
        .Fields<&Agni_Skill3::effectRadius, &Agni_Skill3::burns, &Agni_Skill3::magicalDamage, &Agni_Skill3::apRatio,
                &Agni_Skill3::stunTime>();
    DescribeSkill<Agni_Skill4>("Agni_Skill4")
        .Fields<&Agni_Skill4::projectileMoveSpeed, &Agni_Skill4::constant_MagicalDamage,
                &Agni_Skill4::strToDamageRatio1, &Agni_Skill4::strToDamageRatio2, &Agni_Skill4::radiusOfAffect,
                &Agni_Skill4::slowRate, &Agni_Skill4::slowDuration, &Agni_Skill4::bleedingAmount,
                &Agni_Skill4::stunTime>();
    // The passive is reached through this entry alone, since the function is static and nothing
    // else here calls it.
    DescribePassive(ZKBuffDefine::Agni_FlameIgnition, Agni_Passive, 3);
}
