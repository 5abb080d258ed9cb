#pragma once

#include <vector>

#include "engine/scene/Object.h"

class ZKGamePlay_TeamInfo;
class ZKUnitEntity;
namespace engine {
class BoxCollider;
}

/// A bush: hides its units from the other team until one of theirs stands in it too. The world updates it once a turn.
class BushZone {
public:
    void Initialize(engine::Object* bush, int number);
    void UpdateStep(float fixedTime);
    bool IsInBushArea(engine::Vector3 point) const;
    void RemoveUnit(ZKUnitEntity* unit) { std::erase(includedUnits, unit); }
    const std::vector<ZKUnitEntity*>& IncludedUnits() const { return includedUnits; }

    engine::Ref<engine::Object> selfTransform;
    engine::Ref<engine::BoxCollider> bushZone;
    engine::Bounds bushBounds;  // as it stood at the start
    int id = -1;                // its place in the world's list
    std::vector<ZKUnitEntity*> includedUnits;

private:
    void Update(ZKUnitEntity& unit);
};
