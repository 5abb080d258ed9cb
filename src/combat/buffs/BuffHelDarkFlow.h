#pragma once

#include "combat/buffs/ModifierBuff.h"

/// While it lasts, default attacks call their owner's final skill.
class BuffHelDarkFlow : public ModifierBuff {
public:
    BuffHelDarkFlow() : ModifierBuff(ZKBuffDefine::Hel_DarkFlow) {}

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::LightningClub}}; }
};
