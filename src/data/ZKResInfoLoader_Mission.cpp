/*
 * Turns mission records into the form that is kept in a table by code. Read is given one
 * MissionInfo at a time, copies the general values, builds the spawning data of both sides with
 * LoadSpawningInfo and adds the neutral units. The callback answers with an empty text on success
 * and otherwise with the error.
 */
#include <algorithm>

#include "data/GameTerms.h"
#include "data/MissionInfo.h"
#include "data/TableRecords.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResourceInfoLoader.h"

static ZKResInfo_Mission::Spawning LoadSpawningInfo(GameTerms::Team force, const MissionInfo& mission) {
    const MissionInfo::ForceInfo& from = mission.forceInfo[ZKResInfo_Mission::IndexOf(force)];
    ZKResInfo_Mission::Spawning info{.forceCode = force,
                                     .time_WaitForSpawnMinion = mission.minionSpawnTime,
                                     .spawningTimeInterval = mission.minionRespawnTime,
                                     .oddWaveList = from.oddWaveMinionCodeList,
                                     .evenWaveList = from.evenWaveMinionCodeList};
    int highest = 0;
    for (const MissionInfo::TurretInfo& turret : from.turretInfoList) {
        info.turretArrangementInfo.contArrangementInfo.push_back({turret.posIndex, turret.code, turret.tier});
        highest = std::max(highest, turret.tier);
    }
    // The citadel comes one tier above the highest turret: tiers 1, 2 and 3 give 4, and a side
    // without turrets gives 1.
    info.turretArrangementInfo.citadelTier = highest + 1;
    return info;
}

bool ZKResInfoLoader_Mission::Read(ZKResInfoTable_Mission& table, const std::string& document,
                                   std::string& error) const {
    return ReadTableRecords<MissionInfo>(document, error, [&](const MissionInfo& mission) -> std::string {
        // Checked before LoadSpawningInfo, which indexes forceInfo for Blue and Red without a
        // check of its own.
        if (mission.forceInfo.size() < 2) return mission.name + " has no forceInfo for each side";
        auto record = std::make_shared<ZKResInfo_Mission>();
        record->code = mission.code;
        record->linkedMapCode = mission.mapCode;
        record->givenMoneyAtStarted = static_cast<float>(mission.startMoney);
        record->MapName = mission.name;
        record->MapImage = 0;
        record->startTime_SpawnMasterSoul = mission.entkingSpawnTime;
        record->respawnTime_MasterSoul = mission.entkingRewpawnTime;
        for (const GameTerms::Team force : {GameTerms::Blue, GameTerms::Red})
            record->SetSpawningInfo(force, LoadSpawningInfo(force, mission));
        // The roulette type is fixed here; the other values come from the mission.
        for (const MissionInfo::NeutralUnitInfo& unit : mission.neutralUnitInfoList)
            record->contNeutralUnit.push_back({.entityCode = unit.code,
                                               .idxPositionObject = unit.posIndex,
                                               .respawnTimeInterval = unit.respawnTime,
                                               .rouletteType = ZKUtility::RouletteType::Random,
                                               .group = unit.group});
        // The record is complete before it is handed over, and a code that is already in the table
        // makes an error.
        return table.Add(mission.code, std::move(record)) ? "" : mission.name + " has the code of another mission";
    });
}
