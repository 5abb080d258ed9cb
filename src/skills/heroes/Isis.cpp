/*
 * Gives a champion four skills and a passive, the skills bound together by the aurora of the
 * fourth. Using the fourth raises her defences and sets `enabledAurora`; the next use of another
 * skill calls `Isis_Skill4::Spend`, which ends the aurora and returns the skill whose rates
 * strengthen that use, or null. The first skill keeps that pointer in a member because its bolts
 * hit after the sequence is over, while the second and third hold it in their sequences. Where a
 * use can overlap an older one of the same skill, the counter `casts` tells the older sequence
 * that it has been replaced.
 */
#include "skills/heroes/Isis.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffReduceSkillCoolTime.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMissileFactory.h"
#include "skills/ZKMissileObject.h"

using engine::Vector3;
using Basis = ZKBasisBuffDefine;
using Socket = ZKGameDataDefine::SocketBoneType;

static constexpr float Percent = 0.01f;

// Starlight ----------------------------------------------------------------------------------------------------------

void Isis_Skill1::OnChangeLevel(int level) {
    // The base goes first, so that the sum is made from the numbers of the new level. The same sum
    // is the bolt's reach in `OnSkillSequence`.
    LineShotSkill::OnChangeLevel(level);
    arrowDistVal = distance + overshoot;
}

engine::Task Isis_Skill1::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    // Spent before the check for death or stun, so a use that shoots nothing still costs the
    // aurora.
    aurora = Isis_Skill4::Spend(*parent);
    StopClips();
    // Both branches below run on to `Pause(false)`. A return put between the two calls would leave
    // her movement paused.
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Skill1");
    if (IsUnitDeadOrStunned()) {
        SetSkillProcess(false);
    } else {
        const Vector3 start = unit->WorldProjectileFirePos();
        Shine(ShootAlong({.start = start,
                          .way = cast.dir,
                          .speed = 15,
                          .radius = 1,
                          .reach = distance + overshoot,
                          .tolerance = 0.35f}));
        if (ZKUtility::IsPositionVisibleToCamera(start)) PlaySound(aurora ? "Isis_Skill1_Aurora" : "Isis_Skill1");
    }
    unit->MoveControl()->Pause(false);
    co_return;
}

// A bolt that starts out of the camera's sight gets no effect, but it flies and hits like the
// others.
void Isis_Skill1::Shine(ZKMissileObject* bolt) const {
    if (ZKUtility::IsPositionVisibleToCamera(bolt->Position()))
        bolt->SetLinkedEffect(aurora ? "Hero_Isis_Skill1Aurora" : "Hero_Isis_Skill1", 0);
}

void Isis_Skill1::UnitCollectorHasChanged(ZKMissileEntityCollector& collector) {
    constexpr int reflectCountMax = 3;
    ZKUnitEntity* victim = FirstEntered(collector);
    // With nobody to hurt the bolt flies on; it is given back only after its first victim.
    if (!victim) return;
    DamageProcess(victim, 1);
    if (Survives(victim) && aurora)
        ZKFixedUpdator::StartCoroutine(StunUnit(victim, 1, true));
    else if (Survives(victim))
        ChangeSpeed(victim, -static_cast<float>(slowBuffRate), slowBuffDuration);
    // The bolt springs to at most three others, in the order in which `EnemiesWithin` lists them.
    // The victim himself and those whom magic cannot hurt are passed over without being counted.
    int reflectCount = 0;
    for (ZKUnitEntity* other : EnemiesWithin(victim->Position(), distance)) {
        if (other == victim || !ZKUtility::IsSpecialMagicalAttackEffective(other)) continue;
        ReflectedStarlightProcess(victim, other);
        if (++reflectCount == reflectCountMax) break;
    }
    Dispose(collector.GetParent());
}

// A sprung bolt only does its share of the damage: it neither slows nor stuns, and springs no
// further. Nobody waits for it, so its receiver must give the missile back.
void Isis_Skill1::ReflectedStarlightProcess(const ZKUnitEntity* from, ZKUnitEntity* victim) {
    ZKMissileObject* bolt = ZKMissileFactory::Singleton()->GetNewMissile();
    bolt->LaunchAfter(victim, from->Position() + Vector3{0, 0.7f, 0}, 15, [this](ZKRangeChecker& arrived) {
        DamageProcess(arrived.GetTargetUnit(), springShare);
        Dispose(arrived.GetParentMissileObject());
    });
    Shine(bolt);
}

