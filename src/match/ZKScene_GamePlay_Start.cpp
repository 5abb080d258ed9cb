// How a match is set up, from the first frame of its scene to its first turn.

#include "data/EnumNames.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/RoomInfo.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "data/ZKIDGenerator.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/battle/ZKUIEvent_GamePlay_InGameShop.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "map/ZKTerrainMap.h"
#include "map/ZKTileDrawer.h"
#include "match/DungeonManager.h"
#include "match/MatchContent.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "sim/ZKGameWorld.h"
#include "ui/MessageBox.h"

using engine::Log;
using engine::Task;
using Mode = GameTerms::Mode;
using GameState = ZKGlobalData::GameState;

/// Matches on lanes have a row of their own; the others begin with empty ones.
static bool HasMissionRow() {
    return GameTerms::Current()->isLaneMatch();
}

/// The same for all who play in it.
static int32_t RoomNumber() {
    const auto& room = GameTerms::Current()->room;
    return room ? static_cast<int32_t>(room->gameid) : 0;
}

int32_t ZKScene_GamePlay::FirstNumber(bool isOnline, bool isHeadless) {
    if (isOnline) return RoomNumber();  // from the start: the computer's champions choose their lanes before any step
    int32_t number = 0;
    // An id that cannot be read as a number falls through. Headless runs then begin with 0 and
    // repeat themselves, others take the clock.
    if (engine::ReadInt(Web().GameID, number)) return number;
    return isHeadless ? 0 : static_cast<int32_t>(engine::Clock::Now());
}

// Goes from random numbers to data tables, the stage's map, the shared set-up and at last the
// online or the single start. It is a coroutine, so frames go on while it waits for tables or map.
// Each early co_return leaves the scene without a running match; where that is a failure, GiveUp
// has already been called.
Task ZKScene_GamePlay::StartingStage() {
    GameTerms& game = *GameTerms::Current();
    if (!game.isMultiPlay() && game.rule == GameTerms::RankSolo)
        game.rule = GameTerms::Normal;  // the last match had it
    // Comes before the set-up, in which the computer's champions already draw to choose their
    // lanes.
    const int32_t number = FirstNumber(game.isMultiPlay(), engine::App::Current()->Headless());
    ZKGameManager::Singleton()->InitializeRandomNumber(number);
    ZKDebugTracer::Trace("\nFirst number : {0}", number);
    // Opened without the intro, the scene may find the tables unread and then loads them itself.
    if (!ZKGlobalData::Singleton()->isStartedFromIntro) {
        ResourceInfoManager* tables = ResourceInfoManager::Singleton();
        if (tables->LoadingStatus() != ZKResourceInfoDefine::DataLoadStatus::Complete) {
            tables->Initialize();
            co_await tables->StartLoadResourceInfo();
        }
        // Asked again after the wait, since loading can end without success.
        if (tables->LoadingStatus() != ZKResourceInfoDefine::DataLoadStatus::Complete)
            co_return GiveUp("The game's data could not be read");
        if (ZKStageInitializer* initializer = ZKStageInitializer::Singleton())
            initializer->Initialize();
        else
            co_return GiveUp("This scene cannot be started by itself");
        if (HasMissionRow() && game.mission == 0) co_return;  // a battlefield by itself, to be looked at or painted
    }
    if (GameTerms::Current()->isStage()) {
        engine::FadeScreen({0, 0, 0, 1}, 1, 0, 0.5f, 0.5f);
        // Waited for, because GetTerrainMap searches the loaded objects for the map's root.
        co_await LoadMap();
    }
    if (!PreparePrimitiveStuff()) co_return;
    engine::DropUnusedResources();
    if (GameTerms::Current()->isMultiPlay())
        OnNetworkStart();
    else
        OnSinglePlayStart();
}

Task ZKScene_GamePlay::LoadMap() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    // Having no stage is no failure here: nothing is added and the set-up goes on.
    if (!stage) co_return;
    Log::Debug("Loading Map : {0}", stage->map);
    co_await engine::AddScene(stage->map);
    Log::Debug("Loading Done ");
}

// Callers must stop the set-up themselves, since this returns to them: the lobby comes once the
// message is closed, and a scene opened without the intro quits with code 1.
void ZKScene_GamePlay::GiveUp(const std::string& reason, const char* text) {
    Log::Error("The match can't start: {0}", reason);
    if (!ZKGlobalData::Singleton()->isStartedFromIntro) return engine::App::Current()->Quit(1);
    const auto leave = [](int) { ZKGameManager::Singleton()->ReturnToLobby(false); };
    MessageBox::Create("Notice", text, "", MessageBox::MB_OK, leave);
    // Without a box nobody could press OK, and the player would be stuck in a scene that has no
    // match.
    if (!MessageBox::Current()) leave(0);  // the interface is missing, too
}

