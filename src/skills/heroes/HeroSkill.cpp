/*
 * Holds what the hero skills have in common: aiming, the start of a sequence, missiles and
 * toggles. A skill describes itself once in OnCreate, and the stored aim then decides how a target
 * is chosen, whether the hero walks up to it and which conditions are checked. Missiles come from
 * a shared factory and have to be given back to it, either by a receiver or by the skill that
 * watches them. Toggles flip their state before their sequence starts, because the sequence picks
 * its half by that state.
 */
#include "skills/heroes/HeroSkill.h"

#include <algorithm>

#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_Buff.h"
#include "data/GameTerms.h"
#include "data/SkillIdentifiers.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "map/ZKComponent_Pathfinder.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKMissileFactory.h"
#include "skills/ZKMissileObject.h"

using engine::Vector3;

void HeroSkill::OnCreate() {
    // Indexed by the numeric value of Aim, so the entries must keep the order of that enum. A new
    // aim needs an entry here and a case in InfoCollectingStage.
    static constexpr SkillUseType useTypes[] = {
        SkillUseType::Self,           SkillUseType::SingleTargeted, SkillUseType::AreaSelecting,
        SkillUseType::AreaSelecting,  SkillUseType::DirectionGiven, SkillUseType::DirectionGiven,
        SkillUseType::DirectionGiven,
    };
    SequenceSkill::OnCreate();
    const Nature nature = Describe();
    FromName(KindInfo().name, identifier);  // without one it stays Invalid
    aim = nature.aim;
    useType = useTypes[static_cast<size_t>(aim)];
    keepsRange = nature.keepsRange;
    totalProcessTime = nature.processTime;
    // Effects named in Describe are cached now, ahead of their first use in a fight.
    for (const std::string& effect : nature.effects)
        ZKMeshEffectContainer::CachingMeshEffect(effect);
}

// Aiming -------------------------------------------------------------------------------------------------------------

void HeroSkill::InfoCollectingStage() {
    switch (aim) {
        case Aim::Self:
            if (!CustomConditionCheck()) SayNoTarget();  // the order goes out: what it lacks may be on its way
            return SequenceSkill::InfoCollectingStage();
        case Aim::Unit:
            return SingleUnitInfoCollect();
        case Aim::Area:
        case Aim::FreeArea:
            return AreaInfoCollect(aim == Aim::FreeArea);
        case Aim::Arrow:
            return DirectionInfoCollect();
        case Aim::Fan:
            return FanShapedDirectionInfoCollect();
        case Aim::Rectangle:
            return QuadrangleDirectionInfoCollect();
    }
}

void HeroSkill::CancelInfoCollect() {
    SequenceSkill::CancelInfoCollect();
    if (aim != Aim::Self) CancelDirectionInfoCollect();  // all aims end alike
}

void HeroSkill::SkillPerfectlyPrepared() {
    // A skill with a unit or a place as its goal first brings the hero within reach; the others
    // have nothing to walk to and go straight on.
    if (useType == SkillUseType::SingleTargeted)
        FollowTargetUntilItsInDistance();
    else if (useType == SkillUseType::AreaSelecting)
        GoToDestinationUntilItsInDistance();
    else
        SequenceSkill::SkillPerfectlyPrepared();
}

bool HeroSkill::CustomConditionCheck() {
    // A unit skill always needs a target. With keepsRange off that is enough, and neither distance
    // nor the structure check counts.
    if (useType == SkillUseType::SingleTargeted)
        return target && (!keepsRange || (CheckTargetInDistance() && CheckTargetIsStructure()));
    // Only area skills that keep their range can fail here; skills on oneself or in a direction
    // pass.
    return !keepsRange || useType != SkillUseType::AreaSelecting || CheckAreaInDistance();
}

// Sequences ----------------------------------------------------------------------------------------------------------

void HeroSkill::TraceUse() const {
    ZKDebugTracer::Trace(
        "\nOnSkillSequence : \nSkillID : {0}\nUser : {1}\nTargetEntity : {2}\nTargetGroundPosition : {3}"
        "\nTargetDirection : {4}",
        object->name, Unit()->object->name, TargetEntityName(), TargetGroundCoordString(), TargetDirectionString());
}

