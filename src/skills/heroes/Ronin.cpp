/*
 * Plays out the four skills and the passive of one close fighter: a cut, a dash, a cloud of smoke
 * and a fan of stars in waves. The sequences are coroutines that start a clip and a sound, let a
 * short moment pass and then look for victims and strike. The dash differs: its sequence ends at
 * once, and a second coroutine moves him, strikes and closes the skill. Pauses of his feet, the
 * after-images and the hiding flag live outside the coroutines, so whoever switches one on must
 * also reach the line that switches it off. RegisterRonin ties the classes and their tunable
 * numbers to names.
 */
#include "skills/heroes/Ronin.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/BodyLook.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/SnapShot.h"

using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

static void ShowCut(const ZKUnitEntity* victim) {
    HeldEffect::On(nullptr, victim->GetSocket(Socket::HittedEffect), "Hero_Ronin_Special_Hit", 2);
}

// Quick cut ----------------------------------------------------------------------------------------------------------

engine::Task Ronin_Skill1::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    HaltFeet();
    Begin(WayTo(cast.target), "Skill1");
    co_await WaitForSeconds{0.1f};
    // The blow falls only after the wind-up, so a Ronin killed or stunned within that tenth of a
    // second deals nothing.
    if (IsUnitDeadOrStunned()) co_return;
    PlaySound("Ronin_Skill1");
    ShowAt(unit->Position(), "Hero_Ronin_Skill1", 2, unit->FacingDirection());
    // With the defaults and 60 physical damage of his own this is 100 + 60 * 0.5 = 130.
    Strike(cast.target, Physical, physicalDamage + unit->PhysicalDamage() * adRatio);
    ShowCut(cast.target);
}

// Wind dash ----------------------------------------------------------------------------------------------------------

void Ronin_Skill2::OnChangeLevel(int level) {
    HeroSkill::OnChangeLevel(level);
    // Later levels come through here too. Without this return each would add another SnapShot and
    // switch off the images of a dash under way.
    if (_snapshot) return;  // he may be dashing
    _snapshot = Unit()->object->Add<SnapShot>();
    LeaveImages(false);
}

void Ronin_Skill2::LeaveImages(bool on) const {
    if (_snapshot) _snapshot->SetCanBirth(on);
}

engine::Task Ronin_Skill2::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    HaltFeet();
    // Taken once, before he starts: the dash is a straight line to where the target stands now,
    // and does not bend after it.
    const Vector3 way = WayTo(cast.target).Normalized();
    Begin(way, "Skill2");
    PlaySound("Ronin_Skill2");
    if (unit->VisibleToCamera()) HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Ronin_Skill2", 2, true);
    // Runs on its own, so this sequence can end at once. SpeedMoveToTarget therefore has to call
    // SetSkillProcess(false) itself.
    ZKFixedUpdator::StartCoroutine(SpeedMoveToTarget(15, cast.target, way));
    co_return;
}

engine::Task Ronin_Skill2::SpeedMoveToTarget(float speed, ZKUnitEntity* victim, Vector3 way) {
    // Compared with a squared length, so he strikes from about 1.41 away.
    constexpr float sqrReach = 2;
    ZKUnitEntity* unit = Unit();
    // Needs its name: it must live until the coroutine ends, not just to the end of this line.
    const RestsOnOpenGround rest(unit);
    // Fixed for the whole dash; a change of his physical damage on the way no longer counts.
    const float damage = physicalDamage + unit->PhysicalDamage() * adRatio;
    LeaveImages(true);
    float travelled = 0;
    for (int step = 0;; ++step) {
        // Asked before the first move, so a target already in reach is struck on the spot and
        // nobody else is cut.
        if ((victim->Position() - unit->Position()).SqrLength() <= sqrReach) {
            Strike(victim, Physical, damage);
            break;
        }
        // The target may step aside from the fixed line, and then he would never arrive. With a
        // distance of 6 he gives up once he has run more than 9.
        if (!unit->IsAlive() || !victim->IsAlive() ||
            1.5 * static_cast<double>(distance) < static_cast<double>(travelled))
            break;
        unit->SetPosition(unit->Position() + way * speed * Step);
        travelled += speed * Step;
        // Cuts on steps 0, 2, 4 and so on, for half the damage: a dash worth 200 cuts for 100.
        if (step % 2 == 0) CutAround(damage * 0.5f);
        co_await NextStep{};
    }
    // All ways out of the loop are breaks and meet here. A co_return inside it would leave the
    // images on and the skill open.
    LeaveImages(false);
    SetSkillProcess(false);
}

void Ronin_Skill2::CutAround(float damage) const {
    constexpr float radius = 1;
    // Nobody keeps a list of those already cut, so an enemy who stays within the radius is cut
    // again at the next call.
    for (ZKUnitEntity* victim : EnemiesWithin(Unit()->Position(), radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        StrikeAnyhow(victim, Physical, damage);
    }
}

// Smoke --------------------------------------------------------------------------------------------------------------

engine::Task Ronin_Skill3::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    // Nothing between here and Pause(false) may leave the coroutine, or he could not walk
    // afterwards.
    unit->MoveControl()->Pause(true);
    HaltFeet();
    Begin(WayTo(cast.areaPos), "Skill3");
    PlaySound("Ronin_Skill3");
    MarkGround(cast.areaPos, radius, 0.33f);
    co_await WaitForSeconds{0.3f};
    ShowArea(cast.areaPos, "Hero_Ronin_Skill3", 4);
    Burst(cast.areaPos);
    unit->MoveControl()->Pause(false);
    BodyLook look;
    // The time starts after the burst. His place is checked anew at each step, so he can walk out,
    // be seen, and hide again on his return.
    for (float elapsed = 0; elapsed < duration; elapsed += Step) {
        Spread(cast.areaPos);
        if (WayTo(cast.areaPos).SqrLength() <= radius * radius)
            Hide(look);
        else
            UnHide(look);
        co_await NextStep{};
    }
    UnHide(look);
}

