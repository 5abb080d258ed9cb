/*
 * Drives the match from the frame loop through a small state machine. RenderUpdate lets the
 * current state act: waiting for a turn, running the due steps of one, or replaying missed turns.
 * Each step moves the match clock, calls the updatee and then resumes the waiting tasks.
 * Initialize leads to Ready, StartGame to waiting, and from there turns alternate between running
 * and waiting for the next number in turnList. Drawing follows separately through pictureTime.
 */
#include "sim/ZKFixedUpdator.h"

#include <algorithm>

#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "match/Outside.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKIFixedUpdatee.h"
#include "sim/ZKSlaveTurnClient.h"
#include "sim/ZKUnitEntity.h"
#include "ui/HeldEffect.h"

// 151 turns of 0.2 s are about 30 s of match time in one frame.
static constexpr int maxRestoredTurnsPerFrame = 151;

static ZKFixedUpdator* current = nullptr;

ZKFixedUpdator* ZKFixedUpdator::Singleton() {
    return current;
}

ZKFixedUpdator::ZKFixedUpdator() {
    current = this;
}
ZKFixedUpdator::~ZKFixedUpdator() {
    currentState = UpdatorState::Finished;  // what the tasks start while they end is dropped
    coroutineList.clear();
    // A newer updater may have taken over already, and then it stays the current one.
    if (current == this) current = nullptr;
}

void ZKFixedUpdator::Initialize() {
    currentTime() = 0;
    customTime = std::make_unique<ZKCustomTime>();
    customTime->ChangeSpeed(1);
    // This passes straight through to Ready: entering NotReady calls AllReady, which changes the
    // state again from within. customTime must exist before, as later states read it.
    ChangeState(UpdatorState::NotReady);
    engine::Log::Debug("FixedUpdator Created");
}

int ZKFixedUpdator::SetUpdator(ZKIFixedUpdatee* updatee) {
    Updator = updatee;
    return 0;
}

void ZKFixedUpdator::SetNetworking(bool on) {
    if (!on) {
        // Without a network nobody confirms turns, so the first ones are made ready here and
        // StartTurn readies each following one.
        SetTurnReady(0);
        SetTurnReady(1);
    }
    isOnNetworking = on;
}

void ZKFixedUpdator::ChangeTimeSpeed(float speed) {
    customTime->ChangeSpeed(speed);
}

// States -------------------------------------------------------------------------------------------------------------

void ZKFixedUpdator::AllReady() {
    if (currentState != UpdatorState::NotReady) return;
    engine::Log::Debug("ZKFixedUpdater.AllReady");
    ChangeState(UpdatorState::Ready);
}

void ZKFixedUpdator::StartGame() {
    if (currentState != UpdatorState::Ready) return;
    engine::Log::Debug("ZKFixedUpdater.StartGame");
    Handle(ProcedureState::EXIT);
    currentState = UpdatorState::WaitingForTurnReady;
    customTime->Start();
}

void ZKFixedUpdator::StopFixedUpdating() {
    Handle(ProcedureState::EXIT);
    currentState = UpdatorState::Finished;
}

// Can be entered again from its own ENTER phase, so the state after the call may be a later one
// than next.
void ZKFixedUpdator::ChangeState(UpdatorState next) {
    Handle(ProcedureState::EXIT);
    currentState = next;
    Handle(ProcedureState::ENTER);
}

void ZKFixedUpdator::RenderUpdate() {
    Handle(ProcedureState::UPDATE);
    AdvancePictures();
}

void ZKFixedUpdator::AdvancePictures() {
    if (currentState != UpdatorState::OnTurnProcess && currentState != UpdatorState::WaitingForTurnReady) return;
    const float inTurn = (customTime->TimeSinceFromStart() - startTime) / currentStepDelta;
    // Steps done before this turn plus the time spent in it, at most a full turn. With 20 steps
    // done, 2 of them in this turn, and 0.1 s elapsed, that is 18 + 3 = 21. The cap holds the
    // pictures at the end of the turn while the next one is not ready.
    const float due = static_cast<float>(stepsDone - currentStep) + std::min<float>(inTurn, stepsPerTurn);
    pictureTime.Advance(engine::Clock::FrameTime() * customTime->timeSpeed, stepsDone, due);
}

