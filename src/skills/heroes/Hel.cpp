/*
 * Runs Hel's four skills, the mark they share and her passive. The passive and the first skill put
 * the mark on enemies, the second looks for marked ones and uses the marks up, and a hero's
 * default attack uses one up for extra damage. The third is a toggle whose state, held effect and
 * buff ids must be undone on every way out, be it a second use, a stun or her death. The fourth
 * only gives her a buff; that buff's reports of default attacks come back through OnEvent and leap
 * on to others.
 */
#include "skills/heroes/Hel.h"

#include <algorithm>
#include <utility>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "data/ZKUtility.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"

using engine::Vector3;
using Basis = ZKBasisBuffDefine;
using Socket = ZKGameDataDefine::SocketBoneType;

/// As strong as her passive has it.
static std::shared_ptr<BuffHelSign> NewSign(const SkillPassiveDefault& passive) {
    // Both values are copied from the passive, so a mark keeps the strength it was given with.
    auto sign = std::make_shared<BuffHelSign>();
    sign->extraDamage = passive.paramFloat[0];
    sign->adRatio = passive.paramFloat[1];
    return sign;
}

// Black light --------------------------------------------------------------------------------------------------------

engine::Task Hel_Skill1::OnSkillSequence(Cast cast) {
    StopClips();
    Begin(WayTo(cast.areaPos), "Skill1");
    PlaySound("Hel_Skill1");
    MarkGround(cast.areaPos, effectRadius, 0.23f);
    co_await WaitForSeconds{0.2f};
    ShowArea(cast.areaPos, "Hero_Hel_Skill1", 4);
    // Enemies are looked up after the wait, so only those still on the place when the blast shows
    // are hit.
    for (ZKUnitEntity* victim : EnemiesWithin(cast.areaPos, effectRadius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        StrikeAnyhow(victim, Magical, magicalDamage + Unit()->MagicalDamage() * apRate);
        // NewSign reads the passive's parameters 0 and 1, so a passive must exist and Has must
        // confirm them first. The duration is this skill's own markTime, not the one Hel_Passive
        // uses.
        if (parent->passiveSkill && parent->passiveSkill->Has(0, 2))
            Give(victim, NewSign(*parent->passiveSkill), markTime);
        Reveal(victim);
    }
    SetSkillProcess(false);
}

// Reaping ------------------------------------------------------------------------------------------------------------

std::vector<ZKUnitEntity*> Hel_Skill2::Marked() const {
    // The same search decides whether the skill may be used and whom it strikes, so the two cannot
    // disagree about the range.
    constexpr float effectRadius = 10;
    std::vector<ZKUnitEntity*> found = EnemiesWithin(Unit()->Position(), effectRadius);
    std::erase_if(found, [](const ZKUnitEntity* unit) {
        return !ZKUtility::IsSpecialMagicalAttackEffective(unit) || !unit->Buff()->IsBuffActive(ZKBuffDefine::Hel_Sign);
    });
    return found;
}

engine::Task Hel_Skill2::OnSkillSequence(Cast) {
    Begin(engine::Zero, "Skill2");
    PlaySound("Hel_Skill2");
    co_await WaitForSeconds{0.3f};
    // The search runs again after the 0.3 seconds, so marks that ended meanwhile are left out.
    // Every victim gets its own coroutine, and all lines fly at the same time.
    for (ZKUnitEntity* victim : Marked())
        ZKFixedUpdator::StartCoroutine(EffectPorcess(victim));
}

engine::Task Hel_Skill2::EffectPorcess(ZKUnitEntity* victim) {
    constexpr float flight = 0.1f;  // seconds
    const Vector3 start = Unit()->Position();
    HeldEffect line;
    // Out of sight the handle stays empty and the loop merely keeps time; the hit must come after
    // the same flight on every client.
    if (ZKUtility::IsPositionVisibleToCamera(start)) line = HeldEffect::At(start, "Hero_Hel_Skill2_Line", 2);
    for (float elapsed = 0; elapsed <= flight;) {
        elapsed += ZKFixedUpdator::currentStepDelta;
        // The line starts from a fixed point but aims at where the victim is now. Steps of 0.04
        // give the fractions 0.4, 0.8 and then 1, as min cuts off the 1.2.
        if (line) line.Object()->SetPosition(engine::Lerp(start, victim->Position(), std::min(elapsed / flight, 1.0f)));
        co_await NextStep{};
    }
    Hit(victim);
}

void Hel_Skill2::Hit(ZKUnitEntity* victim) const {
    StrikeAnyhow(victim, Physical, physicalDamage + Unit()->PhysicalDamage() * adRate);
    ShowAt(ZKUtility::TowardsCamera(victim->ProjectileHitPos(), 1), "Hero_Hel_Skill_Hit", 2);
    if (Survives(victim)) {
        ChangeSpeed(victim, -slowPercent, slowDuration);
        ChangeAttackSpeed(victim, -slowPercent, slowDuration);
    }
    // The mark goes whether or not the victim survived, and only after the strike.
    victim->Buff()->RemoveBuff(ZKBuffDefine::Hel_Sign);
    Reveal(victim);
}

// Underworld gate ----------------------------------------------------------------------------------------------------

engine::Task Hel_Skill3::SwitchOn(Cast) {
    TraceUse();
    LockOtherSkills(true);
    Play("Skill3_A");
    PlaySound("Hel_Skill3");
    // She cannot be hurt while she sinks. The id is local, so this coroutine alone can end the
    // protection.
    const int invincible = Unit()->BasisBuff()->ApplyBasicBuff(Basis::Invincible, Basis::ValueType::OnOff, 0);
    co_await WaitForSeconds{0.4f};
    // Taken away before any of the exits below, so that none of them leaves her invincible.
    Unit()->BasisBuff()->RemoveBuff(invincible);
    // OnUnitDeath has cleared the toggle and called Rise by then; sinking now would hide her model
    // and leave buffs behind.
    if (!toggleState) co_return;  // she has died
    if (!IsUnitDeadOrStunned()) co_return Sink();
    // A stun has broken the sinking off. Sink has not run, so there is only the lock to undo, and
    // the cleared toggle makes the next use a fresh start.
    SetSkillProcess(false);
    LockOtherSkills(false);
    toggleState = false;
}

engine::Task Hel_Skill3::SwitchOff(Cast) {
    TraceUse();
    // The toggle has already been turned off by StartSkillProcessing, so what is left is to undo
    // Sink and start the attack speed bonus.
    Rise();
    Play("Skill3_B");
    PlaySound("Hel_Skill3");
    ChangeAttackSpeed(Unit(), attackSpeedRate, rageTime);
    co_return;
}

void Hel_Skill3::OnUnitDeath() {
    if (!toggleState) return;
    // Cleared first, as a SwitchOn that is still waiting reads it to learn that it must not go on.
    toggleState = false;
    Rise();
}

/// The computer can do nothing from under the floor: when it takes her over there, she comes up as soon as she can.
void Hel_Skill3::UpdateStep(float fixedTime) {
    // This is tried on every step. A refused start leaves the toggle on, and the first accepted
    // one turns it off, which ends the attempts.
    if (toggleState && !Unit()->PlayerAgent()) StartSkillProcessing();
    ToggleSkill::UpdateStep(fixedTime);
}

void Hel_Skill3::Sink() {
    ZKUnitEntity* unit = Unit();
    ZKComponent_BasisBuff& basis = *unit->BasisBuff();
    ShowAt(unit->Position(), "Hero_Hel_Skill3_Smoke", 2);
    ShowModel(false);
    groundEffect = HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Hel_Skill3_Floor");
    // The multiplier becomes a percentage on top of the normal rate: 1.5 * 100 - 100 = 50.
    buffHPRegen =
        basis.ApplyBasicBuff(Basis::ChangeHPRecoveryRate, Basis::ValueType::AddPercent, hpRegenMultiply * 100 - 100);
    buffMoveSpeed = basis.ApplyBasicBuff(Basis::ChangeMoveSpeed, Basis::ValueType::AddPercent, moveSpeedRate);
    buffSilence = basis.ApplyBasicBuff(Basis::Silence);
}

void Hel_Skill3::Rise() {
    LockOtherSkills(false);
    ShowModel(true);
    ShowAt(Unit()->Position(), "Hero_Hel_Skill3_Smoke", 2);
    groundEffect.Dispose();
    // Swapping each id for -1 lets every buff be removed just once and makes Rise harmless when
    // Sink never ran, as when she dies during the first 0.4 seconds.
    for (int* id : {&buffHPRegen, &buffMoveSpeed, &buffSilence})
        if (const int held = std::exchange(*id, -1); held != -1) Unit()->BasisBuff()->RemoveBuff(held);
}

void Hel_Skill3::ShowModel(bool isShown) const {
    if (engine::Object* model = Unit()->AnimComponent()->animationObject) model->SetVisible(isShown);
}

// Dark flow ----------------------------------------------------------------------------------------------------------

engine::Task Hel_Skill4::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    PlaySound("Hel_Skill4");
    Give(unit, std::make_shared<BuffHelDarkFlow>(), buffDuration);
    // There are auras for levels 1 and 2 only, so a higher level shows the second. It lasts as
    // long as the buff it stands for.
    HeldEffect::On(unit, unit->GetSocket(Socket::Skill3),
                   "Hero_Hel_Special_Aura_Lv" + engine::ToText(std::min(CurrentSkillLevel(), 2)), buffDuration);
    co_return;
}

