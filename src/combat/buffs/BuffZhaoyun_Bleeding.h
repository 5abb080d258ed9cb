#pragma once

#include "combat/buffs/TickingBuff.h"

/// A bleeding that grows with every hit.
class BuffZhaoyun_Bleeding : public TickingBuff {
public:
    explicit BuffZhaoyun_Bleeding(int count) : TickingBuff(ZKBuffDefine::Zhaoyun_Bleeding), overlapCount(count) {}

    void OnBuffAffectStart() override;
    int OverlapCount() const { return overlapCount; }

    int overlapCount;  // how often it was put on top of itself
};
