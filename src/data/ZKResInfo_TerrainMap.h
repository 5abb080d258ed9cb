#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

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
        explicit Base(GameInfo::Team force) : forceCode(force) {}
        GameInfo::Team ForceCode() const { return forceCode; }

        GameInfo::Team forceCode = GameInfo::Neutral;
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
    const Base* GetBaseInfo(GameInfo::Team force) const;
    const std::vector<Route>& GetRouteList(GameInfo::Team force) const;
    int GetRouteSize(GameInfo::Team force) const { return static_cast<int>(GetRouteList(force).size()); }
    Route GetRoute(GameInfo::Team force, int index) const;  // null outside, and where a lane was not written
    bool CreateRoute(GameInfo::Team force, int size);       // false for less than one
    void SetRoute(GameInfo::Team force, int index, Route route);
    void SetBaseInfo(GameInfo::Team force, std::shared_ptr<const Base> information);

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