void Hel_Skill4::OnEvent(int) {
    ZKUnitEntity* struck = std::exchange(target, nullptr);  // kept, it would refuse the next use once it hides
    if (!struck) return;
    // A structure takes no extra damage but still serves as the point the leaps start from.
    if (!struck->IsStructure()) DamageProcess(struck);
    const std::vector<ZKUnitEntity*> others = NextOf(struck, 4);
    for (ZKUnitEntity* victim : others)
        DamageProcess(victim);
    DarkWave(struck, others);
}

void Hel_Skill4::DamageProcess(ZKUnitEntity* victim) const {
    ShowAt(ZKUtility::TowardsCamera(victim->ProjectileHitPos(), 1), "Hero_Hel_Skill_Hit", 1);
    // The hit effect above is shown even on a victim that this check then spares from damage.
    if (!ZKUtility::IsNormalMagicalAttackEffective(victim)) return;
    const ZKUnitEntity* unit = Unit();
    StrikeAnyhow(victim, ZKAffect::RESULT_MAGICAL_DAMAGE,
                 magicalDamage + unit->PhysicalDamage() * adRate + unit->MagicalDamage() * apRate);
}

// The mark -----------------------------------------------------------------------------------------------------------

float BuffHelSign::OnHit(const ZKUnitEntity* striker, uint32_t result, float damage) {
    // Other damage, and blows from anything but a hero, pass unchanged and leave the mark in
    // place.
    if (!(result & ZKAffect::RESULT_DEFAULT_ATTACK) || !striker || !striker->IsHero()) return damage;
    // With 100 physical damage, a ratio of 0.3, level 5 and 40 extra, the blow grows by 30 + 5 +
    // 40 = 75.
    damage += striker->PhysicalDamage() * adRatio + static_cast<float>(striker->level) + extraDamage;
    // Removed last, since the lines above still read the mark's own fields; after this only the
    // local damage is used.
    parent->RemoveBuff(buffCode);
    return damage;
}

