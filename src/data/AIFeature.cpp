/*
 * Registers the fields of AIFeature with the engine, the entry type first and then the list that
 * holds it.
 */
#include "data/AIFeature.h"

#include "engine/scene/Values.h"

void RegisterAIFeature() {
    engine::Describe<AIFeature::FeatureData>("FeatureData")
        .Fields<&AIFeature::FeatureData::level, &AIFeature::FeatureData::slot, &AIFeature::FeatureData::feature>();
    engine::Describe<AIFeature>("AIFeature").Fields<&AIFeature::featureList>();
}
