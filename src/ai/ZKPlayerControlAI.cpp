#include "ai/ZKPlayerControlAI.h"

#include <utility>

#include "ai/HandlersByName.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKHealingZone.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;
using Result = ZKAIBase::Result;

ZKAIBase::Handlers ZKPlayerControlAI::FindHandlers(int id) const {
    return HandlersByName<ZKPlayerControlAI>(id);
}

ZKPlayerControlAI::ZKPlayerControlAI(ZKUnitEntity* unit)
    : ZKUnitBaseAI(unit), isNewLife(!unit->IsAlive()) {}  // the order that made this agent comes before its first tick

void ZKPlayerControlAI::OnUnitAliveProcess() {
    ZKUnitBaseAI::OnUnitAliveProcess();
    if (!std::exchange(isNewLife, true)) return;
    preservedCommand = newCommand = currentActiveCommand = Command::Invalid;
}

// Orders -------------------------------------------------------------------------------------------------------------

void ZKPlayerControlAI::MoveCommand(Vector3 destination) {
    newCommand = Command::Move;
    commandDesValue = walkDestination = destination;
}

/// A player who lets go of the stick still wants the skill, or the blow, that he has ordered meanwhile.
void ZKPlayerControlAI::StopCommand() {
    if (newCommand == Command::Move) newCommand = Command::Invalid;
    if (preservedCommand == Command::Move) preservedCommand = Command::Invalid;
    if (currentActiveCommand != Command::Move) return;
    if (isMoving && unitEntity->PathAISystem()) unitEntity->PathAISystem()->Stop();
    currentActiveCommand = Command::Invalid;
}

/// Whoever comes nearer for a skill, and hammers on the sword, still wants the skill.
void ZKPlayerControlAI::ChaseTargetCommand(ZKUnitEntity* target) {
    const bool isSkillFirst = IsForSkill(LatestCommand()) && target == commandTargetValue &&
                              !ZKUtility::CheckTargetIsInRange(unitEntity, target, unitEntity->AttackRange());
    if (isSkillFirst) {
        preservedCommand = Command::ChaseTarget;
        return;
    }
    commandTargetValue = target;
    newCommand = Command::ChaseTarget;
}

void ZKPlayerControlAI::SkillAreaCommand(Vector3 destination, float range, OnSkillRange callback) {
    newCommand = Command::GoToSkillArea;
    commandDesValue = destination;
    commandSkillDelegate = std::move(callback);
    commandFloatValue = range;
}

void ZKPlayerControlAI::SkillChaseCommand(ZKUnitEntity* target, float range, OnSkillRange callback) {
    newCommand = Command::ChaseSkillTarget;
    commandTargetValue = target;
    commandFloatValue = range;
    commandSkillDelegate = std::move(callback);
}

ZKPlayerControlAI::Command ZKPlayerControlAI::LatestCommand() const {
    return newCommand != Command::Invalid ? newCommand : currentActiveCommand;
}

void ZKPlayerControlAI::PushCurrentCommand() {
    if (const Command latest = LatestCommand(); !IsForSkill(latest)) preservedCommand = latest;
}

void ZKPlayerControlAI::FightOn(ZKUnitEntity* target) {
    if (unitEntity->IsPlayer()) ZKGameWorld::Singleton()->Target = target;
    const Command latest = LatestCommand();
    if (latest == Command::Invalid || latest == Command::ChaseTarget) ChaseTargetCommand(target);
}

void ZKPlayerControlAI::WalkOnLater() {
    if (LatestCommand() == Command::Move) MoveCommand(walkDestination);
    isHalted = ComesForSkill();
}

// Taking them up -----------------------------------------------------------------------------------------------------

Result ZKPlayerControlAI::TickIsNewCommandAcquiredAction(BehaviourTree&) {
    return SuccessIf(newCommand != Command::Invalid);
}
Result ZKPlayerControlAI::TickSetTrueWhenNewCommandReceiveAction(BehaviourTree&) {
    if (lostInSmoke && !lostInSmoke->RoninSkill3_Hide) FightOnAfterSmoke();
    return SuccessWhen(newCommand != Command::Invalid);
}

Result ZKPlayerControlAI::TickApplyNewCommandAction(BehaviourTree&) {
    currentActiveCommand = std::exchange(newCommand, Command::Invalid);
    lostInSmoke = nullptr;
    isHalted = false;
    const bool isArea = currentActiveCommand == Command::GoToSkillArea;
    const bool isChase = currentActiveCommand == Command::ChaseSkillTarget;
    if (!isArea && !isChase) preservedCommand = Command::Invalid;  // a later order than the one before the skill
    if (currentActiveCommand == Command::Move || isArea) onMoveDestination = commandDesValue;
    if (currentActiveCommand == Command::ChaseTarget || isChase) onTargetUnit = commandTargetValue;
    if (isArea || isChase) {
        skillRange = commandFloatValue;
        skillDelegate = commandSkillDelegate;
    }
    if (isChase) SelectTarget();
    if (currentActiveCommand == Command::Move) LeaveFight();
    return Success;
}

