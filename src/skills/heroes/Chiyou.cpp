/*
 * Runs Chiyou's four skills, two of which work through buffs of his own. The first charges the
 * club: the buff's OnDefaultAttack tells the skill of each blow, and OnEvent then spreads
 * lightning from the target to those around it. The second and fourth only strengthen him for
 * `buffDuration`. The third waits for its swing and then hits whoever stands in the circle.
 */
#include "skills/heroes/Chiyou.h"

#include <utility>

#include "combat/buffs/BuffReduceDamage.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillRegistry.h"

using engine::Vector3;

// Lightning club -----------------------------------------------------------------------------------------------------

engine::Task Chiyou_Skill1::OnSkillSequence(Cast) {
    TraceUse();
    // Nothing is struck yet; the damage comes with OnEvent, while the buff lasts.
    Give(Unit(), std::make_shared<ZKBuffChiwooLightningClub>(), buffDuration);
    ShowAt(Unit()->Position(), "Hero_Chiwoo_LightningClubCast", 2);
    PlaySound("Chiyou_Skill1_Ready");
    co_return;
}

void Chiyou_Skill1::OnEvent(int) {
    ZKUnitEntity* struck = std::exchange(target, nullptr);  // one that hides later must not forbid the next use
    if (!struck) return;
    // A structure takes no lightning itself, but still passes it on to the units around it.
    if (!struck->IsStructure()) ChiwooLightningClub(struck);
    const std::vector<ZKUnitEntity*> others = NextOf(struck, 5);
    for (ZKUnitEntity* other : others)
        ChiwooLightningClub(other);
    // Drawn to all of `others`, even those whom ChiwooLightningClub has passed over as not open to
    // magic.
    LightningWave(struck, others);
}

void Chiyou_Skill1::ChiwooLightningClub(ZKUnitEntity* victim) const {
    if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) return;
    HeldEffect::At(ZKUtility::TowardsCamera(victim->ProjectileHitPos(), 1), "Hero_Chiwoo_LightningHit", 1);
    // Grows with his greatest life, not his present one: 2000 * 0.01 + 80 = 100.
    StrikeAnyhow(victim, ZKAffect::RESULT_MAGICAL_DAMAGE,
                 Unit()->LifePointMax() * hpRatio + static_cast<float>(constant_MagicalDamage));
    // Asked after the strike, so that the dead are not slowed. `slowRate` is positive in the data
    // sense used here, and the minus turns it into a loss of speed.
    if (Survives(victim)) ChangeSpeed(victim, -slowRate, slowDuration);
}

// Stratus cloud ------------------------------------------------------------------------------------------------------

engine::Task Chiyou_Skill2::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    // Decided once, at the cast. The effect, the speed and the protection share one duration and
    // so end together.
    if (unit->VisibleToCamera())
        HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Chiwoo_StratusCloud", buffDuration);
    ChangeSpeed(unit, static_cast<float>(moveSpeedUp), buffDuration);
    Give(unit, std::make_shared<BuffReduceDamage>(static_cast<float>(damageDecrease)), buffDuration);
    PlaySound("Chiyou_Skill2");
    co_return;
}

// Rage blow ----------------------------------------------------------------------------------------------------------

void Chiyou_Skill3::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    // Comes after the base call, so that a radius set there is the one copied. PullIntoReach uses
    // it to judge how far a point may be moved.
    areaRad = effectRadius;
}

