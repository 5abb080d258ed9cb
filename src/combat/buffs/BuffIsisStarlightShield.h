/*
 * Adds two independent amounts to physical and magical defence and shows a shield at the carrier's
 * centre.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Starlight that strengthens both defences.
class BuffIsisStarlightShield : public ModifierBuff {
public:
    BuffIsisStarlightShield() : ModifierBuff(ZKBuffDefine::Isis_StarlightShield) {}

    // Points, not percent. While they stay 0 the modifiers add nothing, so the creator has to set
    // them.
    float physicalDefence = 0, magicalDefence = 0;

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangePhysicalDefence, ValueType::AddConstant, physicalDefence},
                {Type::ChangeMagicalDefence, ValueType::AddConstant, magicalDefence}};
    }
    View Effect() const override { return {.effect = "Hero_Isis_Skill2_Shield", .socket = Socket::Center}; }
};
