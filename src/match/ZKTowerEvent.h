#pragma once

#include "engine/scene/Object.h"
#include "ui/HeldEffect.h"

class ZKComponent_Combat;
class ZKUnitEntity;

/// Shows the local player how near an enemy turret's fire is and at whom it aims, and the ruins of a fallen one.
/// Presentation only.
class ZKTowerEvent : public engine::Component {
public:
    static constexpr const char* OBJECTNAME_RED_CIRCLE = "RedCircle";
    static constexpr const char* OBJECTNAME_YELLOW_CIRCLE = "YellowCircle";
    static constexpr const char* OBJECTNAME_GREEN_CIRCLE = "GreenCircle";
    static constexpr float DELAYTIME_TO_DIE = 1;  // seconds until the ruins show

    enum class CircleColor { none, red, green, yellow };

    void FirstFrame() override;
    void Frame() override;

    bool Initialize();
    void UpdateFeature();
    void CheckRangeByUserHero();
    void CircleOn(CircleColor color, float alpha);

    ZKUnitEntity* owner = nullptr;
    engine::Ref<engine::Object> aliveModel, deadModel;
    ZKComponent_Combat* combatComponent = nullptr;
    float delayedDeath = DELAYTIME_TO_DIE;  // left until the ruins show
    bool started = false, Initialized = false;
    float sqrAttackRange = 0;  // and a bit more
    engine::Ref<engine::Object> redCircle, yellowCircle, greenCircle;
    CircleColor curCircleColor = CircleColor::none;
    float curCircelAlpha = -1;  // below 0: nothing was asked for yet
    HeldEffect aliveEffect;

private:
    void MakeRuins();
    void MakeRangeMarker();
    void Light();
};
