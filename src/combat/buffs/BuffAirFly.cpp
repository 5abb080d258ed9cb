/*
 * Moves the thrown unit along a curve over time and puts it back on height 0 at the end.
 */
#include "combat/buffs/BuffAirFly.h"

#include "sim/ZKUnitEntity.h"

void BuffAirFly::OnBuffAffectStart() {
    ModifierBuff::OnBuffAffectStart();
    PlayIdle();
}

void BuffAirFly::OnBuffVisualProcess() {
    const float t = elapsedTime;
    // With a JumpSpeed of 10 this is 2.55 after half a second and 0.2 after one; OnBuffVisualEnd
    // takes away the rest.
    SetHeight(StartYPos + JumpSpeed * t + t * (t * -9.8f));
}

void BuffAirFly::OnBuffVisualEnd() {
    SetHeight(0);
}

void BuffAirFly::SetHeight(float y) const {
    // Keeps x and z as they are now, so only the height changes.
    const engine::Vector3 position = victim->Position();
    victim->SetPosition({position.x, y, position.z});
}
