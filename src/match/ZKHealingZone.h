#pragma once

#include <vector>

#include "data/GameTerms.h"
#include "engine/scene/Object.h"

class ZKUnitEntity;
namespace engine {
class BoxCollider;
}

/// A base's sanctuary: heals its own heroes and kills the others. It looks once a second.
class ZKHealingZone {
public:
    static constexpr float DELAY_TIME = 1;  // seconds

    void Initialize(engine::Object* area, GameTerms::Team force);
    void UpdateStep(float fixedTime);
    bool IsInSantuaryArea(engine::Vector3 point) const;
    /// Whether a unit stands in its own one, noticed or not yet. Whoever followed it there would die.
    static bool Shelters(const ZKUnitEntity& unit);

    std::vector<ZKUnitEntity*> enterUnitList;  // own heroes inside
    bool buffEnable = true;                    // it speeds them up too
    GameTerms::Team forceCode = GameTerms::Neutral;
    float currentDelay = 0;  // seconds since the last look
    engine::Ref<engine::Object> selfTransform;
    engine::Ref<engine::BoxCollider> healingZone;

private:
    void Welcome(ZKUnitEntity& hero);
    void PunishIntruders() const;
    void SeeOff();
};
