#pragma once

#include <array>

#include "data/FeatureInfo.h"
#include "data/ZKStatusData.h"
#include "sim/ZKComponentBase.h"

/// The upgrades that a champion has taken in the match: five slots of three steps, and the stats that they give.
class Component_Feature : public ZKComponentBase {
public:
    struct HeroFeatureSlot {
        int step1 = -1, step2 = -1, step3 = -1;  // chosen index; -1: not taken
    };

    void SetType() override { type = FEATURE; }

    HeroFeatureSlot* GetSlot(int slotNum);                     // null outside
    int GetFeature(int slotNum, int step);                     // -1 outside
    int GetStep(int slotNum);                                  // how many are taken; -1 outside
    void SetFeature(int slotNum, int step, int featureIndex);  // step 0: the next free one
    void ApplyItemStatus(int slotNum, int step, int featureIndex, bool reset);
    void ResetFeature(int slotNum);  // gives 70 % of the money back
    bool HasShoes() const;
    bool CanTake(int step, const FeatureInfo::Item& item) const;  // nobody wears two pairs of shoes

    std::array<HeroFeatureSlot, 5> featureSlot;
    ZKStatusData featureStatus;
};