void HeroSkill::Begin(Vector3 facing, const std::string& clip) const {
    TraceUse();
    // Zero stands for keeping the present facing. WayTo yields it too when the goal is the hero's
    // own position, where no direction exists.
    if (!(facing == engine::Zero)) Unit()->SetFacingDirectionImm(facing);
    CrossFade("Idle");
    CrossFade(clip);
}

void HeroSkill::HaltFeet() const {
    // A unit without a player agent is simply stopped.
    if (ZKPlayerControlAI* agent = Unit()->PlayerAgent()) agent->WalkOnLater();
    Unit()->PathAISystem()->Stop();
}

Vector3 HeroSkill::WayTo(const ZKUnitEntity* unit) const {
    return WayTo(unit->Position());
}
Vector3 HeroSkill::WayTo(Vector3 point) const {
    // The result is not normalized: its length is the distance to the point.
    return point - Unit()->Position();
}

void HeroSkill::TriggerPassive(ZKUnitEntity* victim) const {
    if (parent->passiveSkill) parent->passiveSkill->OnCustomTrigger(victim);
}

bool HeroSkill::IsTargetWorthIt() const {
    // In a lane match only heroes are worth the skill; in other matches every target is.
    return target && (target->IsHero() || !GameTerms::Current()->isLaneMatch());
}
bool HeroSkill::IsTargetInTheOpen() const {
    return target && !EnemyTurretNear(*Unit(), target->Position());
}

// Missiles -----------------------------------------------------------------------------------------------------------

ZKMissileObject* HeroSkill::Shoot(ZKUnitEntity* victim, float speed, const std::string& effect,
                                  ZKRangeChecker::CloseToTargetCallback receiver) const {
    const Vector3 start = Unit()->WorldProjectileFirePos();
    // With no receiver given, an empty one takes its place and reaching the victim does nothing by
    // itself. The caller then has to watch with IsFlying and finish with Land or Dispose.
    if (!receiver) receiver = [](ZKRangeChecker&) {};
    ZKMissileObject* missile = ZKMissileFactory::Singleton()->GetNewMissile();
    missile->LaunchAfter(victim, start, speed, std::move(receiver));
    // The missile flies and hits in any case; only its effect depends on the camera.
    if (ZKUtility::IsPositionVisibleToCamera(start)) missile->SetLinkedEffect(effect, 0);
    return missile;
}

bool HeroSkill::IsFlying(const ZKMissileObject* missile) {
    return missile->rangeChecker.isActive;
}
bool HeroSkill::IsChasing(const ZKMissileObject* missile) {
    // A victim that hides ends the chase although the missile is still active. The order matters:
    // the target is asked for only while the missile flies.
    return IsFlying(missile) && !missile->rangeChecker.GetTargetUnit()->Buff()->IsBuffActive(ZKBuffDefine::Hide);
}
bool HeroSkill::Land(ZKMissileObject* missile) {
    // Worked out before Dispose, since the missile must not be read once it is back with the
    // factory. One still in flight, or one whose target has died, counts as no hit.
    const bool hits = !IsFlying(missile) && missile->rangeChecker.GetTargetUnit()->IsAlive();
    Dispose(missile);
    return hits;
}
void HeroSkill::Dispose(ZKMissileObject* missile) {
    ZKMissileFactory::Singleton()->DisposeMissile(missile);
}

