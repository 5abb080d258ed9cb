#pragma once

#include <vector>

/// Which upgrades a computer's hero takes as it levels up.
struct AIFeature {
    struct FeatureData {
        int level = 0;  // hero level at which it is taken
        int slot = 0;
        int feature = 0;
    };
    std::vector<FeatureData> featureList;
};

void RegisterAIFeature();
