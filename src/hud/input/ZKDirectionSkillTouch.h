#pragma once

#include "hud/input/ZKSkillUIBase.h"

/// Aims in a direction, with an arrow. Shapes that answer a direction too derive from it.
class ZKDirectionSkillTouch : public ZKSkillUIBase {
public:
    void GetDirectionForSkill(ZKUnitEntity* UnitEntity, CallbackSkillDirection Direction, float DirScale) override;
    void EndTouch() override;

    Part shape;  // points forward from where the caster stands

protected:
    std::vector<Part> Parts() const override { return {shape}; }
    void Aim(ZKTouchMaster& touches) override;
    virtual engine::Vector3 ShapeScale() const { return engine::One; }
    void Open(ZKUnitEntity* caster, CallbackSkillDirection callback);

private:
    CallbackSkillDirection callBackFunction;
};

/// The same with a fan.
class ZKFanShapedSkillTouch : public ZKDirectionSkillTouch {
public:
    void GetDirectionForSkill(ZKUnitEntity*, CallbackSkillDirection, float) override {}
    void GetFanShapedDirectionForSkill(ZKUnitEntity* UnitEntity, CallbackSkillFanShapedDirection Direction,
                                       float DirScale) override;

    float directionScale = 1;

protected:
    engine::Vector3 ShapeScale() const override { return {directionScale * 1.7f, 1, directionScale}; }
};

/// The same with a rectangle.
class ZKQuadrangleSkillTouch : public ZKDirectionSkillTouch {
public:
    void GetDirectionForSkill(ZKUnitEntity*, CallbackSkillDirection, float) override {}
    void GetQuadrangleDirectionForSkill(ZKUnitEntity* UnitEntity, CallbackSkillQuadrangleDirection Direction,
                                        float DirScale) override;
};

void RegisterZKDirectionSkillTouch();