ZKMissileObject* LineShotSkill::ShootAlong(const LineShot& shot, ZKRangeChecker::CloseToTargetCallback receiver) {
    // Normalized so that speed and reach do not depend on how far away the player pointed: (3, 0,
    // 4) becomes (0.6, 0, 0.8), and a speed of 18 gives (10.8, 0, 14.4).
    const Vector3 way = shot.way.Normalized();
    ZKMissileObject* missile = ZKMissileFactory::Singleton()->GetNewMissile();
    missile->SetPosition(shot.start);
    ZKMissileEntityCollector& collector = missile->entityCollector;
    // The skill itself listens, so units met on the way arrive at its UnitCollectorHasChanged.
    collector.RegisterListener(this);
    collector.AddForceThatYouWantToCheck(Unit()->GetEnemyForce());
    collector.AddForceThatYouWantToCheck(GameTerms::Neutral);
    collector.checkingRadius = shot.radius;
    collector.collectorOwnerForce = Unit()->ForceCode();
    collector.StartCollecting();
    // A reach of 0 means no distance limit, and then the receiver is not installed either; the end
    // has to come from elsewhere.
    if (shot.reach > 0) {
        // Without a receiver of its own, the shot is given back to the factory when it has flown
        // its reach.
        if (!receiver) receiver = [](ZKRangeChecker& end) { Dispose(end.GetParentMissileObject()); };
        missile->rangeChecker.SetDistanceTolerance(shot.tolerance);
        missile->rangeChecker.SetMaxDistance(way, shot.reach);
        missile->rangeChecker.SetReceiver(std::move(receiver));
        missile->rangeChecker.StartDistChecking();
    }
    missile->mover.InitializeWithMoveType(way * shot.speed);
    missile->Launch();
    if (!shot.effect.empty() && ZKUtility::IsPositionVisibleToCamera(shot.start))
        missile->SetLinkedEffect(shot.effect, 0);
    // The timer is a second, independent limit and runs only when seconds is set.
    if (shot.seconds > 0) {
        missile->timer.SetTimer(shot.seconds);
        missile->timer.StartTimer();
    }
    return missile;
}

bool LineShotSkill::CheckCollectableCondition(ZKUnitEntity* unit) {
    return ZKUtility::IsSpecialMagicalAttackEffective(unit);
}

std::vector<ZKUnitEntity*> LineShotSkill::Entered(const ZKMissileEntityCollector& collector) const {
    std::vector<ZKUnitEntity*> found = collector.recentEnteredList[GameTerms::Neutral];
    // When the enemy force is the neutral one, its list has been copied already; adding it again
    // would hit each unit twice.
    if (const GameTerms::Team enemy = Unit()->GetEnemyForce(); enemy != GameTerms::Neutral) {
        const auto& others = collector.recentEnteredList[enemy];
        found.insert(found.end(), others.begin(), others.end());
    }
    std::erase_if(found, [](const ZKUnitEntity* unit) { return !ZKUtility::IsSpecialMagicalAttackEffective(unit); });
    return found;
}

ZKUnitEntity* LineShotSkill::FirstEntered(const ZKMissileEntityCollector& collector) const {
    const std::vector<ZKUnitEntity*> all = Entered(collector);
    // An enemy is preferred although Entered lists neutral units first. Without one the first
    // neutral unit is taken, and with nobody left the result is null.
    const auto enemy = std::ranges::find(all, Unit()->GetEnemyForce(), &ZKUnitEntity::ForceCode);
    if (enemy != all.end()) return *enemy;
    return all.empty() ? nullptr : all.front();
}

// Toggles ------------------------------------------------------------------------------------------------------------

template <class Kind>
bool Toggled<Kind>::StartSkillProcessing() {
    // A refused start changes nothing: state, mana and cool time stay as they are, so callers may
    // simply try again.
    if (!this->MayStart()) return false;
    this->Unit()->Buff()->RemoveBuff(ZKBuffDefine::TownPortalBuff);
    // Flipped before the sequence starts, because OnSkillSequence reads the new state to choose
    // between on and off.
    this->toggleState = !this->toggleState;
    this->SetOnSkillProcessTime(this->toggleState ? this->totalProcessTime : endingTime);
    // Mana is paid for switching on, and the cool time starts only with switching off.
    if (this->toggleState)
        this->ConsumeMP();
    else
        this->StartCoolTime();
    ZKFixedUpdator::StartCoroutine(OnSkillSequence(this->Chosen()));
    return true;
}

template <class Kind>
engine::Task Toggled<Kind>::OnSkillSequence(Cast cast) {
    // This is no coroutine itself; it hands back the task of the chosen half.
    if (this->toggleState) return SwitchOn(cast);
    return SwitchOff(cast);
}

// The template bodies live in this source file, so each base that is to be toggled must be named
// here, or its users will not link.
template class Toggled<HeroSkill>;
template class Toggled<LineShotSkill>;