// With 100 constant damage, 200 magical damage and a ratio of 0.5 the base is 200. An aurora rate
// of 30 makes it 260, and a share of 0.5 leaves 130.
void Isis_Skill1::DamageProcess(ZKUnitEntity* victim, float share) const {
    float damage = constant_MagicalDamage + Unit()->MagicalDamage() * AP_Ratio;
    if (aurora) damage += damage * static_cast<float>(aurora->magicalDamageRate_starlightflow) * Percent;
    Strike(victim, Magical, damage * share);
    HeldEffect::On(nullptr, ZKUtility::GetSocketBone(victim, Socket::Center), "Hero_Isis_Skill1Hit", 2);
}

// Starlight shield ---------------------------------------------------------------------------------------------------

std::vector<ZKUnitEntity*> Isis_Skill2::Friends() const {
    constexpr size_t most = 2;
    const ZKUnitEntity* unit = Unit();
    std::vector<ZKUnitEntity*> found;
    for (ZKUnitEntity* ally : unit->TeamInfo()->ourUnitList) {
        const bool isNear = (ally->Position() - unit->Position()).SqrLength() < reach * reach;
        if (ally == unit || !isNear || !ally->IsAlive() || ally->IsStructure()) continue;
        if (ally->CurrentActivation() != ZKEntityObject::ActivationType::Activated) continue;
        found.push_back(ally);
        if (found.size() == most) break;
    }
    return found;
}

bool Isis_Skill2::MakesSenseNow() const {
    return std::ranges::any_of(Friends(), NeedsHealing);
}

engine::Task Isis_Skill2::OnSkillSequence(Cast) {
    constexpr int holdingTime = 5;  // heals, one a second
    TraceUse();
    const Isis_Skill4* aurora = Isis_Skill4::Spend(*parent);
    PlaySound("Isis_Skill2");
    // Links of an earlier use must go before new ones are tied: `Untie` removes the shield by its
    // kind, so doing it later would take the new shields away as well.
    Untie(true);
    const int cast = ++casts;
    for (ZKUnitEntity* ally : Friends())
        Tie(ally, aurora);
    if (engine::Clips* clips = parent->SelfAnimation())
        if (engine::ClipState* state = clips->State("Skill2")) state->layer = 1;  // she may walk meanwhile
    CrossFade("Skill2");
    sound = {"Isis_Skill2_Loop", Unit()};

    float sinceHeal = 0;
    // Time is added up step by step: with steps of 0.25 seconds each fourth pass heals, and the
    // fifth heal ends the loop. Death or a stun ends it sooner, and either way `Untie(true)`
    // clears up.
    for (int heals = 0; !IsUnitDeadOrStunned();) {
        sinceHeal += ZKFixedUpdator::currentStepDelta;
        if (sinceHeal >= 1) {
            sinceHeal = 0;
            Heal(aurora);
            if (++heals == holdingTime) break;
        }
        // In every step the links to allies who died or went too far are cut. If no friend was
        // tied at all, this also ends the sound at once.
        Untie(false);
        co_await NextStep{};
        // A newer use has taken over `links` and `sound`, so the older sequence leaves without
        // untying anything.
        if (cast != casts) co_return;
    }
    Untie(true);
}

void Isis_Skill2::Tie(ZKUnitEntity* ally, const Isis_Skill4* aurora) {
    const char* light = aurora ? "Hero_Isis_Skill2Aurora" : "Hero_Isis_Skill2";
    links.push_back({ally, HeldEffect::On(Unit(), Unit()->GetRenderingTransform(), light)});
    // The shield rate replaces the full strength and is not added to it: 150 gives one and a half
    // times the defences. The healing rate in `Heal` is an addition instead.
    const float strength = aurora ? static_cast<float>(aurora->shieldRate) * Percent : 1;
    auto shield = std::make_shared<BuffIsisStarlightShield>();
    shield->physicalDefence = physicalDefence * strength;
    shield->magicalDefence = magicalDefence * strength;
    ally->Buff()->ApplyBuff(shield, 1, Unit());  // until it is taken back
}

