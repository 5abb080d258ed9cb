#pragma once

#include "sim/ZKComponentBase.h"

/// Holds the place of a unit's effects among its components.
class ZKComponent_Effect : public ZKComponentBase {
public:
    void SetType() override { type = EFFECT; }
};
