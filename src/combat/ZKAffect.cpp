/*
 * Resolves one hit from its first damage value to its outcome. ApplyAffect puts the hit into a
 * Hit, whose damage and result bits each stage reads and may change in turn: critical roll,
 * defence, reflection, absorption, the victim's buffs, reduction. What is left heals the shooter,
 * is taken from the victim's life, is displayed and may kill. The order matters, since each stage
 * works on the damage the one before it left. An invincible victim leaves this path right after
 * the critical roll.
 */
#include "combat/ZKAffect.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffAbsorbDamage.h"
#include "combat/buffs/BuffReduceDamage.h"
#include "combat/buffs/BuffReflectDamage.h"
#include "combat/buffs/BuffTower.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKEventManager.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"

static constexpr float DefenceMax = 10000;

// The shift relies on DamageType listing its values in the order of the five lowest result bits:
// IgnoreDefence is 2, and 1 << 2 gives RESULT_IGNORE_DEFENCE, 4. A value outside the enum gives no
// bits.
uint32_t ZKAffect::DamageTypeToResultType(DamageType type) {
    return type >= DamageType::Physical && type <= DamageType::IgnoreAvoidance ? 1u << static_cast<int>(type) : 0;
}

namespace {

/// One hit on its way through everything that changes it.
struct Hit {
    bool Is(uint32_t bit) const { return result & bit; }
    /// The victim's buff of that code. It may end while it is asked.
    template <class Buff>
    std::shared_ptr<Buff> Carried(ZKBuffDefine::Code code) const {
        // Null when the slot is empty or holds another class. The returned pointer shares
        // ownership, so the buff outlives its own removal while the caller still uses it.
        return std::dynamic_pointer_cast<Buff>(victim->Buff()->activeBuffArray[code]);
    }

    void RollCritical();
    void PassDefence();
    void Reflect() const;
    void Absorb();
    void Reduce();
    void HealShooter() const;
    void CreditKill() const;
    void KillVictim();

    ZKUnitEntity* shooter;  // may be null
    ZKUnitEntity* victim;
    uint32_t result;
    float damage;
};

void Hit::RollCritical() {
    if (Is(ZKAffect::RESULT_IGNORE_CRITICAL) || victim->IsStructure()) return;
    // Drawn before the chance and the critical bit are looked at, so neither of them alters how
    // many numbers are taken from the sequence.
    const float roll = ZKGameManager::Singleton()->RandomPercent();  // always one
    const float chance = shooter ? shooter->Combat()->CurrentCriticalStrikePercent() : 0;
    // A hit that comes in with the critical bit is critical whatever the roll.
    if (!Is(ZKAffect::RESULT_CRITICAL) && !(roll < chance)) return;
    damage = victim->Combat()->CalculateCriticalDamage(damage);
    result |= ZKAffect::RESULT_CRITICAL;
}

void Hit::PassDefence() {
    float defence = 0, penetration = 0;
    if (Is(ZKAffect::RESULT_PHYSICAL_DAMAGE)) {
        // The tower buff is checked before the defence is read, so that a change it makes there
        // already counts for this hit.
        if (const auto tower = Carried<BuffTower>(ZKBuffDefine::TowerEffect)) tower->CheckBuff();
        defence = victim->PhysicalDefence();
        penetration = shooter ? shooter->PhysicalPenetration() : 0;
    } else if (Is(ZKAffect::RESULT_MAGICAL_DAMAGE)) {
        defence = victim->MagicalDefence();
        penetration = shooter ? shooter->MagicalPenetration() : 0;
    } else if (!Is(ZKAffect::RESULT_IGNORE_DEFENCE)) {
        // A hit that is neither physical nor magical and doesn't ignore defence does no damage.
        damage = 0;
    }
    if (Is(ZKAffect::RESULT_IGNORE_DEFENCE)) return;
    // Penetration beyond the defence counts as no defence, not as a bonus. With defence 150,
    // penetration 50 and damage 200, the effective defence is 100, and 200 - 200 * (100 / 200)
    // leaves 100.
    const float effective = engine::Clamp(defence - penetration, 0.0f, DefenceMax);
    damage = damage - damage * (effective / (effective + 100));
    if (damage < 0) damage = 1;
}

void Hit::Reflect() const {
    if (Is(ZKAffect::RESULT_IGNORE_REFLECT) || !shooter) return;
    const auto buff = Carried<BuffReflectDamage>(ZKBuffDefine::ReflectDamage);
    if (!buff) return;
    if (Is(ZKAffect::RESULT_DEFAULT_ATTACK) && buff->reflectType == BuffReflectDamage::ReflectDamageType::SkillAttack)
        return;
    // Sends back the damage past defence but before shields and reductions, so what the victim
    // absorbs is still reflected.
    buff->ApplyAffect(damage, shooter);
}

void Hit::Absorb() {
    if (const auto buff = Carried<BuffAbsorbDamage>(ZKBuffDefine::AbsorbDamage)) damage = buff->AbsorbDamage(damage);
}

void Hit::Reduce() {
    const auto buff = Carried<BuffReduceDamage>(ZKBuffDefine::ReduceDamage);
    if (!buff) return;
    if (Is(ZKAffect::RESULT_DEFAULT_ATTACK) && buff->reduceType == BuffReduceDamage::ReduceDamageType::SkillAttack)
        return;
    const float ratio = buff->ReduceDamageRatio();
    // A full reduction is used up by the one hit it stops; a smaller one stays. A ratio of 30
    // turns 200 into 140.
    if (ZKUtility::EqualEpsilon(ratio, 100.0f)) {
        victim->Buff()->RemoveBuff(ZKBuffDefine::ReduceDamage);
        damage = 0;
    } else {
        damage = damage * (1 - ratio / 100);
    }
}

void Hit::HealShooter() const {
    if (victim->IsStructure() || !shooter) return;
    const bool isPhysical = Is(ZKAffect::RESULT_PHYSICAL_DAMAGE);
    if (!isPhysical && !Is(ZKAffect::RESULT_MAGICAL_DAMAGE)) return;
    const float percent = isPhysical ? shooter->HPSteal() : shooter->SkillVamp();
    if (!(percent > 0)) return;
    ZKComponent_Combat& combat = *shooter->Combat();
    // Taken from the damage of the hit, not from the life really lost: a hit of 500 on a victim
    // with 100 left heals for a share of 500.
    const int heal = engine::ToInt(damage * percent / 100);
    combat.SetCurrentLifePoint(combat.CurrentLifePoint() + static_cast<float>(heal));
    ZKDebugTracer::Trace("\n{0} Vamp : {1} HP : {2}", isPhysical ? "Physical" : "Magic", shooter->object->name,
                         combat.CurrentLifePoint());
}

void Hit::CreditKill() const {
    if (!(damage > 0) || !victim->IsHero() || !shooter) return;
    // The hero behind a summoned unit gets the credit. This runs before KillVictim, so the
    // attacker is already noted when the death is carried out.
    if (shooter->Summoner)
        victim->Achievement()->setAttack(shooter->Summoner);
    else if (shooter->IsHero())
        victim->Achievement()->setAttack(shooter);
}

/// The match's rules carry the death out, one step later.
void Hit::KillVictim() {
    if (victim->IsAlive()) {
        if (victim->LifePoint() > 0) return;
        SkillPassiveDefault* passive = victim->Skill() ? victim->Skill()->passiveSkill : nullptr;
        // A passive that triggers on death takes over entirely: the death isn't forced here and
        // the hit doesn't get RESULT_DIED.
        if (passive && passive->triggerType == SkillPassiveDefault::Trigger::Death) return passive->OnDeath(shooter);

        victim->Combat()->SetCurrentLifePoint(0);
        ZKGameWorldEvent::ForceDie(victim, shooter);
    }
    // Also reached when the victim was no longer alive before this check.
    result |= ZKAffect::RESULT_DIED;
}

}  // namespace

