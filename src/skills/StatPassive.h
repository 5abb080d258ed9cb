#pragma once

#include "sim/ZKUnitEntity.h"

/// What two champions gain by nature, apart from their table rows.
class StatPassive {
public:
    static constexpr float PassiveChiwoo(float physicalDefence) { return 0.1f * physicalDefence; }
    static float PassiveRobin(const ZKUnitEntity* unit) { return 0.01f * static_cast<float>(unit->level); }
};
