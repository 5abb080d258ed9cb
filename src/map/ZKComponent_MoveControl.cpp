/*
 * Moves a unit by its status: Move sets a direction, and each UpdateStep then shifts the unit by
 * one step, until Stop or Pause ends it.
 */
#include "map/ZKComponent_MoveControl.h"

#include <iterator>

#include "sim/ZKUnitEntity.h"

using engine::Vector3;

bool ZKComponent_MoveControl::Initialize() {
    Reset();
    return true;
}

void ZKComponent_MoveControl::Reset() {
    currStatus = Status::Stopped;
    moveDirection = engine::Zero;
}

void ZKComponent_MoveControl::UpdateStep(float) {
    // Arrived lasts until the next step, which does not move the unit.
    if (currStatus == Status::Arrived) {
        currStatus = Status::Stopped;
    } else if (currStatus == Status::MoveStart) {
        currStatus = Status::Move;
    } else if (currStatus == Status::Move) {
        // The direction has length 1 or 0; with 0 the unit keeps facing as it did.
        if (moveDirection.SqrLength() > 0.1f) unitEntity->SetFacingDirection(moveDirection);
        // The step is fixed and ignores the time passed in: speed 3 gives 0.1 units. Height is
        // dropped before normalizing, so a slope does not slow the unit.
        const Vector3 way = Vector3{moveDirection.x, 0, moveDirection.z}.Normalized() * walkSpeed * (1.0f / 30);
        const Vector3 next = unitEntity->Position() + way;
        unitEntity->SetPosition({next.x, 0, next.z});
    }
}

void ZKComponent_MoveControl::Move(Vector3 direction, Vector3, bool) {
    if (currStatus == Status::Pause) return;
    currStatus = Status::Move;
    SetMoveDirection(direction);
}

void ZKComponent_MoveControl::Pause(bool isPause) {
    // Ending a pause does not resume the walk; that takes a new Move.
    currStatus = isPause ? Status::Pause : Status::Stopped;
}

Vector3 ZKComponent_MoveControl::GetLookAtToTargetDirection(int direction8) const {
    // By `ZKUtility::Direction8`; left is +90 degrees.
    static constexpr float turns[] = {0, 180, 90, -90, 45, -45, 135, -135};
    if (direction8 < 0 || direction8 >= static_cast<int>(std::size(turns))) return engine::Zero;
    const engine::Object* shown = unitEntity->GetRenderingTransform();
    const Vector3 forward = shown ? shown->Forward() : engine::Forward;
    // Forward and back need no rotation; 2, for example, turns by 90 degrees.
    if (direction8 < 2) return direction8 == 0 ? forward : -forward;
    return engine::Quaternion::FromEuler({0, turns[direction8], 0}) * forward;
}
