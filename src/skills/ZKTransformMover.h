#pragma once

#include "engine/scene/Object.h"

class ZKUnitEntity;

/// Leads an effect after a point.
class ZKTransformMover : public engine::Component {
public:
    void SetTarget(engine::Object* target) { SetTarget(target, engine::Zero, 0); }
    void SetTarget(engine::Object* target, engine::Vector3 offset, float towardsCamera);
    void SetTargetWithRotate(engine::Object* target, bool follows);
    void SetGroundOf(ZKUnitEntity* unit, bool turns);
    void Dispose() { object->Remove(this); }
    void LateFrame() override { Follow(); }
    void Follow();

    engine::Ref<engine::Object> attachedTarget;
    engine::Ref<ZKUnitEntity> standing;  // where the unit stands, wherever others have pushed its picture
    engine::Vector3 offset;
    float towardsCamera = 0;    // units
    bool followRotate = false;  // turns with the target
};
