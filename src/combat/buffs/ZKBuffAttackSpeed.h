/*
 * Holds one attack speed modifier on the carrier, constant or percent as `valueType` says, and
 * shows an effect only when the change is negative.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Changes the attack speed.
class ZKBuffAttackSpeed : public ModifierBuff {
public:
    static constexpr float DEFAULT_DURATION = 3.5f;

    ZKBuffAttackSpeed() : ModifierBuff(ZKBuffDefine::ChangeAttackSpeed) {}

    float addSpeed = 0;
    ValueType valueType = ValueType::AddConstant;

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::ChangeAttackSpeed, valueType, addSpeed}}; }
    View Effect() const override {
        if (addSpeed >= 0) return {};
        // The effect ends by itself after 15 seconds, or with the buff if that comes sooner.
        return {.effect = "SlowEffect", .seconds = 15, .asLargeAsUnit = true};
    }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffSlowTarget\nBuffID : {0}\n{1} > {2}\nAddSpeed : {3}",
                "\nOnBuffAffectEnd : ZKBuffSlowTarget\nBuffID : {0}\n{1} > {2}", addSpeed};
    }
};
