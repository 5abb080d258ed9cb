/*
 * Fills the battlefield of a match with citadels, turrets, wild monsters, supply items and
 * minions. The Create methods and PrecacheMinion look up the record of the current game and read
 * places from the terrain map, then have the world build the units. Citadels and turrets also go
 * into their team's info, while monsters and supply items get an updator that looks after their
 * place. ProcessSpawningEntity is for the running match: it compares the clock with a team's
 * waiting time and then opens that team's minion spawners.
 */
#include <limits>

#include "ai/MonsterGroupManager.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKMonsterAI.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffTower.h"
#include "data/EnumNames.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "hud/battle/ZKComponent_InfoUI.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "map/ZKTerrainMap.h"
#include "match/ZKEventUpdatorManager.h"
#include "match/ZKEventUpdator_ManageNeutralUnit.h"
#include "match/ZKEventUpdator_SpawnMinion.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKTowerEvent.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"

using engine::Log;
using Define = ZKGameDataDefine;
using Mission = ZKGameMissionBase;
using Updator = ZKEventUpdatorBase;

// Given to updators as their first value; no clock ever reaches infinity.
static constexpr float Endless = std::numeric_limits<float>::infinity();

/// The record of the current game, as the table has it. Null without one.
static Mission::Information CurrentRecord() {
    // The table itself may be null too, so callers have to cope with a null record in both cases.
    const auto& missions = ResourceInfoManager::Singleton()->infoTable_Mission;
    return missions ? missions->Find(GameTerms::Current()->mission) : nullptr;
}
// The instance ID keeps units of the same form apart: the one with ID 57 gets a name ending in
// "_57".
static void Name(ZKUnitEntity& unit, Define::EntityForm form) {
    unit.object->name = std::string(NameOf(form)) + "_" + std::to_string(unit.instanceID);
}

// Structures ---------------------------------------------------------------------------------------------------------

/// Shown in place of the standing citadel at the end of a match.
static void AddBrokenCitadel(const ZKUnitEntity& citadel) {
    const std::string folder = "Base/Character/NonPlayer/Prefabs/Structure/";
    const char* name = citadel.forceCode == GameTerms::Blue ? "NexusBrokenBlue" : "NexusBrokenRed";
    engine::Object* broken = engine::Instantiate(folder + name, citadel.object);
    if (!broken) return;
    broken->name = "Model_Dead";
    // Hidden from the start, so that only the standing model shows while the match runs.
    broken->SetVisible(false);
}

static void Place(ZKUnitEntity& structure, engine::Vector3 position, int tier) {
    structure.SetPosWithRenderer(position);
    structure.SetDestructableTier(tier);
    structure.ResetDestructable();
}

// The citadel parameter is an output: it becomes null when the unit cannot be built, and the
// team's info is then left as it was. A missing record or base does not stop the building; the
// citadel then stands at the origin or has tier 0.
void Mission::CreateCitadel(GameTerms::Team force, ZKUnitEntity*& citadel) {
    const bool isBlue = force == GameTerms::Blue;
    const Define::EntityForm form = isBlue ? Define::Structure_Citadel_Blue : Define::Structure_Citadel_Red;
    ZKGameWorld* world = ZKGameWorld::Singleton();
    citadel = world->GenerateNonPlayerCharacter(ZKGlobalData::ConvertBasicEntityFromForm(form), force);
    if (!citadel) return;
    Name(*citadel, form);
    AddBrokenCitadel(*citadel);
    const Information record = CurrentRecord();
    const ZKTerrainMap::Base* base = ZKTerrainMap::CurrentBase(force);
    Place(*citadel, base ? base->posCitadel : engine::Vector3(),
          record ? record->GetSpawningInfo(force).turretArrangementInfo.citadelTier : 0);
    world->GetTeamInfoByForce(force)->citadel = citadel;
}

// Unlike the citadel, turrets need both the record and the base, since the one lists them and the
// other has their places. A bad entry is skipped and the rest are still built.
void Mission::CreateTurret(GameTerms::Team force) {
    const Information record = CurrentRecord();
    const ZKTerrainMap::Base* base = ZKTerrainMap::CurrentBase(force);
    if (!record || !base) return;
    const bool isBlue = force == GameTerms::Blue;
    for (const auto& info : record->GetSpawningInfo(force).turretArrangementInfo.contArrangementInfo) {
        // The cast also catches negative indices: -1 becomes the largest size_t and fails the
        // range check below, so one comparison covers both ends.
        const auto place = static_cast<size_t>(info.idxPosition);
        if (place >= base->contSpawnTurretPosition.size()) {
            Log::Warning("There is no place {0} for a turret", info.idxPosition);
            continue;
        }
        ZKUnitEntity* turret = ZKGameWorld::Singleton()->GenerateNonPlayerCharacter(info.entityCode, force);
        if (!turret) continue;
        // Only the model is turned, not the unit. The two yaws are 180 degrees apart, so the
        // sides' turrets look in opposite directions.
        if (engine::Object* model = turret->object->Find(ZKGlobalData::GAMEOBJECTNAME_ANIMATIONMODEL))
            model->SetLocalEuler({0, isBlue ? 90.0f : 270.0f, 0});
        Name(*turret, isBlue ? Define::Structure_Turret_Blue : Define::Structure_Turret_Red);
        Place(*turret, base->contSpawnTurretPosition[place], info.tier);
        ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->contTurret.push_back(turret);

        if (auto* bar = turret->object->Get<ZKComponent_InfoUI>()) {
            // The scale is set before Reset, so keep this order when changing the bar's size.
            bar->lengthScale = {1.8f, 0.8f};
            bar->Reset();
        }
        turret->object->Add<ZKTowerEvent>();
        turret->Buff()->ApplyBuff(std::make_shared<BuffTower>(), 1, turret);
    }
}

