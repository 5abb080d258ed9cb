#pragma once

#include <functional>

#include "engine/base/Math.h"

class ZKMissileObject;
class ZKUnitEntity;

/// Tells a skill when its missile has reached a unit or a point.
class ZKRangeChecker {
public:
    using CloseToTargetCallback = std::function<void(ZKRangeChecker&)>;

    explicit ZKRangeChecker(ZKMissileObject* missile) : selfMissileObject(missile) {}

    void Init();
    void SetDistCheckingTarget(ZKUnitEntity* target, bool hitPosition);
    void SetTargetPosition(engine::Vector3 point);
    void SetMaxDistance(engine::Vector3 direction, float distance);  // from where the missile is now
    void SetDistanceTolerance(float distance) { toleranceDistSqrt = distance * distance; }
    void SetReceiver(CloseToTargetCallback callback) { receiveCallback = std::move(callback); }
    void StartDistChecking() { isActive = receiveCallback != nullptr; }
    /// Calls the receiver at most once a start: on arrival, and when the target is dead.
    void WorkProcess();

    ZKMissileObject* GetParentMissileObject() const { return selfMissileObject; }
    ZKUnitEntity* GetTargetUnit() const { return targetUnit; }

    ZKMissileObject* selfMissileObject;
    ZKUnitEntity* targetUnit = nullptr;
    bool isActive = false;

    // Kept from flight to flight: each launch sets the ones that it uses.
    engine::Vector3 targetPositionOnly;  // without a target unit
    float toleranceDistSqrt = 0;         // the square
    CloseToTargetCallback receiveCallback;
    bool isHitPosition = false;

private:
    void Report();
};
