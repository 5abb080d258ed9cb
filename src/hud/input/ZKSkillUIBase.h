#pragma once

#include <functional>

#include "engine/Object.h"

class ZKUnitEntity;

/// Base of the shapes with which the player aims a skill. Each hands its answer to the skill that asked.
class ZKSkillUIBase : public engine::Component {
public:
    using CallbackSkillArea = std::function<void(engine::Vector3 position, bool isCancel)>;
    using CallbackSkillTarget = std::function<void(ZKUnitEntity* unit)>;
    using CallbackSkillDirection = std::function<void(engine::Vector3 direction)>;

    virtual void StartGettingData();
    virtual void EndGettingData();
    virtual void EndTouch() {}

    // What skills ask for; each shape answers its own question.
    virtual void GetAreaForSkill(ZKUnitEntity*, CallbackSkillArea, float, float, bool) {}  // range, radius, walls count
    virtual void GetUnitForSkill(ZKUnitEntity*, CallbackSkillTarget, float) {}             // range
    virtual void GetDirectionForSkill(ZKUnitEntity*, CallbackSkillDirection, float) {}     // length
    virtual void GetFanShapedDirectionForSkill(ZKUnitEntity*, CallbackSkillDirection, float) {}
    virtual void GetQuadrangleDirectionForSkill(ZKUnitEntity*, CallbackSkillDirection, float) {}

    bool isUIActive = false;
    engine::Vector3 direction;  // the answer of most shapes
};
