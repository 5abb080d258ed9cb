/*
 * Moves a missile by one fixed step, in the way that the last `Initialize...` call chose. That
 * call only stores the values; moving begins with `StartMoving`, and the caller tests `isActive`
 * before `WorkProcess`, which does not look at it. Following and attached flights read the target
 * unit without a check, so it must be set and stay valid.
 */
#include "skills/ZKMissileMover.h"

#include <algorithm>

#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKMissileObject.h"

using engine::Vector3;

// Speeds are per second, so each step covers this fraction of them.
static constexpr float StepTime = ZKFixedUpdator::currentStepDelta;

void ZKMissileMover::InitializeWithAttachedType(ZKUnitEntity* target, float offset) {
    currentMoverType = MoverType::Attached;
    entityTarget = target;
    yOffset = offset;
}

void ZKMissileMover::InitializeWithMoveType(Vector3 velocity) {
    currentMoverType = MoverType::MoveWithSpeed;
    speedVecPerSecond = velocity;
}

void ZKMissileMover::InitializeWithFollowingType(ZKUnitEntity* target, float speed, bool hitPoint) {
    currentMoverType = MoverType::FollowTargetWithSpeed;
    entityTarget = target;
    speedFloatPerSec = speed;
    isFollowingHitPoint = hitPoint;
}

// The full way from the missile to its aim, not normalised: its length also tells how far is left.
Vector3 ZKMissileMover::WayToTarget() const {
    const Vector3 aim = isFollowingHitPoint ? entityTarget->ProjectileHitPos() : entityTarget->Position();
    return aim - selfMissile->Position();
}

bool ZKMissileMover::HasPassed(Vector3 point) const {
    // The product is negative once the point lies behind the direction of flight. At x = 5 with
    // velocity (10, 0, 0), a point at x = 4 gives -10, which is passed; a point exactly at the
    // missile gives 0, which is not.
    return isActive && currentMoverType == MoverType::MoveWithSpeed &&
           engine::Dot(point - selfMissile->Position(), speedVecPerSecond) < 0;
}

void ZKMissileMover::WorkProcess() {
    const Vector3 position = selfMissile->Position();
    switch (currentMoverType) {
        case MoverType::FollowTargetWithSpeed: {
            const Vector3 way = WayToTarget(), direction = way.Normalized();
            selfMissile->SetFacingDirection(direction);
            // Limited to what is left, so the missile lands on its aim and does not swing back and
            // forth around it. With 0.3 to go and a step of 0.5, it moves 0.3.
            selfMissile->SetPosition(position + direction * std::min(way.Length(), speedFloatPerSec * StepTime));
            break;
        }
        case MoverType::MoveWithSpeed:
            selfMissile->SetPosition(position + speedVecPerSecond * StepTime);
            selfMissile->SetFacingDirection(speedVecPerSecond);
            break;
        case MoverType::Attached:
            // Speed plays no part here: the missile takes over the unit's place and facing in each
            // step.
            selfMissile->SetPosition(entityTarget->Position());
            selfMissile->SetFacingDirection(entityTarget->FacingDirection());
            break;
        case MoverType::Invalid:
            break;
    }
}

// Turns the missile without moving it, so that a launch can show the right direction before the
// first step has run.
void ZKMissileMover::CalculateRotationRightNow() {
    switch (currentMoverType) {
        case MoverType::FollowTargetWithSpeed:
            return selfMissile->SetFacingDirection(WayToTarget().Normalized());
        case MoverType::MoveWithSpeed:
            return selfMissile->SetFacingDirection(speedVecPerSecond);
        case MoverType::Attached:
            return selfMissile->SetFacingDirection(entityTarget->FacingDirection());
        case MoverType::Invalid:
            break;
    }
}
