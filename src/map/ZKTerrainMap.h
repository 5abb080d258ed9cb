#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/GameTerms.h"
#include "engine/scene/Object.h"

struct ZKResInfo_TerrainMap;
namespace engine {
class BoxCollider;
}

/// Where everything of a battlefield stands: the names of its table row, looked up in the stage's scene.
class ZKTerrainMap {
public:
    static constexpr const char* MAPROOT_NAME = "MapRoot";
    static constexpr const char* PLANE_NAME = "Plane";
    static constexpr const char* INITIAL_POS_INFORMATION = "InitialPosInfomation";

    /// What belongs to one side. Missing objects leave zero, or none.
    struct Base {
        struct SpawnMinion {
            engine::Vector3 position;
            int16_t idxTargetRoute = 0;  // the lane that minions from here follow
        };

        engine::Vector3 posCitadel;
        engine::Vector3 posHero[3];                                       // by the champion's place in its team
        std::vector<std::optional<SpawnMinion>> contSpawnMinionPosition;  // as in the row
        std::vector<engine::Vector3> contSpawnTurretPosition;             // likewise
    };

    struct NeutralUnit {
        engine::Vector3 spawnPosition;
        float startDegree_Y = 0;
    };

    ZKTerrainMap() = default;
    ZKTerrainMap(std::shared_ptr<const ZKResInfo_TerrainMap> information, engine::Object* mapRoot);

    bool Initialize();                                      // false when the scene is no battlefield
    const Base* GetBaseInfo(GameTerms::Team force) const;   // null for Neutral, and when there is none
    static const Base* CurrentBase(GameTerms::Team force);  // the same of the match that runs
    bool GetMapSize(float& horizontal, float& vertical) const;
    bool CollideSightBoundary(engine::Vector3 coord) const;

    std::shared_ptr<const ZKResInfo_TerrainMap> mapInformation;
    engine::Ref<engine::Object> mapRoot, mapPlane;
    engine::Ref<engine::BoxCollider> mapSightBoundary;  // the battlefield's edge; may be missing
    engine::Ref<engine::Object> mapInitialPosContainer;
    std::unique_ptr<Base> baseInfo_Blue, baseInfo_Red;
    std::vector<NeutralUnit> contNeutralUnitData;
    std::vector<engine::Vector3> contSupplyItemPosition;  // north and south, or empty

private:
    void InitializeMapInformation();
    std::unique_ptr<Base> MakeBase(GameTerms::Team force) const;
    void ResolveRoutes(GameTerms::Team force) const;
    const engine::Object* FindPosition(const std::string& name) const;  // null when missing
    engine::Vector3 PositionOf(const std::string& name) const;          // zero when missing
};

/// Marks where a turret stands for those who build battlefields.
class ZKTurretPosition : public engine::Component {
public:
    float radius = 1;  // of the sphere drawn there
};

void RegisterZKTerrainMap();
