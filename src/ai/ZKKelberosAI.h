#pragma once

#include "ai/ZKHeroAI.h"

/// Gives up a fight that has led it too far away. Minions, super minions and champions that the computer plays.
class ZKKelberosAI : public ZKHeroAI {
public:
    static constexpr float MAX_RETREAT_DIST = 9;
    static constexpr float MAX_RETREAT_DIST_POW = 81;  // the square

    using ZKHeroAI::ZKHeroAI;
    Handlers FindHandlers(int id) const override;
    void OnUnitAliveProcess() override;

    int retreatRangeCheckCounter = 0;
    bool isGoneTooFar = false;
    engine::Vector3 retreatPosition;  // where the fight began

    Result TickRecordCurrentPositionAction(BehaviourTree&);
    Result InitSetTrueWhenGoneTooFarAction(BehaviourTree&);
    Result TickSetTrueWhenGoneTooFarAction(BehaviourTree&);
    Result TickDidGoneTooFarAction(BehaviourTree&);
    Result TickSetRetreatPositionAction(BehaviourTree&);
    Result TickClearRetreatPointAction(BehaviourTree&);
};
