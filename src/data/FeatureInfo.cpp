#include "data/FeatureInfo.h"

std::shared_ptr<const FeatureInfo> FeatureInfo::Load() {
    return nullptr;
}

static const FeatureInfo::Item* At(const FeatureInfo::Type& group, int i) {
    return i >= 0 && i < FeatureInfo::MAX_TYPE ? &group.item[i] : nullptr;
}
static const FeatureInfo::Item* At(const std::array<FeatureInfo::Type, FeatureInfo::MAX_TYPE>& groups, int first,
                                   int i) {
    return first >= 0 && first < FeatureInfo::MAX_TYPE ? At(groups[first], i) : nullptr;
}

const FeatureInfo::Item* FeatureInfo::GetFirst(int i) const {
    return At(step1, i);
}
const FeatureInfo::Item* FeatureInfo::GetSecond(int firstIdx, int i) const {
    return At(step2, firstIdx, i);
}
const FeatureInfo::Item* FeatureInfo::GetThird(int firstIdx, int i) const {
    return At(step3, firstIdx, i);
}
const FeatureInfo::Item* FeatureInfo::GetItem(int step, int firstIdx, int i) const {
    return step == 1 ? GetFirst(i) : step == 2 ? GetSecond(firstIdx, i) : GetThird(firstIdx, i);
}
