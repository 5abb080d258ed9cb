#pragma once

#include "data/GameInfo.h"

namespace engine {
class Object;
}

/// A base's sanctuary: heals its own heroes and kills the others.
class ZKHealingZone {
public:
    void Initialize(engine::Object*, GameInfo::Team) {}  // its box, and whose it is
    void UpdateStep(float) {}
};