engine::Task Chiyou_Skill3::OnSkillSequence(Cast cast) {
    constexpr float swing = 0.53f;  // seconds
    ZKUnitEntity* unit = Unit();
    Begin({}, "Skill3");
    // The way is zero if the blow is aimed at his own place; he then keeps the direction he faces.
    if (const Vector3 way = WayTo(cast.areaPos); !(way == engine::Zero)) unit->SetFacingDirection(way);
    // The mark lasts just as long as the swing, and shows where one must not stand when it ends.
    MarkGround(cast.areaPos, effectRadius, swing);
    co_await WaitForSeconds{swing};
    if (IsUnitDeadOrStunned()) co_return SetSkillProcess(false);
    ShowAt(cast.areaPos, "Hero_Chiwoo_RageBlow", 3);
    PlaySound("Chiyou_Skill3");
    // Gathered after the swing, so those who got out in time are not hit.
    for (ZKUnitEntity* victim : EnemiesWithin(cast.areaPos, effectRadius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        // At 0 the share of his own physical damage is dropped too, but the stun and the throw
        // still follow.
        if (physicalDamage > 0) StrikeAnyhow(victim, Physical, physicalDamage + unit->PhysicalDamage() * adRatio);
        Reveal(victim);
        if (!Survives(victim)) continue;
        // Two coroutines side by side: the victim is stunned while he flies, and the loop waits
        // for neither.
        ZKFixedUpdator::StartCoroutine(StunUnit(victim, stunTime, false));
        ZKFixedUpdator::StartCoroutine(ThrowUnitUp(victim, upSpeed));
    }
}

// Storm power --------------------------------------------------------------------------------------------------------

engine::Task Chiyou_Skill4::OnSkillSequence(Cast) {
    TraceUse();
    // Worked out before the buff is given, so the life that this buff adds does not count. With
    // 3000 life: 30 + 3000 * 0.02 = 90.
    const float strength = attackDamage + Unit()->LifePointMax() * hpRatio;
    // All four arguments are floats; a swapped order would compile unnoticed.
    Give(Unit(), std::make_shared<ZKBuffChiwooStormPower>(healthPoint, critical, attackRange, strength), buffDuration);
    co_return;
}

// What his buffs do --------------------------------------------------------------------------------------------------

ZKBuffChiwooStormPower::~ZKBuffChiwooStormPower() = default;

void ZKBuffChiwooStormPower::OnBuffVisualStart() {
    ModifierBuff::OnBuffVisualStart();
    glow = BodyLook(victim, "Custom/ChiwooRim");
    // Whoever is out of view at the start stays without sound for the whole buff, yet
    // OnBuffVisualEnd calls End on it all the same.
    if (victim->VisibleToCamera()) buffSound = {"Chiyou_Skill4", victim};
}

void ZKBuffChiwooStormPower::OnBuffVisualEnd() {
    glow.End();
    // Told before the base class ends its part, the same order as in ZKBuffChiwooLightningClub.
    buffEffect.Tell("EndEvent");
    ModifierBuff::OnBuffVisualEnd();
    buffSound.End();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterChiyou() {
    DescribeSkill<Chiyou_Skill1>("Chiyou_Skill1")
        .Fields<&Chiyou_Skill1::constant_MagicalDamage, &Chiyou_Skill1::hpRatio, &Chiyou_Skill1::buffDuration,
                &Chiyou_Skill1::slowRate, &Chiyou_Skill1::slowDuration>();
    DescribeSkill<Chiyou_Skill2>("Chiyou_Skill2")
        .Fields<&Chiyou_Skill2::buffDuration, &Chiyou_Skill2::moveSpeedUp, &Chiyou_Skill2::damageDecrease>();
    DescribeSkill<Chiyou_Skill3>("Chiyou_Skill3")
        .Fields<&Chiyou_Skill3::effectRadius, &Chiyou_Skill3::physicalDamage, &Chiyou_Skill3::adRatio,
                &Chiyou_Skill3::upSpeed, &Chiyou_Skill3::stunTime>();
    // The buff gets its numbers from these fields as copies, so a change reaches the next cast,
    // not a running storm.
    DescribeSkill<Chiyou_Skill4>("Chiyou_Skill4")
        .Fields<&Chiyou_Skill4::buffDuration, &Chiyou_Skill4::healthPoint, &Chiyou_Skill4::critical,
                &Chiyou_Skill4::attackRange, &Chiyou_Skill4::attackDamage, &Chiyou_Skill4::hpRatio,
                &Chiyou_Skill4::constant_MagicalDamage, &Chiyou_Skill4::slowRate>();
}
