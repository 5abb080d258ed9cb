#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Brings the next skill back sooner, and is used up by it.
class BuffReduceSkillCoolTime : public ModifierBuff {
public:
    explicit BuffReduceSkillCoolTime(float rate) : ModifierBuff(ZKBuffDefine::ReduceSkillCoolTime), reduceRate(rate) {}

    float ReduceRatio() const { return reduceRate * 0.01f; }  // what is left of the cool time

    float reduceRate;  // percent

protected:
    View Effect() const override { return {.effect = "Hero_Isis_Passive", .socket = Socket::Center}; }
    Trace Lines() const override { return {"OnBuffStart {0}", "OnBuffEnd {0}"}; }
};
