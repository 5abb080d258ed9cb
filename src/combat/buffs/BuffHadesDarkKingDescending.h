#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Lowers the magical defence of the enemies around its carrier.
class BuffHadesDarkKingDescending : public ModifierBuff {
public:
    struct TargetUnit {
        bool isUsed = false;
        ZKUnitEntity* unit = nullptr;
        int buffId = -1;
        HeldEffect effect;
    };

    BuffHadesDarkKingDescending() : ModifierBuff(ZKBuffDefine::Hades_DarkKingDescending) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override { ClearAllBuff(); }

    void ApplyAffect();  // to whoever is near now
    void ClearAllBuff();

    float radius = 49;  // squared
    float buffValue = 0;
    float processTime = 0;                   // seconds since it looked last
    std::vector<TargetUnit> targetUnitList;  // used again from the front
};
