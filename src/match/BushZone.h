#pragma once

#include <algorithm>
#include <vector>

class ZKUnitEntity;
namespace engine {
class Object;
}

/// A bush: hides its units from the other team until one of theirs stands in it too.
class BushZone {
public:
    void Initialize(engine::Object*, int) {}  // its box, and its number in the world's list
    void UpdateStep(float) {}
    void RemoveUnit(ZKUnitEntity* unit) {
        includedUnits.erase(std::remove(includedUnits.begin(), includedUnits.end(), unit), includedUnits.end());
    }
    const std::vector<ZKUnitEntity*>& IncludedUnits() const { return includedUnits; }

    std::vector<ZKUnitEntity*> includedUnits;
};
