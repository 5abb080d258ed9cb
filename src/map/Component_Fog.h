#pragma once

#include "data/GameTerms.h"
#include "map/FOWSystem.h"
#include "sim/ZKComponentBase.h"

/// Knows which side sees its unit, and lets the unit's own side see around it.
class Component_Fog : public ZKComponentBase {
public:
    enum class RevealForceMode { MyTeam, Always, Never, AddBlue, AddRed };

    void SetType() override { type = FOG; }
    bool Initialize() override;
    void UpdateStep(float fixedTime) override;

    // Without a fog system everybody sees everything.
    bool IsVisible(GameTerms::Team requesterForceCode) const;
    bool IsVisible(FOWSystem::RevealForce force) const;

    void CreateRevealer();
    void SetRevealForceMode(RevealForceMode mode);
    void StopRevealer() { isActive = false; }
    void RestartRevealer();

    FOWSystem::RevealerRef revealer;  // made once; none on a battlefield without fog
    bool isVisible[2] = {};           // to Blue, to Red
    float range = 0;                  // how far it sees
    bool isActive = false;            // the revealer follows the unit
};
