#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/GameTerms.h"
#include "data/ZKRoute.h"

/// One battlefield: its scene, its tiles, and the names of the objects that mark where everything stands.
struct ZKResInfo_TerrainMap {
    using Route = std::shared_ptr<ZKRoute>;

    /// What belongs to one side.
    struct Base {
        struct SpawnMinion {
            std::string positionName;
            int16_t idxTargetRoute = 0;  // the lane that minions from here follow
        };

        Base() = default;
        explicit Base(GameTerms::Team force) : forceCode(force) {}
        GameTerms::Team ForceCode() const { return forceCode; }

        GameTerms::Team forceCode = GameTerms::Neutral;
        std::string posCitadelName, posHeroName, posHeroItemSellerName;
        float heroItemSellerSpawnningAxisZ = 0;                       // degrees
        std::vector<std::optional<SpawnMinion>> contSpawnMinionInfo;  // none: announced, but not written
        std::vector<std::string> contSpawnTurretInfo;
    };

    struct NeutralUnit {
        std::string positionName;
        float startDegree_Y = 0;
    };

    // Of Blue and Red; nothing for other forces.
    const Base* GetBaseInfo(GameTerms::Team force) const;
    const std::vector<Route>& GetRouteList(GameTerms::Team force) const;
    int GetRouteSize(GameTerms::Team force) const { return static_cast<int>(GetRouteList(force).size()); }
    Route GetRoute(GameTerms::Team force, int index) const;  // null outside, and where a lane was not written
    bool CreateRoute(GameTerms::Team force, int size);       // false for less than one
    void SetRoute(GameTerms::Team force, int index, Route route);
    void SetBaseInfo(GameTerms::Team force, std::shared_ptr<const Base> information);

    int code = -1;
    std::string name;
    std::string stageName;  // scene
    int linkedPrefabCode = -1;
    std::string tileMapDataPath;
    int tileRowCount = 0, tileColumnCount = 0;
    std::string positionObjectName;
    std::shared_ptr<const Base> baseInfo_Blue, baseInfo_Red;  // null: none
    std::vector<Route> routeList_Blue, routeList_Red;
    std::vector<NeutralUnit> contNeutralUnitInfo;
};
