#pragma once

#include "engine/scene/Physics.h"
#include "hud/input/ZKTouchEventHandler.h"

/// Where on the battlefield's floor the player points, and whether it was a tap.
class ZKLandTouchHandler : public ZKTouchEventHandler {
public:
    ZKLandTouchHandler() { type = Type::LandHandler; }

    bool Initialize() override;
    void Update() override;
    void EventScreenTouchDown(engine::Vector2 position, const engine::Ray& ray) override;
    void EventScreenTouchSteady(engine::Vector2 position, const engine::Ray& ray) override;
    void EventScreenTouchMoved(engine::Vector2 position, const engine::Ray& ray, engine::Vector2 delta) override;
    void EventScreenTouchUp(engine::Vector2 position, const engine::Ray& ray, bool tapped) override;

    void CheckEventAsUsed() { isHit = false; }  // the tap has been taken

    float SENSE_LAND_DISTANCE = 1000;  // length of the rays
    bool isHit = false;                // a tap ended in this frame, and nobody has taken it
    engine::Vector3 hittedPosition;    // on the floor, at height 0
    engine::Vector3 deltaValue;        // how far the last move went there
    bool touchStarted = false;         // a press began on the floor and hasn't ended as a tap
    engine::Ref<engine::BoxCollider> floorCollider;

private:
    bool FindPoint(const engine::Ray& ray, engine::Vector3& point);  // false beside the floor
};
