#pragma once

#include "engine/scene/Object.h"

/// Takes the player's champion home.
class ZKUIButton_TownPortal : public engine::Component {
public:
    void Frame() override;  // grey while he is dead
    void OnClick();
};

void RegisterZKUIButton_TownPortal();
