#pragma once

#include "engine/scene/Object.h"

class ZKUnitEntity;

/// Rings on the ground: one under the player's champion, one under whom he attacks for as long as he does.
class ChampionRings : public engine::Component {
public:
    static constexpr int Order = 10;  // after the camera

    void LateFrame() override;

    engine::Ref<engine::Object> own, attacked;  // from the layout

private:
    ZKUnitEntity* AttackedBy(const ZKUnitEntity& hero);
    engine::Ref<ZKUnitEntity> victim;
    float pause = 0;  // seconds since he last struck or chased it
};

void RegisterChampionRings();
