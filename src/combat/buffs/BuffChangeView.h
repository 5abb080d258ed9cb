#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Changes how far a unit sees.
class BuffChangeView : public ModifierBuff {
public:
    explicit BuffChangeView(float view) : ModifierBuff(ZKBuffDefine::ChangeView), newView(view) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectEnd() override;

    float newView;
    float oldView = 0;  // what the unit had with everything counted

protected:
    View Effect() const override { return {.effect = "DebuffBlind", .socket = Socket::Top}; }
};
