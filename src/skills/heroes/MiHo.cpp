/*
 * Runs the four skills of one hero and the pearl of her passive. The claws and the charm act on
 * the enemies around her, while the fires and the last skill go for one target. Her fires are
 * shown by a buff without end, which is given on learning, revival and the end of the cooldown,
 * and taken away when a cast sends them off. The last skill moves her by hand, step by step, along
 * a path worked out beforehand, and returns her to where she began. The pearl waits as a buff on
 * herself until a default attack spends it.
 */
#include "skills/heroes/MiHo.h"

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffChangeDefence.h"
#include "combat/buffs/BuffPersistentDamage.h"
#include "combat/buffs/BuffRidicule.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "map/ZKComponent_MoveControl.h"
#include "match/ZKHealingZone.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKMissileFactory.h"
#include "skills/ZKMissileObject.h"
#include "ui/HeldEffect.h"

using engine::Vector3;
using Socket = ZKGameDataDefine::SocketBoneType;

// Fox claws ----------------------------------------------------------------------------------------------------------

engine::Task MiHo_Skill1::OnSkillSequence(Cast) {
    constexpr float radius = 6.5f;
    ZKUnitEntity* unit = Unit();
    CrossFade("Idle");
    CrossFade("Skill1");
    PlaySound("Miho_Skill1");
    HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Miho_Skill1", 0.8f);
    // There is no wind-up: damage falls in the same step as the cast, on enemies within the radius
    // of where she stands now.
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), radius)) {
        if (!ZKUtility::IsSpecialPhysicalAttackEffective(victim)) continue;
        Strike(victim, Physical, physicalDamage + unit->PhysicalDamage() * adToDamageRatio);
        Reveal(victim);
    }
    // Nothing above suspends, so this statement is what makes the function a coroutine. Without it
    // the body would run off its end without returning a Task.
    co_return;
}

// Fox charm ----------------------------------------------------------------------------------------------------------

engine::Task MiHo_Skill2::OnSkillSequence(Cast) {
    ZKUnitEntity* unit = Unit();
    // She stands still until the release at the end. No path leaves the function in between, and
    // an early exit added here would have to release her too.
    unit->MoveControl()->Pause(true);
    co_await NextStep{};
    CrossFade("Idle");
    CrossFade("Skill2");
    PlaySound("Miho_Skill2");
    HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Miho_Skill2", 2);
    for (ZKUnitEntity* victim : Enemies()) {
        // sqrtDistance is compared with a squared length, so it must hold the square of the range:
        // 36 reaches 6 units. This also spares a square root for each enemy.
        if ((victim->Position() - unit->Position()).SqrLength() > sqrtDistance ||
            !ZKUtility::IsSpecialPhysicalAttackEffective(victim))
            continue;
        // The buffs are made anew for each victim, since a buff keeps the state of the one who
        // carries it. The field slow is a positive percentage and is turned round here: 30 becomes
        // -30.
        auto speed = std::make_shared<ZKBuffMoveSpeed>();
        speed->addSpeed = -slow;
        speed->customEffectName = "Hero_Miho_Skill2_Hit";
        Give(victim, speed, buffDuration);
        Give(victim, std::make_shared<BuffRidicule>(), buffDuration);
        Give(victim, std::make_shared<BuffChangeDefence>(BuffChangeDefence::ChangeType::Both, defenceIncreaseRate),
             buffDuration);
        // The charm also breaks off a town portal the victim has under way.
        victim->Buff()->RemoveBuff(ZKBuffDefine::TownPortalBuff);
    }
    co_await WaitForSeconds{0.5f};
    unit->MoveControl()->Pause(false);
}

// Fox fire -----------------------------------------------------------------------------------------------------------

HeroSkill::Nature MiHo_Skill3::Describe() const {
    const std::string glow = "Hero_MiHo_Skill3_Glow", missile = "Hero_Miho_Skill3_Missile";
    return {.aim = Aim::Unit,
            .effects = {"Hero_Miho_Skill3_Hit", glow, missile, glow, missile, "Hero_Miho_Skill3_Fire"},
            .keepsRange = false};
}

