#include "map/RegisterMap.h"

#include "engine/Camera.h"
#include "engine/Renderer.h"
#include "engine/Values.h"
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
    Describe<ZKPassageManager>("ZKPassageManager").Field<&ZKPassageManager::contPassageNode>("contPassageNode");
    Describe<ZKPassageNode>("ZKPassageNode").Field<&ZKPassageNode::radius>("radius");
    Describe<ZKPassageGroup>("ZKPassageGroup").Field<&ZKPassageGroup::idxPassage>("idxPassage");
    Describe<ZKTurretPosition>("ZKTurretPosition").Field<&ZKTurretPosition::radius>("radius");

    Describe<StageScenery>("StageScenery");

    using Fog = FOWSystem;
    Describe<Fog>("FOWSystem")
        .Field<&Fog::worldSizeX>("worldSizeX")
        .Field<&Fog::worldSizeY>("worldSizeY")
        .Field<&Fog::textureSize>("textureSize")
        .Field<&Fog::updateFrequency>("updateFrequency")
        .Field<&Fog::heightRange>("heightRange")
        .Field<&Fog::raycastMask>("raycastMask")
        .Field<&Fog::raycastRadius>("raycastRadius")
        .Field<&Fog::forceShowAll>("forceShowAll");
    Describe<FOWRevealer>("FOWRevealer")
        .Field<&FOWRevealer::range>("range")
        .Field<&FOWRevealer::lineOfSightCheck>("lineOfSightCheck")
        .Field<&FOWRevealer::isActive>("isActive");
    Describe<FOWRenderers>("FOWRenderers");
    Describe<MinimapFog>("MinimapFog").Field<&MinimapFog::cuv>("cuv");
    Describe<FogAnalystic>("FogAnalystic").Field<&FogAnalystic::fogPos>("fogPos").Field<&FogAnalystic::type>("type");

    using Brush = ZKTileBrusher;
    Describe<Brush>("ZKTileBrusher")
        .Field<&Brush::code>("code")
        .Field<&Brush::fileName>("fileName")
        .Field<&Brush::tileRowCount>("tileRowCount")
        .Field<&Brush::tileColumnCount>("tileColumnCount")
        .Field<&Brush::cube>("cube")
        .Field<&Brush::view>("view");
    using Drawer = ZKTileDrawer;
    Describe<Drawer>("ZKTileDrawer")
        .Field<&Drawer::drawLines>("drawLines")
        .Field<&Drawer::drawBlocks>("drawBlocks")
        .Field<&Drawer::drawUnitBlocks>("drawUnitBlocks")
        .Field<&Drawer::drawReservedBlocks>("drawReservedBlocks")
        .Field<&Drawer::drawTempBlocks>("drawTempBlocks")
        .Field<&Drawer::drawStructureBlocks>("drawStructureBlocks");
    Describe<ZKSightMapManager>("ZKSightMapManager");
}
