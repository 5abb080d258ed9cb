#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Stuns a unit.
class BuffStun : public ModifierBuff {
public:
    BuffStun() : ModifierBuff(ZKBuffDefine::Stun) {}

    void OnBuffVisualStart() override;

    ZKMeshEffectWrapper* customEffect = nullptr;  // placed by whoever stuns; else stars over the head

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Stunned}}; }
    View Effect() const override { return {.effect = "DebuffStun", .socket = Socket::Top}; }
};
