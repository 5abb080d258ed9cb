#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Knocks a unit away from a point, or pulls it there. Against a wall it is stunned.
class BuffHitFly : public ModifierBuff {
public:
    BuffHitFly() : ModifierBuff(ZKBuffDefine::BuffHitFly) {}

    // These move the unit, on every client alike.
    void OnBuffVisualStart() override;
    void OnBuffVisualProcess() override;
    void OnBuffVisualEnd() override;

    float pushDist = 6;  // from the centre
    float pushSpeed = 10;
    engine::Vector3 damageCenter;
    bool isPull = false;
    engine::Vector3 finalDestination, startPos, goalDestination, temPos;
    bool isBlocked = false;            // the way to the goal
    float arrivalTime = 0, eTime = 0;  // seconds
    bool locker = false;               // the jump has begun

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Stunned}}; }
};
