/*
 * Holds a battle as plain data with defaults: general settings, the forces of both sides and the
 * neutral units. A field added here must also join the list in `RegisterMissionInfo`, or it stays
 * undescribed.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// One battle as the file "Mission2" writes it. Fields have the names of their elements.
struct MissionInfo {
    enum class Type { Practice, Campaign, PvP, Custom };

    struct TurretInfo {
        int tier = 0;
        uint32_t code = 0;
        int posIndex = 0;
    };

    struct ForceInfo {
        std::vector<uint32_t> oddWaveMinionCodeList, evenWaveMinionCodeList;
        std::vector<TurretInfo> turretInfoList;
    };

    struct NeutralUnitInfo {
        uint32_t code = 0;
        int posIndex = 0;
        float respawnTime = 0;
        int group = 0;
    };

    Type type = Type::Practice;
    std::string name;
    uint32_t code = 0;
    int mapCode = 0;
    int startMoney = 0;
    float entkingSpawnTime = 0, entkingRewpawnTime = 0;
    float minionSpawnTime = 0, minionRespawnTime = 0;
    // Starts with two empty forces, so both sides can be indexed even before anything was read.
    std::vector<ForceInfo> forceInfo = std::vector<ForceInfo>(2);  // Blue, Red
    std::vector<NeutralUnitInfo> neutralUnitInfoList;
};

void RegisterMissionInfo();
