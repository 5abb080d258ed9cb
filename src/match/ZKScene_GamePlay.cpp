/*
 * Runs the match on two clocks. Frame handles input, interface, rendering and the loss of the
 * server's line, while the scheduler calls TurnStarting, StepStarting, FixedStep and
 * LateFixedStep, which move the world on by a fixed time. FirstFrame starts the set-up as a task
 * that may last several frames, so the scheduler, the interface and the input are null for a while
 * and are checked before use. Feature upgrades and resets become a PlayerOrder instead of changing
 * the unit here.
 */
#include "match/ZKScene_GamePlay.h"

#include "ai/ZKComponent_AI.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_Mission.h"
#include "engine/base/Log.h"
#include "engine/scene/Values.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/battle/ZKUIEvent_GamePlay_InGameShop.h"
#include "hud/input/PlayerOrder.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameMissionBase.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "ui/MessageBox.h"

using engine::Log;

// Both stand here, where the classes behind the header's unique_ptr members are complete; the
// header itself merely declares them.
ZKScene_GamePlay::ZKScene_GamePlay() = default;
ZKScene_GamePlay::~ZKScene_GamePlay() = default;

void ZKScene_GamePlay::Loaded() {
    ZKSceneBase::Loaded();
    *current = this;
    // An earlier match may have left GameEnd behind, and HasEnded would then hide a lost
    // connection from this one.
    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::NotPlaying;
}

void ZKScene_GamePlay::FirstFrame() {
    engine::Start(this, StartingStage());
    InitializeFPS();
}

void ZKScene_GamePlay::Destroyed() {
    if (slaveTurnClient) slaveTurnClient->EndEvent();
    // The scheduler and the turn client go before gameWorld, which is not reset here and so lasts
    // until the scene itself is deleted.
    fixedUpdator.reset();
    slaveTurnClient.reset();
    uiEvent.reset();
    inputEvent.reset();
}

bool ZKScene_GamePlay::LoadingIsComplete() {
    constexpr int lastTurnOfLoading = 2;
    const ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    // Turn 3 is the first that counts as loaded. Without a scheduler the answer is no.
    return updator && updator->CurrentTurn() > lastTurnOfLoading;
}

ZKGameMissionBase* ZKScene_GamePlay::GetMissionObject() const {
    return gameWorld ? gameWorld->Mission() : nullptr;
}

// Frames -------------------------------------------------------------------------------------------------------------

/// Nobody needs the game server's line any more: what the match was worth comes from the web server.
static bool HasEnded() {
    return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GameEnd;
}

void ZKScene_GamePlay::Frame() {
    UpdateFPS();
    if (!fixedUpdator) return;
    if (inputEvent) inputEvent->Process();
    if (uiEvent) uiEvent->Process();
    if (uiShopEvent) uiShopEvent->Process();
    fixedUpdator->RenderUpdate();
    if (slaveTurnClient) slaveTurnClient->RenderUpdate();
    if (NetworkManager::Singleton()->isEvent(NetworkManager::GS_Event::Disconnect) && !HasEnded())
        MessageBox::Create("Notice", "msg8", "", MessageBox::MB_OK, [](int yes) {
            // The player may press OK much later, so it asks again whether the match has ended and
            // whether there is still a scene, rather than keeping a pointer to this one.
            if (ZKScene_GamePlay* scene = HasEnded() ? nullptr : Singleton()) scene->Restart(yes);
        });
    Web().TakeAnswer();
}

void ZKScene_GamePlay::DebugGui() {
    if (ZKBuildOptionDefine::displayFPS) DrawFPS();
    if (ZKBuildOptionDefine::displayMem) DrawMem();
}

void ZKScene_GamePlay::Restart(int) {
    ZKGameManager::Singleton()->ReturnToLobby(true);
}

// Steps --------------------------------------------------------------------------------------------------------------

void ZKScene_GamePlay::TurnStarting(ZKFixedUpdator& updator) {
    if (slaveTurnClient) slaveTurnClient->TurnStarting(updator);
}

/// All orders of the player come between two steps.
void ZKScene_GamePlay::StepStarting(ZKFixedUpdator&) {
    if (inputEvent) inputEvent->FixedStep();
}

void ZKScene_GamePlay::FixedStep(ZKFixedUpdator&) {
    // The world needs no check: PreparePrimitiveStuff makes it before handing this scene to the
    // scheduler with SetUpdator.
    gameWorld->UpdateStep(ZKFixedUpdator::currentStepDelta);
}

void ZKScene_GamePlay::LateFixedStep(ZKFixedUpdator&) {
    gameWorld->LateUpdateStep(ZKFixedUpdator::currentStepDelta);
}

// Commands -----------------------------------------------------------------------------------------------------------

void ZKScene_GamePlay::UpgradeFeature(ZKUnitEntity* target, int slotNum, int selIndex) {
    PlayerOrder order(*target, ZKTurnEventDefine::UpgradeFeature);
    // Slot and choice travel as one byte each, so they must lie between 0 and 255; a larger number
    // would lose its upper bits.
    order.slot = static_cast<uint8_t>(slotNum);
    order.feature = static_cast<uint8_t>(selIndex);
    order.Give();
    if (uiEvent) uiEvent->CloseFeatureUpgradePopup();
}

void ZKScene_GamePlay::ResetFeature(ZKUnitEntity* target, int slotNum) {
    PlayerOrder order(*target, ZKTurnEventDefine::ResetFeature);
    order.slot = static_cast<uint8_t>(slotNum);
    order.Give();
    if (uiEvent) uiEvent->CloseFeatureUpgradePopup();
}

void ZKScene_GamePlay::SetPause() {
    Log::Debug("ZKScene_GamePlay - SetPause");
    if (uiEvent) uiEvent->GameStop();
}

void ZKScene_GamePlay::SetResume() {
    Log::Debug("ZKScene_GamePlay - SetResume");
    if (uiEvent) uiEvent->GameResume();
}

void ZKScene_GamePlay::SetAutomatic(bool isOn) {
    using enum ZKComponent_AI::AIType;
    if (GameTerms::Current()->mode != GameTerms::Mode::Challenge || !myCharacter || !myCharacter->AI()) return;
    // Recorded after the checks, so that a switch which is turned down leaves no entry.
    record.AddLeader(isOn);
    myCharacter->AI()->SetAIType(isOn ? Hero : Player, true);
}

void ZKScene_GamePlay::spawnDataInit() {
    if (isSpawnDataTaken || !changeMinionFlag) return;
    // Set before the row is looked for, so a missing mission is not tried again.
    isSpawnDataTaken = true;
    const auto& missions = ResourceInfoManager::Singleton()->infoTable_Mission;
    const auto mission = missions ? missions->Find(GameTerms::Current()->mission) : nullptr;
    if (!mission) return;
    // The row is shared and read-only, so a changed copy takes its place in the table. Whoever
    // took the old row earlier keeps the old intervals.
    auto changed = std::make_shared<ZKResInfo_Mission>(*mission);
    for (auto& side : changed->spawningInfo)
        side.spawningTimeInterval = respawnTimeInterval;
    missions->contResourceInfo[GameTerms::Current()->mission] = std::move(changed);  // for the rest of the run
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKScene_GamePlay() {
    engine::Describe<ZKScene_GamePlay>("ZKScene_GamePlay")
        .Fields<&ZKScene_GamePlay::changeMinionFlag, &ZKScene_GamePlay::respawnTimeInterval>();
}
