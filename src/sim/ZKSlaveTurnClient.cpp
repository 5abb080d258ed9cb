/*
 * Keeps this client in step with the others by running a turn on what the server has sent for it.
 * Events and confirmations go to the evaluator, and when the scheduler starts a turn, TurnStarting
 * has its events applied, sets the game speed and at intervals sends a checksum. How far
 * `receivedTurnMax` is ahead of `currentTurn` decides when a boost begins and ends. Initialize has
 * to come before the first event, because it makes the evaluator, and SetReadyToReceiveTurnEvents
 * before RenderUpdate can start the match.
 */
#include "sim/ZKSlaveTurnClient.h"

#include <algorithm>

#include "combat/ZKComponent_Combat.h"
#include "data/EnumNames.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "data/ZKTempString.h"
#include "engine/base/Log.h"
#include "match/Outside.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKTurnEvaluator.h"
#include "sim/ZKUnitEntity.h"

using engine::Vector3;

static constexpr int farthestTurnAhead = 100000;  // later ones are nonsense
// A multiple of normal speed, used in place of TURN_BOOST_SPEED while a rejoining client catches
// up.
static constexpr float rejoinBoostSpeed = 400;
static constexpr int turnsBetweenSaves = 300;

static ZKSlaveTurnClient* currentClient = nullptr;

ZKSlaveTurnClient* ZKSlaveTurnClient::Singleton() {
    return currentClient;
}

ZKSlaveTurnClient::ZKSlaveTurnClient() {
    currentClient = this;
}
ZKSlaveTurnClient::~ZKSlaveTurnClient() {
    // If a newer client has been made in the meantime, the pointer is its own and must stay.
    if (currentClient == this) currentClient = nullptr;
}

void ZKSlaveTurnClient::Initialize() {
    turnEvaluator = std::make_unique<ZKTurnEvaluator>(this);
}

void ZKSlaveTurnClient::SetReadyToReceiveTurnEvents() {
    currentState = State::Ready;
    engine::Log::Debug("Turn Slave is Ready!!!");
}

void ZKSlaveTurnClient::RenderUpdate() {
    // Asked repeatedly until the first turn is due. The change to ProcessTurn makes sure that the
    // game is started once.
    if (currentState != State::Ready || !Outside::FirstTurnIsDue()) return;
    engine::Log::Debug("Slave :  Game Start!!!!");
    currentState = State::ProcessTurn;
    ZKFixedUpdator::Singleton()->AllReady();
    ZKFixedUpdator::Singleton()->StartGame();
}

void ZKSlaveTurnClient::SendTurnEvent(CTCTurnData& event) {
    // Packed first, as the next line sends `byteData` and `size`. Nothing is applied here.
    event.ToBytes();
    Outside::SendTurnEvent(event.byteData, event.size);
}

// Turns from the server ----------------------------------------------------------------------------------------------

bool ZKSlaveTurnClient::IsPlausible(int turn) const {
    // Before the first turn `currentTurn` is -1, so 0 to 99999 pass. `receivedTurnMax` does not go
    // down again, so one absurd number would keep the client boosted.
    return turn >= 0 && turn <= currentTurn + farthestTurnAhead;
}

void ZKSlaveTurnClient::OnTurnEvent(int turn, const std::vector<uint8_t>& bytes) {
    if (IsPlausible(turn)) turnEvaluator->StoreTurnEvent(turn, bytes);
}

void ZKSlaveTurnClient::ConfirmTurn(int turn) {
    if (!IsPlausible(turn)) return;
    receivedTurnMax = std::max(receivedTurnMax, turn);
    if (ZKGlobalData::Singleton()->isRejoining && turn <= restoreTurnEnd) {
        // The simulation would wait forever for turns that were not stored, so the gap is
        // confirmed as empty. With `restoreTurnMax` 4 and turn 8 arriving, 5, 6 and 7 are
        // confirmed here and 8 below.
        for (int quiet = restoreTurnMax + 1; quiet < turn; ++quiet)  // the server keeps only turns with events
            turnEvaluator->ConfirmTurn(quiet);
        restoreTurnMax = std::max(restoreTurnMax, turn);
    }
    const ZKFixedUpdator& updator = *ZKFixedUpdator::Singleton();
    // Whether the game stands still for just this turn has to be asked before the evaluator marks
    // it as ready.
    pace.Arrived(turn, updator.IsWaiting() && turn == updator.CurrentTurn() + 1);
    turnEvaluator->ConfirmTurn(turn);
    // At turn 10, a confirmed turn 12 is tolerated and 13 starts the boost.
    if (receivedTurnMax - currentTurn > MAX_TOLERABLE_AHEADING_TURN_COUNT) BoostUp();
}

void ZKSlaveTurnClient::BoostUp() {
    // The speed is chosen once, when the boost begins, and holds until UnBoost.
    if (isOnBoost) return;
    isOnBoost = true;
    ZKFixedUpdator::Singleton()->ChangeTimeSpeed(ZKGlobalData::Singleton()->isRejoining ? rejoinBoostSpeed
                                                                                        : TURN_BOOST_SPEED);
}

void ZKSlaveTurnClient::UnBoost() {
    if (!isOnBoost) return;
    isOnBoost = false;
    ZKFixedUpdator::Singleton()->ChangeTimeSpeed(1);
    // From the next turn on TurnStarting takes its speed from `pace` again, so that starts afresh.
    pace.StartOver();
}