// Passive ------------------------------------------------------------------------------------------------------------

/// Some of her blows mark.
static void Hel_Passive(SkillPassiveDefault& passive, ZKUnitEntity& victim) {
    // Parameter 2 is how long the mark lasts; 0 and 1 are its strength, read by NewSign.
    if (victim.IsAlive() && !victim.IsStructure()) passive.Give(&victim, NewSign(passive), passive.paramFloat[2]);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterHel() {
    using One = Hel_Skill1;
    using Two = Hel_Skill2;
    using Three = Hel_Skill3;
    using Four = Hel_Skill4;
    DescribeSkill<One>("Hel_Skill1").Fields<&One::magicalDamage, &One::apRate, &One::markTime>();
    DescribeSkill<Two>("Hel_Skill2")
        .Fields<&Two::physicalDamage, &Two::adRate, &Two::slowPercent, &Two::slowDuration>();
    DescribeSkill<Three>("Hel_Skill3")
        .Fields<&Three::hpRegenMultiply, &Three::moveSpeedRate, &Three::attackSpeedRate, &Three::rageTime>();
    DescribeSkill<Four>("Hel_Skill4").Fields<&Four::magicalDamage, &Four::adRate, &Four::apRate, &Four::buffDuration>();
    DescribePassive(ZKBuffDefine::Hel_Sign, Hel_Passive, 3);
}
