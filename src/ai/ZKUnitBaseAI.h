#pragma once

class ZKUnitEntity;

/// What all agents can do: find targets, attack, walk.
class ZKUnitBaseAI {
public:
    /// Which lane a unit walks.
    enum RouteDirection : int { Invalid, North, South, Middle };

    virtual ~ZKUnitBaseAI() = default;

    /// The enemy that the attack button aims at. Reads the screen: for the local player's input alone.
    ZKUnitEntity* GetNearest() { return nullptr; }
    void MovingStoppedEvent() { isMoving = false; }  // by the pathfinder: arrived, or stopped
    void AutoMovingStopInit() { isMoving = false; }

    RouteDirection currentRouteDirection = Invalid;
    ZKUnitEntity* onTargetUnit = nullptr;  // whom it fights
    bool isMoving = false;
};
