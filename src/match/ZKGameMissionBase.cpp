/*
 * Drives a match's mission. Create picks the class for the current mode, and Process then runs a
 * state machine whose enter, update and exit methods come from one table. A change is requested
 * through nextStatus and spread over several calls. The same class keeps the time of play and pays
 * both teams their regular money.
 */
#include "match/ZKGameMissionBase.h"

#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_Mission.h"
#include "engine/base/Clock.h"
#include "match/ZKGameMission_Arena.h"
#include "match/ZKGameMission_Campaign.h"
#include "match/ZKGameMission_Challenge.h"
#include "match/ZKGameMission_PvE.h"
#include "match/ZKGameMission_PvP.h"
#include "match/ZKGameMission_Skirmish.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

using Mission = ZKGameMissionBase;

Mission::ZKGameMissionBase() = default;
Mission::~ZKGameMissionBase() = default;

std::unique_ptr<Mission> Mission::Create(Information missionInfo) {
    // Null information gives no mission, just as a mode without a case below does, so callers must
    // expect null.
    if (!missionInfo) return nullptr;
    switch (GameTerms::Current()->mode) {
        case GameTerms::Mode::NormalMatch:
            return std::make_unique<ZKGameMission_Skirmish>(std::move(missionInfo));
        case GameTerms::Mode::PvE:
            return std::make_unique<ZKGameMission_PvE>(std::move(missionInfo));
        case GameTerms::Mode::RankMatch:
        case GameTerms::Mode::Custom:
            return std::make_unique<ZKGameMission_PvP>(std::move(missionInfo));
        case GameTerms::Mode::Campaign:
            return std::make_unique<ZKGameMission_Campaign>(std::move(missionInfo));
        case GameTerms::Mode::Challenge:
            return std::make_unique<ZKGameMission_Challenge>(std::move(missionInfo));
        case GameTerms::Mode::Arena:
            return std::make_unique<ZKGameMission_Arena>(std::move(missionInfo));
        default:
            return nullptr;
    }
}

// States -------------------------------------------------------------------------------------------------------------

struct StateHooks {
    Mission::Status status;
    void (Mission::*enter)();
    void (Mission::*update)();
    void (Mission::*exit)();
    bool isPlaying = false;  // the time of play runs
};

static const StateHooks* HooksOf(Mission::Status status) {
    using Status = Mission::Status;
    // Rows without a last value keep isPlaying false, so the time of play stands still from
    // Completed on. A status that is not listed, such as Invalid, yields null, and the callers
    // then do nothing.
    static constexpr StateHooks All[] = {
        {Status::Activated, &Mission::EnterActivated, &Mission::UpdateActivated, &Mission::ExitActivated, true},
        {Status::Accepted, &Mission::EnterAccepted, &Mission::UpdateAccepted, &Mission::ExitAccepted, true},
        {Status::Completed, &Mission::EnterCompleted, &Mission::UpdateCompleted, &Mission::ExitCompleted},
        {Status::Succeeded, &Mission::EnterSucceeded, &Mission::UpdateSucceeded, &Mission::ExitSucceeded},
        {Status::Failed, &Mission::EnterFailed, &Mission::UpdateFailed, &Mission::ExitFailed},
        {Status::Draw, &Mission::EnterDraw, &Mission::UpdateDraw, &Mission::ExitDraw},
    };
    for (const StateHooks& hooks : All)
        if (hooks.status == status) return &hooks;
    return nullptr;
}

void Mission::Process() {
    if (nextStatus == Status::Invalid) return UpdateMission();
    // Going from Activated to Accepted takes two calls: the first exits Activated and sets
    // currStatus, the second finds both equal and enters Accepted. The third call is the first
    // update. Requesting the current status enters it again without an exit.
    if (nextStatus == currStatus) {
        // Cleared before the enter method runs, so that a request made in there is kept for the
        // next call.
        nextStatus = Status::Invalid;
        return EnterMission();
    }
    ExitMission();
    currStatus = nextStatus;
}

void Mission::EnterMission() {
    if (const StateHooks* hooks = HooksOf(currStatus)) (this->*hooks->enter)();
}
void Mission::ExitMission() {
    if (const StateHooks* hooks = HooksOf(currStatus)) (this->*hooks->exit)();
}
void Mission::UpdateMission() {
    const StateHooks* hooks = HooksOf(currStatus);
    if (!hooks) return;
    (this->*hooks->update)();
    // The time moves on after the update, which therefore still sees the value from before this
    // step.
    if (hooks->isPlaying) UpdateMissionTime();
}

void Mission::UpdateMissionTime() {
    // Time does not count until StartMission has been called, even in a playing state.
    if (!isMissionStarted) return;
    time_ElapsedStartMission += ZKFixedUpdator::currentStepDelta;
    // Whoever comes back into the match has waited while he was away.
    if (ZKGlobalData::Singleton()->isRejoining) time_NextVote -= ZKFixedUpdator::currentStepDelta;
}

void Mission::StartMission() {
    isMissionStarted = true;
    time_StartMission = ZKFixedUpdator::currentTime();
    const bool isRankSolo = GameTerms::Current()->rule == GameTerms::RankSolo;
    // The vote uses the engine's tick time, while the start above uses the simulation's clock, so
    // the two must not be compared. At tick time 50 the next vote is at 350 for RankSolo and at
    // 230 otherwise.
    time_NextVote = engine::Clock::TickTime() + (isRankSolo ? 300.0f : 180.0f);
}

// Money --------------------------------------------------------------------------------------------------------------

void Mission::CheckGainInPlayMoney() {
    const auto& settings = ZKGlobalData::Singleton()->gameData->settings;
    // With an interval of 1 and steps of 0.25, four calls fill the timer and the fifth pays. It
    // then restarts from zero, and any excess is dropped.
    if (accumulatedTime_GainInPlayMoney < settings.gainInPlayMoneyTimeInterval) {
        accumulatedTime_GainInPlayMoney += ZKFixedUpdator::currentStepDelta;
        return;
    }
    GainInPlayMoneyByForce(GameTerms::Blue, settings.gainInPlayMoneyPerTick);
    GainInPlayMoneyByForce(GameTerms::Red, settings.gainInPlayMoneyPerTick);
    accumulatedTime_GainInPlayMoney = 0;
}

void Mission::GainInPlayMoneyByForce(GameTerms::Team force, float money) {
    // A team that is not there is passed over, so the other one still gets its money.
    const ZKGamePlay_TeamInfo* team = ZKGameWorld::Singleton()->GetTeamInfoByForce(force);
    if (!team) return;
    // Each hero receives the full amount; it is not divided among the team. Empty places and
    // heroes without an inventory are skipped.
    for (ZKUnitEntity* hero : team->contHero)
        if (hero && hero->Inventory()) hero->Inventory()->AddMoney(money);
}
