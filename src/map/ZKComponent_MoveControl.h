#pragma once

#include "sim/ZKComponentBase.h"

/// Walks a unit: every step it goes on in its direction at its speed, on the ground.
class ZKComponent_MoveControl : public ZKComponentBase {
public:
    enum class Status { Stopped, MoveStart, Move, Arrived, Pause };

    void SetType() override { type = MOVE_CONTROL; }
    bool Initialize() override;
    void UpdateStep(float fixedTime) override;
    void Reset() override;

    void Move(engine::Vector3 moveDirection, engine::Vector3 facingDirection = {}, bool forceMove = false);
    void Stop() { currStatus = Status::Arrived; }
    void Pause(bool isPause);  // meanwhile orders are dropped
    Status CurrentStatus() const { return currStatus; }
    void SetMoveDirection(engine::Vector3 direction) { moveDirection = direction.Normalized(); }
    float CurrentWalkSpeed() const { return walkSpeed; }
    engine::Vector3 GetLookAtToTargetDirection(int direction8) const;  // `ZKUtility::Direction8`

    Status currStatus = Status::Stopped;
    engine::Vector3 moveDirection;  // length 1 or 0
    float walkSpeed = 3;            // units a second
};
