#pragma once

#include "combat/ZKBuffBase.h"

/// Gives a share of the greatest life and mana back in every step.
class ZKBuffBaseHealing : public ZKBuffBase {
public:
    ZKBuffBaseHealing() : ZKBuffBase(ZKBuffDefine::BaseHealing) {}
    ZKBuffBaseHealing(float lifeRatio, float magicRatio)
        : ZKBuffBase(ZKBuffDefine::BaseHealing), recoveryRatio_Life(lifeRatio), recoveryRatio_Magic(magicRatio) {}

    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override;

    float recoveryRatio_Life = 0, recoveryRatio_Magic = 0;  // of the maximum, a second
};