// Rules and battlefield ----------------------------------------------------------------------------------------------

std::shared_ptr<const ZKResInfo_Mission> ZKScene_GamePlay::FindMission() const {
    // An empty row stands in for modes without one, so that null means a single thing to the
    // caller: a lane mission that the table lacks.
    if (!HasMissionRow()) return std::make_shared<ZKResInfo_Mission>();
    Log::Debug("MissionTryToLoading!!");
    return ResourceInfoManager::Singleton()->infoTable_Mission->Find(GameTerms::Current()->mission);
}

static std::shared_ptr<const ZKResInfo_TerrainMap> FindMap(const ZKResInfo_Mission& mission) {
    if (HasMissionRow()) return ResourceInfoManager::Singleton()->infoTable_TerrainMap->Find(mission.linkedMapCode);
    // Made afresh at each call: HasWholeContent and GetTerrainMap get two separate rows with the
    // same content.
    auto row = std::make_shared<ZKResInfo_TerrainMap>();
    const std::pair<GameTerms::Team, const char*> sides[] = {{GameTerms::Blue, "Blue"}, {GameTerms::Red, "Red"}};
    for (const auto& [force, name] : sides) {
        auto base = std::make_shared<ZKResInfo_TerrainMap::Base>(force);
        base->posHeroName = name;
        row->SetBaseInfo(force, std::move(base));
    }
    return row;
}

std::unique_ptr<ZKTerrainMap> ZKScene_GamePlay::GetTerrainMap(const ZKResInfo_Mission& mission) {
    const auto row = FindMap(mission);
    if (!row) return nullptr;
    // Here the root can lie outside this scene's object, as when the stage's own scene brought it.
    // It is moved under the object because the search below starts there.
    if (!HasMissionRow())
        if (engine::Object* root = engine::FindObject(ZKTerrainMap::MAPROOT_NAME)) root->SetParent(object);
    auto terrain = std::make_unique<ZKTerrainMap>(row, object->Find(ZKTerrainMap::MAPROOT_NAME));
    if (terrain->Initialize()) return terrain;
    Log::Debug("Failed create new terrain map : {0}", row->name);
    return nullptr;
}

void ZKScene_GamePlay::InitializeEvent() {
    // PreparePrimitiveStuff calls this before it makes the world, so GameWorld() still returns
    // null while these are built. A failed Initialize is logged and the match goes on.
    uiEvent = std::make_unique<ZKUIEvent_GamePlay>(*this);
    if (!uiEvent->Initialize()) Log::Debug("Failed initialize ui event component! : {0}", object->name);
    inputEvent = std::make_shared<ZKInputEvent_GamePlay>(this);
    if (!inputEvent->Initialize()) Log::Debug("Failed initialize input event component! : {0}", object->name);
    uiShopEvent = std::make_unique<ZKUIEvent_GamePlay_InGameShop>();
    uiShopEvent->Initialize();
}

/// A client that lacks a file would go on with another match than the others.
static bool HasWholeContent(const ZKResInfo_Mission& mission) {
    const auto map = FindMap(mission);
    if (!map) return true;  // said later
    const MatchContent content(mission, *map);
    // Traces of two clients can be compared by this number when their matches drift apart.
    ZKDebugTracer::Trace("\nContent : {0}", content.Checksum());
    if (content.Missing().empty()) return true;
    ZKScene_GamePlay::GiveUp(content.Missing() + " is missing or damaged", "damagedGame");
    return false;
}

