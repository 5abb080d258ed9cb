/*
 * Carries out what matches on lanes share: placing heroes, bases and neutral things, starting the
 * minion spawners, and turning the game's result into a mission status. The set-up of a derived
 * mission calls the Create methods; EnterAccepted then starts the match, and UpdateAccepted spawns
 * until a result is there. Process advances the Entking by the simulation step, while
 * UpdateMission handles money and the final music. Both sides' heroes pass through Join, whose
 * list also decides where the next computer hero stands.
 */
#include "match/ZKGameMission_Lanes.h"

#include <algorithm>

#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_Mission.h"
#include "engine/base/Log.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"
#include "map/ZKTerrainMap.h"
#include "match/BushZone.h"
#include "match/ZKEventUpdatorManager.h"
#include "match/ZKEventUpdator_SpawnMinion.h"
#include "match/ZKGameMission_Entking.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKHealingZone.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "tutorial/TutorialManager.h"
#include "ui/ZKSoundContainer.h"

using engine::Log;
using Lanes = ZKGameMission_Lanes;

/// A base without any places stands for a missing one.
static const ZKTerrainMap::Base& BaseOf(GameInfo::Team force) {
    // Static, so that the returned reference stays valid and callers need no null check.
    static const ZKTerrainMap::Base None;
    const ZKTerrainMap::Base* base = ZKTerrainMap::CurrentBase(force);
    return base ? *base : None;
}

Lanes::ZKGameMission_Lanes(GameInfo::Mode mode, Information missionInfo) {
    type = mode;
    linkedInformation = std::move(missionInfo);
}
// Defined here because destroying entkingManager needs the full EntkingSpawn, which the class's
// own header does not include.
Lanes::~ZKGameMission_Lanes() = default;

// Steps --------------------------------------------------------------------------------------------------------------

void Lanes::Process() {
    ZKGameMissionBase::Process();
    if (entkingManager) entkingManager->UpdateStep(ZKFixedUpdator::currentStepDelta);
}

void Lanes::UpdateMission() {
    ZKGameMissionBase::UpdateMission();
    CheckGainInPlayMoney();
    // Once set, the flag keeps IsNearEnd from being asked again, so the music starts a single time
    // and is not changed back here.
    if (!isNearEnd && IsNearEnd()) {
        isNearEnd = true;
        ZKSoundContainer::PlayBGM("BGM_Final");
    }
}

bool Lanes::IsNearEnd() {
    const auto isOpen = [](const ZKGamePlay_TeamInfo& side, const ZKGamePlay_TeamInfo& enemy) {
        // Two listed turrets and a citadel out of the enemy's reach give false; with one turret
        // left it is true whatever the reach. A side without a citadel does not count as open.
        return side.citadel && (side.contTurret.size() <= 1 || enemy.IsAbleToAttack(side.citadel));
    };
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    const ZKGamePlay_TeamInfo &blue = *world->GetTeamInfoByForce(GameInfo::Blue),
                              &red = *world->GetTeamInfoByForce(GameInfo::Red);
    return isOpen(blue, red) || isOpen(red, blue);
}

bool Lanes::IsDecided() const {
    return true;
}

void Lanes::UpdateAccepted() {
    // While IsDecided says no, -2 stands in for the result and falls through to the default case,
    // so spawning goes on. This needs the three outcomes to have other values. The result itself
    // may also still hold something else, with the same effect.
    const int victory = IsDecided() ? GameInfo::Singleton()->result.victory : -2;
    switch (victory) {
        case GameInfo::Result::Draw:
            return ChangeStatus(Status::Draw);
        case GameInfo::Result::Win:
            return ChangeStatus(Status::Succeeded);
        case GameInfo::Result::Lose:
            return ChangeStatus(Status::Failed);
        default:
            return ProcessSpawningEntity();
    }
}

void Lanes::EnterAccepted() {
    for (GameInfo::Team force : {GameInfo::Blue, GameInfo::Red})
        MarkStart(force);
    StartMission();
    TutorialManager::StartTips();

    const float interval = ZKGlobalData::Singleton()->gameData->settings.spawnMinionSequencyInterval;
    // A missing Blue base gives 0 points, and then neither side gets a spawner.
    const auto points = static_cast<int>(BaseOf(GameInfo::Blue).contSpawnMinionPosition.size());
    const std::pair<GameInfo::Team, std::vector<ZKEventUpdator_SpawnMinion*>*> sides[] = {
        {GameInfo::Blue, &contSpawner_Blue}, {GameInfo::Red, &contSpawner_Red}};
    for (const auto& [force, spawners] : sides) {
        // This drops the pointers without deleting what they point to. An updator of another type
        // would enter the list as null through the cast below.
        spawners->clear();
        for (int point = 0; point < points; ++point)  // Red gets as many as Blue
            spawners->push_back(
                dynamic_cast<ZKEventUpdator_SpawnMinion*>(ZKEventUpdatorManager::Singleton()->GenerateEventUpdator(
                    ZKEventUpdatorBase::Type::SpawnMinion,
                    {GameInfo::Singleton()->mission, force, interval, maxLimitTimeForSolve, point})));
    }
}

