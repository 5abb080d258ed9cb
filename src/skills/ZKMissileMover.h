#pragma once

#include "engine/base/Math.h"

class ZKMissileObject;
class ZKUnitEntity;

/// Puts a missile somewhere new in each step: straight on, after a unit, or on it.
class ZKMissileMover {
public:
    enum class MoverType { Invalid, Attached, MoveWithSpeed, FollowTargetWithSpeed };

    explicit ZKMissileMover(ZKMissileObject* missile) : selfMissile(missile) {}

    void Init() { StopMoving(); }
    void InitializeWithAttachedType(ZKUnitEntity* target, float yOffset);
    void InitializeWithMoveType(engine::Vector3 velocity);  // units per second
    /// Never passes the point that it aims at; a dead target is followed to where it lies.
    void InitializeWithFollowingType(ZKUnitEntity* target, float speed, bool hitPoint);
    void StartMoving() { isActive = true; }
    void StopMoving() { isActive = false; }
    void WorkProcess();
    void CalculateRotationRightNow();  // faces as the next step will

    ZKUnitEntity* GetTarget() const { return entityTarget; }
    bool HasPassed(engine::Vector3 point) const;  // flies straight, and away from it

    // Kept from flight to flight: each launch sets the ones that it uses.
    engine::Vector3 speedVecPerSecond;
    float speedFloatPerSec = 0;
    MoverType currentMoverType = MoverType::Invalid;
    ZKUnitEntity* entityTarget = nullptr;
    float yOffset = 0;
    bool isFollowingHitPoint = false;

    bool isActive = false;
    ZKMissileObject* selfMissile;

private:
    engine::Vector3 WayToTarget() const;
};
