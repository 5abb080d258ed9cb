#pragma once

#include "combat/ZKBuffBase.h"

/// Its unit dies after a number of hits, whatever their damage.
class ZKBuffThreeHitDeath : public ZKBuffBase {
public:
    ZKBuffThreeHitDeath() : ZKBuffBase(ZKBuffDefine::ThreeHitDeath) {}

    int remainingHitCount = 9;
};