// Builds the match in an order that later parts rely on: interface, mission row, files,
// battlefield, rules, world, scheduler. False means that GiveUp has already been called. It is no
// coroutine and runs through without a wait, so no Frame falls in the middle.
bool ZKScene_GamePlay::PreparePrimitiveStuff() {
    const bool isArena = GameTerms::Current()->mode == Mode::Arena;
    CallGUIScreenSpacePrefab(isArena ? "Base/UI/Prefabs/ArenaUI" : "Base/UI/Prefabs/NewBattleUI2");
    InitializeBaseGameObject();  // who can't play reads why
    const auto row = FindMission();
    if (!row) return GiveUp(engine::Format("There is no mission {0}", GameTerms::Current()->mission)), false;
    if (!HasWholeContent(*row)) return false;

    std::unique_ptr<ZKTerrainMap> terrain = GetTerrainMap(*row);
    if (!terrain) return GiveUp("It has no battlefield"), false;
    if (ZKTileDrawer* drawer = ZKTileDrawer::Singleton()) drawer->isSceneApeared = true;
    std::unique_ptr<ZKGameMissionBase> rules = ZKGameMissionBase::Create(row);
    if (!rules) {
        Log::Debug("Mission obj = NULL !!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
        return GiveUp("Its mode has no rules"), false;
    }
    // Kept because `rules` is empty once it has moved into gameWorld; the object itself stays
    // where it is.
    ZKGameMissionBase& mission = *rules;
    if (engine::Scene* current = engine::Scene::Current(); current != object->Scene() && HasMissionRow())
        current->ambient = object->Scene()->ambient;  // loaded beside another scene, which leaves it its light
    if (engine::Object* light = engine::FindWithTag("MainLight"))
        if (auto* main = light->Get<engine::Light>()) main->shadows = false;
    ZKIDGenerator::StartMatch();
    InitializeEvent();

    // It is in its member before Initialize runs, so GameWorld() already answers whatever asks for
    // it from there.
    gameWorld = std::make_unique<ZKGameWorld>();
    gameWorld->Initialize(std::move(terrain), std::move(rules));
    uiEvent->SetMiniMap();
    uiEvent->SetInformation();
    uiEvent->InitializeTimeLabel();
    fixedUpdator = std::make_unique<ZKFixedUpdator>();
    fixedUpdator->Initialize();
    // The rules begin when both world and scheduler exist. The scene joins the scheduler last,
    // when its steps have a finished match to run on.
    mission.Initialize();
    uiEvent->InitBattleInfo();
    fixedUpdator->SetUpdator(this);
    return true;
}

// Start --------------------------------------------------------------------------------------------------------------

void ZKScene_GamePlay::StartPlay() {
    // Both ways of starting come through here, after SetNetworking has told the scheduler which
    // one it is.
    fixedUpdator->StartGame();
    gameWorld->isGamePlayStarted = true;
    ZKGlobalData::Singleton()->gameState = GameState::GamePlaying;
}

void ZKScene_GamePlay::OnSinglePlayStart() {
    fixedUpdator->SetNetworking(false);
    gameWorld->Mission()->maxLimitTimeForSolve = ZKUtility::Infinity;
    StartPlay();
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::StartGame);
}

static void TraceTeam(const ZKUnitEntity* own) {
    if (!ZKBuildOptionDefine::useDebugTracer || !own) return;
    ZKDebugTracer::Trace("\nGame Start!!  \nMy Team : {0}", own->ForceCode() == GameTerms::Blue ? "Blue" : "Red");
    for (const ZKUnitEntity* hero : own->TeamInfo()->contHero)
        ZKDebugTracer::Trace("\n{0} : {1}{2}", hero->object->name, NameOf(hero->formCode), hero == own ? " <<< " : "");
}

// Makes the turn client, reports to the server as a new or a returning player, and lets turn
// events in before play starts. The generator is seeded again at the end, so draws made during the
// set-up do not shift the match's numbers.
void ZKScene_GamePlay::OnNetworkStart() {
    const GameTerms* game = GameTerms::Current();
    fixedUpdator->SetNetworking(true);
    slaveTurnClient = std::make_unique<ZKSlaveTurnClient>();
    slaveTurnClient->Initialize();
    gameWorld->Mission()->maxLimitTimeForSolve = ZKUtility::Infinity;
    if (ZKGlobalData::Singleton()->isRejoining) {
        ZKDebugTracer::Trace("\nRejoin Start!!");
        // A returning player finds the match under way, so the room and the users in it are marked
        // as playing.
        if (game->room) {
            for (const auto& user : game->room->userList)
                if (user) user->state = UserInfo::GamePlay;
            game->room->state = RoomInfo::GamePlay;
        }
        SendRestoreGame();
    } else {
        TraceTeam(myCharacter);
        SendGameIsReady();
    }
    slaveTurnClient->SetReadyToReceiveTurnEvents();
    StartPlay();
    // No step has run yet: the first one already draws from the room's own numbers.
    ZKGameManager::Singleton()->InitializeRandomNumber(RoomNumber());
}

void ZKScene_GamePlay::SendGameIsReady() {
    // A loading progress of 100 is what reports this client as ready.
    NetworkManager::Singleton()->Loading(100);
}
void ZKScene_GamePlay::SendRestoreGame() {
    NetworkManager::Singleton()->gameServer->SendStorage();
}
