/*
 * Feeds addSpeed into one percentage modifier, so the same class serves for haste and for slowing.
 * The sign also decides the look: only a negative value brings an effect.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Changes the speed of walking by a percentage.
class ZKBuffMoveSpeed : public ModifierBuff {
public:
    static constexpr float DEFAULT_DURATION = 3.5f;

    ZKBuffMoveSpeed() : ModifierBuff(ZKBuffDefine::SlowTarget) {}

    WalkLook LookOfWalk() const override { return {.clip = walkClip}; }

    float addSpeed = 0;  // percent
    std::string customEffectName;
    std::string_view walkClip{};  // of a literal; empty: it runs

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeMoveSpeed, ValueType::AddPercent, addSpeed}};
    }
    // With addSpeed at -30 the slow shows customEffectName, or "DebuffSlow" if that is empty; at 0
    // or 20 the view stays empty.
    View Effect() const override {
        if (addSpeed >= 0) return {};
        return {.effect = customEffectName.empty() ? "DebuffSlow" : customEffectName, .asLargeAsUnit = true};
    }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffMoveSpeed\n{1} > {2}\nAddSpeed : {3}",
                "\nOnBuffAffectEnd : ZKBuffSlowTarget\n{1} > {2}", addSpeed};
    }
};
