/*
 * Fights at close quarters: two skills put timed buffs on himself, the other two hurt, hold and
 * move his enemies. The stance reports his default attacks back to its skill, which answers with a
 * shock wave. The palm and the fists are coroutines timed to their clips. Both take something away
 * for a while, his own movement or the victim's freedom to act, and each path out of them has to
 * give it back.
 */
#include "skills/heroes/MasterWong.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/buffs/BuffAvoidColliding.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "match/ZKHealingZone.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"

using engine::Vector3;

// Martial arts -------------------------------------------------------------------------------------------------------

engine::Task MasterWong_Skill1::OnSkillSequence(Cast) {
    TraceUse();
    PlaySound("MasterWong_Skill1");
    // The stance is filled before it is given away, since its modifiers are read from these
    // fields. The waves are not started here but in OnEvent, as the blows come.
    auto stance = std::make_shared<BuffMasterWongMartialArts>();
    stance->attackSpeedRate = static_cast<float>(attackSpeedRate);
    stance->attackDamageRate = incAdRate;
    Give(Unit(), stance, buffDuration);
    co_return;
}

// The wave spreads from where he stands, not from the one he struck, who may be hit by it as well.
// It is magical, hence the test for magical attacks, but is measured by his physical damage: 200
// with an adRate of 30 gives 60.
void MasterWong_Skill1::OnEvent(int) {
    constexpr float radius = 3;
    ShowAt(Unit()->Position(), "Hero_MasterWong_Skill1_Wave", 1);
    for (ZKUnitEntity* victim : EnemiesWithin(Unit()->Position(), radius)) {
        if (!ZKUtility::IsSpecialMagicalAttackEffective(victim)) continue;
        StrikeAnyhow(victim, Magical, Unit()->PhysicalDamage() * static_cast<float>(adRate) * 0.01f);
        Reveal(victim);
    }
}

// Crane step ---------------------------------------------------------------------------------------------------------

engine::Task MasterWong_Skill2::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    TraceUse();
    PlaySound("MasterWong_Skill2");
    // The effect stays a second longer than the buffs. It is spared when he is out of the camera's
    // sight, while the buffs are given in any case.
    if (ZKUtility::IsPositionVisibleToCamera(unit->Position()))
        HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_MasterWong_Skill2", buffDuration + 1, true);
    auto step = std::make_shared<ZKBuffMoveSpeed>();
    step->addSpeed = moveSpeedRate;
    step->walkClip = "Skill2";
    Give(unit, step, buffDuration);
    // Has the same duration as the speed, so he stops passing between others when he slows down
    // again.
    Give(unit, std::make_shared<BuffAvoidColliding>(), buffDuration);
    co_return;
}

// Tiger palm ---------------------------------------------------------------------------------------------------------

engine::Task MasterWong_Skill3::OnSkillSequence(Cast cast) {
    // The half angle is in radians and makes 30 degrees to either side, a fan of 60 in all.
    constexpr float radius = 7, halfAngle = 0.5235988f;
    ZKUnitEntity* unit = Unit();
    StopClips();
    // Undone in the last line. A new early exit in between would have to undo it as well, or he
    // could not walk any more.
    unit->MoveControl()->Pause(true);
    Begin(cast.dir, "Skill3");
    PlaySound("MasterWong_Skill3");
    ShowAt(unit->Position() + cast.dir.Normalized(), "Hero_MasterWong_Skill3", 2, cast.dir);
    // The palms reach out in the clip at this moment; victims are looked for afterwards, so
    // whoever has left the fan by then escapes.
    co_await WaitForSeconds{0.6f};
    for (ZKUnitEntity* victim : EnemiesInFan(unit->FacingDirection(), radius, halfAngle)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        // At zero or less the whole blow is dropped, including the share of his physical damage,
        // but the push remains. Otherwise 80 and 100 physical damage give 80 + 100 * 0.5 = 130.
        if (physicalDamage > 0)
            StrikeAnyhow(victim, Physical, physicalDamage + unit->PhysicalDamage() * adToDamageRatio);
        // Each victim flies in a coroutine of its own, so that all move at the same time and he
        // need not wait for them.
        if (Survives(victim)) ZKFixedUpdator::StartCoroutine(PushTarget(victim, cast.dir));
        Reveal(victim);
    }
    unit->MoveControl()->Pause(false);
}

// The direction is taken by value, because the coroutine goes on after its caller's loop has moved
// on. The flight covers 6 units at 15 per second, about 0.4 seconds.
engine::Task MasterWong_Skill3::PushTarget(ZKUnitEntity* victim, Vector3 way) {
    const int stun = victim->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    PlayIdle(victim);
    co_await PushUnit(victim, way, 6, 15);
    // The open-ended stun covers the flight and is replaced by a timed one on landing, so stunTime
    // counts in full from there.
    victim->BasisBuff()->RemoveBuff(stun);
    Stun(victim, stunTime);
}

// Hundred fists ------------------------------------------------------------------------------------------------------

bool MasterWong_Skill4::MakesSenseNow() const {
    return IsTargetWorthIt() && IsTargetInTheOpen();
}

