#pragma once

#include "hud/input/ZKSkillUIBase.h"

/// Aims at a unit: the one that is touched, or whose portrait is.
class ZKSingleTargetSkillTouch : public ZKSkillUIBase {
public:
    void GetUnitForSkill(ZKUnitEntity* UnitEntity, CallbackSkillTarget Callback, float RadiusSize) override;
    void EndTouch() override;

    Part range;  // a circle of radius 1
    engine::Ref<ZKUnitEntity> target;
    float rangeRad = 1;

protected:
    std::vector<Part> Parts() const override { return {range}; }
    void Aim(ZKTouchMaster& touches) override;

private:
    CallbackSkillTarget callBackFunction;
};

void RegisterZKSingleTargetSkillTouch();
