/*
 * Registers the component types of stage scenes in one call: most through register functions of
 * their own, StageScenery and ZKSightMapManager, which list no fields, described right here.
 */
#include "map/RegisterMap.h"

#include "engine/scene/Values.h"
#include "map/FOWSystem.h"
#include "map/FogViews.h"
#include "map/StageScenery.h"
#include "map/ZKPassageManager.h"
#include "map/ZKSightMapManager.h"
#include "map/ZKTerrainMap.h"
#include "map/ZKTileBrusher.h"
#include "map/ZKTileDrawer.h"

void RegisterMap() {
    RegisterZKPassageManager();
    RegisterZKTerrainMap();
    engine::Describe<StageScenery>("StageScenery");
    RegisterFOWSystem();
    RegisterFogViews();
    RegisterZKTileBrusher();
    RegisterZKTileDrawer();
    engine::Describe<ZKSightMapManager>("ZKSightMapManager");
}
