#pragma once

#include <deque>
#include <memory>

#include "data/GameTerms.h"
#include "match/ZKEventUpdatorBase.h"

struct ZKResInfo_Mission;
struct ZKResInfo_TerrainMap;

/// Sends waves of minions from one point of a base, one minion after another.
/// Parameters: the mission's code (unsigned), the team, seconds between two minions, seconds until it ends for good,
/// and the index of the point.
class ZKEventUpdator_SpawnMinion : public ZKEventUpdatorBase {
public:
    ZKEventUpdator_SpawnMinion() : ZKEventUpdatorBase(Type::SpawnMinion) {}

    void Initialize(const Parameters& parameters) override;
    void Process() override;

    /// Puts a unit on the lane that begins at that point of its base. Null when there is no such point or unit.
    static ZKUnitEntity* SpawnSpecificMinion(uint32_t entityCode, GameTerms::Team force, int positionIndex);

    int WaveCount() const { return waveCount; }
    void ResetSpawnInfo() { time_LastSpawnBasicMinion = 0; }  // the next wave comes at once

    // A process that is used again keeps these three.
    bool allowed = false;                       // by the mission, once the first wave is due
    std::deque<uint32_t> contSpawnMinionQueue;  // unit codes still to come
    float time_LastSpawnBasicMinion = 0;        // match clock, 0: no wave yet

    uint32_t missionCode = 0;
    GameTerms::Team forceCode = GameTerms::Neutral;
    int spawningPositionIndex = -1;
    float time_WaitForSpawnSequency = 0;     // seconds between two minions
    float time_AccumulateSpawnSequency = 0;  // passed since the last one
    int waveCount = 0;
    std::shared_ptr<const ZKResInfo_TerrainMap> CurrentMapInfo;  // from the first wave on
    int RouteSize = 0;                                           // lanes of that map

private:
    void SpawnBasicMinion();
    void CountLane();
    void UpdatePrepareMinionForCombat();
};
