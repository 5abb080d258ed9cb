#pragma once

#include "engine/Ref.h"
#include "sim/ZKUnitEntity.h"

/// Touches on the ground and on units: where the player's champion walks and whom it attacks.
class ZKClickLandAndMove {
public:
    /// Off while a skill is being aimed: touches then neither move, nor attack, nor drag the camera.
    static void SetPriorityTouchActive(bool) {}
    /// Whom touches move.
    static engine::Ref<ZKUnitEntity>& unitEntity() { return *unit; }

private:
    static inline engine::Single<engine::Ref<ZKUnitEntity>> unit;
};