void ZKSlaveTurnClient::TurnStarting(ZKFixedUpdator& updator) {
    currentTurn = updator.CurrentTurn();
    // The events are applied before the checksum is taken, so it includes what they have changed.
    turnEvaluator->TurnIsAboutToStart(currentTurn);
    pace.Begins(currentTurn);
    // During a boost the pace has no say. The boost begins at more than two turns ahead and ends
    // at one or less, so the speed doesn't flip back and forth around one limit.
    if (!isOnBoost)
        updator.ChangeTimeSpeed(pace.Speed());
    else if (receivedTurnMax - currentTurn <= 1)
        UnBoost();

    const bool isRejoining = ZKGlobalData::Singleton()->isRejoining;
    // Turn 0 is left out, so the first check is at turn 50. A rejoining client computes the sum as
    // well, which also writes the trace, but doesn't send it.
    if (currentTurn != 0 && currentTurn % UNIT_SYNC_CHECK_COUNT == 0) {
        const int checksum = CheckSum();
        if (!isRejoining) Outside::SendChecksum(currentTurn, checksum);
    }
    // Unlike the check above, this includes turn 0.
    if (!isRejoining && currentTurn % turnsBetweenSaves == 0) ZKGlobalData::Singleton()->SaveGameTime();
}

// Comparing the clients ----------------------------------------------------------------------------------------------

static void TraceUnit(const ZKUnitEntity& unit) {
    constexpr const char* activations[] = {"Invalid", "Activated", "Deactivated", "WaitToActivate", "WaitToDeactivate"};
    ZKTempString::MakeUpString("[Name] = {0} [Force] : {1} [Pos] : ({2}, {3}, {4}) ", unit.object->name,
                               NameOf(unit.ForceCode()), unit.position.x, unit.position.y, unit.position.z);
    if (const ZKComponent_Combat* combat = unit.Combat()) {
        const std::pair<const char*, float> values[] = {
            {"Life", combat->CurrentLifePoint()},
            {"LifeMax", combat->CurrentLifePointMax()},
            {"RegenLife", combat->CurrentRegenerateLife()},
            {"Magic", combat->CurrentMagicPoint()},
            {"MagicMax", combat->CurrentMagicPointMax()},
            {"RegenMagic", combat->CurrentRegenerateMagic()},
            {"PhyDam", combat->CurrentPhysicalDamage()},
            {"PhyDef", combat->CurrentPhysicalDefence()},
            {"PhyPen", combat->CurrentPhysicalPenetrationPercent()},
            {"MagicDam", combat->CurrentMagicalDamage()},
            {"MagicDef", combat->CurrentMagicalDefence()},
            {"MagicPen", combat->CurrentMagicalPenetrationPercent()},
            {"CriticalStrike", combat->CurrentCriticalStrikePercent()},
            {"MoveSpeed", combat->CurrentMoveSpeed()},
            {"AttackSpeed", combat->CurrentAttackSpeedRate()},
            {"CooldownTimeRate", combat->CurrentSkillCooldownTimeRate()},
        };
        for (const auto& [name, value] : values)
            ZKTempString::MakeUpString("[{0}] : {1} ", name, value);
    }
    // The names are shifted by one, so that -1 finds "Invalid" at index 0.
    ZKTempString::MakeUpString("[CurrentActivation] : {0} \n",
                               activations[static_cast<int>(unit.CurrentActivation()) + 1]);
}

int ZKSlaveTurnClient::CheckSum() {
    // The string is shared, so text from before would end up in this trace.
    ZKTempString::EmptyUpString();
    float sum = 0;
    for (const ZKEntityObject* entity : ZKEntityManager::Singleton()->contEntityList) {
        // The cast is unchecked: everything in this list has to be a ZKUnitEntity.
        const auto& unit = static_cast<const ZKUnitEntity&>(*entity);
        if (ZKBuildOptionDefine::useDebugTracer) TraceUnit(unit);
        const Vector3 at = unit.Position();
        // Float sums depend on the order of the additions. The grouping here and the order of the
        // list must be the same on each client, or equal worlds give different sums. The dead are
        // traced but not counted.
        if (!unit.IsDead()) sum = (sum + unit.LifePoint()) + ((at.x + at.y) + at.z);
    }
    // Scaled so that fractions count: 10.25 becomes 10250 and 10.5 becomes 10500.
    const int checksum = engine::ToInt(sum * 1000);
    if (ZKBuildOptionDefine::useDebugTracer) {
        ZKDebugTracer::addLog("\n" + ZKTempString::GetString());
        ZKDebugTracer::Trace("\n CheckSum : {0}", checksum);
    }
    return checksum;
}

void ZKSlaveTurnClient::SomeoneGotOut() {
    if (GameTerms::Current()->mode == GameTerms::Mode::PvE) return;  // nobody is Red there
    GameTerms::Team gone = GameTerms::Neutral;
    // Sets `gone` to the team that has left. While it returns false, the match goes on.
    if (!GameTerms::Current()->room->CheckForTeamPlayerAllRetired(gone)) return;
    const GameTerms::Team winner = ZKGlobalData::GetEnemyForce(gone);
    engine::Start(ZKScene_GamePlay::Singleton(),
                  ZKGameWorldEvent::OnGameCompletedResult(winner, ZKGameWorldEvent::ResultSubType::Disconnect));
}
