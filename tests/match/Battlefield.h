/*
 * Sets up a match for tests from the real tables and a terrain made by hand. The constructor gives
 * the terrain to the TestWorld, loads the tables, adds its own mission to them and makes that the
 * current one. Tests then reach the world through World() and change what a side sends out through
 * Spawning().
 */
#pragma once

#include <memory>

#include "RegisterRooms.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "data/ZKUniqueCodeInfo.h"
#include "support/TestWorld.h"

/// A small battlefield with the game's own units: Blue in the west, Red in the east, one gate and two towers each, two
/// camps and two supply points. Its mission may be changed before something reads it.
struct Battlefield {
    static constexpr uint32_t MissionCode = 11 << 24 | 11 << 16 | 9;
    // The kind is in the top byte, the number in the next, and the side in the lowest bit: Blue's
    // Piker is 134938624 and Red's is 134938625.
    static constexpr uint32_t Piker = 8 << 24 | 11 << 16, Sorcerer = 8 << 24 | 7 << 16;  // of Blue; Red's are one more
    static constexpr uint32_t Turret = 15 << 24 | 2 << 16;
    static constexpr uint32_t Imp = 9 << 24 | 2 << 16;

    explicit Battlefield(std::unique_ptr<ZKGameMissionBase> rules = nullptr) : fixture(std::move(rules), Terrain()) {
        RegisterRooms();
        ResourceInfoManager* tables = ResourceInfoManager::Singleton();
        tables->Initialize();
        tables->StartLoadResourceInfo();
        tables->infoTable_Mission->Add(MissionCode, mission);
        GameTerms::Current()->mission = MissionCode;
    }

    // Static, because the constructor needs it before any member exists.
    static std::unique_ptr<ZKTerrainMap> Terrain() {
        auto terrain = std::make_unique<ZKTerrainMap>();
        auto row = std::make_shared<ZKResInfo_TerrainMap>();
        for (GameTerms::Team force : {GameTerms::Blue, GameTerms::Red}) {
            row->CreateRoute(force, 1);
            row->SetRoute(force, 0, std::make_shared<ZKRoute>(force));
            // Both sides are mirrored at x = 0: with -1, Blue's citadel is at -60 and its towers
            // are at -20 and -40.
            const float side = force == GameTerms::Blue ? -1.0f : 1.0f;
            auto base = std::make_unique<ZKTerrainMap::Base>();
            base->posCitadel = {side * 60, 0, 0};
            for (int place = 0; place < 3; ++place)
                base->posHero[place] = {side * 70, 0, static_cast<float>(place)};
            // One point on passage 1, so a base has a single place where minions appear.
            base->contSpawnMinionPosition = {ZKTerrainMap::Base::SpawnMinion{{side * 50, 0, 0}, 1}};
            base->contSpawnTurretPosition = {{side * 20, 0, 0}, {side * 40, 0, 0}};
            (force == GameTerms::Blue ? terrain->baseInfo_Blue : terrain->baseInfo_Red) = std::move(base);
        }
        terrain->mapInformation = row;
        terrain->contNeutralUnitData = {{{0, 0, 20}, 90}, {{3, 0, 20}, 0}};
        terrain->contSupplyItemPosition = {{0, 0, 30}, {0, 0, -30}};
        return terrain;
    }

    ZKGameWorld& World() { return fixture.world; }
    // Answers a reference into the mission, so what a test sets there changes the mission itself.
    ZKResInfo_Mission::Spawning& Spawning(GameTerms::Team force) {
        return mission->spawningInfo[ZKResInfo_Mission::IndexOf(force)];
    }

    TestWorld fixture;
    std::shared_ptr<ZKResInfo_Mission> mission = std::make_shared<ZKResInfo_Mission>();
};
