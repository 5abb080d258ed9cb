#pragma once

#include "combat/ZKBuffBase.h"

/// Turns a unit's skin to stone. Only to be looked at.
class ZKBuffStoneSkin : public ZKBuffBase {
public:
    ZKBuffStoneSkin() : ZKBuffBase(ZKBuffDefine::Effect_StoneSkin) {}
};
