/*
 * Turns the names in a battlefield's table row into places by looking them up below one container
 * object in the scene. Initialize finds that container first, since each later lookup relies on
 * it, and then fills the bases, neutral units and supply points. The lane nodes are not kept here
 * but written into the routes of the table information itself. The queries afterwards only read
 * what was gathered.
 */
#include "map/ZKTerrainMap.h"

#include "data/GameTerms.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/base/Log.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "map/ZKPassageManager.h"
#include "sim/ZKGameWorld.h"

using engine::Log;
using engine::Vector3;

ZKTerrainMap::ZKTerrainMap(std::shared_ptr<const ZKResInfo_TerrainMap> information, engine::Object* mapRoot)
    : mapInformation(std::move(information)), mapRoot(mapRoot) {}

bool ZKTerrainMap::Initialize() {
    if (!mapRoot) return false;
    mapPlane = mapRoot->Find(PLANE_NAME);
    if (!mapPlane) {
        Log::Debug("This map is not contain 'Plane' Object.");
        return false;
    }
    // The boundary is optional: without it the map still initializes, and the size and collision
    // queries answer false.
    mapSightBoundary = mapRoot->Get<engine::BoxCollider>();
    mapInitialPosContainer = engine::FindObject(INITIAL_POS_INFORMATION);
    if (!mapInitialPosContainer) {
        Log::Debug("InitialPosContainer가 없습니다. 중요한 경로정보가 다 거기있는데 말이죠");
        return false;
    }
    InitializeMapInformation();
    return true;
}

void ZKTerrainMap::InitializeMapInformation() {
    // Initialize still returns true in this case; the bases then stay null and the lists empty.
    if (!mapInformation) return Log::Debug("Can't find lined map InitialPosInfomation!");
    baseInfo_Blue = MakeBase(GameTerms::Blue);
    baseInfo_Red = MakeBase(GameTerms::Red);
    for (const auto& unit : mapInformation->contNeutralUnitInfo) {
        const engine::Object* place = FindPosition(unit.positionName);
        // A unit whose place is missing still gets an entry, at zero, so that positions in this
        // list match those in the table.
        contNeutralUnitData.push_back(place ? NeutralUnit{place->Position(), unit.startDegree_Y} : NeutralUnit{});
    }
    // The north point decides whether there are supply items at all. If only the south one is
    // missing, it is listed as zero.
    if (const engine::Object* north = FindPosition("SupplyItem_North"))
        contSupplyItemPosition = {north->Position(), PositionOf("SupplyItem_South")};
    ResolveRoutes(GameTerms::Blue);
    ResolveRoutes(GameTerms::Red);
}

std::unique_ptr<ZKTerrainMap::Base> ZKTerrainMap::MakeBase(GameTerms::Team force) const {
    const ZKResInfo_TerrainMap::Base* row = mapInformation->GetBaseInfo(force);
    if (!row) return nullptr;
    auto base = std::make_unique<Base>();
    base->posCitadel = PositionOf(row->posCitadelName);
    // The first champion's object holds the other two as children, named after it: for "Hero" they
    // are "Hero1" and "Hero2". Without the first one, none of the three is looked up and all stay
    // zero.
    if (const engine::Object* hero = FindPosition(row->posHeroName)) {
        base->posHero[0] = hero->Position();
        for (int other : {1, 2})
            if (const engine::Object* place = hero->Find(row->posHeroName + std::to_string(other)))
                base->posHero[other] = place->Position();
    }
    for (const auto& spawn : row->contSpawnMinionInfo) {
        // The entry is added before the lookup, so a missing spawn point leaves an empty optional
        // in its place and the later ones keep their index.
        auto& entry = base->contSpawnMinionPosition.emplace_back();
        if (const engine::Object* place = spawn ? FindPosition(spawn->positionName) : nullptr)
            entry = Base::SpawnMinion{place->Position(), spawn->idxTargetRoute};
    }
    for (const std::string& turret : row->contSpawnTurretInfo)
        base->contSpawnTurretPosition.push_back(PositionOf(turret));
    return base;
}

void ZKTerrainMap::ResolveRoutes(GameTerms::Team force) const {
    const ZKPassageManager* lanes = ZKPassageManager::Singleton();
    for (const auto& route : mapInformation->GetRouteList(force)) {
        if (!route) continue;
        for (const auto& path : route->pathContainer)
            for (size_t i = 0; i < path->pathNameList.size(); ++i) {
                // Name i belongs to node i. An empty name leaves its node untouched, while an
                // unknown name, or a battlefield without lanes, sets it to null and so replaces a
                // node found earlier.
                const std::string& name = path->pathNameList[i];
                if (name.empty()) continue;
                path->pathNodeList[i] = lanes ? lanes->GetPassageNode(name) : nullptr;
                if (!path->pathNodeList[i] && Log::DebugLines()) Log::Warning("{0}번 경로 노드를 찾을 수 없다", i);
            }
    }
}

const engine::Object* ZKTerrainMap::FindPosition(const std::string& name) const {
    return name.empty() ? nullptr : mapInitialPosContainer->Find(name);
}

Vector3 ZKTerrainMap::PositionOf(const std::string& name) const {
    const engine::Object* place = FindPosition(name);
    return place ? place->Position() : Vector3();
}

const ZKTerrainMap::Base* ZKTerrainMap::GetBaseInfo(GameTerms::Team force) const {
    return force == GameTerms::Blue ? baseInfo_Blue.get() : force == GameTerms::Red ? baseInfo_Red.get() : nullptr;
}

const ZKTerrainMap::Base* ZKTerrainMap::CurrentBase(GameTerms::Team force) {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    const ZKTerrainMap* terrain = world ? world->TerrainMap() : nullptr;
    return terrain ? terrain->GetBaseInfo(force) : nullptr;
}

bool ZKTerrainMap::GetMapSize(float& horizontal, float& vertical) const {
    // Extents are half sizes, measured from the centre: an extent of 60 along x gives a horizontal
    // size of 120. Without a boundary both sizes become 0.
    const Vector3 half = mapSightBoundary ? mapSightBoundary->WorldBounds().extents : Vector3();
    horizontal = half.x * 2;
    vertical = half.z * 2;
    return mapSightBoundary;
}

bool ZKTerrainMap::CollideSightBoundary(Vector3 coord) const {
    return mapSightBoundary && mapSightBoundary->WorldBounds().Contains(coord);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKTerrainMap() {
    engine::Describe<ZKTurretPosition>("ZKTurretPosition").Fields<&ZKTurretPosition::radius>();
}
