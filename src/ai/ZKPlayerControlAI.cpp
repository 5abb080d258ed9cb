#include "ai/ZKPlayerControlAI.h"

#include <utility>

#include "data/ZKUtility.h"
#include "engine/Log.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;
using Result = ZKAIBase::Result;

const ZKAIBase::Action* ZKPlayerControlAI::FindAction(std::string_view name) const {
    using A = ZKPlayerControlAI;
    static const Action actions[] = {
        {"IsNewCommandAcquired", As(&A::IsNewCommandAcquired)},
        {"SetTrueWhenNewCommandReceive", As(&A::WhenNewCommandReceive)},
        {"ApplyNewCommand", As(&A::ApplyNewCommand)},
        {"IsCommandMove", As(&A::IsCommandMove)},
        {"IsCommandChaseTargetToAttack", As(&A::Is<Command::ChaseTarget>)},
        {"IsCommandSkillAreaMove", As(&A::Is<Command::GoToSkillArea>)},
        {"IsCommandSkillChase", As(&A::Is<Command::ChaseSkillTarget>)},
        {"IsCommandTownPortal", As(&A::Is<Command::TownPortal>)},
        {"IsTargetEnemy", As(&A::IsTargetEnemy)},
        {"SetIndicatorOnTarget", As(&A::SetIndicatorOnTarget)},
        {"IsAreaSkillOnRange", As(&A::IsAreaSkillOnRange)},
        {"SetTrueWhenAreaSkillOnRange", As(&A::WhenAreaSkillOnRange)},
        {"IsTargetSkillOnRange", As(&A::IsTargetSkillOnRange)},
        {"SetTrueWhenTargetSkillOnRange", As(&A::WhenTargetSkillOnRange)},
        {"ReportBackSkillOnRange", As(&A::ReportBackSkillOnRange)},
        {"CleanCommand", As(&A::CleanCommand)},
    };
    const Action* found = FindIn(actions, name);
    return found ? found : ZKUnitBaseAI::FindAction(name);
}

void ZKPlayerControlAI::OnUnitAliveProcess() {
    ZKUnitBaseAI::OnUnitAliveProcess();
    preservedCommand = newCommand = currentActiveCommand = Command::Invalid;
}

// Orders -------------------------------------------------------------------------------------------------------------

void ZKPlayerControlAI::MoveCommand(Vector3 destination) {
    newCommand = Command::Move;
    commandDesValue = destination;
}

void ZKPlayerControlAI::ChaseTargetCommand(ZKUnitEntity* target) {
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

void ZKPlayerControlAI::PushCurrentCommand() {
    const bool isSkill =
        currentActiveCommand == Command::GoToSkillArea || currentActiveCommand == Command::ChaseSkillTarget;
    if (!isSkill) preservedCommand = currentActiveCommand;
}

// Taking them up -----------------------------------------------------------------------------------------------------

Result ZKPlayerControlAI::IsNewCommandAcquired(const BTParameters&) {
    return SuccessIf(newCommand != Command::Invalid);
}
Result ZKPlayerControlAI::WhenNewCommandReceive(const BTParameters&) {
    return SuccessWhen(newCommand != Command::Invalid);
}

Result ZKPlayerControlAI::ApplyNewCommand(const BTParameters&) {
    currentActiveCommand = std::exchange(newCommand, Command::Invalid);
    const bool isArea = currentActiveCommand == Command::GoToSkillArea;
    const bool isChase = currentActiveCommand == Command::ChaseSkillTarget;
    if (currentActiveCommand == Command::Move || isArea) onMoveDestination = commandDesValue;
    if (currentActiveCommand == Command::ChaseTarget || isChase) onTargetUnit = commandTargetValue;
    if (isArea || isChase) {
        skillRange = commandFloatValue;
        skillDelegate = commandSkillDelegate;
    }
    if (isChase) SelectTarget();
    return Success;
}

Result ZKPlayerControlAI::CleanCommand(const BTParameters&) {
    if (preservedCommand != Command::Invalid) newCommand = std::exchange(preservedCommand, Command::Invalid);
    currentActiveCommand = Command::Invalid;
    return Success;
}

/// A blow that has begun is struck before the champion walks on.
Result ZKPlayerControlAI::IsCommandMove(const BTParameters&) {
    const ZKSkillScriptBase* attack = unitEntity->Skill() ? unitEntity->Skill()->normalAttack : nullptr;
    const bool holdsBack = attack && attack->IsSkillProcessing() && !attack->forceStopSkill;
    return SuccessIf(currentActiveCommand == Command::Move && !holdsBack);
}

Result ZKPlayerControlAI::IsTargetEnemy(const BTParameters&) {
    return SuccessIf(onTargetUnit && onTargetUnit->forceCode != unitEntity->forceCode);
}

void ZKPlayerControlAI::SelectTarget() const {
    if (unitEntity->IsPlayer()) ZKGameWorld::Singleton()->Target = onTargetUnit;
}

Result ZKPlayerControlAI::SetIndicatorOnTarget(const BTParameters&) {
    SelectTarget();
    return Success;
}

// Skills that need to come nearer ------------------------------------------------------------------------------------

bool ZKPlayerControlAI::IsAreaInRange() const {
    return (unitEntity->Position() - onMoveDestination).SqrLength() < skillRange * skillRange;
}
bool ZKPlayerControlAI::IsTargetInRange() const {
    return ZKUtility::CheckTargetIsInRange(unitEntity, onTargetUnit, skillRange);
}
Result ZKPlayerControlAI::IsAreaSkillOnRange(const BTParameters&) {
    return SuccessIf(IsAreaInRange());
}
Result ZKPlayerControlAI::WhenAreaSkillOnRange(const BTParameters&) {
    return SuccessWhen(IsAreaInRange());
}
Result ZKPlayerControlAI::IsTargetSkillOnRange(const BTParameters&) {
    return SuccessIf(IsTargetInRange());
}
Result ZKPlayerControlAI::WhenTargetSkillOnRange(const BTParameters&) {
    return SuccessWhen(IsTargetInRange());
}

Result ZKPlayerControlAI::ReportBackSkillOnRange(const BTParameters&) {
    if (!skillDelegate) {
        engine::Log::Debug("Reporting delegate is set to null. This is wrong!");
        return Success;
    }
    const OnSkillRange callback = skillDelegate;
    callback();
    if (currentActiveCommand == Command::ChaseSkillTarget && onTargetUnit) ChaseTargetCommand(onTargetUnit);
    return Success;
}