void ZKFixedUpdator::Handle(ProcedureState phase) {
    const bool enter = phase == ProcedureState::ENTER, update = phase == ProcedureState::UPDATE;
    switch (currentState) {
        case UpdatorState::NotReady:
            if (enter) {
                currentTurn = -1;
                AllReady();
            }
            break;
        case UpdatorState::Ready:
            if (enter) {
                currentTurn = -1;
                currentTime() = 0;
            }
            break;
        case UpdatorState::OnTurnProcess:
            if (enter) currentTurnState = TurnState::TurnPrepared;
            if (update) ProcessTurn();
            break;
        case UpdatorState::WaitingForTurnReady:
            // The turn itself begins with the next frame's update; entering the state only marks
            // it as prepared.
            if (update && IsTurnReady(currentTurn + 1)) ChangeState(UpdatorState::OnTurnProcess);
            break;
        case UpdatorState::Restore:
            if (update) RestoreTurns();
            break;
        case UpdatorState::Finished:
            break;
    }
}

// Turns --------------------------------------------------------------------------------------------------------------

void ZKFixedUpdator::SetTurnReady(int turn) {
    // A confirmation for a turn that has already begun is ignored, so late or repeated ones do no
    // harm.
    if (turn > currentTurn) turnList.insert(turn);
}

bool ZKFixedUpdator::IsTurnReady(int turn) const {
    return turn > currentTurn && turnList.contains(turn);
}

static void NoteInterval(float (&ring)[20], float& last, int turn) {
    // A negative turn would give a negative index. Others wrap around: turn 43 goes to slot 3.
    if (turn < 0) return;
    ring[turn % 20] = engine::Clock::Time() - last;
    last = engine::Clock::Time();
}

void ZKFixedUpdator::Turn(int turn) {
    NoteInterval(trunInterval, lastTurnTime, turn);
}

// The order of the tests lets one frame close a turn, open the next and run its first steps. A
// turn that ends in RunDueSteps is closed in the next frame, so a frame runs steps of one turn at
// most.
void ZKFixedUpdator::ProcessTurn() {
    if (currentTurnState == TurnState::TurnPrepared) StartTurn();
    if (currentTurnState == TurnState::TurnEnded) EndTurn();
    if (currentTurnState == TurnState::ProcessingStep) RunDueSteps();
}

/// Online the server sets the pace, and a turn begins when it is there. Whoever plays alone has the same time whatever
/// the length of his frames, and whoever makes up for lost time doesn't lose it again to them.
float ZKFixedUpdator::TurnStart(float now) const {
    constexpr float longestFrame = 0.1f;  // a longer one was a stutter, whose time is gone
    // A turn begun at 10.0 makes the next due at 10.2. Playing alone, a frame at 10.21 starts it
    // at 10.2 and keeps the 0.01 s; a frame at 10.5 starts it at 10.4 and drops the rest. The last
    // step is due after only 0.167 s, so the start can also lie slightly ahead, and the first step
    // then waits for it.
    const float due = startTime + static_cast<float>(stepsPerTurn) * currentStepDelta;
    if (!isOnNetworking && currentTurn >= 0) return std::clamp(due, now - longestFrame, now + currentStepDelta);
    return customTime->timeSpeed > 1 ? std::clamp(due, now - currentStepDelta, now) : now;
}

void ZKFixedUpdator::StartTurn() {
    currentStep = 0;
    currentTurnState = TurnState::ProcessingStep;
    // Must come before the turn is counted up: TurnStart reads the previous startTime, and tells
    // the first turn by currentTurn still being -1.
    startTime = TurnStart(customTime->TimeSinceFromStart());
    turnList.erase(currentTurn);
    ++currentTurn;
    NoteInterval(trunInterval2, lastTurnTime2, currentTurn);
    if (ZKBuildOptionDefine::useDebugTracer) ZKDebugTracer::printLog();
    ZKDebugTracer::Trace("\nTurn : {0}", currentTurn);
    if (!isOnNetworking) SetTurnReady(currentTurn + 1);
    if (Updator) Updator->TurnStarting(*this);
}

void ZKFixedUpdator::EndTurn() {
    // Checked only between turns, so replaying starts at a turn boundary and no turn is cut in
    // half.
    if (ZKGlobalData::Singleton()->isRejoining)
        ChangeState(UpdatorState::Restore);
    else if (IsTurnReady(currentTurn + 1))
        StartTurn();
    else
        ChangeState(UpdatorState::WaitingForTurnReady);
}

void ZKFixedUpdator::RunDueSteps() {
    delta = customTime->TimeSinceFromStart() - startTime;
    // Step 0 is due at once, step 3 after 0.1 s. A delta of 0.11 therefore runs steps 0 to 3 in
    // one frame and leaves step 4 for 0.133.
    const auto isDue = [this] { return delta >= static_cast<float>(currentStep) * currentStepDelta; };
    while (currentState == UpdatorState::OnTurnProcess && customTime->timeSpeed > 0 && isDue()) {  // a step may pause
        Step();
        if (currentStep < stepsPerTurn) continue;
        currentTurnState = TurnState::TurnEnded;
        return;
    }
}