// Callers need not check anything: without a level, or while she is dead, this does nothing. Fires
// missed because she was dead are made up for by OnUnitAlive. The buff has no end in time, and
// OnSkillSequence removes it.
void MiHo_Skill3::LightFires() const {
    if (currentSkillLevel < 1 || Unit()->IsDead()) return;
    Give(Unit(), std::make_shared<BuffMiHoFireAround>(speedAdd), Infinity);
}
void MiHo_Skill3::OnChangeLevel(int level) {
    // The base class goes first, because LightFires looks at currentSkillLevel and not at the
    // level passed in.
    HeroSkill::OnChangeLevel(level);
    LightFires();
}
void MiHo_Skill3::OnUnitAlive() {
    LightFires();
}
void MiHo_Skill3::OnFinishCoolTime() {
    LightFires();
}

engine::Task MiHo_Skill3::OnSkillSequence(Cast cast) {
    TraceUse();
    PlaySound("Miho_Skill3");
    // The fires around her go out as the cast begins, and OnFinishCoolTime lights them again.
    Unit()->Buff()->RemoveBuff(ZKBuffDefine::Miho_FireAround);
    // The conditions are asked again before each fire, so her stun or the target's death holds
    // back the rest, while those in flight carry on. With a fireCount of 3 they leave at 0, 0.25
    // and 0.5 seconds.
    for (int sent = 0; sent < fireCount && !IsUnitDeadOrStunned() && cast.target->IsAlive(); ++sent) {
        SendFire(cast.target);
        co_await WaitForSeconds{0.25f};
    }
}

void MiHo_Skill3::SendFire(ZKUnitEntity* victim) {
    constexpr float speed = 20;
    ZKUnitEntity* unit = Unit();
    ZKMissileObject* fire = ZKMissileFactory::Singleton()->GetNewMissile();
    // The callback holds a bare pointer to this skill, so the skill must outlive its missiles.
    // Visibility decides only about the effects below; the missile flies and hits either way.
    fire->LaunchAfter(victim, unit->Position(), speed, [this](ZKRangeChecker& checker) { CloseToTarget(checker); });
    if (ZKUtility::IsPositionVisibleToCamera(victim->Position())) fire->SetLinkedEffect("Hero_Miho_Skill3_Missile", 0);
    if (unit->VisibleToCamera()) HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_MiHo_Skill3_Glow", 1);
}

void MiHo_Skill3::CloseToTarget(ZKRangeChecker& checker) const {
    // The target is fetched before the missile is disposed of, as the checker belongs to it. The
    // missile goes even when the target has died on the way, and then nobody is hurt. Her magical
    // damage is read now, at the hit, and not at the launch.
    ZKUnitEntity* victim = checker.GetTargetUnit();
    Dispose(checker.GetParentMissileObject());
    if (!victim->IsAlive()) return;
    Strike(victim, Magical, magicalDamage + Unit()->MagicalDamage() * apRatio);
    ShowOn(victim, Socket::Center, "Hero_Miho_Skill3_Hit", 2);
}

// Thousand years -----------------------------------------------------------------------------------------------------

static constexpr float DartTime = 0.4f;  // seconds, there and back

HeroSkill::Nature MiHo_Skill4::Describe() const {
    return {.aim = Aim::Unit,
            .processTime = 1.5f,
            .effects = {"Hero_Miho_Special_Hand", "Hero_Miho_Special_Hit", "Hero_Miho_Special_Trail"},
            .keepsRange = false};
}