void ZKAffect::ApplyAffect(std::string_view name, ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue,
                           float damage, const AffectCallback& callback) {
    victim->AttackingMeEntity = shooter;
    if (shooter) shooter->AttackingEntity = victim;

    Hit hit{shooter, victim, resultBitValue, damage};
    // Captures the hit by reference, so it reports the bits and damage as they stand when it is
    // called, not as they were passed in.
    const auto report = [&] {
        if (callback) return callback(shooter, victim, hit.result, hit.damage);
        DefaultEffectRoutine(shooter, victim, hit.result, hit.damage);
    };
    hit.RollCritical();
    // Comes after the roll, so a blocked hit draws its random number like others. Nothing after it
    // runs: no reflection, no life change, no damage event.
    if (victim->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible)) {
        hit.result |= RESULT_BLOCKED;
        hit.damage = 0;
        return report();
    }
    const float rawDamage = hit.damage;
    hit.PassDefence();
    hit.Reflect();
    hit.Absorb();
    hit.damage = victim->Buff()->OnHit(shooter, hit.result, hit.damage);
    hit.Reduce();
    hit.HealShooter();
    hit.CreditKill();
    ApplyActualInfluenceToUnit(shooter, victim, hit.result, hit.damage);
    DisplayDamage(shooter, victim, hit.result, hit.damage);
    hit.KillVictim();
    ZKDebugTracer::Trace("\nApplyDamage : {0}\n{1} ==> {2}\nDamage : {3} > {4}\nTarget HP : {5}", name,
                         ZKBuffBase::NameOfUnit(shooter), victim->object->name, rawDamage, hit.damage,
                         victim->LifePoint());
    report();
}

void ZKAffect::ApplyActualInfluenceToUnit(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue,
                                          float damage) {
    ZKComponent_Combat& combat = *victim->Combat();
    const float life = combat.CurrentLifePoint();
    // The result stays between 0 and the present life: 300 life and 500 damage leave 0, while
    // AccuDamage still grows by 500.
    combat.SetCurrentLifePoint(engine::Clamp(life - damage, 0.0f, life));  // a negative damage heals nothing
    combat.AccuDamage += damage;

    if (!(resultBitValue & (RESULT_PHYSICAL_DAMAGE | RESULT_MAGICAL_DAMAGE))) return;
    const bool isPhysical = resultBitValue & RESULT_PHYSICAL_DAMAGE;
    // Sent for hits of 0 damage too, as only the type bits are asked. A hit with both bits counts
    // as physical.
    ZKEventManager::Singleton()->SendToSelf(victim,
                                            isPhysical ? ZKEventDefine::OnPhysicalDamage : ZKEventDefine::OnSkillDamage,
                                            {shooter ? shooter->instanceID : ZKEventDefine::INVALID_ID});
}
