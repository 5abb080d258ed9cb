/*
 * Calls the describing function of each group of records in turn. `LocalText` is described here
 * without fields, as it takes its key from the label when loaded.
 */
#include "data/RegisterData.h"

#include "data/AIFeature.h"
#include "data/AssetBundlePatchList.h"
#include "data/FeatureInfo.h"
#include "data/LocalText.h"
#include "data/MissionInfo.h"
#include "data/SkillInfo.h"
#include "data/UnitStatus.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "engine/scene/Values.h"

void RegisterData() {
    RegisterAssetBundlePatchList();
    RegisterSkillInfo();
    RegisterAIFeature();
    RegisterUnitStatus();
    RegisterZKResInfo_UnitFeature();
    RegisterMissionInfo();
    RegisterFeatureInfo();
    engine::Describe<LocalText>("LocalText");
}
