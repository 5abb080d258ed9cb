/*
 * Silences the carrier and steers it towards the shooter, under an effect whose name can be
 * chosen.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Makes a unit run after who taunted it.
class BuffRidicule : public ModifierBuff {
public:
    BuffRidicule() : ModifierBuff(ZKBuffDefine::Ridicule) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override;

    // Read at the visual start; when it is empty, no effect is shown.
    std::string customEffect;  // name

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Silence}}; }
    View Effect() const override { return {.effect = customEffect, .socket = Socket::Top}; }
};
