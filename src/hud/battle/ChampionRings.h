#pragma once

#include <vector>

#include "engine/scene/Object.h"

class ZKGamePlay_TeamInfo;
class ZKUnitEntity;

/// Rings on the ground: a broad one under the player's champion, a thin one under every other, in the colour of his
/// bar, and one with brackets under whom the player's champion attacks, for as long as he does.
class ChampionRings : public engine::Component {
public:
    static constexpr int Order = 10;  // after the camera

    using Ring = engine::Ref<engine::Object>;

    void LateFrame() override;

    Ring own, ally, enemy, attacked;  // from the layout; those of allies and enemies are copied

private:
    ZKUnitEntity* AttackedBy(const ZKUnitEntity& hero);
    void ShowSide(const ZKGamePlay_TeamInfo* side, const Ring& model, std::vector<Ring>& rings,
                  const ZKUnitEntity* victim);
    std::vector<Ring> allies, enemies;
    engine::Ref<ZKUnitEntity> victim;
    float pause = 0;  // seconds since he last struck or chased it
};

void RegisterChampionRings();
