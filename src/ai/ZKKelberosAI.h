#pragma once

#include "ai/ZKHeroAI.h"

/// Gives up a fight that has led it too far away. Minions, super minions and champions that the computer plays.
class ZKKelberosAI : public ZKHeroAI {
public:
    static constexpr float MAX_RETREAT_DIST = 9;
    static constexpr float MAX_RETREAT_DIST_POW = 81;  // the square

    using ZKHeroAI::ZKHeroAI;
    const Action* FindAction(std::string_view name) const override;
    void OnUnitAliveProcess() override;

    int retreatRangeCheckCounter = 0;
    bool isGoneTooFar = false;
    engine::Vector3 retreatPosition;  // where the fight began

private:
    Result RecordCurrentPosition(const BTParameters&);
    Result BeginWatch(const BTParameters&);
    Result WhenGoneTooFar(const BTParameters&);
    Result DidGoneTooFar(const BTParameters&);
    Result SetRetreatPosition(const BTParameters&);
    Result ClearRetreatPoint(const BTParameters&);
};
