/*
 * Lets a neutral monster fight whoever hit it, give up far from its original position, walk back
 * and heal. The tree's questions rest on two things: the distance to originalPosition, and
 * hittedTarget, which stays set until it is cleared or OnUnitAliveProcess runs.
 */
#include "ai/ZKMonsterAI.h"

#include "ai/HandlersByName.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

using Result = ZKAIBase::Result;

ZKAIBase::Handlers ZKMonsterAI::FindHandlers(int id) const {
    return HandlersByName<ZKMonsterAI>(id);
}

void ZKMonsterAI::OnUnitAliveProcess() {
    ZKUnitBaseAI::OnUnitAliveProcess();
    // Otherwise it would begin its new life with the attacker of the last one.
    hittedTarget = nullptr;
}

bool ZKMonsterAI::IsFar() const {
    // Both sides are squares, and a monster exactly at the limit counts as far.
    return (originalPosition - unitEntity->Position()).SqrLength() >= FAR_DIST_POW;
}

Result ZKMonsterAI::TickIsFarFromOriginalPositionAction(BehaviourTree&) {
    return SuccessIf(IsFar());
}
Result ZKMonsterAI::TickSetTrueWhenFarFromOriginalPositionAction(BehaviourTree&) {
    return SuccessWhen(IsFar());
}

Result ZKMonsterAI::TickSetDestinationAsRetreatAction(BehaviourTree&) {
    onMoveDestination = originalPosition;
    return Success;
}

Result ZKMonsterAI::TickClearHittedInfoAction(BehaviourTree&) {
    hittedTarget = nullptr;
    return Success;
}

Result ZKMonsterAI::TickIsSomeOneHittedMeAction(BehaviourTree&) {
    return SuccessIf(hittedTarget != nullptr);
}
Result ZKMonsterAI::TickSetTrueWhenSomeOneHitMeAction(BehaviourTree&) {
    return SuccessWhen(hittedTarget != nullptr);
}

Result ZKMonsterAI::TickSetSomeOneAsTargetAction(BehaviourTree&) {
    // The attacker is copied, so clearing hittedTarget later leaves the current target alone.
    onTargetUnit = hittedTarget;
    return Success;
}

Result ZKMonsterAI::InitWaitOneSecondAction(BehaviourTree&) {
    waitTime = 0;
    return Success;
}

Result ZKMonsterAI::TickWaitOneSecondAction(BehaviourTree&) {
    // It ends in Failure, not Success: on the tenth tick after the start, or at once when someone
    // has hit the monster.
    return FailureWhen(++waitTime >= 10 || hittedTarget);
}

Result ZKMonsterAI::TickMonsterRecoverTenPercentOfHPPerSecondAction(BehaviourTree&) {
    ZKComponent_Combat* combat = unitEntity->Combat();
    const float life = unitEntity->LifePoint(), most = unitEntity->LifePointMax();
    // Healing has no end of its own. Even at full life it stays Running, so something else in the
    // tree has to stop it.
    if (life >= most) return Running;
    // The gain is a share of the maximum, not of what is left: with 1000 at most, one second of
    // steps adds 300.
    combat->SetCurrentLifePoint(life + most * 0.3f * ZKFixedUpdator::currentStepDelta);
    ZKDebugTracer::Trace("\nRecover : {0} HP : {1}", unitEntity->object->name, combat->CurrentLifePoint());
    return Running;
}
