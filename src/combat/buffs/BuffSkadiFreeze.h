#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Freezes a unit in a block of ice.
class BuffSkadiFreeze : public ModifierBuff {
public:
    BuffSkadiFreeze() : ModifierBuff(ZKBuffDefine::Skadi_Freeze) {}

    void OnBuffVisualStart() override;

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Stunned}}; }
};