// The wild -----------------------------------------------------------------------------------------------------------

void Mission::CreateNeutralMonster() {
    // With nothing to place the method leaves before Clear, and the monster groups stay as they
    // are.
    const Information record = CurrentRecord();
    const ZKTerrainMap* terrain = ZKGameWorld::Singleton()->TerrainMap();
    if (!record || record->contNeutralUnit.empty() || !terrain) return;
    // Groups are rebuilt by the loop below; without this, monsters of an earlier call would remain
    // in them.
    MonsterGroupManager::SingleTon()->Clear();
    for (const ZKResInfo_Mission::NeutralUnit& info : record->contNeutralUnit) {
        const auto place = static_cast<size_t>(info.idxPositionObject);
        if (place >= terrain->contNeutralUnitData.size()) {
            Log::Warning("There is no place {0} for a camp", info.idxPositionObject);
            continue;
        }
        // The updator below receives the same position and angle, along with the monster and the
        // record's respawn interval.
        const auto& [position, degrees] = terrain->contNeutralUnitData[place];
        ZKUnitEntity* monster =
            ZKGameWorld::Singleton()->GenerateNonPlayerCharacter(info.entityCode, GameTerms::Neutral);
        if (!monster) continue;
        monster->SetPosWithRenderer(position);
        monster->LocalRotate(engine::Vector3{0, degrees, 0});
        if (!monster->AI()) return Log::Debug("AI가 없다");
        if (ZKMonsterAI* agent = monster->AI()->MonsterAI()) agent->SetOriginalPosition(position);
        if (monster->Skill()) monster->Skill()->LearnSpecials(1);

        // Zero stands for no group. A record value of -1 becomes 0 and the monster stays out of
        // the group manager, while 3 makes it a member of group 3.
        monster->group = std::max(info.group, 0);
        auto* keeper =
            dynamic_cast<ZKEventUpdator_ManageNeutralUnit*>(ZKEventUpdatorManager::Singleton()->GenerateEventUpdator(
                Updator::Type::ManageNeutralUnit, {Endless, info.respawnTimeInterval, position, degrees, monster}));
        if (monster->group > 0) MonsterGroupManager::SingleTon()->AddMonster(monster, keeper);
    }
}

// Builds no item itself: it only starts one updator for each place on the map, with a respawn time
// of 60.
void Mission::CreateSupplyItem() {
    constexpr float respawnTime = 60;
    const ZKTerrainMap* terrain = ZKGameWorld::Singleton()->TerrainMap();
    if (!terrain) return;
    for (const engine::Vector3& position : terrain->contSupplyItemPosition)
        ZKEventUpdatorManager::Singleton()->GenerateEventUpdator(Updator::Type::ManageSupplyItem,
                                                                 {Endless, respawnTime, position});
}

// Minions ------------------------------------------------------------------------------------------------------------

static void PrepareMinion(uint32_t code, GameTerms::Team force) {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    ZKUnitEntity* minion = world->CreateNonPlayerCharacter(code, force);
    if (!minion) return;
    // Deactivated before it is added to the entity manager, so the world never holds it as an
    // active unit.
    minion->Activate(ZKEntityObject::ActivationType::Deactivated);
    world->EntityManager()->AddEntity(minion->instanceID, minion);
    // Parked well below the ground plane, out of sight.
    minion->SetPosWithRenderer({0, -100, 0});
}

// Builds one minion for each code of both wave lists, once per route. With 2 routes, 6 codes in
// the odd list and 7 in the even one, that makes 2 * (6 + 7) = 26. False means that there is no
// record; a map without routes still gives true.
bool Mission::PrecacheMinion(GameTerms::Team force) {
    const Information record = CurrentRecord();
    if (!record) return false;
    const ZKResInfo_Mission::Spawning& spawning = record->GetSpawningInfo(force);
    const ZKTerrainMap* terrain = ZKGameWorld::Singleton()->TerrainMap();
    const int routes = terrain && terrain->mapInformation ? terrain->mapInformation->GetRouteSize(force) : 0;
    for (int route = 0; route < routes; ++route)
        for (const auto* wave : {&spawning.oddWaveList, &spawning.evenWaveList})
            for (uint32_t code : *wave)
                PrepareMinion(code, force);
    return true;
}

// Reads the record this mission was given, not the one looked up by CurrentRecord. If the match
// started at 12 and the team waits 30, the answer is true from clock time 42 on.
bool Mission::CheckStartSpawnMinion(GameTerms::Team force) const {
    if (!linkedInformation) {
        Log::Debug("No link information!");
        return false;
    }
    const ZKResInfo_Mission::Spawning& spawning = linkedInformation->GetSpawningInfo(force);
    return ZKFixedUpdator::currentTime() >= time_StartMission + spawning.time_WaitForSpawnMinion;
}

// Only ever sets the flag to true, so repeating it at every step changes nothing.
static void Release(const std::vector<ZKEventUpdator_SpawnMinion*>& spawners) {
    for (ZKEventUpdator_SpawnMinion* spawner : spawners)
        spawner->allowed = true;
}

void Mission::ProcessSpawningEntity() {
    if (CheckStartSpawnMinion(GameTerms::Blue)) {
        // The first Blue spawner speaks for the whole match. The message is requested at each step
        // until that spawner has counted a wave, and Red's spawners never cause one.
        if (!contSpawner_Blue.empty() && contSpawner_Blue[0]->WaveCount() == 0)
            ZKUILabel_PlayMessage::Announce(ZKUILabel_PlayMessage::Type::SpawnMinion);
        Release(contSpawner_Blue);
    }
    if (CheckStartSpawnMinion(GameTerms::Red)) Release(contSpawner_Red);
}
