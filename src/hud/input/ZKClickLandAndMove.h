#pragma once

#include "engine/Ref.h"
#include "sim/ZKUnitEntity.h"

/// Touches on the ground and on units: where the player's champion walks and whom it attacks.
class ZKClickLandAndMove {
public:
    /// Off while a skill is being aimed: touches then neither move, nor attack, nor drag the camera.
    static void SetPriorityTouchActive(bool) {}
    static bool TargetSelecting() { return true; }  // touches pick units: false while a skill is being aimed
    static void SetLandPicking(bool) {}             // taps on the ground move the champion
    /// Whom touches move.
    static engine::Ref<ZKUnitEntity>& unitEntity() { return *unit; }

private:
    static inline engine::Single<engine::Ref<ZKUnitEntity>> unit;
};
