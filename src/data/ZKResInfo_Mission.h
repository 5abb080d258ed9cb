#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "data/GameTerms.h"
#include "data/ZKBuffDefine.h"
#include "data/ZKUtility.h"

/// The set-up of one battle: its map, its money, and what each side and the wild bring to it.
struct ZKResInfo_Mission {
    struct TurretArrangement {
        struct Info {
            int idxPosition = 0;  // in the names of the terrain's base
            uint32_t entityCode = 0;
            int tier = 0;
        };

        GameTerms::Team forceCode = GameTerms::Neutral;
        int citadelTier = 1;  // one above the highest turret
        std::vector<Info> contArrangementInfo;
    };

    /// The minions and towers of one side.
    struct Spawning {
        GameTerms::Team forceCode = GameTerms::Neutral;
        float time_WaitForSpawnMinion = 0;  // seconds until the first wave
        uint32_t superMinionCode = 0;
        int spawningCountPerTurn_SuperMinion = 1;
        float spawningTimeInterval = 0;  // seconds between waves
        int maxAccumulatedAllSummoning = -1;
        TurretArrangement turretArrangementInfo{};
        std::vector<uint32_t> oddWaveList{}, evenWaveList{};  // unit codes in the order in which they come
    };

    struct NeutralUnit {
        uint32_t entityCode = 0;
        int idxPositionObject = -1;     // in the terrain's list
        float respawnTimeInterval = 0;  // seconds
        ZKUtility::RouletteType rouletteType = ZKUtility::RouletteType::Invalid;
        std::vector<ZKBuffDefine::Code> contAffect{};
        int group = 0;  // monsters of a group fight together; below 1: alone
    };

    static int IndexOf(GameTerms::Team force) { return force == GameTerms::Blue ? 0 : 1; }
    const Spawning& GetSpawningInfo(GameTerms::Team force) const { return spawningInfo[IndexOf(force)]; }
    void SetSpawningInfo(GameTerms::Team force, Spawning info) { spawningInfo[IndexOf(force)] = std::move(info); }

    uint32_t code = 0;  // unique code
    int rewardCode = -1;
    int linkedMapCode = -1;
    int maxGeneratedMinionCount = -1;
    float givenMoneyAtStarted = 0;
    std::array<Spawning, 2> spawningInfo{{{.forceCode = GameTerms::Blue}, {.forceCode = GameTerms::Red}}};
    std::vector<NeutralUnit> contNeutralUnit;
    std::string MapName;
    int MapImage = -1;
    std::string MissionTitle, MissiontInfo;
    float startTime_SpawnMasterSoul = 0, respawnTime_MasterSoul = 0;  // seconds
};
