#pragma once

#include "combat/ZKBuffBase.h"

/// A pool that pays for hits before the life of its unit does.
class BuffAbsorbDamage : public ZKBuffBase {
public:
    explicit BuffAbsorbDamage(float damage) : ZKBuffBase(ZKBuffDefine::AbsorbDamage), totalDamage(damage) {}

    void OnBuffAffectProcess() override;  // ends with the pool
    float AbsorbDamage(float damage);     // answers what gets through

    float totalDamage;  // left
};