engine::Task MiHo_Skill4::OnSkillSequence(Cast cast) {
    ZKUnitEntity* unit = Unit();
    // A named local, so that it lasts until the coroutine ends, whichever co_return is taken.
    const RestsOnOpenGround end(unit);
    const Vector3 home = unit->Position();
    const auto leaveTrail = [unit] {
        if (unit->VisibleToCamera())
            HeldEffect::On(unit, unit->GetRenderingTransform(), "Hero_Miho_Special_Trail", 0.5f, true);
    };
    PlaySound("Miho_Skill4");
    Play("Special");
    leaveTrail();

    // Both ids are needed to take the states off again. The loop below therefore leaves by break
    // and never by co_return: the two removals after it run whether the dart succeeded or was
    // stopped.
    const int held = cast.target->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    const int invincible = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Invincible);
    PlayIdle(cast.target);
    const Path path = PathTo(cast.target);
    bool isStopped = false;
    // The extra 0.05 seconds are for the last leg in Dart, which carries her past the target. Time
    // is added before the move, so the first step already covers some ground.
    for (float elapsed = 0; elapsed < DartTime + 0.05f;) {
        const bool hasLeft = !cast.isAtHome && ZKHealingZone::Shelters(*cast.target);  // his portal may be faster
        isStopped = IsUnitDeadOrStunned() || hasLeft;
        if (isStopped) break;
        elapsed += Step;
        Dart(path, cast.target, elapsed);
        co_await NextStep{};
    }
    unit->BasisBuff()->RemoveBuff(invincible);
    cast.target->BasisBuff()->RemoveBuff(held);
    if (isStopped) co_return SetSkillProcess(false);

    unit->SetFacingDirection(WayTo(cast.target));  // she has run past him
    if (unit->VisibleToCamera())
        HeldEffect::On(unit, ZKUtility::GetSocketBone(unit, Socket::Skill1), "Hero_Miho_Special_Hand", 3, true);
    Strike(cast.target, Physical, unit->PhysicalDamage() * adToDamageRatio + static_cast<float>(physicalDamage));
    co_await WaitForSeconds{0.3f};
    // Only her death stops her here. If she is merely stunned she still drinks, and the loop below
    // then ends the skill.
    if (!Survives(unit)) co_return SetSkillProcess(false);
    leaveTrail();
    Drink();

    // The way back takes no notice of the target. As time is added before the move, the last pass
    // has a share of at least 1, which is home.
    for (float elapsed = 0; elapsed < DartTime;) {
        if (IsUnitDeadOrStunned()) co_return SetSkillProcess(false);
        elapsed += Step;
        unit->SetFacingDirection(WayTo(home));
        MoveTo(home, elapsed * (1 / DartTime));
        co_await NextStep{};
    }
    // Stun and wounds wait until she is back, so a run broken off on the way home leaves the
    // target without them.
    if (Survives(cast.target)) Burn(cast.target);
    SetSkillProcess(false);
}

// Lays a zigzag: a point 2 units to one side at a third of the way, one 2 units to the other side
// at two thirds, and one just behind the victim. With the victim 9 units off, the points lie 3, 6
// and 10 units ahead. They are fixed once, before she starts.
MiHo_Skill4::Path MiHo_Skill4::PathTo(const ZKUnitEntity* victim) const {
    constexpr float aside = 2;
    const Vector3 start = Unit()->Position(), way = WayTo(victim), ahead = DirectionTo(*victim);
    const Vector3 side = engine::Cross(ahead, engine::Up).Normalized() * aside;
    const float part = way.Length() / 3;
    return {start + ahead * part - side, start + ahead * (part + part) + side, victim->Position() + ahead};
}

// Divides the 0.4 seconds into three equal legs and a short last one. Each leg turns its own time
// into a share from 0 to 1: at 0.2 seconds, halfway through the second, (0.2 - 0.1333) * 7.5 gives
// 0.5.
void MiHo_Skill4::Dart(const Path& path, const ZKUnitEntity* victim, float elapsed) const {
    constexpr float third = DartTime / 3, twoThirds = (DartTime + DartTime) / 3;
    ZKUnitEntity* unit = Unit();
    if (elapsed <= third) {
        unit->SetFacingDirection(WayTo(path.left));
        MoveTo(path.left, elapsed * (1 / third));
    } else if (elapsed <= twoThirds) {
        unit->SetFacingDirection(path.right - path.left);
        MoveTo(path.right, (elapsed - third) * (1 / third));
    } else if (elapsed < DartTime) {
        unit->SetFacingDirection(victim->Position() - path.right);
        // The same sum for the third leg, less two thirds of the time: at 0.3 seconds it gives
        // 0.25. The victim's present position is used, not one from the path.
        MoveTo(victim->Position(), (1 / third) * (elapsed + (DartTime * -2) / 3));
    } else {
        unit->SetFacingDirection(path.behind - victim->Position());
        // A factor of 20 makes the share 1 after 0.05 seconds, the time the loop in
        // OnSkillSequence adds to DartTime.
        MoveTo(path.behind, (elapsed - DartTime) * 20);
    }
}

