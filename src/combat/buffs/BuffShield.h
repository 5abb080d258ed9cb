#pragma once

#include <functional>

#include "combat/ZKBuffBase.h"

/// Blocks one skill and sends a part of it back. Does so through two buffs of its own, and all three end together.
class BuffShield : public ZKBuffBase {
public:
    using Callback = std::function<void()>;

    BuffShield() : ZKBuffBase(ZKBuffDefine::Shield) {}

    void OnBuffAffectStart() override;
    void EndBuff();
    void RemoveAtOnce();

    Callback callback;  // when the shield is gone
    float reflectRate = 0.5f;
    float reduceRate = 100;  // percent
};
