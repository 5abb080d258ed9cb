/*
 * Runs the four skills of one hero as coroutines that wait between wind-up and effect, plus the
 * venom buff that ties them together. Her blows and the breath add doses through Poison, which
 * reads the count already in the victim and gives a new buff with the sum. The bite asks for that
 * buff to decide whether it also weakens. The haste of the third skill is separate: UpdateStep
 * drives it from the unit's AttackingMeEntity mark, not from a cast. Casts look at the caster's
 * state again after a wind-up, because she may have died or been stunned meanwhile.
 */
#include "skills/heroes/Medusa.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/BodyLook.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectWrapper.h"

using engine::Vector3;
using Basis = ZKBasisBuffDefine;
using Socket = ZKGameDataDefine::SocketBoneType;

static constexpr float FanRadius = 7.8f;

static const BuffMedusaIgenition* VenomOf(const ZKUnitEntity* unit) {
    return unit->Buff()->Item<BuffMedusaIgenition>(ZKBuffDefine::MedusaIgnition);
}

// Doses are not added to the held buff. Its count is read first, then a new buff takes the sum,
// cut off at four: with 3 held and 2 added, min(5, 4) gives 4, and with none held the count is
// simply the doses. The ratio and base must be set before Give, because OnBuffAffectStart works
// out the damage from them. The passive must have paramFloat[0] to [2] filled.
static void Poison(const SkillPassiveDefault& passive, ZKUnitEntity* victim, int doses) {
    constexpr int most = 4;
    const BuffMedusaIgenition* held = VenomOf(victim);
    auto venom = std::make_shared<BuffMedusaIgenition>(std::min(doses + (held ? held->OverlapCount() : 0), most));
    venom->apRatio = passive.paramFloat[0];
    venom->baseDamage = passive.paramFloat[1];
    passive.Give(victim, std::move(venom), passive.paramFloat[2]);
}

// Snake bite ---------------------------------------------------------------------------------------------------------

engine::Task Medusa_Skill1::OnSkillSequence(Cast cast) {
    ZKUnitEntity* victim = cast.target;
    const Vector3 way = WayTo(victim);
    Begin(way, "Attack2");
    PlaySound("Medusa_Skill1");
    ShowOn(Unit(), Socket::Weapon1, "Hero_meidusa_Skill1_TrapReady", 1, way);
    co_await WaitForSeconds{0.4f};
    if (IsUnitDeadOrStunned()) co_return;
    ZKMissileObject* snake = Shoot(victim, 7, "Hero_Meidusa_Skill1_Attack");
    // The cast stays suspended here, one step at a time, for as long as the snake chases. If Land
    // then says no, neither damage nor weakness follows.
    while (IsChasing(snake))
        co_await NextStep{};
    if (!Land(snake)) co_return;
    ShowOn(victim, Socket::HittedEffect, "Hero_Meidusa_Skill1_Hit", 2, way);
    // The blow comes before the weakness, so the bite itself does not profit from the defence it
    // takes away.
    Strike(victim, Magical, magicDamage + Unit()->MagicalDamage() * apRatio);
    if (!VenomOf(victim)) co_return;
    // The id returned here is the only handle on this change. The coroutine has to live through
    // weakTime to take it off again, so an early exit added in between would leave the victim
    // weakened.
    const int weakness =
        victim->BasisBuff()->ApplyBasicBuff(Basis::ChangeMagicalDefence, Basis::ValueType::AddPercent, -magicRatio);
    co_await WaitForSeconds{weakTime};
    victim->BasisBuff()->RemoveBuff(weakness);
}

// Venom breath -------------------------------------------------------------------------------------------------------

engine::Task Medusa_Skill2::OnSkillSequence(Cast cast) {
    // In radians: 60 degrees to either side of her, a fan of 120 in all.
    constexpr float halfAngle = 1.0471976f;
    ZKUnitEntity* unit = Unit();
    TraceUse();
    unit->SetFacingDirectionImm(cast.dir);
    CrossFade("Skill4");
    SetSkillProcess(false);
    if (IsUnitDeadOrStunned()) co_return;
    if (ZKUtility::IsPositionVisibleToCamera(unit->Position())) {
        PlaySound("Medusa_Skill2");
        ShowAt(unit->Top()->Position() + cast.dir.Normalized(), "Hero_Meidusa_Skill2", 2, cast.dir);
    }
    // The facing was set at once above, so the fan opens along the cast direction. Each victim
    // gets a coroutine of its own, and the half second of delay runs without holding up this one.
    for (ZKUnitEntity* victim : EnemiesInFan(unit->FacingDirection(), FanRadius, halfAngle)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        ZKFixedUpdator::StartCoroutine(PoisonTarget(victim));
    }
}

