/*
 * Lowers the recovery of life and mana by one shared percentage, so that both change alike. The
 * effect is chosen apart from this and may be missing while the modifiers still work.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Takes the regeneration of life and mana away.
class ZKBuffParalyze : public ModifierBuff {
public:
    static constexpr float DEFAULT_DURATION = 30;

    ZKBuffParalyze() : ModifierBuff(ZKBuffDefine::Paralyze) {}

    void OnBuffAffectEnd() override;

    // Negative because it is added: -100 takes off the full rate, -50 half of it.
    float amount = -100;  // percent

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeHPRecoveryRate, ValueType::AddPercent, amount},
                {Type::ChangeMPRecoveryRate, ValueType::AddPercent, amount}};
    }
    View Effect() const override;
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffParalyze\nBuffID : {0}\n{1} > {2}\nAmount : {3}",
                "\nOnBuffAffectEnd : ZKBuffParalyze\nBuffID : {0}\n{1} > {2}", amount};
    }
};
