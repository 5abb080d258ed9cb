#pragma once

#include "sim/ZKComponentBase.h"

/// Marks a unit that is an item. Units of a match have none.
class ZKComponent_Item : public ZKComponentBase {
public:
    void SetType() override { type = ITEM; }
};