engine::Task Medusa_Skill2::PoisonTarget(ZKUnitEntity* victim) const {
    co_await WaitForSeconds{0.5f};
    if (!victim->IsAlive()) co_return;
    // Despite its name, magicDamage is a percentage of speed here: 20 becomes a change of -20. The
    // breath itself strikes no blow.
    ChangeSpeed(victim, -magicDamage, slowDuration);
    // Poison reads the passive's numbers, hence the questions first whether there is a passive and
    // whether it has them.
    if (parent->passiveSkill && parent->passiveSkill->Has(0, 3)) Poison(*parent->passiveSkill, victim, 2);
}

// Slither ------------------------------------------------------------------------------------------------------------

void Medusa_Skill3::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    if (level <= 0) return;
    isLearned = true;  // while she is dead, too: it begins in her next life
    if (!Unit()->IsAlive()) return;
    // An old mark would make the next UpdateStep end the haste that is about to start.
    Unit()->AttackingMeEntity = nullptr;
    StartHaste();
}

// AttackingMeEntity serves as a mark that is used up here: a hit ends the haste, sets the clock to
// zero and clears the mark, so that one hit counts once. While she is dead the clock stands still
// at zero, and her rest begins with her next life. The clock is compared before it is advanced, so
// the haste returns on the step after the sum has reached 5.
void Medusa_Skill3::UpdateStep(float fixedTime) {
    constexpr float rest = 5;  // seconds
    HeroSkill::UpdateStep(fixedTime);
    ZKUnitEntity* unit = Unit();
    if (unit->IsDead() || unit->AttackingMeEntity) {
        EndHaste();
        sinceHit = 0;
        unit->AttackingMeEntity = nullptr;
    }
    if (unit->IsDead()) return;
    if (sinceHit >= rest && isLearned && !haste) StartHaste();
    sinceHit += fixedTime;
}

// After a level-up this may run while a haste is still held: the new buff carries the present
// moveSpeed, but the aura is kept, so that it is not shown twice.
void Medusa_Skill3::StartHaste() {
    haste = std::make_shared<ZKBuffMoveSpeed>();
    haste->addSpeed = moveSpeed;
    Unit()->Buff()->ApplyBuff(haste, 1, Unit());
    if (!aura) aura = HeldEffect::On(Unit(), Unit()->GetRenderingTransform(), "Hero_Medusa_San_Skill3", 0, true);
}

void Medusa_Skill3::EndHaste() {
    // BuffEnded goes by code, not by object. If another buff has taken the place of this one,
    // isActive keeps that one from being ended in its stead.
    if (haste && haste->isActive) Unit()->Buff()->BuffEnded(haste->buffCode);
    haste = nullptr;
    aura.Dispose();
}

engine::Task Medusa_Skill3::OnSkillSequence(Cast) {
    TraceUse();
    if (IsUnitDeadOrStunned()) co_return;
    PlaySound("Medusa_Skill3");
    ChangeAttackSpeed(Unit(), attackSpeed, attackUpTime);
    if (Unit()->VisibleToCamera())  // a second snake circles her
        HeldEffect::On(Unit(), Unit()->GetRenderingTransform(), "Hero_Medusa_San_Skill3", attackUpTime, true);
}

// Stone gaze ---------------------------------------------------------------------------------------------------------

engine::Task Medusa_Skill4::OnSkillSequence(Cast cast) {
    constexpr float halfAngle = 0.6981317f;
    ZKUnitEntity* unit = Unit();
    // Kept before the waits: the gaze falls from where she stood when she cast, 0.8 seconds
    // earlier, even if she has been moved since. The half angle above is 40 degrees.
    const Vector3 origin = unit->Position();
    TraceUse();
    unit->SetFacingDirectionImm(cast.dir);
    CrossFade("Skill4");
    co_await WaitForSeconds{0.3f};
    SetSkillProcess(false);
    if (IsUnitDeadOrStunned()) co_return;
    PlaySound("Medusa_Skill4");
    if (const engine::Object* body = unit->GetRenderingTransform()) {
        const engine::Object* head = body->FindDeep("Bip001 Head");
        // A body without that bone falls back on the top of the unit. The point lies 1.3 ahead and
        // 0.3 lower.
        const Vector3 eyes = (head ? head : unit->Top())->Position() + cast.dir.Normalized() * 1.3f - engine::Up * 0.3f;
        ShowAt(eyes, "Hero_Meidusa_Skill4_Attack", 4, cast.dir);
        ShowAt(eyes, "Hero_Meidusa_Skill4_Attack2", 3, cast.dir);
    }
    co_await WaitForSeconds{0.5f};
    for (ZKUnitEntity* victim : EnemiesInFan(origin, cast.dir, FanRadius, halfAngle)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        ZKFixedUpdator::StartCoroutine(DamageProcess(victim));
    }
}