void Isis_Skill2::Heal(const Isis_Skill4* aurora) const {
    // A fifth of `healPoint` for each of the five heals. With 200 points, 400 mana at most and a
    // ratio of 0.125 that is 40 + 50 = 90; an aurora rate of 50 adds 45, so each ally gets 135.
    int amount = healPoint / 5 + static_cast<int>(Unit()->MagicPointMax() * mpRatio);
    if (aurora)
        amount += static_cast<int>(static_cast<float>(aurora->healingPointRate) * Percent * static_cast<float>(amount));
    for (const Link& link : links) {
        if (!Survives(link.ally)) continue;
        ZKComponent_Combat* combat = link.ally->Combat();
        combat->SetCurrentLifePoint(
            engine::Clamp(link.ally->LifePoint() + static_cast<float>(amount), 0.0f, link.ally->LifePointMax()));
        ZKDebugTracer::Trace("\nIsis Skil2 : {0} HP : {1}", link.ally->object->name, combat->CurrentLifePoint());
        if (link.ally->IsHero()) link.ally->Achievement()->setAssist(Unit());
    }
}

void Isis_Skill2::Untie(bool all) {
    // `all` cuts every link; otherwise one stays while its ally lives and is no farther than
    // `reach`. Shield and light are taken back before the link is erased, as it holds what is
    // needed to find them.
    std::erase_if(links, [&](Link& link) {
        const bool isFar = (link.ally->Position() - Unit()->Position()).SqrLength() > reach * reach;
        if (!all && !isFar && link.ally->IsAlive()) return false;
        link.ally->Buff()->RemoveBuff(ZKBuffDefine::Isis_StarlightShield);
        link.light.Dispose();
        return true;
    });
    if (links.empty()) sound.End();
}

/// The beams reach from her to her allies; five units of the effect are one of its scale.
void Isis_Skill2::LateFrame() {
    for (const Link& link : links) {
        // The light can be empty or lack this child, and then the beam is skipped while the link
        // goes on healing.
        engine::Object* beam = link.light ? link.light.Object()->FindDeep("IsisLinkPlane") : nullptr;
        const engine::Object *from = Unit()->GetRenderingTransform(), *to = link.ally->GetRenderingTransform();
        if (!beam || !from || !to) continue;
        const Vector3 way = to->Position() - from->Position();
        beam->SetLocalScale({1, 1, way.Length() * 0.2f});
        beam->SetForward(way.Normalized());
    }
}

// Shooting star ------------------------------------------------------------------------------------------------------

static constexpr float DamageRange = 3;

void Isis_Skill3::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    areaRad = DamageRange;
}

void Isis_Skill3::InfoCollectingStage() {
    // Only looks at the aurora without spending it, which the use itself does. The radius is set
    // anew at each aiming, so one left from an aurora that has ended does not stay.
    areaRad = Isis_Skill4::EnableAurora(*parent) ? 2 * DamageRange : DamageRange;
    HeroSkill::InfoCollectingStage();
}

engine::Task Isis_Skill3::OnSkillSequence(Cast cast) {
    constexpr int waves = 3;
    const Isis_Skill4* aurora = Isis_Skill4::Spend(*parent);
    StopClips();
    Begin(WayTo(cast.areaPos), "Skill3");
    ShowArea(cast.areaPos, aurora ? "Hero_Isis_Skill3Aurora" : "Hero_Isis_Skill3", 3.1f, object->Forward());
    PlaySound(aurora ? "Isis_Skill3_Aurora" : "Isis_Skill3");
    for (int wave = 0; wave < waves; ++wave) {
        // Enemies are looked up again for each wave, at 0, 1 and 2 seconds: whoever walks out is
        // spared the rest, and whoever walks in is hit from then on.
        for (ZKUnitEntity* victim : EnemiesWithin(cast.areaPos, DamageRange)) {
            if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
            // The numbers are for all three waves together. 300 and 200 magical damage at a ratio
            // of 0.5 make 400, an aurora rate of 50 makes 600, and each wave strikes for 200.
            float damage = static_cast<float>(magicalDamage) + Unit()->MagicalDamage() * apRatio;
            if (aurora) damage += damage * static_cast<float>(aurora->magicalDamageRate_shootingstar) * Percent;
            StrikeAnyhow(victim, Magical, damage / waves);
            if (Survives(victim)) ZKFixedUpdator::StartCoroutine(SilenceUnit(victim, silenceTime));
        }
        co_await WaitForSeconds{1};
    }
}

// Aurora -------------------------------------------------------------------------------------------------------------

