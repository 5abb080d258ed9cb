#pragma once

#include "ai/ZKUnitBaseAI.h"

/// Guards its camp: strikes back, gives up when it is led too far away, and heals at home.
class ZKMonsterAI : public ZKUnitBaseAI {
public:
    static constexpr float FAR_DIST = 7;
    static constexpr float FAR_DIST_POW = 49;  // the square

    using ZKUnitBaseAI::ZKUnitBaseAI;
    Handlers FindHandlers(int id) const override;
    void OnUnitAliveProcess() override;

    void SetOriginalPosition(engine::Vector3 position) { originalPosition = position; }
    void HittingGolem(ZKUnitEntity* hitter) {  // the first one counts
        if (!hittedTarget) hittedTarget = hitter;
    }

    int waitTime = 0;  // ticks after a fight
    engine::Vector3 originalPosition;
    ZKUnitEntity* hittedTarget = nullptr;

    Result TickIsFarFromOriginalPositionAction(BehaviourTree&);
    Result TickSetTrueWhenFarFromOriginalPositionAction(BehaviourTree&);
    Result TickSetDestinationAsRetreatAction(BehaviourTree&);
    Result TickClearHittedInfoAction(BehaviourTree&);
    Result TickIsSomeOneHittedMeAction(BehaviourTree&);
    Result TickSetTrueWhenSomeOneHitMeAction(BehaviourTree&);
    Result TickSetSomeOneAsTargetAction(BehaviourTree&);
    Result InitWaitOneSecondAction(BehaviourTree&);
    Result TickWaitOneSecondAction(BehaviourTree&);
    Result TickMonsterRecoverTenPercentOfHPPerSecondAction(BehaviourTree&);

private:
    bool IsFar() const;
};
