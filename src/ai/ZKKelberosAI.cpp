#include "ai/ZKKelberosAI.h"

#include "sim/ZKUnitEntity.h"

using Result = ZKAIBase::Result;

static constexpr int TicksBetweenLooks = 5;

const ZKAIBase::Action* ZKKelberosAI::FindAction(std::string_view name) const {
    using A = ZKKelberosAI;
    static const Action actions[] = {
        {"RecordCurrentPosition", As(&A::RecordCurrentPosition)},
        {"SetTrueWhenGoneTooFar", As(&A::WhenGoneTooFar), As(&A::BeginWatch)},
        {"DidGoneTooFar", As(&A::DidGoneTooFar)},
        {"SetRetreatPosition", As(&A::SetRetreatPosition)},
        {"ClearRetreatPoint", As(&A::ClearRetreatPoint)},
    };
    const Action* found = FindIn(actions, name);
    return found ? found : ZKHeroAI::FindAction(name);
}

void ZKKelberosAI::OnUnitAliveProcess() {
    ZKHeroAI::OnUnitAliveProcess();
    isGoneTooFar = false;
}

Result ZKKelberosAI::RecordCurrentPosition(const BTParameters&) {
    retreatPosition = unitEntity->Position();
    return Success;
}

Result ZKKelberosAI::BeginWatch(const BTParameters&) {
    retreatRangeCheckCounter = TicksBetweenLooks;
    return Success;
}

Result ZKKelberosAI::WhenGoneTooFar(const BTParameters&) {
    if (retreatRangeCheckCounter < TicksBetweenLooks) {
        ++retreatRangeCheckCounter;
        return Running;
    }
    retreatRangeCheckCounter = 0;
    if ((unitEntity->Position() - retreatPosition).SqrLength() < MAX_RETREAT_DIST_POW) return Running;
    isGoneTooFar = true;
    return Success;
}

Result ZKKelberosAI::DidGoneTooFar(const BTParameters&) {
    return SuccessIf(isGoneTooFar);
}

Result ZKKelberosAI::SetRetreatPosition(const BTParameters&) {
    onMoveDestination = retreatPosition;
    return Success;
}

Result ZKKelberosAI::ClearRetreatPoint(const BTParameters&) {
    isGoneTooFar = false;
    return Success;
}
