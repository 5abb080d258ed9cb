#pragma once

#include "combat/buffs/TickingBuff.h"

/// What the red monster's might does to whom its owner strikes: slow for two seconds, hurt for three.
class BuffRedEffectCurse : public TickingBuff {
public:
    BuffRedEffectCurse() : TickingBuff(ZKBuffDefine::RedEffectCurse) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override;

    int slowMoveInstance = -1;
    float slowMoveSpeed = 0;  // percent
    float slowMoveTime = 2;   // seconds
    int dotDamageCount = 1;   // the second of the next hit

protected:
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : BuffRedEffectCurse\n{1} > {2}\nAddSpeed : {3}",
                "\nOnBuffAffectEnd : BuffRedEffectCurse : {2}", slowMoveSpeed};
    }
};
