/*
 * Builds the parts of a match and moves them forward one step at a time. Initialize makes this
 * world the current one and creates the managers, the teams and the event bus, on which the world
 * itself listens for deaths. UpdateStep then runs units, missiles, events, rules and zones in a
 * fixed order, while the fog follows in LateUpdateStep. Both do nothing until isGamePlayStarted is
 * set. The lookups below them serve teams, heroes and bushes.
 */
#include "sim/ZKGameWorld.h"

#include "ai/MonsterGroupManager.h"
#include "ai/ZKUnitBaseAI.h"
#include "map/FOWSystem.h"
#include "map/ZKTerrainMap.h"
#include "map/ZKTileMapManager.h"
#include "match/BushZone.h"
#include "match/ZKEventUpdatorManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKHealingZone.h"
#include "sim/ZKFixedUpdator.h"
#include "skills/ZKMissileFactory.h"

static ZKGameWorld* currentWorld = nullptr;

ZKGameWorld* ZKGameWorld::Singleton() {
    return currentWorld;
}

ZKGameWorld::ZKGameWorld() = default;
ZKGameWorld::~ZKGameWorld() {
    Destroy();
}

void ZKGameWorld::Initialize(std::unique_ptr<ZKTerrainMap> terrain, std::unique_ptr<ZKGameMissionBase> rules) {
    // Set before the parts are built, so that anything they look up through Singleton() already
    // finds this world.
    currentWorld = this;
    entityManager = std::make_unique<ZKEntityManager>();
    missileFactory = std::make_unique<ZKMissileFactory>();
    missileFactory->Initialize();
    terrainMap = std::move(terrain);
    tileMapManager = std::make_unique<ZKTileMapManager>();
    if (terrainMap && terrainMap->mapInformation) tileMapManager->Initialize(*terrainMap->mapInformation);
    Init_CreateTeam();
    eventManager = std::make_unique<ZKEventManager>();
    mission = std::move(rules);
    if (FOWSystem* fog = FOWSystem::Singleton()) fog->SetMyTeam();
    eventUpdatorManager = std::make_unique<ZKEventUpdatorManager>();
    // Possible only once the bus exists. The world owns the bus, so its raw pointer needs no
    // removal at the end.
    eventManager->AddToSpecificEventListener(ZKEventDefine::Global_OnUnitDeath, this);
}

void ZKGameWorld::Init_CreateTeam() {
    // All three are needed: GetHero and GetEnemyList dereference the entries without a check.
    for (GameTerms::Team force : {GameTerms::Blue, GameTerms::Red, GameTerms::Neutral})
        teamInfo[force] = std::make_unique<ZKGamePlay_TeamInfo>(force);
}

void ZKGameWorld::Destroy() {
    // Makes a second call harmless, as the destructor calls this too, and keeps an old world from
    // clearing shared data once a newer one is current.
    if (currentWorld != this) return;
    currentWorld = nullptr;
    MonsterGroupManager::SingleTon()->Clear();
    ZKUnitBaseAI::ForgetPaths();
}

// Steps --------------------------------------------------------------------------------------------------------------

void ZKGameWorld::UpdateStep(float fixedTime) {
    if (!isGamePlayStarted) return;
    entityManager->UpdateStep(fixedTime);
    missileFactory->UpdateStep(fixedTime);
    eventUpdatorManager->UpdateStep(fixedTime);
    // Comes after units and missiles, yet what they send in this step without delay stays queued:
    // the bus delivers only what is older than the current clock.
    eventManager->UpdateStep(fixedTime);
    if (mission) mission->Process();
    // The parts above still read the time before this step; the zones and callbacks below read the
    // time after it.
    gameWorldTime += fixedTime;
    for (auto& zone : healingZones)
        if (zone) zone->UpdateStep(fixedTime);
    // Once per turn of six steps, which is every 0.2 s.
    if (ZKFixedUpdator::Singleton()->CurrentStep() == 3)
        for (auto& bush : bushZones)
            if (bush) bush->UpdateStep(fixedTime);
    for (size_t i = 0; i < watchUpdate.size(); ++i)
        watchUpdate[i](fixedTime);
}

void ZKGameWorld::LateUpdateStep(float fixedTime) {
    // Passes on steps 2 and 5 of a turn, so the fog is refreshed every 0.1 s and not in the step
    // that updates the bushes.
    if (!isGamePlayStarted || ZKFixedUpdator::Singleton()->CurrentStep() % 3 != 2) return;
    if (FOWSystem* fog = FOWSystem::Singleton()) fog->LateUpdateStep(fixedTime);
}

void ZKGameWorld::OnEvent(ZKEventObject& event) {
    if (event.eventType != ZKEventDefine::Global_OnUnitDeath) return;
    // The event carries IDs and not pointers, because it arrives a step or more after it was sent;
    // the entities are looked up only now.
    ZKGameWorldEvent::Die(entityManager->GetEntityByID(event.intArg[ZKEventDefine::VICTIM]),
                          entityManager->GetEntityByID(event.intArg[ZKEventDefine::KILLER]));
}

// Teams and bushes ---------------------------------------------------------------------------------------------------

ZKGamePlay_TeamInfo* ZKGameWorld::GetTeamInfoByForce(GameTerms::Team force) const {
    // Neutral is the lowest valid value, so this check also covers anything below it before the
    // value serves as an index.
    return force >= GameTerms::Neutral && force < GameTerms::Max ? teamInfo[force].get() : nullptr;
}
ZKGamePlay_TeamInfo* ZKGameWorld::TeamInfo() const {
    return GetTeamInfoByForce(GameTerms::Current()->team);
}
ZKGamePlay_TeamInfo* ZKGameWorld::EnemyInfo() const {
    return GetTeamInfoByForce(GameTerms::Current()->team == GameTerms::Blue ? GameTerms::Red : GameTerms::Blue);
}

std::array<std::vector<ZKUnitEntity*>, 2>& ZKGameWorld::GetEnemyList(GameTerms::Team force) {
    size_t next = 0;
    // An unknown side would differ from all three and write three lists into two slots, so it
    // leaves the array as it was.
    if (GetTeamInfoByForce(force))
        for (GameTerms::Team other : {GameTerms::Blue, GameTerms::Red, GameTerms::Neutral})
            if (other != force) tempUnitList[next++] = teamInfo[other]->ourUnitList;
    return tempUnitList;
}

ZKUnitEntity* ZKGameWorld::GetHero(int id) const {
    for (const auto& team : teamInfo)
        for (ZKUnitEntity* hero : team->contHero)
            if (hero->instanceID == id) return hero;
    return nullptr;
}

BushZone* ZKGameWorld::GetBush(int bushNum) const {
    // Null for a number out of range as well as for an empty slot, so callers such as
    // RemoveUnitOnBush may pass the number of a unit that is in no bush.
    return bushNum >= 0 && bushNum < static_cast<int>(bushZones.size()) ? bushZones[bushNum].get() : nullptr;
}
void ZKGameWorld::RemoveUnitOnBush(int bushNum, ZKUnitEntity* unit) {
    if (BushZone* bush = GetBush(bushNum)) bush->RemoveUnit(unit);
}
