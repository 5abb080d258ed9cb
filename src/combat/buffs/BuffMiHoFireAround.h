/*
 * Gives its carrier a percentage of move speed and shows a fire effect on it.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Fires that circle their carrier and make it quick.
class BuffMiHoFireAround : public ModifierBuff {
public:
    explicit BuffMiHoFireAround(float moveSpeed)
        : ModifierBuff(ZKBuffDefine::Miho_FireAround), moveSpeedValue(moveSpeed) {}

    // Used both as the modifier's amount and as the value for {3} in the start trace, so the log
    // shows the speed that was asked for.
    float moveSpeedValue;  // percent

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeMoveSpeed, ValueType::AddPercent, moveSpeedValue}};
    }
    View Effect() const override { return {.effect = "Hero_Miho_Skill3_Fire"}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : BuffMiHoFireAround\n{1} > {2}\nAddSpeed : {3}",
                "\nOnBuffAffectEnd : BuffMiHoFireAround : {2}", moveSpeedValue};
    }
};
