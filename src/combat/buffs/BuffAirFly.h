#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Throws a unit up; it lands where it stood.
class BuffAirFly : public ModifierBuff {
public:
    BuffAirFly() : ModifierBuff(ZKBuffDefine::AirFly) { totalDuration = 1; }

    void OnBuffAffectStart() override;
    // These move the unit, on every client alike.
    void OnBuffVisualStart() override { StartYPos = 0; }
    void OnBuffVisualProcess() override;
    void OnBuffVisualEnd() override;

    float StartYPos = 0;
    float JumpSpeed = 10;

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Stunned}}; }

private:
    void SetHeight(float y) const;
};
