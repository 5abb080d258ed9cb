#pragma once

#include "hud/input/ZKSkillUIBase.h"

namespace engine {
class Renderer;
}

/// Aims at a place on the ground. Where walls count, it is red over them.
class ZKAreaSkillTouch : public ZKSkillUIBase {
public:
    void FirstShown() override;
    void GetAreaForSkill(ZKUnitEntity* UnitEntity, CallbackSkillArea Callback, float RadiusSize, float AreaRadiusSize,
                         bool blockCheck) override;
    void EndGettingData() override;
    void EndTouch() override;

    Part area, range;  // a disc with the child "SomePlane", and a circle with the child "Circle", both of radius 1
    engine::Color normalColor{4 / 255.0f, 115 / 255.0f, 196 / 255.0f, 1};
    engine::Color cancelColor{225 / 255.0f, 33 / 255.0f, 33 / 255.0f, 1};
    float rangeRad = 1, areaRad = 1;
    bool blockTileCheck = false;
    engine::Vector3 AreaPosition;

protected:
    std::vector<Part> Parts() const override { return {area, range}; }
    void Aim(ZKTouchMaster& touches) override;

private:
    void Tint(engine::Color color);

    engine::Ref<engine::Renderer> areaRenderer, rangeRenderer;
    CallbackSkillArea callBackFunction;
};

void RegisterZKAreaSkillTouch();
