#pragma once

#include "combat/ZKBuffBase.h"

/// Takes a share of a unit's greatest life and mana, once.
class ZKBuffBaseDamaging : public ZKBuffBase {
public:
    ZKBuffBaseDamaging() : ZKBuffBase(ZKBuffDefine::BaseDealing) {}
    ZKBuffBaseDamaging(float lifeRatio, float magicRatio, ZKUnitEntity* target)
        : ZKBuffBase(ZKBuffDefine::BaseDealing), Ratio_Life(lifeRatio), Ratio_Magic(magicRatio), Target(target) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectEnd() override;

    float Ratio_Life = 0, Ratio_Magic = 0;  // percent
    ZKUnitEntity* Target = nullptr;         // who loses them
};