/// What is remembered waits until no skill is left to come nearer for.
Result ZKPlayerControlAI::TickCleanCommandAction(BehaviourTree&) {
    currentActiveCommand = Command::Invalid;
    if (IsForSkill(newCommand)) return Success;
    if (preservedCommand == Command::Move) commandDesValue = walkDestination;
    if (preservedCommand != Command::Invalid) newCommand = std::exchange(preservedCommand, Command::Invalid);
    return Success;
}

/// A blow that has begun is struck before the champion walks; he waits for it with the order at hand.
Result ZKPlayerControlAI::TickIsCommandMoveAction(BehaviourTree&) {
    const ZKSkillScriptBase* attack = unitEntity->Skill() ? unitEntity->Skill()->normalAttack : nullptr;
    const bool holdsBack = attack && attack->IsSkillProcessing() && !attack->forceStopSkill;
    if (currentActiveCommand != Command::Move) return Failure;
    return SuccessWhen(!holdsBack);
}

Result ZKPlayerControlAI::TickIsTargetEnemyAction(BehaviourTree&) {
    return SuccessIf(onTargetUnit && onTargetUnit->forceCode != unitEntity->forceCode);
}

Result ZKPlayerControlAI::TickIsTargetAliveAction(BehaviourTree& tree) {
    if (onTargetUnit && onTargetUnit->RoninSkill3_Hide) lostInSmoke = onTargetUnit;
    if (onTargetUnit && ZKHealingZone::Shelters(*onTargetUnit)) onTargetUnit = nullptr;
    return ZKUnitBaseAI::TickIsTargetAliveAction(tree);
}

/// Nobody runs after somebody into his sanctuary either.
Result ZKPlayerControlAI::TickSetTrueWhenTargetIsDeadAction(BehaviourTree& tree) {
    if (onTargetUnit && ZKHealingZone::Shelters(*onTargetUnit)) return Success;
    return ZKUnitBaseAI::TickSetTrueWhenTargetIsDeadAction(tree);
}

/// Whoever has found nobody else to strike meanwhile is still about it.
void ZKPlayerControlAI::FightOnAfterSmoke() {
    ZKUnitEntity* target = std::exchange(lostInSmoke, nullptr);
    if (LatestCommand() == Command::ChaseTarget && !onTargetUnit && target->IsAlive()) ChaseTargetCommand(target);
}

void ZKPlayerControlAI::SelectTarget() const {
    if (!unitEntity->IsPlayer()) return;
    ZKGameWorld::Singleton()->Target = onTargetUnit;
    ZKGameWorld::Singleton()->AutoTarget = true;
}

/// No next target follows by itself, also when he walks on after a skill or had turned to one just before he heard of
/// the walk. An attack that waits for the end of a silence was ordered later.
void ZKPlayerControlAI::LeaveFight() const {
    if (unitEntity->IsPlayer()) ZKGameWorld::Singleton()->AutoTarget &= ZKGameWorld::Singleton()->isAttackOwed;
}

Result ZKPlayerControlAI::TickSetIndicatorOnTargetAction(BehaviourTree&) {
    SelectTarget();
    return Success;
}

// Skills that need to come nearer ------------------------------------------------------------------------------------

bool ZKPlayerControlAI::IsAreaInRange() const {
    return (unitEntity->Position() - onMoveDestination).SqrLength() < skillRange * skillRange;
}
/// Nobody runs after the dead, or after somebody into his sanctuary: their skill is called off at once.
bool ZKPlayerControlAI::IsTargetInRange() const {
    return (onTargetUnit && (onTargetUnit->IsDead() || ZKHealingZone::Shelters(*onTargetUnit))) ||
           ZKUtility::CheckTargetIsInRange(unitEntity, onTargetUnit, skillRange);
}
Result ZKPlayerControlAI::TickIsAreaSkillOnRangeAction(BehaviourTree&) {
    return SuccessIf(IsAreaInRange());
}
Result ZKPlayerControlAI::TickSetTrueWhenAreaSkillOnRangeAction(BehaviourTree&) {
    return SuccessWhen(IsAreaInRange());
}
Result ZKPlayerControlAI::TickIsTargetSkillOnRangeAction(BehaviourTree&) {
    return SuccessIf(IsTargetInRange());
}
Result ZKPlayerControlAI::TickSetTrueWhenTargetSkillOnRangeAction(BehaviourTree&) {
    return SuccessWhen(IsTargetInRange());
}

/// Whose feet another skill has stopped goes on afterwards.
Result ZKPlayerControlAI::TickReportBackSkillOnRangeAction(BehaviourTree&) {
    const bool isThere = currentActiveCommand == Command::GoToSkillArea ? IsAreaInRange() : IsTargetInRange();
    if (isHalted && !isThere && newCommand == Command::Invalid) {
        newCommand = currentActiveCommand;
        return Success;
    }
    if (!skillDelegate) {
        engine::Log::Debug("Reporting delegate is set to null. This is wrong!");
        return Success;
    }
    const OnSkillRange callback = skillDelegate;
    callback();
    if (IsForSkill(newCommand)) return Success;  // the next skill
    if (newCommand != Command::Invalid)
        preservedCommand = Command::Invalid;  // the player has ordered something else by now
    else if (currentActiveCommand == Command::ChaseSkillTarget && onTargetUnit) {
        newCommand = Command::ChaseTarget;
        commandTargetValue = onTargetUnit;
    }
    return Success;
}
