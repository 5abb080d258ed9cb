#include "data/FeatureInfo.h"

std::shared_ptr<const FeatureInfo> FeatureInfo::Load() {
    return nullptr;
}