// Champions ----------------------------------------------------------------------------------------------------------

void Lanes::Join(ZKUnitEntity& hero, engine::Vector3 position) {
    hero.SetPosWithRenderer(position);
    if (linkedInformation) hero.Inventory()->AddMoney(linkedInformation->givenMoneyAtStarted);
    // The length of this list is the next free place for CreateComputerHeroes, so a hero is added
    // after its own place has been chosen.
    hero.TeamInfo()->contHero.push_back(&hero);
}

void Lanes::CreateUserHero(GameInfo::Team force) {
    const RoomInfo* room = GameInfo::Singleton()->room.get();
    if (!room || room->userList.empty()) {
        if (Log::DebugLines()) Log::Error("Nothing joined network game room!");
        return;
    }
    // Players beyond the number of places get no hero.
    const int count = std::min(room->TeamListLength(force), static_cast<int>(std::size(BaseOf(force).posHero)));
    for (int place = 0; place < count; ++place) {
        const std::shared_ptr<UserInfo> user = room->GetUser(force, place);
        ZKUnitEntity* hero = ZKGameWorld::Singleton()->GenerateUserHero(user, force);
        if (!hero) continue;
        Join(*hero, BaseOf(force).posHero[place]);
        // Just the hero of the local account is taken over for control and followed by the camera;
        // the other players' heroes are done at this point.
        if (user->usn != MyInfo::Singleton()->user->usn) continue;
        TakeAsOwn(*hero);
        FollowWithCamera(*hero);
    }
}

void Lanes::CreateComputerHeroes(const std::vector<std::shared_ptr<UserInfo>>& users, GameInfo::Team force) {
    for (const auto& user : users) {
        // A 0 ends the whole list and is not skipped: champions 12, 0, 7 give a single hero.
        if (!user->hero) return;
        ZKUnitEntity* hero = ZKGameWorld::Singleton()->GenerateAIHero(user, force);
        if (!hero) continue;
        // Heroes already in the team push the newcomer on. With three places and one hero present
        // he gets index 1; with three or more present he shares the last one, index 2.
        const size_t place = std::min(hero->TeamInfo()->contHero.size(), std::size(BaseOf(force).posHero) - 1);
        Join(*hero, BaseOf(force).posHero[place]);
        ChooseLane(*hero);
    }
}

// Battlefield --------------------------------------------------------------------------------------------------------

void Lanes::CreateBase(GameInfo::Team force) {
    CreateCitadel(force, ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->citadel);
    CreateTurret(force);
    PrecacheMinion(force);
}

void Lanes::CreateSurroundings() {
    CreateNeutralMonster();
    CreateSupplyItem();
    // On other maps entkingManager stays null, which Process checks for.
    if (GameInfo::Singleton()->map == GameInfo::Arena) CreateEntking();
    CreateZones();
    ZKSoundContainer::PlayBGM("BGM_PVP");
}

void Lanes::CreateEntking() {
    entkingManager = std::make_unique<EntkingSpawn>();
    entkingManager->Init();
    // Without this information both delays stay 0, and the Entking comes about ten seconds after
    // the start, the length of its warning.
    if (linkedInformation)
        entkingManager->SetInitialInfo(linkedInformation->startTime_SpawnMasterSoul,
                                       linkedInformation->respawnTime_MasterSoul);
    entkingManager->StartEntking();
}

void Lanes::CreateZones() {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    const std::pair<const char*, GameInfo::Team> sanctuaries[] = {{"Blue_HealingZone", GameInfo::Blue},
                                                                  {"Red_HealingZone", GameInfo::Red}};
    // The index is also the slot in healingZones: 0 for Blue, 1 for Red. An area that the map
    // lacks leaves its slot untouched.
    for (size_t i = 0; i < std::size(sanctuaries); ++i) {
        engine::Object* area = engine::FindObject(sanctuaries[i].first);
        if (!area) continue;
        world->healingZones[i] = std::make_unique<ZKHealingZone>();
        world->healingZones[i]->Initialize(area, sanctuaries[i].second);
    }
    const engine::Object* bushes = engine::FindObject("BushZones");
    if (!bushes) return;
    for (const engine::BoxCollider* box : bushes->GetAllBelow<engine::BoxCollider>()) {
        // Taken before the zone is added, so that its number equals its index in bushZones.
        const auto number = static_cast<int>(world->bushZones.size());
        world->bushZones.push_back(std::make_unique<BushZone>());
        world->bushZones.back()->Initialize(box->object, number);
    }
    if (world->bushZones.empty() && Log::DebugLines()) Log::Warning("Map has not bush.");
}