// Asked before the hold and before every blow, since either of them may fall during the waits.
bool MasterWong_Skill4::IsBroken(const ZKUnitEntity* victim) const {
    return IsUnitDeadOrStunned() || !victim->IsAlive();
}

engine::Task MasterWong_Skill4::OnSkillSequence(Cast cast) {
    constexpr int blows = 6;
    constexpr float brokenOff = 1.46f;  // seconds into the clip, when the last blow is over
    ZKUnitEntity *unit = Unit(), *victim = cast.target;
    // Fixed before the wait: it later decides on which side of the victim he appears, even if the
    // victim has moved meanwhile.
    const Vector3 way = WayTo(victim).Normalized();
    Begin(way, "Special");
    co_await WaitForSeconds{0.33f};
    // Checked before the jump, so that he does not follow a victim into the healing zone. A cast
    // that began at home is exempt.
    const bool hasLeft = !cast.isAtHome && ZKHealingZone::Shelters(*victim);  // his portal was faster
    if (hasLeft) co_return SetSkillProcess(false);
    // One unit short of the victim, on the side he came from, and from there to the nearest ground
    // where he can stand.
    unit->SetPosition(ZKUtility::NearestOpenGround(victim->Position() - way));
    PlaySound("MasterWong_Skill4");
    co_await WaitForSeconds{0.13f};
    if (IsBroken(victim)) co_return SetSkillProcess(false);
    // From here on the hold must be removed on both ways out: when the blows break off and at the
    // end.
    const int hold = victim->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    PlayIdle(victim);
    ShowAt(victim->Position(), "Hero_MasterWong_Special", 2, way);
    // The blows fall 0.16 seconds apart and end 0.33 + 0.13 + 6 * 0.16 = 1.42 seconds after the
    // start. With 200 physical damage and a ratio of 0.5 they are 100 each, 600 together before
    // defences.
    for (int blow = 0; blow < blows; ++blow) {
        if (IsBroken(victim)) {
            victim->BasisBuff()->RemoveBuff(hold);
            SetSkillProcess(false);
            engine::Clips* clips = parent->SelfAnimation();
            // Jumps over the remaining punches in the clip, so that he does not go on beating the
            // air.
            if (engine::ClipState* clip = clips ? clips->State("Special") : nullptr) clip->time = brokenOff;
            co_return;
        }
        Strike(victim, Physical, unit->PhysicalDamage() * adRatio);
        co_await WaitForSeconds{0.16f};
    }
    // The victim stays held while the clip runs out, 6 * 0.16 + 0.76 = 1.72 seconds altogether.
    co_await WaitForSeconds{0.76f};
    victim->BasisBuff()->RemoveBuff(hold);
}

// What his buffs do --------------------------------------------------------------------------------------------------

void BuffMasterWongMartialArts::OnBuffVisualStart() {
    static constexpr Socket sockets[] = {Socket::Skill5, Socket::Skill1, Socket::Skill2, Socket::Skill3,
                                         Socket::Skill4};
    // The list of sockets must be as long as meshEffect, as one index serves both. The first place
    // gets the effect for the body, the other four the aurora.
    for (size_t i = 0; i < meshEffect.size(); ++i)
        meshEffect[i] =
            HeldEffect::On(victim, Point(sockets[i]),
                           i == 0 ? "Hero_MasterWong_Skill1_Body" : "Hero_MasterWong_Skill1_Aurora", 0, true);
}

// The effects were made with a time of 0 and are taken away here, together with the stance.
void BuffMasterWongMartialArts::OnBuffVisualEnd() {
    for (HeldEffect& effect : meshEffect)
        effect.Dispose();
}

// Passive ------------------------------------------------------------------------------------------------------------

/// His blows harden him.
static void MasterWong_Passive(SkillPassiveDefault& passive, ZKUnitEntity& target) {
    auto endurance = std::make_shared<BuffMasterWongEndurance>();
    // Grows by one with each level: level 7 and a first number of 10 give 17 defence. The second
    // number is how long it lasts.
    endurance->increaseDefence = static_cast<float>(target.level) + passive.paramFloat[0];
    passive.Give(&target, std::move(endurance), passive.paramFloat[1]);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterMasterWong() {
    DescribeSkill<MasterWong_Skill1>("MasterWong_Skill1")
        .Fields<&MasterWong_Skill1::attackSpeedRate, &MasterWong_Skill1::incAdRate, &MasterWong_Skill1::adRate,
                &MasterWong_Skill1::buffDuration>();
    DescribeSkill<MasterWong_Skill2>("MasterWong_Skill2")
        .Fields<&MasterWong_Skill2::moveSpeedRate, &MasterWong_Skill2::buffDuration>();
    DescribeSkill<MasterWong_Skill3>("MasterWong_Skill3")
        .Fields<&MasterWong_Skill3::physicalDamage, &MasterWong_Skill3::adToDamageRatio,
                &MasterWong_Skill3::stunTime>();
    DescribeSkill<MasterWong_Skill4>("MasterWong_Skill4").Fields<&MasterWong_Skill4::adRatio>();
    DescribePassive(ZKBuffDefine::MasterWongEndurance, MasterWong_Passive, 2);
}
