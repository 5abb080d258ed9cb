/*
 * Ends a game and shows how it went. Play is stopped first; then the report to the server runs
 * alongside the fall of the loser's citadel and the result screen, and both must be through before
 * the connection is dropped and the stage left. A tutorial takes a shorter way without a report.
 * The game state guards the entry: it leaves GamePlaying before the first wait, so a second call,
 * say for another citadel, ends at once.
 */
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraManager.h"
#include "match/ZKCoroutineManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKGameWorld.h"
#include "tutorial/TutorialManager.h"
#include "ui/HeldEffect.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

using engine::Task;
using Event = ZKGameWorldEvent;
using GameState = ZKGlobalData::GameState;

/// The simulation stands still from here on; what follows runs on frame time.
static void StopPlay() {
    // The scene must exist here, which OnGameCompletedResult has checked; the screen may be
    // missing.
    ZKGlobalData::Singleton()->gameState = GameState::GameEnd;
    ZKGameWorld::Singleton()->isGamePlayStarted = false;
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen()) screen->SetResultModal();
    ZKScene_GamePlay::Singleton()->SetPause();
}

static Task ShowResult(int clear) {
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen()) co_await screen->ShowResult(clear);
}

Task Event::OnGameCompletedResult(GameInfo::Team winner, ResultSubType kind) {
    if (ZKGlobalData::Singleton()->gameState != GameState::GamePlaying || !ZKScene_GamePlay::Singleton()) co_return;
    if (TutorialManager::isPlayTutorial()) {
        co_await OnGameCompletedResultTutorial();
        co_return;
    }
    StopPlay();
    const bool isWon = winner == GameInfo::Singleton()->team;
    // Everybody sees at once how it ended, however long the server takes to say what it was worth.
    const engine::TaskHandle report =
        ZKCoroutineManager::PlayCoroutine(SendResultServer(isWon ? ResultMainType::Win : ResultMainType::Lose, kind));
    co_await engine::NextFrame{};  // whoever falls in the same step is dead by then
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    // The citadel shown falling is the loser's: the enemy's after a win, one's own after a loss.
    // That holds for a surrender or a disconnect too, when it may still have been standing.
    co_await PresentTerminateMission(isWon ? world->EnemyInfo() : world->TeamInfo());
    // A report that was cut by now leaves no result to show, while one still under way does not
    // hold the screen back.
    if (!report.WasCut()) co_await ShowResult(isWon ? 1 : 0);
    // The hold lasts for this block only, so it is gone before the stage is left. A report that
    // finished during the show needs no wait.
    if (report.Running()) {
        const MessageBox::Hold lock;  // shows that something is still to come
        co_await report;
    }
    // Asked a second time because the cut may also come while the result is shown or the report
    // awaited.
    if (report.WasCut()) co_return;  // the sign-in has ended
    // Must stay behind the report, which uses the game server while it runs.
    NetworkManager::Singleton()->Disconnect();
    ZKStageInitializer::Leave("Result");
}

// The winner is not handed on: the enemy's citadel falls and a win is shown in every case.
Task Event::OnGameCompletedResultTutorial() {
    StopPlay();
    co_await PresentTerminateMission(ZKGameWorld::Singleton()->EnemyInfo());
    co_await ShowResult(1);
    TutorialManager::Singleton()->FinishStage();
}

// Report -------------------------------------------------------------------------------------------------------------

static const char* TextOf(Event::ResultSubType kind) {
    // The codes do not follow the order of the enum: Surrender comes third there but is "1", and
    // Disconnect comes second but is "2". A cast in place of this switch would swap the two.
    switch (kind) {
        case Event::ResultSubType::Normal:
            return "0";
        case Event::ResultSubType::Surrender:
            return "1";
        case Event::ResultSubType::Disconnect:
            return "2";
    }
    return "";
}

