#pragma once

#include <array>

#include "engine/interface/Lists.h"
#include "engine/interface/Widgets.h"

/// The marks on a life bar. They stand at the tenths of it, where the layout puts them.
class Graduation : public engine::Component {
public:
    void Init() { lifeBarWidth = lifeBar ? static_cast<int>(lifeBar->size.x) : 0; }
    void SetLiftPoint(int hp) { storedHP = hp; }

    engine::Ref<engine::Sprite> lifeBar;
    engine::Ref<engine::Grid> grid;
    std::array<engine::Ref<engine::Object>, 9> gradations;
    int lifeBarWidth = 0;  // interface units
    int storedHP = 0;      // the unit's maximum
};

void RegisterGraduation();
