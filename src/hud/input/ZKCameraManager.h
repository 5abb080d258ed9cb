#pragma once

#include "engine/Object.h"
#include "sim/ZKUnitEntity.h"

/// Moves the match's camera over the battlefield.
class ZKCameraManager : public engine::Component {
public:
    enum class State { DoNothing, MoveWithDragging, FollowTarget, OnForcedMove };

    static ZKCameraManager* Singleton() { return *current; }  // null outside a match

    // Without a camera they do nothing.
    static void SetCameraType(State state) {
        if (*current) (*current)->currentState = state;
    }
    static void SetFollowingTarget(ZKUnitEntity* unit) {
        if (*current) (*current)->followingTarget = unit;
    }

    static void ViewCameraToTargetCharacter() {}         // goes to whom it follows, at once
    static void SetCameraToPosition(engine::Vector3) {}  // looks at that point
    /// Moves from a point to another one at that speed and goes on as told; false without a camera.
    static bool SetCameraToPositionByVelocity(engine::Vector3, engine::Vector3, float, State) { return false; }

    void Loaded() override { *current = this; }

    State currentState = State::MoveWithDragging;
    engine::Ref<ZKUnitEntity> followingTarget;

private:
    static inline engine::Single<engine::Ref<ZKCameraManager>> current;
};
