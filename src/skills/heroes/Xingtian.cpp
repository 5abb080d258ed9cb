/*
 * Runs four skills and a passive as coroutines and callbacks that work through the helpers of
 * HeroSkill. Two skills wind up or leap before they look for enemies, one takes effect within a
 * single step, and one strikes again and again while it lasts. Victims are searched for at the
 * moment of each blow, so whoever has left the circle by then goes free. The passive puts a buff
 * on its carrier, and that buff writes regeneration back into the passive's own status, which
 * therefore has to exist first. RegisterXingtian ties the classes and the passive to their names.
 */
#include "skills/heroes/Xingtian.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffReduceDamage.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/HeldEffect.h"
#include "ui/HeldSound.h"

using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

// Axe blow -----------------------------------------------------------------------------------------------------------

void Xingtian_Skill1::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    // Set after the base class has done its part, so that the area aimed at keeps the same radius
    // as the search in OnSkillSequence, whatever the level.
    areaRad = Radius;
}

engine::Task Xingtian_Skill1::OnSkillSequence(Cast cast) {
    constexpr float clipSpeed = 2.5f, split = 2;
    const ZKUnitEntity* unit = Unit();
    Begin(WayTo(cast.areaPos), "Skill1");
    // Kept over the wait, so that trail and explosion share one direction even if he is turned in
    // between.
    const Vector3 facing = unit->FacingDirection();
    engine::Clips* clips = ClipsOf(unit);
    // A unit without clips, or without this one, simply goes on: the timing below hangs on the
    // wait and not on the clip.
    if (engine::ClipState* clip = clips ? clips->State("Skill1") : nullptr) clip->speed = clipSpeed;
    ShowOn(unit, Socket::Weapon1, "Hero_Xingtian_Skill1_Trail", 2, facing);
    PlaySound("Xingtian_Skill1_Ready");
    MarkGround(cast.areaPos, Radius, 0.6f);
    co_await WaitForSeconds{0.6f};
    if (unit->IsDead()) co_return;  // a stun comes too late

    // The effect starts 2 short of the spot: aimed at 10 along his facing, it appears at 8. The
    // victims are still counted around the spot itself.
    ShowAt(cast.areaPos - facing * split, "Hero_Xingtian_Skill1_Explosion", 3,
           facing);  // the ground splits up to there
    PlaySound("Xingtian_Skill1");
    for (ZKUnitEntity* victim : EnemiesWithin(cast.areaPos, Radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        // With the defaults of 100 and 0.5, an attack value of 200 gives 100 + 200 * 0.5 = 200.
        // The value is read now, after the wind-up.
        Strike(victim, Physical, physicalDamage + unit->PhysicalDamage() * adRatio);
        if (Survives(victim)) Stun(victim, stunTime);
    }
}

// Iron guard ---------------------------------------------------------------------------------------------------------

engine::Task Xingtian_Skill2::OnSkillSequence(Cast) {
    constexpr float radius = 8;
    ZKUnitEntity* unit = Unit();
    HaltFeet();
    Begin(engine::Zero, "Skill2");
    PlaySound("Xingtian_Skill2");
    ShowAt(unit->Position(), "Hero_Xingtian_Skill2", 2, unit->FacingDirection());
    // The guard is given before the enemies are looked at, so he has it for the full duration even
    // when nobody is near.
    Give(unit, std::make_shared<BuffReduceDamage>(reduceDamageRatio), duration);
    for (ZKUnitEntity* enemy : EnemiesWithin(unit->Position(), radius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(enemy)) continue;
        Reveal(enemy);
        // The ratio is a positive percentage, and the minus sign turns it into a slowdown: 40
        // becomes -40. It lasts as long as his own guard.
        ChangeSpeed(enemy, -reduceSpeedRatio, duration);
    }
    // Nothing here waits, but without this statement the function would be no coroutine and would
    // have to return a Task itself.
    co_return;
}

// Mountain leap ------------------------------------------------------------------------------------------------------

void Xingtian_Skill3::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    areaRad = Radius;
}

engine::Task Xingtian_Skill3::OnSkillSequence(Cast cast) {
    HaltFeet();
    Begin(WayTo(cast.areaPos), "Idle");
    Play("Skill3");
    PlaySound("Xingtian_Skill3_Jump");
    co_await WaitForSeconds{0.2f};
    // Land must wait for the whole leap, because it searches around the place where he then
    // stands.
    co_await JumpToPos(cast.areaPos);
    Land();
}

engine::Task Xingtian_Skill3::JumpToPos(Vector3 destination) {
    constexpr float time = 0.8f;
    ZKUnitEntity* unit = Unit();
    // Lives as long as this coroutine's body, so its destructor runs after the last step of the
    // leap and before Land.
    const RestsOnOpenGround end(unit);
    // The number returned here names this one buff, so that the removal below takes away just what
    // was added.
    const int invincible = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Invincible);
    const Vector3 start = unit->Position();
    Vector3 goal;
    bool isBlocked = false;
    // Fills goal with the point he can really reach. Everything after this, the mark on the ground
    // too, uses goal and not destination.
    ZKUtility::CalcBlockingPoint(start, destination, goal, isBlocked);
    MarkGround(goal, Radius, time);
    const Vector3 way = goal - start;
    // The leap takes 0.8 seconds whatever its length, so a shorter one is slower: a way of 6 gives
    // a speed of 7.5.
    const float speed = way.Length() / time;
    for (float elapsed = 0; elapsed <= time; elapsed += Step) {
        // Each position is worked out from the start and not from the last one, so that rounding
        // doesn't add up. At 0.4 seconds of a way of 6 he is 3 away from the start.
        unit->SetPosWithRenderer(start + way.Normalized() * (elapsed * speed));
        co_await NextStep{};
    }
    unit->BasisBuff()->RemoveBuff(invincible);
}