// The share is taken of the way still left, since her position is read anew on each call. From 8
// units away, a share of 0.5 leaves 4, and a share of 1 after that arrives. Called with growing
// shares she therefore speeds ahead and does not move evenly. Height is set to 0.
void MiHo_Skill4::MoveTo(Vector3 point, float share) const {
    const Vector3 position = Unit()->Position();
    Unit()->SetPosition({engine::Lerp(position.x, point.x, share), 0, engine::Lerp(position.z, point.z, share)});
}

void MiHo_Skill4::Drink() const {
    const ZKUnitEntity* unit = Unit();
    // healPoint is a share of her full life, not of what she has lost: 0.2 of 1000 adds 200.
    unit->Combat()->SetCurrentLifePoint(unit->LifePoint() + unit->LifePointMax() * healPoint);
    ZKDebugTracer::Trace("\nMiho Skil4 : {0} HP : {1}", unit->object->name, unit->LifePoint());
}

// Stun and wounds have separate times, so either may outlast the other. The buff is filled in
// completely before it is given.
void MiHo_Skill4::Burn(ZKUnitEntity* victim) const {
    Stun(victim, stunTime);
    auto wounds =
        std::make_shared<BuffPersistentDamage>(static_cast<float>(extralDamage), 1.0f, victim->GetRenderingTransform());
    wounds->effect = "Hero_Miho_Special_Hit";
    wounds->effectTime = 0.7f;
    wounds->type = BuffPersistentDamage::DemageType::PhysicsDamage;
    wounds->shooter = Unit();
    Give(victim, wounds, woundTime);
}

// What her buffs do --------------------------------------------------------------------------------------------------

void BuffMiHoPearl::OnBuffAffectStart() {
    // The carrier, called victim here, is MiHo herself. The damage is fixed when she gets the
    // pearl, not when she throws it: 100 magical damage, ratio 0.5, level 5 and base 20 make 75.
    damage = victim->MagicalDamage() * apRatio + (static_cast<float>(victim->level) + baseDamage);
}

void BuffMiHoPearl::OnDefaultAttack(ZKUnitEntity* target) {
    // A dead target or a structure does not use up the pearl; it stays for the next attack.
    if (!target->IsAlive() || target->IsStructure()) return;
    ZKAffect::ApplyAffect(victim->object->name, victim, target, ZKAffect::PlainMagical, damage);
    Stun(target, stunTime);
    // Last on purpose: removing the buff may destroy this object, and damage and stunTime are its
    // members.
    parent->RemoveBuff(buffCode);
}

// Passive ------------------------------------------------------------------------------------------------------------

/// From time to time she has a pearl to throw.
static void MiHo_Passive(SkillPassiveDefault& passive, ZKUnitEntity&) {
    // The unit passed in is ignored, as the pearl goes to the owner of the passive. Its numbers
    // are set before Give, because OnBuffAffectStart reads them.
    auto pearl = std::make_shared<BuffMiHoPearl>();
    pearl->apRatio = passive.paramFloat[0];
    pearl->baseDamage = passive.paramFloat[1];
    pearl->stunTime = passive.paramFloat[2];
    passive.Give(passive.Unit(), std::move(pearl));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterMiHo() {
    DescribeSkill<MiHo_Skill1>("MiHo_Skill1").Fields<&MiHo_Skill1::physicalDamage, &MiHo_Skill1::adToDamageRatio>();
    DescribeSkill<MiHo_Skill2>("MiHo_Skill2")
        .Fields<&MiHo_Skill2::buffDuration, &MiHo_Skill2::defenceIncreaseRate, &MiHo_Skill2::sqrtDistance,
                &MiHo_Skill2::slow>();
    DescribeSkill<MiHo_Skill3>("MiHo_Skill3")
        .Fields<&MiHo_Skill3::magicalDamage, &MiHo_Skill3::apRatio, &MiHo_Skill3::buffLastTime, &MiHo_Skill3::speedAdd,
                &MiHo_Skill3::fireCount>();
    DescribeSkill<MiHo_Skill4>("MiHo_Skill4")
        .Fields<&MiHo_Skill4::physicalDamage, &MiHo_Skill4::extralDamage, &MiHo_Skill4::adToDamageRatio,
                &MiHo_Skill4::healPoint, &MiHo_Skill4::stunTime, &MiHo_Skill4::woundTime>();
    DescribePassive(ZKBuffDefine::MiHoPearl, MiHo_Passive, 3);
}
