/*
 * Feeds a base's minions into the match in two stages that share one queue. SpawnBasicMinion
 * appends a whole wave of unit codes when the mission's interval has passed, and
 * UpdatePrepareMinionForCombat takes them out one by one, with a pause before each.
 * SpawnSpecificMinion then creates the unit, sets its strength by the match clock and puts it on
 * its lane. Nothing is lined up or sent until the mission has set the allowed flag.
 */
#include "match/ZKEventUpdator_SpawnMinion.h"

#include <algorithm>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/base/Log.h"
#include "map/ZKTerrainMap.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"

using engine::Log;

void ZKEventUpdator_SpawnMinion::Initialize(const Parameters& parameters) {
    currElapsedTime = 0;
    const auto values = Read<uint32_t, int, float, float, int>(parameters);
    if (!values) return;
    int force;
    std::tie(missionCode, force, time_WaitForSpawnSequency, duration, spawningPositionIndex) = *values;
    // The team arrives as a plain int, so it is read into a local first and converted here.
    forceCode = static_cast<GameTerms::Team>(force);
    waveCount = 0;
    Activate();
}

void ZKEventUpdator_SpawnMinion::Process() {
    UpdateTime();
    if (!ValidUpdate() || !allowed) return;
    SpawnBasicMinion();
    UpdatePrepareMinionForCombat();
}

// Waves --------------------------------------------------------------------------------------------------------------

static const ZKTerrainMap::Base::SpawnMinion* FindPoint(GameTerms::Team force, int index) {
    const ZKTerrainMap::Base* base = ZKTerrainMap::CurrentBase(force);
    // The sign is tested before the cast, as a negative index would turn into a huge unsigned one.
    // An empty slot in the list counts as no point too.
    if (!base || index < 0 || index >= static_cast<int>(base->contSpawnMinionPosition.size())) return nullptr;
    const auto& point = base->contSpawnMinionPosition[static_cast<size_t>(index)];
    return point ? &*point : nullptr;
}

/// Lines up the next wave when it is due.
void ZKEventUpdator_SpawnMinion::SpawnBasicMinion() {
    const auto& missions = ResourceInfoManager::Singleton()->infoTable_Mission;
    const auto mission = missions ? missions->Find(missionCode) : nullptr;
    if (!mission) return Log::Debug("Can't find mission information! : {0}", missionCode);
    const ZKResInfo_Mission::Spawning& spawning = mission->GetSpawningInfo(forceCode);
    const float now = ZKFixedUpdator::currentTime();
    // Zero skips the interval, so the first wave is due at once. With an interval of 30 and a last
    // wave at 60, calls return until the clock reads 90.
    if (time_LastSpawnBasicMinion > 0 && time_LastSpawnBasicMinion + spawning.spawningTimeInterval > now) return;

    ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
    if (!scene) return Log::Debug("Can't find owner scene!");
    scene->spawnDataInit();
    // Checked before anything is counted: without a point the wave number, queue and time stay as
    // they are, and the next step tries again.
    if (!FindPoint(forceCode, spawningPositionIndex)) return;
    ++waveCount;
    // The count has already been raised, so the first wave is number 1 and takes the odd list.
    const auto& wave = waveCount % 2 ? spawning.oddWaveList : spawning.evenWaveList;
    // Appending keeps the order: minions left from an earlier wave still go first.
    contSpawnMinionQueue.insert(contSpawnMinionQueue.end(), wave.begin(), wave.end());
    time_LastSpawnBasicMinion = now;
    CountLane();
}

void ZKEventUpdator_SpawnMinion::CountLane() {
    if (!CurrentMapInfo) {
        CurrentMapInfo = ZKGameWorld::Singleton()->TerrainMap()->mapInformation;
        RouteSize = CurrentMapInfo ? CurrentMapInfo->GetRouteSize(GameTerms::Blue) : 0;
    }
    int& route = ZKScene_GamePlay::Singleton()->route;
    // The counter belongs to the scene and runs from 1 to the number of lanes: with three lanes it
    // goes 1, 2, 3, 1.
    if (route == RouteSize) route = 0;
    ++route;
}

/// Sends whoever is next in line, each after the same wait.
void ZKEventUpdator_SpawnMinion::UpdatePrepareMinionForCombat() {
    if (contSpawnMinionQueue.empty()) {
        // Starting from zero makes the first minion of a wave wait as well.
        time_AccumulateSpawnSequency = 0;
        return;
    }
    // With a wait of 1 and steps of 0.25, four steps add up to 1 and the fifth sends the minion.
    if (time_AccumulateSpawnSequency < time_WaitForSpawnSequency) {
        time_AccumulateSpawnSequency += ZKFixedUpdator::currentStepDelta;
        return;
    }
    const uint32_t next = contSpawnMinionQueue.front();
    contSpawnMinionQueue.pop_front();
    SpawnSpecificMinion(next, forceCode, spawningPositionIndex);
    time_AccumulateSpawnSequency = 0;
}

// Minions ------------------------------------------------------------------------------------------------------------

static void SetupWayPoint(const ZKUnitEntity& minion) {
    ZKUnitBaseAI* agent = minion.AI() ? minion.AI()->UnitAI() : nullptr;
    if (!agent) return Log::Debug("{0}{1}", minion.AI() ? "UnitAINUll=" : "AINull", minion.object->name);
    using Direction = ZKUnitBaseAI::RouteDirection;
    static constexpr Direction Directions[] = {Direction::North, Direction::South, Direction::Middle};
    const int lane = minion.idxPassage;
    // A lane number outside the table leaves the agent's direction as it was.
    if (lane >= 0 && lane < static_cast<int>(std::size(Directions))) agent->currentRouteDirection = Directions[lane];
}

/// The longer a match lasts, the stronger are those who march: in the end, faster and faster, they decide what
/// champions cannot.
static void GrowWithTime(ZKUnitEntity& minion) {
    constexpr float secondsPerLevel = 75, longMatch = 600, strongest = 100;
    const float time = ZKFixedUpdator::currentTime(), late = std::max(0.0f, time - longMatch) / 60;  // minutes
    const int level = 1 + static_cast<int>(time / secondsPerLevel);
    minion.level = static_cast<int8_t>(std::min<int>(level, ZKHeroDataDefine::MaxLevel));
    // Uses the level before its cap. At 900 seconds the level is 1 + 12 = 13 and late is 5, giving
    // 13 + 50 = 63. At 1200 it is 17 + 200 = 217, cut to 100, which also fits the int8_t.
    const float strength = static_cast<float>(level) + late * late * 2.0f;
    minion.Combat()->SetUnitStatus(static_cast<int8_t>(std::min(strength, strongest)));
}

ZKUnitEntity* ZKEventUpdator_SpawnMinion::SpawnSpecificMinion(uint32_t entityCode, GameTerms::Team force,
                                                              int positionIndex) {
    const auto* point = FindPoint(force, positionIndex);
    ZKGameWorld* world = ZKGameWorld::Singleton();
    // The point is looked up first, so no unit is created that would have no place to stand.
    ZKUnitEntity* minion = point ? world->GenerateNonPlayerCharacter(entityCode, force) : nullptr;
    if (!minion) return nullptr;
    GrowWithTime(*minion);
    minion->SetPosWithRenderer(point->position);
    // Must be set before SetupWayPoint, which picks the direction from it.
    minion->idxPassage = point->idxTargetRoute;
    world->EntityManager()->ActivateEntity(minion);
    SetupWayPoint(*minion);
    return minion;
}
