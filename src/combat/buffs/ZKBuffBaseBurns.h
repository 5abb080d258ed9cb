#pragma once

#include "combat/ZKBuffBase.h"
#include "ui/HeldEffect.h"

/// Burns a share of the greatest life away, three times, about a second apart.
class ZKBuffBaseBurns : public ZKBuffBase {
public:
    ZKBuffBaseBurns() : ZKBuffBase(ZKBuffDefine::Burns) {}
    explicit ZKBuffBaseBurns(float lifeBurns)
        : ZKBuffBase(ZKBuffDefine::Burns), damageRate(lifeBurns), damageCount(3) {}

    void OnBuffAffectStart() override { effectTime = 0; }
    void OnBuffAffectProcess() override;
    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override;

    float damageRate = 0;  // of the maximum life, each time
    float effectTime = 1;  // seconds since the last time
    int damageCount = 0;   // times left
    HeldEffect meshEffectObj;
};
