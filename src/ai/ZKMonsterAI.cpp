#include "ai/ZKMonsterAI.h"

#include <algorithm>

#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

using Result = ZKAIBase::Result;

const ZKAIBase::Action* ZKMonsterAI::FindAction(std::string_view name) const {
    using A = ZKMonsterAI;
    static const Action actions[] = {
        {"IsFarFromOriginalPosition", As(&A::IsFarFromOriginalPosition)},
        {"SetTrueWhenFarFromOriginalPosition", As(&A::WhenFarFromOriginalPosition)},
        {"SetDestinationAsRetreat", As(&A::SetDestinationAsRetreat)},
        {"ClearHittedInfo", As(&A::ClearHittedInfo)},
        {"IsSomeOneHittedMe", As(&A::IsSomeOneHittedMe)},
        {"SetTrueWhenSomeOneHitMe", As(&A::WhenSomeOneHitMe)},
        {"SetSomeOneAsTarget", As(&A::SetSomeOneAsTarget)},
        {"WaitOneSecond", As(&A::WaitOneSecond), As(&A::BeginWait)},
        {"MonsterRecoverTenPercentOfHPPerSecond", As(&A::Recover)},
    };
    const Action* found = FindIn(actions, name);
    return found ? found : ZKUnitBaseAI::FindAction(name);
}

void ZKMonsterAI::OnUnitAliveProcess() {
    ZKUnitBaseAI::OnUnitAliveProcess();
    hittedTarget = nullptr;
}

bool ZKMonsterAI::IsFar() const {
    return (originalPosition - unitEntity->Position()).SqrLength() >= FAR_DIST_POW;
}

Result ZKMonsterAI::IsFarFromOriginalPosition(const BTParameters&) {
    return SuccessIf(IsFar());
}
Result ZKMonsterAI::WhenFarFromOriginalPosition(const BTParameters&) {
    return SuccessWhen(IsFar());
}

Result ZKMonsterAI::SetDestinationAsRetreat(const BTParameters&) {
    onMoveDestination = originalPosition;
    return Success;
}

Result ZKMonsterAI::ClearHittedInfo(const BTParameters&) {
    hittedTarget = nullptr;
    return Success;
}

Result ZKMonsterAI::IsSomeOneHittedMe(const BTParameters&) {
    return SuccessIf(hittedTarget != nullptr);
}
Result ZKMonsterAI::WhenSomeOneHitMe(const BTParameters&) {
    return SuccessWhen(hittedTarget != nullptr);
}

Result ZKMonsterAI::SetSomeOneAsTarget(const BTParameters&) {
    onTargetUnit = hittedTarget;
    return Success;
}

Result ZKMonsterAI::BeginWait(const BTParameters&) {
    waitTime = 0;
    return Success;
}

Result ZKMonsterAI::WaitOneSecond(const BTParameters&) {
    return FailureWhen(++waitTime >= 10 || hittedTarget);
}

Result ZKMonsterAI::Recover(const BTParameters&) {
    ZKComponent_Combat* combat = unitEntity->Combat();
    const float life = unitEntity->LifePoint(), most = unitEntity->LifePointMax();
    if (life >= most) return Running;
    combat->SetCurrentLifePoint(std::min(most, life + most * 0.3f * ZKFixedUpdator::currentStepDelta));
    ZKDebugTracer::Trace("\nRecover : {0} HP : {1}", unitEntity->object->name, combat->CurrentLifePoint());
    return Running;
}
