#pragma once

#include "combat/buffs/ModifierBuff.h"

/// The red monster's might: curses whoever its owner strikes.
class BuffRedEffect : public ModifierBuff {
public:
    BuffRedEffect() : ModifierBuff(ZKBuffDefine::RedEffect) {}

    void OnDefaultAttack(ZKUnitEntity* target) override { OnBuffDefaultAttack(target); }
    void OnBuffDefaultAttack(ZKUnitEntity* target);

protected:
    View Effect() const override { return {.effect = "RedBuffEffect"}; }
};
