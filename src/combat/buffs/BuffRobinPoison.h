#pragma once

#include "combat/buffs/TickingBuff.h"

/// One of two poisons, which a unit may carry together.
class BuffRobinPoison : public TickingBuff {
public:
    enum class BuffType { Poison1, Poison2 };

    explicit BuffRobinPoison(BuffType type)
        : TickingBuff(type == BuffType::Poison1 ? ZKBuffDefine::Robin_Poison : ZKBuffDefine::Robin_Poison2) {}

protected:
    View Effect() const override { return {.effect = "Hero_Robin_Skill1_Poison", .socket = Socket::Center}; }
};
