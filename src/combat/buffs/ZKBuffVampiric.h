/*
 * Pairs the Vampiric modifier with a rate that the start and end hooks add and remove, so several
 * such buffs add up.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Gives a part of the damage dealt back as life.
class ZKBuffVampiric : public ModifierBuff {
public:
    ZKBuffVampiric() : ModifierBuff(ZKBuffDefine::Vampiric) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectEnd() override;
    void OnBuffVisualStart() override { TellSpeedUp(); }
    void OnBuffVisualEnd() override { TellSpeedUp(); }

    float vampiricRate = 0;

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Vampiric}}; }

private:
    // Sends the same "SpeedUp" message at start and end; a unit without an animation component is
    // skipped.
    void TellSpeedUp() const;
};
