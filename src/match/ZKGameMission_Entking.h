#pragma once

#include "engine/base/Ref.h"
#include "match/ZKGameMissionBase.h"

namespace engine {
class Object;
}

/// The Entking sleeps in the middle of the arena, wakes, fights until it is killed, and sleeps again once the super
/// minions that its death released are gone.
class ZKGameMissionBase::EntkingSpawn {
public:
    /// The second and third are named after other times than they begin at: 10 and 2 seconds before the spawn.
    enum class State { Invalid, ThirtySecondRemaining, TenSecondRemaining, Spawned, WaitForSuperMinionDeath, Delay };
    enum class EntryType { Enter, Update, Exit };

    void Init();
    void SetInitialInfo(float preDelayTime, float delayTime);  // until the first time, until every further one
    void StartEntking();
    void UpdateStep(float delta);
    void ChangeState(State stateValue);

    ZKUnitEntity* entkingUnit = nullptr;  // the same one each time; null when it cannot be built
    engine::Ref<engine::Object> sleepEntKing;
    State currentState = State::Invalid;
    float preDelay = 0, lateDelay = 0;  // seconds
    float delay = 0, elapsedTime = 0;   // of the present round

private:
    void OnStateEvaluation(State state, EntryType entry);
    void OnThirtySecondRemainingState(EntryType entry);
    void OnTenSecondRemainingState(EntryType entry);
    void OnSpawnedState(EntryType entry);
    void OnWaitForSuperMinionDeathState(EntryType entry);
    void OnDelayState(EntryType entry);
    void Spawn();
};
