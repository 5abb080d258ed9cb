/*
 * Blocks a unit's actions with one Silence modifier and marks it with an effect at the top of the
 * model.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Keeps a unit from using skills and attacks.
class ZKBuffSilenceTarget : public ModifierBuff {
public:
    static constexpr float DEFAULT_DURATION = 3.5f;

    ZKBuffSilenceTarget() : ModifierBuff(ZKBuffDefine::Silence) {}

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Silence}}; }
    View Effect() const override {
        // A model without a top socket shows nothing, but is silenced all the same.
        if (!Point(Socket::Top)) return {};
        // A fixed time, not taken from the buff's duration as in ZKBuffParalyze.
        return {.effect = "SlowEffect", .seconds = 15, .asLargeAsUnit = true};
    }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffSilenceTarget\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : ZKBuffSilenceTarget\nBuffID : {0}\n{1} > {2}"};
    }
};