void Ronin_Skill3::Burst(Vector3 center) const {
    for (ZKUnitEntity* victim : EnemiesWithin(center, radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Reveal(victim);
        // Grows with his magical defence, not his physical damage: 40 defence at a ratio of 0.5
        // adds 20.
        Strike(victim, Physical, physicalDamage + Unit()->MagicalDefence() * mrRatio);
    }
}

/// Nobody hides from him while it lasts, and nobody outside is slow.
void Ronin_Skill3::Spread(Vector3 center) const {
    constexpr float slowed = 3;  // seconds
    // Goes through all enemies, not just those near, because the ones outside have to be revealed
    // and lose their slow as well.
    for (ZKUnitEntity* enemy : Enemies()) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(enemy)) continue;
        Reveal(enemy);
        const bool isInside = (enemy->Position() - center).SqrLength() <= radius * radius;
        const bool isSlow = enemy->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget);
        // Given only to those who are not slow yet, or it would be applied afresh at every step.
        // The ratio is a positive percentage, hence the minus.
        if (isInside && !isSlow) ChangeSpeed(enemy, -reduceMoveSpeedRatio, slowed);
        if (!isInside && isSlow) enemy->Buff()->RemoveBuff(ZKBuffDefine::SlowTarget);
    }
}

void Ronin_Skill3::Hide(BodyLook& look) const {
    // Called at every step he stands inside; the flag lets the look be built only on the first of
    // them.
    if (!Unit()->RoninSkill3_Hide) look = BodyLook(Unit(), "Transparent/Diffuse", 0.3f);
    Unit()->RoninSkill3_Hide = true;
}
void Ronin_Skill3::UnHide(BodyLook& look) const {
    // Also reached when he was never hidden, so End has to bear a look that is empty or already
    // over.
    look.End();
    Unit()->RoninSkill3_Hide = false;
}

// Shuriken storm -----------------------------------------------------------------------------------------------------

engine::Task Ronin_Skill4::OnSkillSequence(Cast cast) {
    constexpr int waves = 4;
    constexpr float interval = 0.2f;  // seconds
    ZKUnitEntity* unit = Unit();
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Special");
    co_await WaitForSeconds{interval};
    // A stun or death ends the waves through the loop condition, so the Pause(false) below is
    // still reached. Undisturbed, they fall about 0.2, 0.4, 0.6 and 0.8 seconds after the start.
    for (int wave = 0; wave < waves && !IsUnitDeadOrStunned(); ++wave) {
        PlaySound("Ronin_Skill4");
        ShowAt(unit->Position(), "Hero_Ronin_Special_Shuriken", 0.5f, cast.dir);
        ProcessDamage(wave);
        co_await WaitForSeconds{interval};
    }
    unit->MoveControl()->Pause(false);
}

void Ronin_Skill4::ProcessDamage(int wave) const {
    // The angle is in radians, 40 degrees to either side.
    constexpr float reach = 7.2f, halfAngle = 0.6981317f;
    const ZKUnitEntity* unit = Unit();
    for (ZKUnitEntity* victim : EnemiesInFan(unit->FacingDirection(), reach, halfAngle)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        // A quarter for each wave: with 200 of the skill and 100 of his own at 0.8, the whole is
        // 280 and one wave deals 70.
        Strike(victim, Physical, (physicalDamage + unit->PhysicalDamage() * adRatio) * 0.25f);
        ShowCut(victim);
        Reveal(victim);
        if (wave == 0 && Survives(victim)) Stun(victim, stunTime);
    }
}

// Passive ------------------------------------------------------------------------------------------------------------

/// His blows make him run faster for a moment, and nobody else.
static void Ronin_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    if (target.formCode != ZKGameDataDefine::Hero_Ronin) return;
    auto speed = std::make_shared<ZKBuffMoveSpeed>();
    speed->totalDuration = passive.paramFloat[1];
    // A flat part and one point for each level: level 7 with a parameter of 10 gives 17.
    speed->addSpeed = static_cast<float>(target.level) + passive.paramFloat[0];
    // The buff is moved away here, so it must be filled in before.
    target.Buff()->ApplyBuff(std::move(speed), 1, &target);
    HeldEffect::On(&target, target.GetRenderingTransform(), "Hero_Jiknyeo_Skill2_Speed", 2, true);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterRonin() {
    using One = Ronin_Skill1;
    using Two = Ronin_Skill2;
    using Three = Ronin_Skill3;
    using Four = Ronin_Skill4;
    DescribeSkill<One>("Ronin_Skill1").Fields<&One::physicalDamage, &One::adRatio>();
    DescribeSkill<Two>("Ronin_Skill2").Fields<&Two::physicalDamage, &Two::adRatio>();
    // The radius of the smoke is a constant of the class and cannot be listed among the fields.
    DescribeSkill<Three>("Ronin_Skill3")
        .Fields<&Three::physicalDamage, &Three::mrRatio, &Three::reduceMoveSpeedRatio, &Three::duration>();
    DescribeSkill<Four>("Ronin_Skill4").Fields<&Four::physicalDamage, &Four::adRatio, &Four::stunTime>();
    DescribePassive(ZKBuffDefine::SlowTarget, Ronin_Passive, 2);
}
