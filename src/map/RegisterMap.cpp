#include "map/RegisterMap.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Values.h"
#include "map/FogViews.h"
#include "map/StageScenery.h"
#include "map/ZKPassageManager.h"
#include "map/ZKSightMapManager.h"
#include "map/ZKTerrainMap.h"
#include "map/ZKTileBrusher.h"
#include "map/ZKTileDrawer.h"

template <>
struct engine::EnumNames<FOWSystem::LOSChecks> {
    using Check = FOWSystem::LOSChecks;
    static constexpr std::pair<std::string_view, Check> all[] = {{"None", Check::None},
                                                                 {"OnlyOnce", Check::OnlyOnce},
                                                                 {"EveryUpdate", Check::EveryUpdate},
                                                                 {"Fast", Check::Fast}};
};

void RegisterMap() {
    using engine::Describe;
    Describe<ZKPassageManager>("ZKPassageManager").Fields<&ZKPassageManager::contPassageNode>();
    Describe<ZKPassageNode>("ZKPassageNode").Fields<&ZKPassageNode::radius>();
    Describe<ZKPassageGroup>("ZKPassageGroup").Fields<&ZKPassageGroup::idxPassage>();
    Describe<ZKTurretPosition>("ZKTurretPosition").Fields<&ZKTurretPosition::radius>();

    Describe<StageScenery>("StageScenery");

    using Fog = FOWSystem;
    Describe<Fog>("FOWSystem")
        .Fields<&Fog::worldSizeX, &Fog::worldSizeY, &Fog::textureSize, &Fog::updateFrequency, &Fog::heightRange,
                &Fog::raycastMask, &Fog::raycastRadius, &Fog::forceShowAll>();
    Describe<FOWRevealer>("FOWRevealer")
        .Fields<&FOWRevealer::range, &FOWRevealer::lineOfSightCheck, &FOWRevealer::isActive>();
    Describe<FOWRenderers>("FOWRenderers");
    Describe<MinimapFog>("MinimapFog").Fields<&MinimapFog::cuv>();
    Describe<FogAnalystic>("FogAnalystic").Fields<&FogAnalystic::fogPos, &FogAnalystic::type>();

    using Brush = ZKTileBrusher;
    Describe<Brush>("ZKTileBrusher")
        .Fields<&Brush::code, &Brush::fileName, &Brush::tileRowCount, &Brush::tileColumnCount, &Brush::cube,
                &Brush::view>();
    using Drawer = ZKTileDrawer;
    Describe<Drawer>("ZKTileDrawer")
        .Fields<&Drawer::drawLines, &Drawer::drawBlocks, &Drawer::drawUnitBlocks, &Drawer::drawReservedBlocks,
                &Drawer::drawTempBlocks, &Drawer::drawStructureBlocks>();
    Describe<ZKSightMapManager>("ZKSightMapManager");
}
