#pragma once

#include <memory>
#include <unordered_set>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Task.h"
#include "sim/PictureTime.h"
#include "sim/ZKCustomTime.h"

class ZKIFixedUpdatee;

/// Turns frames into simulation steps of 1/30 s, six to a turn, and starts a turn only when it is ready. Owns the match
/// clock and the tasks that wait in simulated time.
class ZKFixedUpdator {
public:
    static constexpr int stepsPerTurn = 6;
    static constexpr int DEFAULT_STEP_PER_TURN = 6;
    static constexpr float currentStepDelta = 0.033333335f;  // seconds
    static constexpr float TICKTIME_PER_TURN = 0.2f;
    static constexpr int TURN_COUNT_EVERY_SECOND = 5;

    enum class UpdatorState { NotReady, Ready, OnTurnProcess, WaitingForTurnReady, Restore, Finished };
    enum class TurnState { TurnPrepared, ProcessingStep, TurnEnded };
    enum class ProcedureState { ENTER = 1, UPDATE, EXIT };

    using WaitForSeconds = engine::WaitForSeconds;  // `co_await WaitForSeconds{0.5f}` in a task

    /// A running task of the match.
    struct FixedUpdateCoroutine {
        bool Advance();  // false once it has ended

        engine::Task enumerator;
        float delay = 0;                     // simulated seconds still to wait
        const engine::Wait* wait = nullptr;  // what it asked for last
    };

    static ZKFixedUpdator* Singleton();  // of the current match; null outside
    /// Runs a task on the match's steps, from the next task pass on. Outside a match it is dropped.
    static void StartCoroutine(engine::Task task);
    /// The match clock: simulated seconds.
    static float& currentTime() { return *matchClock; }

    ZKFixedUpdator();
    ~ZKFixedUpdator();

    void Initialize();
    int SetUpdator(ZKIFixedUpdatee* updatee);
    void RemoveUpdator() { Updator = nullptr; }
    void SetNetworking(bool on);
    void StartGame();
    void AllReady();
    void ChangeState(UpdatorState next);
    void StopFixedUpdating();  // for good
    void RenderUpdate();       // once a frame
    void FinishTurn();         // the rest of the running turn at once, where nobody watches

    void SetTurnReady(int turn);
    bool IsTurnReady(int turn) const;
    bool IsWaiting() const { return currentState == UpdatorState::WaitingForTurnReady; }
    void ChangeTimeSpeed(float speed);               // 0 pauses
    int CurrentTurn() const { return currentTurn; }  // -1 before the first
    int CurrentStep() const { return currentStep; }
    void Turn(int turn);  // notes a confirmation for the graph below
    void Step();          // one step now, whatever the time: clock, world, tasks

    int stepsDone = 0;        // since the match began
    PictureTime pictureTime;  // moves with the frames

    int currentTurn = -1;
    int currentStep = 0;  // 0 to 6: the next step in the turn; while one runs, its own number
    TurnState currentTurnState = TurnState::TurnPrepared;
    float startTime = 0;  // scaled time when the turn began
    float delta = 0;      // scaled time since
    UpdatorState currentState = UpdatorState::NotReady;
    std::unordered_set<int> turnList;  // ready ones
    ZKIFixedUpdatee* Updator = nullptr;
    bool isOnNetworking = false;
    std::unique_ptr<ZKCustomTime> customTime;
    std::vector<std::unique_ptr<FixedUpdateCoroutine>> coroutineList;  // in start order
    float trunInterval[20] = {}, trunInterval2[20] = {};  // real seconds between confirmations, between turn starts
    float lastTurnTime = 0, lastTurnTime2 = 0;

private:
    void Handle(ProcedureState phase);
    void ProcessTurn();
    float TurnStart(float now) const;
    void StartTurn();
    void EndTurn();
    void RunDueSteps();
    void AdvancePictures();
    void RunTasks();
    void RestoreTurns();
    void EndRestoring();

    static inline engine::Single<float> matchClock;
};
