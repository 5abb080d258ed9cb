#pragma once

#include "combat/buffs/TickingBuff.h"

/// A poisonous burn that grows with every hit.
class BuffMedusaIgenition : public TickingBuff {
public:
    explicit BuffMedusaIgenition(int count) : TickingBuff(ZKBuffDefine::MedusaIgnition), overlapCount(count) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override { isDinson = false; }

    int OverlapCount() const { return overlapCount; }
    void SetOverlapCount(int count) { overlapCount = count; }

    float apRatio = 0;      // share of the caster's magical damage
    bool isDinson = false;  // has burned
    std::string buff = "Hero_Meidusa_Hit_2";
    int overlapCount;

protected:
    View Effect() const override;
};
