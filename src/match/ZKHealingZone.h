#pragma once

/// A base's sanctuary: heals its own heroes and kills the others.
class ZKHealingZone {
public:
    void UpdateStep(float) {}
};
