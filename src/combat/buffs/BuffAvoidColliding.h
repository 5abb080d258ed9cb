#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Lets a unit walk through others.
class BuffAvoidColliding : public ModifierBuff {
public:
    BuffAvoidColliding() : ModifierBuff(ZKBuffDefine::AvoidColliding) {}

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::AvoidColliding}}; }
};
