#pragma once

#include "hud/input/ZKSkillUIBase.h"

/// Aims at a place on the ground where a curtain will stand across the way there.
class ZKFlareCurtainTouch : public ZKSkillUIBase {
public:
    using AreaCollected = std::function<void(engine::Vector3 position)>;

    void GetInfoForSkill(ZKUnitEntity* UnitEntity, AreaCollected Callback, float RadiusSize, float Length);
    void EndGettingData() override;

    Part arrow;             // to the finger; of length 1, may be missing
    Part range, lengthBar;  // a circle of radius 1, and the curtain, 1 wide
    float rangeRad = 1, length = 1;

protected:
    std::vector<Part> Parts() const override { return {range, lengthBar}; }
    void Aim(ZKTouchMaster& touches) override;

private:
    AreaCollected callBackFunction;
};

void RegisterZKFlareCurtainTouch();
