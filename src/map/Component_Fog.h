#pragma once

#include "data/GameInfo.h"
#include "sim/ZKComponentBase.h"

/// Knows which team sees its unit, and lets the unit's own team see around it.
class Component_Fog : public ZKComponentBase {
public:
    void SetType() override { type = FOG; }

    bool IsVisible(GameInfo::Team) const { return true; }  // everybody without a fog system
    void StopRevealer() {}
    void RestartRevealer() {}
};
