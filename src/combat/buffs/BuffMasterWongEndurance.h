/*
 * Adds increaseDefence to the physical defence as a constant amount, not a percentage, and shows
 * an effect on the carrier; magical defence gets no modifier.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Hardens its carrier for a while.
class BuffMasterWongEndurance : public ModifierBuff {
public:
    BuffMasterWongEndurance() : ModifierBuff(ZKBuffDefine::MasterWongEndurance) {}

    float increaseDefence = 0;

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangePhysicalDefence, ValueType::AddConstant, increaseDefence}};
    }
    View Effect() const override { return {.effect = "Hero_MasterWong_Passive"}; }
};
