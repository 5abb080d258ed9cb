#pragma once

class ZKUnitEntity;

/// What all agents can do: find targets, attack, walk.
class ZKUnitBaseAI {
public:
    virtual ~ZKUnitBaseAI() = default;

    /// The enemy that the attack button aims at. Reads the screen: for the local player's input alone.
    ZKUnitEntity* GetNearest() { return nullptr; }
    void MovingStoppedEvent() { isMoving = false; }  // by the pathfinder: arrived, or stopped
    void AutoMovingStopInit() { isMoving = false; }

    bool isMoving = false;
};
