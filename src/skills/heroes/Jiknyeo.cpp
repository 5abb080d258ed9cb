/*
 * Heals, quickens and avenges through four coroutine skills, and speeds up a team's life
 * regeneration through a passive. One distance test decides who counts as near, for friends and
 * enemies alike, and the radius a skill checks beforehand is the one it then acts on. Two skills
 * finish in a single step, as does the web, while the spinning wheel lives on across steps and
 * must take back its mana buff when it ends. The passive hands out a very short buff whose effect
 * is written into other heroes' passives and outlasts it.
 */
#include "skills/heroes/Jiknyeo.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/HeldEffect.h"

using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

// Both conditions must hold: the distance, with the border itself counting as inside, and that the
// other can be affected at present. Squares are compared to spare the root, so a radius of 5
// admits a squared distance up to 25.
static bool IsNear(const ZKUnitEntity* unit, const ZKUnitEntity* other, float radius) {
    return (other->Position() - unit->Position()).SqrLength() <= radius * radius &&
           ZKUtility::IsSpecialPhysicalAttackEffective(other);
}

/// Of the unit's own side, with itself.
static std::vector<ZKUnitEntity*> FriendsWithin(const ZKUnitEntity* unit, float radius) {
    // A copy, since the next line erases from it and the team's own list must stay whole. The
    // callers also loop over this copy while they change the units in it.
    std::vector<ZKUnitEntity*> found = unit->TeamInfo()->ourUnitList;
    std::erase_if(found, [&](const ZKUnitEntity* other) { return !IsNear(unit, other, radius); });
    return found;
}

// Milky way ----------------------------------------------------------------------------------------------------------

static constexpr float HealRadius = 6.5f;

// Uses the radius of the heal itself, so a yes means that a hero in need would be reached. Others
// than heroes are healed too, but do not justify the cast by themselves.
bool Jiknyeo_Skill1::MakesSenseNow() const {
    return std::ranges::any_of(FriendsWithin(Unit(), HealRadius),
                               [](const ZKUnitEntity* other) { return other->IsHero() && NeedsHealing(other); });
}

engine::Task Jiknyeo_Skill1::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    StopClips();
    CrossFade("Skill1");
    PlaySound("Jiknyeo_Skill1");
    // Clip and sound have begun by now; a caster who is dead or stunned gets no further than that,
    // and nobody is healed.
    if (IsUnitDeadOrStunned()) co_return;
    ShowOn(unit, Socket::Center, "Hero_Jiknyeo_Skill1_Ready", 2);
    // Reckoned once, so all receive the same amount. With 1000 greatest mana and the defaults it
    // is 200 + 1000 * 0.05 = 250 life.
    const float life = addHealthPoint + unit->MagicPointMax() * manaRatio;
    for (ZKUnitEntity* other : FriendsWithin(unit, HealRadius)) {
        other->Combat()->SetCurrentLifePoint(other->LifePoint() + life);
        // Heroes remember her as a helper; other units are healed without this.
        if (other->IsHero()) other->Achievement()->setAssist(unit);
        HeldEffect::On(other, other->GetRenderingTransform(), "Hero_Jiknyeo_Skill1_HP", 2, true);
    }
}

// Magpie bridge ------------------------------------------------------------------------------------------------------

engine::Task Jiknyeo_Skill2::OnSkillSequence(Cast) {
    constexpr float radius = 5;
    ZKUnitEntity* unit = Unit();
    TraceUse();
    StopClips();
    CrossFade("Skill2");
    PlaySound("Jiknyeo_Skill2");
    if (unit->VisibleToCamera())
        HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Jiknyeo_Skill2_Ready", 2, true);
    // She is in the list herself and so becomes faster too. The speed and its effect share
    // buffTime, so that they end together.
    for (ZKUnitEntity* other : FriendsWithin(unit, radius)) {
        Reveal(other);
        ChangeSpeed(other, addSpeed, buffTime);
        HeldEffect::On(other, other->GetRenderingTransform(), "Hero_Jiknyeo_Skill2_Speed", buffTime, true);
    }
    co_return;
}

// Spinning wheel -----------------------------------------------------------------------------------------------------

static constexpr float WheelRadius = 5.2f;

// The target may be null, which has to be asked before its position is read. WheelRadius is also
// the reach of the damage.
bool Jiknyeo_Skill3::MakesSenseNow() const {
    return target && IsNear(Unit(), target, WheelRadius);
}

engine::Task Jiknyeo_Skill3::OnSkillSequence(Cast) {
    constexpr float interval = 1;
    ZKUnitEntity* unit = Unit();
    TraceUse();
    StopClips();
    Play("Skill3");
    PlaySound("Jiknyeo_Skill3");
    if (IsUnitDeadOrStunned()) co_return;
    ShowOn(unit, Socket::Center, "Hero_Jiknyeo_Skill3_Ready", 2);
    HeldEffect threads = Around("Hero_Jiknyeo_Skill3", buffTime);
    // This number is the only handle on the mana buff. Every way out below this line has to pass
    // RemoveBuff, or the faster recovery would stay with her.
    const int recovery = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::ChangeMPRecoveryRate,
                                                           ZKBasisBuffDefine::ValueType::AddPercent, mpRecoveryRate);
    // The first pulse comes at once; the loop adds the later ones, about a second apart.
    CalculateDamage();
    float sincePulse = 0;
    // Life is the condition here, not stun, so a stunned caster keeps spinning. Both clocks
    // advance before the wait. Since sincePulse returns to zero instead of keeping a remainder, a
    // pulse may come up to a step late, but never early.
    for (float elapsed = 0; elapsed < buffTime && unit->IsAlive();) {
        elapsed += Step;
        sincePulse += Step;
        if (sincePulse >= interval) {
            CalculateDamage();
            sincePulse = 0;
        }
        co_await NextStep{};
    }
    // After the full time the threads have run out by themselves; death comes sooner and has to
    // remove them.
    if (unit->IsDead()) threads.Dispose();
    unit->BasisBuff()->RemoveBuff(recovery);
}

