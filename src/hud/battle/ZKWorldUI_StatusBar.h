#pragma once

#include "engine/Object.h"

class ZKUnitEntity;

/// The bar of life and mana above a unit.
class ZKWorldUI_StatusBar : public engine::Component {
public:
    void SetOwner(ZKUnitEntity*) {}
    void SetScale(engine::Vector2) {}
    void UpdateVisibility() {}
};
