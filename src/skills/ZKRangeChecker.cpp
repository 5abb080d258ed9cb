/*
 * Decides in each step whether the missile has reached its goal, and calls the receiver once when
 * it has or when the target unit is dead. A target unit takes precedence over a fixed point. After
 * a report the check stays off until it is started again.
 */
#include "skills/ZKRangeChecker.h"

#include "data/ZKDebugTracer.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKMissileObject.h"

using engine::Vector3;

void ZKRangeChecker::Init() {
    targetUnit = nullptr;
    isActive = false;
}

void ZKRangeChecker::SetDistCheckingTarget(ZKUnitEntity* target, bool hitPosition) {
    targetUnit = target;
    isHitPosition = hitPosition;
}

void ZKRangeChecker::SetTargetPosition(Vector3 point) {
    targetPositionOnly = point;
    // A unit left over from before would win over the point.
    targetUnit = nullptr;
}

void ZKRangeChecker::SetMaxDistance(Vector3 direction, float distance) {
    // Measured from the current position, so place the missile first. The direction should have
    // length 1: from x = 2 along (1, 0, 0), a distance of 8 ends at x = 10.
    SetTargetPosition(selfMissileObject->Position() + direction * distance);
}

void ZKRangeChecker::Report() {
    isActive = false;  // before the call, which may send the same missile on its next flight
    // The receiver may set a new one for the next flight, which would otherwise destroy the
    // function that is running.
    const CloseToTargetCallback receiver = receiveCallback;
    receiver(*this);
}

static void TracePlace(std::string_view name, Vector3 place) {
    ZKDebugTracer::Trace("\n{0} : ({1}, {2}, {3})", name, place.x, place.y, place.z);
}

void ZKRangeChecker::WorkProcess() {
    // Reports wherever the missile is, so a call does not by itself mean a hit.
    if (targetUnit && targetUnit->IsDead()) return Report();
    Vector3 goal = targetPositionOnly;
    if (targetUnit) goal = isHitPosition ? targetUnit->ProjectileHitPos() : targetUnit->Position();

    // Compares squares: a tolerance of 0.25 gives 0.0625. With a tolerance of 0 this is never
    // true, and only passing the point ends a straight shot.
    const bool near = (selfMissileObject->Position() - goal).SqrLength() < toleranceDistSqrt;
    // A straight shot never comes back to an end point that its steps have jumped over.
    if (!near && (targetUnit || !selfMissileObject->mover.HasPassed(goal))) return;
    TracePlace(selfMissileObject->object->name, selfMissileObject->Position());
    TracePlace(targetUnit ? std::string_view(targetUnit->object->name) : "", goal);
    Report();
}
