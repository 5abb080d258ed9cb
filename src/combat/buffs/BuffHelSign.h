#pragma once

#include "combat/buffs/ModifierBuff.h"

/// A mark: the next default attack of a hero hurts its carrier more and uses it up.
class BuffHelSign : public ModifierBuff {
public:
    BuffHelSign() : ModifierBuff(ZKBuffDefine::Hel_Sign) {}

protected:
    View Effect() const override { return {.effect = "Hero_Hel_Passive", .socket = Socket::Top}; }
};
