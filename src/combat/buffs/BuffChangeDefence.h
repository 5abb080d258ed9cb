/*
 * Turns the chosen kind and a single percentage into one or two stat modifiers, which the base
 * class asks for through Modifiers().
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Changes one kind of defence, or both.
class BuffChangeDefence : public ModifierBuff {
public:
    enum class ChangeType { Magic, Physic, Both };

    BuffChangeDefence(ChangeType type, float rate)
        : ModifierBuff(ZKBuffDefine::BuffChangeDefence), defenceIncreaseRate(rate), changeType(type) {}

    float defenceIncreaseRate;  // percent
    ChangeType changeType;

protected:
    std::vector<Modifier> Modifiers() const override {
        std::vector<Modifier> all;
        // Each test rules out the opposite kind, so Both passes the two of them and the same rate
        // goes into two modifiers.
        if (changeType != ChangeType::Physic)
            all.push_back({Type::ChangeMagicalDefence, ValueType::AddPercent, defenceIncreaseRate});
        if (changeType != ChangeType::Magic)
            all.push_back({Type::ChangePhysicalDefence, ValueType::AddPercent, defenceIncreaseRate});
        return all;
    }
};
