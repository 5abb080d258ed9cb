#pragma once

#include "combat/buffs/ModifierBuff.h"

/// The blue monster's might: skills come back sooner, and so does mana.
class BuffBlueEffect : public ModifierBuff {
public:
    BuffBlueEffect() : ModifierBuff(ZKBuffDefine::BlueEffect) {}

    float coolTimeRate = 0, manaRegenRate = 0;  // percent

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeConcentration, ValueType::AddConstant, coolTimeRate},
                {Type::ChangeMPRecoveryRate, ValueType::AddPercent, manaRegenRate}};
    }
    View Effect() const override { return {.effect = "BlueBuffEffect"}; }
};
