/*
 * Holds a unit with the Stunned modifier alone; this class names no default duration, so the
 * length is left to whoever adds the buff.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Holds a unit where it is.
class ZKBuffUnableToMove : public ModifierBuff {
public:
    ZKBuffUnableToMove() : ModifierBuff(ZKBuffDefine::UnableToMove) {}

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Stunned}}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffUnableToMove\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : ZKBuffUnableToMove\nBuffID : {0}\n{1} > {2}"};
    }
};