engine::Task Medusa_Skill4::DamageProcess(ZKUnitEntity* victim) const {
    Strike(victim, Magical, magicDamage + Unit()->MagicalDamage() * apRate);
    if (Survives(victim)) {
        Stun(victim, petrified);
        if (engine::Clips* clips = ClipsOf(victim)) clips->Stop();
    }
    // Being a local of the coroutine, the stone look lasts as long as this frame does, about 1.7
    // seconds, against a default stun of 2. It is also put on victims the blow has killed, who
    // then leave at the check below without shards.
    BodyLook stone(victim, "Custom/Stone");
    co_await WaitForSeconds{1.7f};
    if (!victim->IsAlive()) co_return;
    const bool isDevil = victim->formCode == ZKGameDataDefine::Neutral_RedDevil;
    const HeldEffect shards =
        HeldEffect::On(nullptr, isDevil ? victim->Top() : victim->Center(), "Hero_Meidusa_Skill4_Hit", 2, true);
    if (isDevil && shards) shards.Get()->SetToAttachOnTarget(victim->Top(), engine::Up * -1);  // below his horns
    // The clips were stopped when he turned to stone, so something has to set them going again.
    PlayIdle(victim);
}

// What her buffs do --------------------------------------------------------------------------------------------------

void BuffMedusaIgenition::OnBuffAffectStart() {
    TickingBuff::OnBuffAffectStart();
    // The damage is settled once, at the start, and multiplied by the doses. With 100 magical
    // damage, ratio 0.1, level 5, base 2 and 3 doses it is (10 + 5 + 2) * 3 = 51. A later
    // SetOverlapCount does not change it by itself.
    if (shooter)
        damage = (shooter->MagicalDamage() * apRatio + (static_cast<float>(shooter->level) + baseDamage)) *
                 static_cast<float>(overlapCount);
}

void BuffMedusaIgenition::OnBuffAffectProcess() {
    // On a dead victim the full second is thrown away before the base class sees it.
    if (effectTime >= 1 && victim->IsDead()) {
        effectTime = 0;
        return;
    }
    // Read before the base call, which may change effectTime. If the buff ends during that call,
    // OnBuffAffectEnd has cleared isDinson, and the test of isActive keeps it from being set
    // again.
    const bool burns = effectTime >= 1;
    TickingBuff::OnBuffAffectProcess();
    isDinson |= burns && isActive;
}

ModifierBuff::View BuffMedusaIgenition::Effect() const {
    if (victim->IsDead()) return {};
    return {.effect = buff, .socket = Socket::Center};
}

// Passive ------------------------------------------------------------------------------------------------------------

/// Her blows leave venom.
static void Medusa_Passive(SkillPassiveDefault& passive, ZKUnitEntity& victim) {
    // At four doses a further blow still gives a new buff, but with no more than four.
    Poison(passive, &victim, 1);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterMedusa() {
    DescribeSkill<Medusa_Skill1>("Medusa_Skill1")
        .Fields<&Medusa_Skill1::magicDamage, &Medusa_Skill1::apRatio, &Medusa_Skill1::magicRatio,
                &Medusa_Skill1::weakTime>();
    DescribeSkill<Medusa_Skill2>("Medusa_Skill2").Fields<&Medusa_Skill2::magicDamage, &Medusa_Skill2::slowDuration>();
    DescribeSkill<Medusa_Skill3>("Medusa_Skill3")
        .Fields<&Medusa_Skill3::moveSpeed, &Medusa_Skill3::attackSpeed, &Medusa_Skill3::attackUpTime>();
    DescribeSkill<Medusa_Skill4>("Medusa_Skill4")
        .Fields<&Medusa_Skill4::magicDamage, &Medusa_Skill4::apRate, &Medusa_Skill4::petrified>();
    // The passive goes under the same buff code by which VenomOf finds the venom.
    DescribePassive(ZKBuffDefine::MedusaIgnition, Medusa_Passive, 3);
}
