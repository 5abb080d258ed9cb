#pragma once

#include "ai/ZKUnitBaseAI.h"
#include "engine/Math.h"

/// Guards its camp.
class ZKMonsterAI : public ZKUnitBaseAI {
public:
    void SetOriginalPosition(engine::Vector3) {}  // its home
    void HittingGolem(ZKUnitEntity*) {}           // it was hit by that unit
};