// Ignores the time but still stops when a step pauses or changes the state. Only a complete turn
// is marked as ended, and the next RenderUpdate closes it.
void ZKFixedUpdator::FinishTurn() {
    if (currentTurnState != TurnState::ProcessingStep) return;
    while (currentState == UpdatorState::OnTurnProcess && customTime->timeSpeed > 0 && currentStep < stepsPerTurn)
        Step();
    if (currentStep == stepsPerTurn) currentTurnState = TurnState::TurnEnded;
}

/// Catches up on the turns that were played while the player was away, many in a frame. They may still be arriving.
void ZKFixedUpdator::RestoreTurns() {
    const auto gameEnded = [] { return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GameEnd; };
    for (int i = 0; i < maxRestoredTurnsPerFrame && IsTurnReady(currentTurn + 1) && !gameEnded(); ++i) {
        StartTurn();
        while (currentStep < stepsPerTurn) {
            Step();
            // The step has moved on to another state. Going on could reach EndRestoring, which
            // would replace that state with waiting.
            if (currentState != UpdatorState::Restore) return;
        }
    }
    if (gameEnded()) return EndRestoring();
    const ZKSlaveTurnClient* client = ZKSlaveTurnClient::Singleton();
    // Turns are still outstanding, so the state stays Restore and the next frame goes on from
    // here. Without a client there is nothing to wait for.
    if (client && (currentTurn < client->receivedTurnMax || client->restoreTurnMax < client->restoreTurnEnd)) return;
    engine::Log::Debug("현재 시간까지 복구 했다!!!!!!");
    Outside::CaughtUp();
    EndRestoring();
}

void ZKFixedUpdator::EndRestoring() {
    // Cleared before turns run normally again, or EndTurn would send the updater straight back to
    // Restore.
    ZKGlobalData::Singleton()->isRejoining = false;
    HeldEffect::CaughtUp();
    Outside::RestoringEnded();
    ChangeState(UpdatorState::WaitingForTurnReady);
}

// Steps and tasks ----------------------------------------------------------------------------------------------------

void ZKFixedUpdator::Step() {
    if (Updator) Updator->StepStarting(*this);
    // StepStarting still sees the time before the step; FixedStep, LateFixedStep and the tasks see
    // the time after it.
    currentTime() += currentStepDelta;
    ZKDebugTracer::Trace("\nStep[{0}]", currentStep);
    if (Updator) {
        Updator->FixedStep(*this);
        Updator->LateFixedStep(*this);
    }
    RunTasks();
    // Counted only after the callbacks and tasks, so that they read the number of the step they
    // run in, 0 to 5.
    ++currentStep;
    ++stepsDone;
    // Outside normal play, as when replaying, the pictures jump along instead of trailing behind
    // many steps.
    if (currentState != UpdatorState::OnTurnProcess) pictureTime.SetTo(stepsDone);
}

void ZKFixedUpdator::StartCoroutine(engine::Task task) {
    if (!current || current->currentState == UpdatorState::Finished) return;
    current->coroutineList.push_back(std::make_unique<FixedUpdateCoroutine>());
    current->coroutineList.back()->enumerator = std::move(task);
}

// A task started by another one during the pass is appended and gets its first advance in the same
// pass.
void ZKFixedUpdator::RunTasks() {
    for (size_t i = 0; i < coroutineList.size();) {  // tasks start others meanwhile
        if (coroutineList[i]->Advance()) {
            ++i;
            continue;
        }
        const auto ended = std::move(coroutineList[i]);  // what it held may start tasks too when it goes
        // The task was moved out first, so it is destroyed after the erase. Were it destroyed
        // during the erase, a task started by its destructor would change the vector in the middle
        // of that.
        coroutineList.erase(coroutineList.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

bool ZKFixedUpdator::FixedUpdateCoroutine::Advance() {
    // Waiting 0.05 s takes two passes, which leave 0.017 and then -0.017; the third pass resumes
    // the task.
    if (delay > 0) {
        delay -= currentStepDelta;
        return true;
    }
    // Stays false unless the block below reaches its last line, so a task that breaks off inside
    // it is dropped from the list.
    bool goesOn = false;
    engine::Guarded([&] {
        // Conditions are polled once per pass. On the first pass wait is still null, and the task
        // simply starts.
        const bool waits = wait && ((wait->kind == engine::Wait::Until && !wait->until()) ||
                                    (wait->kind == engine::Wait::For && !wait->pending->Done()));
        if (!waits) wait = &enumerator.Advance();
        if (!waits && wait->kind == engine::Wait::Seconds) delay = wait->seconds;
        goesOn = wait->kind != engine::Wait::Finished;
    });
    return goesOn;
}
