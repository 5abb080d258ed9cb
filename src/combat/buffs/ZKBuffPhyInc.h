/*
 * Carries the numbers of a physical damage bonus under the same buff code as ZKBuffStoneSkin,
 * which carries only a look.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Raises the physical damage.
class ZKBuffPhyInc : public ModifierBuff {
public:
    ZKBuffPhyInc() : ModifierBuff(ZKBuffDefine::Effect_StoneSkin) {}

    float phyIncValue = 0;
    // Decides how phyIncValue is read: by default 20 means 20 percent. The trace prints the number
    // without this unit.
    ValueType valueType = ValueType::AddPercent;

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::ChangePhysicalDamage, valueType, phyIncValue}}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffPhyIncrease\nBuffID : {0}\n{1} > {2}\nphyIncValue : {3}",
                "\nOnBuffAffectEnd : ZKBuffPhyIncrease\nBuffID : {0}\n{1} > {2}", phyIncValue};
    }
};