void Jiknyeo_Skill3::CalculateDamage() const {
    const ZKUnitEntity* unit = Unit();
    // Read anew at every pulse, so a change of her magical damage counts from the next one on.
    // With 100 it is 100 * 0.3 + 15 = 45 for each victim.
    const float damage = unit->MagicalDamage() * apRatio + leastDamage;
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), WheelRadius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        Strike(victim, Magical, damage);
    }
}

// Web of stars -------------------------------------------------------------------------------------------------------

static constexpr float WebRadius = 7;

void Jiknyeo_Skill4::OnCreate() {
    HeroSkill::OnCreate();
    // Set after the base class has done its own setup. The function keeps a plain pointer to this
    // skill and must not be called after the skill is gone.
    SkillAvailable = [this] { return Check(); };
}

/// Asked in every step, whether she has learned it or not: nobody hides from her.
bool Jiknyeo_Skill4::Check() const {
    if (GameTerms::Current()->isStage()) return true;
    for (ZKUnitEntity* enemy : Unit()->EnemyInfo()->contHero) {
        if (!IsNear(Unit(), enemy, WebRadius)) continue;
        Reveal(enemy);
        return true;
    }
    return false;
}

engine::Task Jiknyeo_Skill4::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    StopClips();
    Play("Skill4");
    if (unit->VisibleToCamera()) PlaySound("Jiknyeo_Skill4");
    ShowOn(unit, Socket::HittedEffect, "Hero_Jiknyeo_skill4_TrapReady", 2);
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), WebRadius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        // On lanes other units in reach are revealed but neither hurt nor bound; on a stage they
        // are treated like heroes.
        if (GameTerms::Current()->isStage() || victim->IsHero()) ProcessDamage(victim);
    }
    co_return;
}

// The blow comes before the stun, so that someone whom it kills is not stunned afterwards. The
// damage is magical though it grows with her physical damage: 100 of that gives 150 + 100 * 0.5 =
// 200.
void Jiknyeo_Skill4::ProcessDamage(ZKUnitEntity* victim) const {
    ZKUnitEntity* unit = Unit();
    Strike(victim, Magical, magicDamage + unit->PhysicalDamage() * adRatio);
    const engine::Object *from = unit->Hitted(), *to = victim->Hitted();
    // Without one of the two points just the thread is left out. Otherwise it is stretched along
    // its length: over 15 units the scale becomes 1.5.
    if (from && to) {  // a thread from her to him, ten units long by itself
        const Vector3 way = to->Position() - from->Position();
        const HeldEffect thread = HeldEffect::At(from->Position(), way, "Hero_Jiknyeo_skill4", 2);
        if (thread) thread.Object()->SetLocalScale({1, 1, way.Length() / 10});
    }
    HeldEffect::At(victim->Position(), "Hero_Jiknyeo_skill4_Restrain", 1.8f);
    if (Survives(victim)) Stun(victim, buffDuration);
}

// What her buffs do --------------------------------------------------------------------------------------------------

void BuffJiknyeoHealCloth::OnBuffAffectStart() {
    const ZKGamePlay_TeamInfo* team = victim->TeamInfo();
    if (!team) return;
    for (ZKUnitEntity* hero : team->contHero) {
        SkillPassiveDefault* passive = hero->Skill() ? hero->Skill()->passiveSkill : nullptr;
        if (!passive) continue;
        // The status may not exist yet, and the next line writes into it.
        if (!passive->PassiveStatus()) passive->MakeStatus();
        // The level is that of the buff's carrier, not of the hero who receives it: level 10 with
        // 1 percent per level gives 10 to all of them.
        passive->PassiveStatus()->SetRegenerateLife(1, static_cast<float>(victim->level) * percentByLevel);
        // Has the hero's values reckoned again now that the new regeneration is in place.
        hero->Combat()->RecalculateStatus(false);
    }
}

// Passive ------------------------------------------------------------------------------------------------------------

/// Her friends heal faster.
static void Jiknyeo_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    auto cloth = std::make_shared<BuffJiknyeoHealCloth>();
    cloth->percentByLevel = passive.paramFloat[0];
    // A tenth of a second is enough, because the buff does its work when it starts and the result
    // stays behind.
    passive.Give(&target, std::move(cloth), 0.1f);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterJiknyeo() {
    DescribeSkill<Jiknyeo_Skill1>("Jiknyeo_Skill1")
        .Fields<&Jiknyeo_Skill1::addHealthPoint, &Jiknyeo_Skill1::manaRatio>();
    DescribeSkill<Jiknyeo_Skill2>("Jiknyeo_Skill2").Fields<&Jiknyeo_Skill2::addSpeed, &Jiknyeo_Skill2::buffTime>();
    DescribeSkill<Jiknyeo_Skill3>("Jiknyeo_Skill3")
        .Fields<&Jiknyeo_Skill3::mpRecoveryRate, &Jiknyeo_Skill3::buffTime, &Jiknyeo_Skill3::leastDamage,
                &Jiknyeo_Skill3::apRatio>();
    DescribeSkill<Jiknyeo_Skill4>("Jiknyeo_Skill4")
        .Fields<&Jiknyeo_Skill4::magicDamage, &Jiknyeo_Skill4::adRatio, &Jiknyeo_Skill4::buffDuration>();
    // The 1 agrees with the single number that the passive reads from paramFloat.
    DescribePassive(ZKBuffDefine::JiknyeoHealCloth, Jiknyeo_Passive, 1);
}
