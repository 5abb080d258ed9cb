/*
 * Runs one Entking unit through a repeating round of sleeping, waking, fighting and waiting, as a
 * state machine stepped by UpdateStep. The fighter and the sleeping figure are separate objects,
 * and Spawn swaps one for the other. ChangeState sends Exit to the old state and Enter to the new
 * one, while the timed states compare elapsedTime with delay. Init and SetInitialInfo have to come
 * before StartEntking, which copies the first delay.
 */
#include "match/ZKGameMission_Entking.h"

#include "data/ZKGlobalData.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Scene.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "map/ZKComponent_SelfTileUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Animation.h"

using Entking = ZKGameMissionBase::EntkingSpawn;

static constexpr float AnnouncedBefore = 10, WakesBefore = 2;  // seconds before it fights
static constexpr const char* WakeUp = "Wakeup";

void Entking::Init() {
    using Define = ZKGameDataDefine;
    const uint32_t code = ZKGlobalData::ConvertBasicEntityFromForm(Define::Neutral_SoulEnt);
    entkingUnit = ZKGameWorld::Singleton()->GenerateNonPlayerCharacter(code, GameTerms::Neutral);
    // Built once and parked out of sight, far from the origin where Spawn later places it.
    if (entkingUnit) {
        entkingUnit->Activate(ZKEntityObject::ActivationType::Deactivated);
        entkingUnit->SetPosWithRenderer({2000, 0, 0});
        entkingUnit->LocalRotate(engine::Vector3{0, 180, 0});
        entkingUnit->SelfTileUpdator()->SetMarkAsWallTemporary(true);
        entkingUnit->AnimComponent()->PlayAnimation("Sleep");
        entkingUnit->object->SetVisible(false);
        if (engine::Object* model = entkingUnit->AnimComponent()->animationObject) model->SetLocalScale(engine::One);
    }
    sleepEntKing = engine::Instantiate("Base/Character/NonPlayer/Prefabs/Structure/UpoSleep", {},
                                       engine::Quaternion::FromEuler({0, 180, 0}));
}

void Entking::SetInitialInfo(float preDelayTime, float delayTime) {
    preDelay = preDelayTime;
    lateDelay = delayTime;
}

void Entking::StartEntking() {
    // Without a unit the state stays Invalid, which ignores updates, so the later states can use
    // entkingUnit unchecked.
    if (!entkingUnit) return;
    delay = preDelay;
    ChangeState(State::Delay);
}

void Entking::UpdateStep(float delta) {
    // Evaluated before the time is added, so a state entered here gets its first Update in the
    // next step.
    OnStateEvaluation(currentState, EntryType::Update);
    elapsedTime += delta;
}

void Entking::ChangeState(State stateValue) {
    if (currentState != State::Invalid) OnStateEvaluation(currentState, EntryType::Exit);
    currentState = stateValue;
    OnStateEvaluation(currentState, EntryType::Enter);
}

// States -------------------------------------------------------------------------------------------------------------

void Entking::OnStateEvaluation(State state, EntryType entry) {
    switch (state) {
        case State::Invalid:
            return;
        case State::ThirtySecondRemaining:
            return OnThirtySecondRemainingState(entry);
        case State::TenSecondRemaining:
            return OnTenSecondRemainingState(entry);
        case State::Spawned:
            return OnSpawnedState(entry);
        case State::WaitForSuperMinionDeath:
            return OnWaitForSuperMinionDeathState(entry);
        case State::Delay:
            return OnDelayState(entry);
    }
}

void Entking::OnDelayState(EntryType entry) {
    if (entry == EntryType::Enter) {
        if (sleepEntKing) sleepEntKing->SetVisible(true);
        elapsedTime = 0;
    } else if (entry == EntryType::Update && elapsedTime > delay - AnnouncedBefore) {
        ZKUILabel_PlayMessage::Announce(ZKUILabel_PlayMessage::Type::AwakeEntking);
        ChangeState(State::ThirtySecondRemaining);
    }
}

void Entking::OnThirtySecondRemainingState(EntryType entry) {
    // Setting the time to the threshold drops any overshoot. With a delay of 60 the announcement
    // comes at about 50, the waking at 58 and the spawn at 60. With a delay of 6 the time is set
    // to -4, so the spawn still comes ten seconds after the announcement.
    if (entry == EntryType::Enter) elapsedTime = delay - AnnouncedBefore;
    if (entry == EntryType::Update && elapsedTime > delay - WakesBefore) ChangeState(State::TenSecondRemaining);
}

void Entking::OnTenSecondRemainingState(EntryType entry) {
    if (entry == EntryType::Enter) {
        elapsedTime = delay - WakesBefore;
        // Without the figure or its clips the countdown goes on just the same.
        engine::Clips* clips = sleepEntKing ? sleepEntKing->GetBelow<engine::Clips>() : nullptr;
        if (clips) clips->CrossFade(WakeUp);
    } else if (entry == EntryType::Update && elapsedTime >= delay) {
        Spawn();
        ChangeState(State::Spawned);
    }
}

void Entking::OnSpawnedState(EntryType entry) {
    if (entry == EntryType::Update && entkingUnit->IsDead()) ChangeState(State::WaitForSuperMinionDeath);
}

void Entking::OnWaitForSuperMinionDeathState(EntryType entry) {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    // A count of zero also holds before super minions have come, so the flag must be raised too.
    // It is lowered below to make the next round wait for it anew.
    if (entry != EntryType::Update || !world->allowSpawnSuperMinion || world->aliveSuperMinionCount >= 1) return;
    world->allowSpawnSuperMinion = false;
    delay = lateDelay;
    ChangeState(State::Delay);
}

void Entking::Spawn() {
    if (sleepEntKing) sleepEntKing->SetVisible(false);
    // The same unit fights in each round, so it has to be reset and revived after its last death.
    entkingUnit->ResetObject();
    entkingUnit->ChangeAliveState(true);
    entkingUnit->SetPosWithRenderer({});
    entkingUnit->object->SetVisible(true);
    entkingUnit->Activate(ZKEntityObject::ActivationType::Activated);

    engine::Clips* clips = entkingUnit->AnimComponent()->selfAnimation;
    if (!clips) return;
    // The sleeping figure has already played the waking, so here the clip is put at its end and
    // then faded into Idle.
    if (engine::ClipState* wakeUp = clips->State(WakeUp)) {
        wakeUp->layer = 1;
        wakeUp->weight = 1;
        wakeUp->SetFraction(1);
    }
    clips->CrossFade(WakeUp);
    clips->CrossFade("Idle");
}