bool Isis_Skill4::MakesSenseNow() const {
    // Worth it only if another skill is learned, ready and payable together with this one: costs
    // of 100 and 80 need 180 mana.
    return std::ranges::any_of(parent->specialAttack, [this](const ZKSkillScriptBase* other) {
        return other && other != this && other->CurrentSkillLevel() > 0 && other->RemainingCoolTime() <= 0 &&
               Unit()->MagicPoint() >= mpCost + other->mpCost;
    });
}

engine::Task Isis_Skill4::OnSkillSequence(Cast) {
    TraceUse();
    // An aurora still burning is taken off first, since its buffs could not be found again once
    // their ids are overwritten.
    RemoveSkillEffect();
    const int cast = ++casts;
    ZKComponent_BasisBuff& basis = *Unit()->BasisBuff();
    buffID1 = basis.ApplyBasicBuff(Basis::ChangeMagicalDefence, Basis::ValueType::AddPercent, defenceIncreaseRate);
    buffID2 = basis.ApplyBasicBuff(Basis::ChangePhysicalDefence, Basis::ValueType::AddPercent, defenceIncreaseRate);
    buffEffect = HeldEffect::On(Unit(), ZKUtility::GetSocketBone(Unit(), Socket::Center), "Hero_Isis_Skill4");
    PlaySound("Isis_Skill4");
    enabledAurora = true;
    co_await WaitForSeconds{buffDuration};
    // Suppose it lasts 10 seconds, is spent at 2 and used again at 8. The first wait ends at 10,
    // sees a newer number and leaves the second aurora alone until 18.
    if (cast == casts) RemoveSkillEffect();
}

void Isis_Skill4::RemoveSkillEffect() {
    // The ids are good only while the flag is set. This check lets the function be called at any
    // time, also after the aurora was spent.
    if (!enabledAurora) return;
    Unit()->BasisBuff()->RemoveBuff(buffID1);
    Unit()->BasisBuff()->RemoveBuff(buffID2);
    buffEffect.Dispose();
    enabledAurora = false;
}

// Null if the slot is empty or holds a skill of another class.
static Isis_Skill4* AuroraOf(const ZKComponent_Skill& skills) {
    return dynamic_cast<Isis_Skill4*>(skills.GetSkillBySlotType(ZKSkillScriptDefine::SLOT_GUNG));
}

bool Isis_Skill4::EnableAurora(const ZKComponent_Skill& skills) {
    const Isis_Skill4* aurora = AuroraOf(skills);
    return aurora && aurora->enabledAurora;
}

// The skill outlives its aurora, so its rates can still be read through the pointer after the
// effect is gone. The caller does not own it.
const Isis_Skill4* Isis_Skill4::Spend(const ZKComponent_Skill& skills) {
    if (!EnableAurora(skills)) return nullptr;
    AuroraOf(skills)->RemoveSkillEffect();
    return AuroraOf(skills);
}

// Passive ------------------------------------------------------------------------------------------------------------

/// After some skills the next one is sooner back.
static void Isis_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    passive.Give(&target, std::make_shared<BuffReduceSkillCoolTime>(passive.paramFloat[0]));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterIsis() {
    DescribeSkill<Isis_Skill1>("Isis_Skill1")
        .Fields<&Isis_Skill1::constant_MagicalDamage, &Isis_Skill1::AP_Ratio, &Isis_Skill1::slowBuffDuration,
                &Isis_Skill1::slowBuffRate, &Isis_Skill1::overshoot, &Isis_Skill1::springShare>();
    DescribeSkill<Isis_Skill2>("Isis_Skill2")
        .Fields<&Isis_Skill2::healPoint, &Isis_Skill2::physicalDefence, &Isis_Skill2::magicalDefence,
                &Isis_Skill2::mpRatio, &Isis_Skill2::reach>();
    DescribeSkill<Isis_Skill3>("Isis_Skill3")
        .Fields<&Isis_Skill3::magicalDamage, &Isis_Skill3::apRatio, &Isis_Skill3::silenceTime>();
    DescribeSkill<Isis_Skill4>("Isis_Skill4")
        .Fields<&Isis_Skill4::defenceIncreaseRate, &Isis_Skill4::magicalDamageRate_starlightflow,
                &Isis_Skill4::stunDuration, &Isis_Skill4::healingPointRate, &Isis_Skill4::shieldRate,
                &Isis_Skill4::magicalDamageRate_shootingstar, &Isis_Skill4::buffDuration>();
    // The 1 matches the single parameter that `Isis_Passive` reads.
    DescribePassive(ZKBuffDefine::ReduceSkillCoolTime, Isis_Passive, 1);
}