void Xingtian_Skill3::Land() const {
    constexpr float upSpeed = 10;
    const ZKUnitEntity* unit = Unit();
    CrossFade("Idle");
    ShowOn(unit, Socket::Center, "Hero_Xingtian_Skill3", 1.5f);
    PlaySound("Xingtian_Skill3");
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), Radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        Strike(victim, Physical, physicalDamage + unit->LifePointMax() * hpRatio);
        // Every throw runs as a coroutine of its own, so the victims fly at the same time and Land
        // returns without waiting for them.
        if (Survives(victim)) ZKFixedUpdator::StartCoroutine(ThrowUnitUp(victim, upSpeed, true));
    }
}

// Headless dance -----------------------------------------------------------------------------------------------------

engine::Task Xingtian_Skill4::OnSkillSequence(Cast) {
    constexpr float interval = 1;
    ZKUnitEntity* unit = Unit();
    TraceUse();
    LockOtherSkills(true);
    // The silence and the lock on his other skills are both held over the whole whirl, and both
    // have to be undone at the end.
    const int silence = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Silence);
    HeldSound blades("Xingtian_Skill4", unit);
    HeldEffect whirl = Around("Hero_Xingtian_Skill4");
    ChangeSpeed(unit, addSpeedRatio, wheelTime);
    // The first blow falls at once; the loop adds one for each full interval. With a wheelTime of
    // 3.5 that makes blows at the start and after about 1, 2 and 3 seconds.
    CalculateDamage();
    float sinceTick = 0;
    for (float elapsed = 0; elapsed <= wheelTime; elapsed += Step) {
        if (IsUnitDeadOrStunned()) {
            SetSkillProcess(false);
            // Leaves the loop and not the coroutine: clip, effect, sound, silence and lock still
            // have to be cleared below.
            break;
        }
        CrossFade("Skill4");  // over the clips of walking
        sinceTick += Step;
        if (sinceTick >= interval) {
            CalculateDamage();
            sinceTick = 0;
        }
        co_await NextStep{};
    }
    StopClip("Skill4");
    whirl.Dispose();
    blades.End();
    unit->BasisBuff()->RemoveBuff(silence);
    LockOtherSkills(false);
}

void Xingtian_Skill4::CalculateDamage() const {
    constexpr float radius = 8;
    const ZKUnitEntity* unit = Unit();
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        Strike(victim, Physical, physicalDamage + unit->LifePointMax() * hpRatio);
    }
}

// What his buffs do --------------------------------------------------------------------------------------------------

void BuffXingtianTenaciousLife::OnBuffAffectStart() {
    const ZKComponent_Skill* skills = victim->Skill();
    ZKStatusData* status = skills && skills->passiveSkill ? skills->passiveSkill->PassiveStatus() : nullptr;
    // Without a skill component, a passive or its status there is nowhere to write, and the buff
    // then does nothing.
    if (!status) return;
    // Worked out once, when the buff starts: a defence of 80 and a ratio of 0.25 give 20. Later
    // changes of defence or level count only when the buff starts anew.
    status->SetRegenerateLife(0, victim->PhysicalDefence() * adRatio);
    status->SetRegenerateLife(1, static_cast<float>(victim->level));
    victim->Combat()->RecalculateStatus(false);
}

// Passive ------------------------------------------------------------------------------------------------------------

/// His armour heals him.
static void Xingtian_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    // Must come before ApplyBuff, since the buff gives up when it finds no status.
    if (!passive.PassiveStatus()) passive.MakeStatus();
    auto life = std::make_shared<BuffXingtianTenaciousLife>();
    // Has to be set before the move below, which leaves this pointer empty.
    life->adRatio = passive.paramFloat[0];
    target.Buff()->ApplyBuff(std::move(life), 1, &target);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterXingtian() {
    // Only these members are named here. Radii, waits and speeds are constants in the code above
    // and change only there.
    DescribeSkill<Xingtian_Skill1>("Xingtian_Skill1")
        .Fields<&Xingtian_Skill1::physicalDamage, &Xingtian_Skill1::adRatio, &Xingtian_Skill1::stunTime>();
    DescribeSkill<Xingtian_Skill2>("Xingtian_Skill2")
        .Fields<&Xingtian_Skill2::reduceSpeedRatio, &Xingtian_Skill2::reduceDamageRatio, &Xingtian_Skill2::duration>();
    DescribeSkill<Xingtian_Skill3>("Xingtian_Skill3")
        .Fields<&Xingtian_Skill3::physicalDamage, &Xingtian_Skill3::hpRatio>();
    DescribeSkill<Xingtian_Skill4>("Xingtian_Skill4")
        .Fields<&Xingtian_Skill4::physicalDamage, &Xingtian_Skill4::hpRatio, &Xingtian_Skill4::addSpeedRatio,
                &Xingtian_Skill4::wheelTime>();
    DescribePassive(ZKBuffDefine::Xingtian_TenaciousLife, Xingtian_Passive, 1);
}