static void FillResult(Event::ResultMainType outcome, Event::ResultSubType kind, const ZKGameMissionBase& mission) {
    GameInfo::Result& result = GameInfo::Singleton()->BeginResult();
    // Goes out as 1 for a win, 0 for DontCount and -1 for a loss.
    result.victory = static_cast<int>(outcome);
    result.resultType = TextOf(kind);
    result.gameTime = engine::ToInt(mission.time_ElapsedStartMission);
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    const ZKComponent_Achievement* record = hero ? hero->Achievement() : nullptr;
    // Without a hero of the player only outcome, kind and time are filled in.
    if (!record) return;
    result.killCount = record->KillCount;
    result.deathCount = record->DeathCount;
    result.assistCount = record->AssistCount;
    // Minions and monsters go out as one number: 40 and 6 make 46.
    result.mkillCount = record->KillCountMinion + record->KillCountMonster;
    result.goldCount = record->GoldCount;
    result.killCountUpo = record->KillCountUpo;
}

Task Event::SendResultServer(ResultMainType outcome, ResultSubType kind) {
    const GameInfo* game = GameInfo::Singleton();
    ZKGameMissionBase* mission = ZKGameWorld::Singleton()->Mission();
    if (game->isMultiPlay() && game->room) game->room->state = RoomInfo::GamePlayResult;
    // The request below is given no arguments, so the result has to be in GameInfo before it.
    // There must be a mission, as the elapsed time is read from it.
    FillResult(outcome, kind, *mission);
    const auto answer = Web().GameFinish();
    GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    // Sent before the web's answer is awaited, so a slow answer does not delay it.
    if (game->isMultiPlay()) server.SendGameResult();
    co_await answer;

    // The room is kept until the answer is in.
    ZKGlobalData::Singleton()->DeleteRoomInfo();
    const int size = server.turnTotalSize;
    ZKDebugTracer::Trace("\nTurn size : {0}", size);
    if (ZKBuildOptionDefine::useDebugTracer) ZKDebugTracer::WriteLogFile("GameEnd");
    engine::Log::Debug("Turn size : {0}", size);
}

// The fall of the citadel --------------------------------------------------------------------------------------------

static Task ShowCitadel(engine::Vector3 place) {
    constexpr float speed = 60;
    const ZKCameraManager* camera = ZKCameraManager::Singleton();
    // When the call returns true, or there is no camera, nothing is waited for and the explosion
    // follows at once.
    if (!camera || ZKCameraManager::SetCameraToPositionByVelocity(camera->object->Position(), place, speed,
                                                                  ZKCameraManager::State::DoNothing))
        co_return;
    // A frame passes before the state is first looked at; after that the wait lasts as long as the
    // forced move does.
    do
        co_await engine::NextFrame{};
    while (camera->currentState == ZKCameraManager::State::OnForcedMove);
}

// Each model is looked up by itself, so a citadel that lacks one of them still switches the other.
static void StandInRuins(const ZKUnitEntity& citadel) {
    const std::pair<const char*, bool> models[] = {{ZKGlobalData::GAMEOBJECTNAME_ANIMATIONMODEL, false},
                                                   {"Model_Dead", true}};
    for (const auto& [name, isShown] : models)
        if (engine::Object* model = citadel.object->Find(name)) model->SetVisible(isShown);
}

Task Event::PresentTerminateMission(ZKGamePlay_TeamInfo* loser) {
    constexpr float flash = 0.2f, whole = 2.5f;  // seconds; the flash hides how the ruins take its place
    ZKGameWorld::Singleton()->isGamePlayStarted = false;
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen()) {
        screen->ClearAllModal();
        screen->SetRespawnCounter(false);  // who is dead sees the end in colour too
        screen->SetRecallCounter(false);
        screen->CantTouchScreen();
    }
    // Without a citadel the show ends here, with the screen already cleared, and the caller goes
    // on to the result.
    ZKUnitEntity* citadel = loser ? loser->citadel : nullptr;
    if (!citadel) co_return;
    const engine::Vector3 place = citadel->object->Position();
    co_await ShowCitadel(place + engine::Vector3{0, 0, 2});  // the ribbon of the result leaves room for it below
    HeldEffect::At(ZKUtility::TowardsCamera(place, 0.5f),
                   loser->ForceCode() == GameInfo::Blue ? "BlueNexusExplosion" : "RedNexusExplosion", 10);
    ZKSoundContainer::EndBGM();  // not before: the camera's way would be silent
    ZKSoundContainer::PlaySound("Destruction", place);
    co_await engine::WaitForSeconds{flash};
    StandInRuins(*citadel);
    // The rest of the 2.5 seconds: 2.3 after the flash of 0.2.
    co_await engine::WaitForSeconds{whole - flash};
}
