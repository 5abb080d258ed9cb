#pragma once

#include "combat/ZKBuffBase.h"

/// Drains life and mana in every step.
class ZKBuffBaseBleeding : public ZKBuffBase {
public:
    ZKBuffBaseBleeding() : ZKBuffBase(ZKBuffDefine::Bleeding) {}
    ZKBuffBaseBleeding(float life, float magic)
        : ZKBuffBase(ZKBuffDefine::Bleeding), bleeding_Life(life), bleeding_Magic(magic) {}

    void OnBuffAffectProcess() override;

    float bleeding_Life = 0, bleeding_Magic = 0;  // a second
    float damagePerSec = 0;                       // life taken so far
};
