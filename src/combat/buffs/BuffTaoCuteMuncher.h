#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Heals its carrier while it hides in a bush.
class BuffTaoCuteMuncher : public ModifierBuff {
public:
    BuffTaoCuteMuncher() : ModifierBuff(ZKBuffDefine::Tao_CuteMuncher) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override { SwitchOff(); }

    float hpRegenRate = 0;  // percent; counts from the next bush on
    float hpRatio = 0;      // of the maximum life
    int buffID1 = -1, buffID2 = -1;
    bool buffOn = false;

private:
    void SwitchOff();
};
