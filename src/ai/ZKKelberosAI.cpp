/*
 * Remembers where a fight began and notices when the unit has strayed too far from there. The
 * position has to be recorded before the distance is watched; going too far sets a flag, which the
 * tree can ask for until the retreat point is cleared or OnUnitAliveProcess runs.
 */
#include "ai/ZKKelberosAI.h"

#include "ai/HandlersByName.h"
#include "sim/ZKUnitEntity.h"

using Result = ZKAIBase::Result;

static constexpr int TicksBetweenLooks = 5;

ZKAIBase::Handlers ZKKelberosAI::FindHandlers(int id) const {
    return HandlersByName<ZKKelberosAI>(id);
}

void ZKKelberosAI::OnUnitAliveProcess() {
    ZKHeroAI::OnUnitAliveProcess();
    isGoneTooFar = false;
}

Result ZKKelberosAI::TickRecordCurrentPositionAction(BehaviourTree&) {
    retreatPosition = unitEntity->Position();
    return Success;
}

Result ZKKelberosAI::InitSetTrueWhenGoneTooFarAction(BehaviourTree&) {
    // Starting at the limit makes the very first tick measure the distance.
    retreatRangeCheckCounter = TicksBetweenLooks;
    return Success;
}

Result ZKKelberosAI::TickSetTrueWhenGoneTooFarAction(BehaviourTree&) {
    // Five ticks pass between two looks, so the distance is measured on every sixth.
    if (retreatRangeCheckCounter < TicksBetweenLooks) {
        ++retreatRangeCheckCounter;
        return Running;
    }
    retreatRangeCheckCounter = 0;
    // Squares are compared to spare the root: exactly 9 away gives 81, which already counts as too
    // far.
    if ((unitEntity->Position() - retreatPosition).SqrLength() < MAX_RETREAT_DIST_POW) return Running;
    isGoneTooFar = true;
    return Success;
}

Result ZKKelberosAI::TickDidGoneTooFarAction(BehaviourTree&) {
    return SuccessIf(isGoneTooFar);
}

Result ZKKelberosAI::TickSetRetreatPositionAction(BehaviourTree&) {
    onMoveDestination = retreatPosition;
    return Success;
}

Result ZKKelberosAI::TickClearRetreatPointAction(BehaviourTree&) {
    // The recorded position stays until the next recording; only the flag is reset.
    isGoneTooFar = false;
    return Success;
}
