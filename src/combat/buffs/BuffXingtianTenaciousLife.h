#pragma once

#include "combat/ZKBuffBase.h"

/// Turns its carrier's defence into regeneration: written into his passive's stats, where it stays.
class BuffXingtianTenaciousLife : public ZKBuffBase {
public:
    BuffXingtianTenaciousLife() : ZKBuffBase(ZKBuffDefine::Xingtian_TenaciousLife) {}

    void OnBuffAffectStart() override;

    float adRatio = 0;
};
