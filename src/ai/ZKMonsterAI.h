#pragma once

#include "ai/ZKUnitBaseAI.h"

/// Guards its camp: strikes back, gives up when it is led too far away, and heals at home.
class ZKMonsterAI : public ZKUnitBaseAI {
public:
    static constexpr float FAR_DIST = 7;
    static constexpr float FAR_DIST_POW = 49;  // the square

    using ZKUnitBaseAI::ZKUnitBaseAI;
    const Action* FindAction(std::string_view name) const override;
    void OnUnitAliveProcess() override;

    void SetOriginalPosition(engine::Vector3 position) { originalPosition = position; }
    void HittingGolem(ZKUnitEntity* hitter) {  // the first one counts
        if (!hittedTarget) hittedTarget = hitter;
    }

    int waitTime = 0;  // ticks after a fight
    engine::Vector3 originalPosition;
    ZKUnitEntity* hittedTarget = nullptr;

private:
    bool IsFar() const;
    Result IsFarFromOriginalPosition(const BTParameters&);
    Result WhenFarFromOriginalPosition(const BTParameters&);
    Result SetDestinationAsRetreat(const BTParameters&);
    Result ClearHittedInfo(const BTParameters&);
    Result IsSomeOneHittedMe(const BTParameters&);
    Result WhenSomeOneHitMe(const BTParameters&);
    Result SetSomeOneAsTarget(const BTParameters&);
    Result BeginWait(const BTParameters&);
    Result WaitOneSecond(const BTParameters&);
    Result Recover(const BTParameters&);
};
