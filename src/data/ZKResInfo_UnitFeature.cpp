/*
 * Describes the AI and Art parts of a unit's features to the engine, each by a name and pointers
 * to its members.
 */
#include "data/ZKResInfo_UnitFeature.h"

#include "engine/scene/Values.h"

void RegisterZKResInfo_UnitFeature() {
    engine::Describe<ZKResInfo_UnitFeature::AI>("AI")
        .Fields<&ZKResInfo_UnitFeature::AI::isAttackOnSpotted, &ZKResInfo_UnitFeature::AI::isSiegeMode,
                &ZKResInfo_UnitFeature::AI::isFaceTargetDuringAttack, &ZKResInfo_UnitFeature::AI::customAIName>();
    // As with AI, every field of the struct is listed, in the order of declaration; a field added
    // to the struct needs an entry here to be part of the description.
    engine::Describe<ZKResInfo_UnitFeature::Art>("Art")
        .Fields<&ZKResInfo_UnitFeature::Art::projectileImpact_Y, &ZKResInfo_UnitFeature::Art::posProjectileLaunch,
                &ZKResInfo_UnitFeature::Art::modelScale, &ZKResInfo_UnitFeature::Art::shadowScale,
                &ZKResInfo_UnitFeature::Art::indicatorScale, &ZKResInfo_UnitFeature::Art::statusInfoUIHeight,
                &ZKResInfo_UnitFeature::Art::affectedInfoUIHeight>();
}
