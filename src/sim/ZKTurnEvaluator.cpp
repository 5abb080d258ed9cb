/*
 * Moves events through two maps keyed by turn. Raw bytes gather in `tempContainer`, confirming the
 * turn decodes them into `turnContainedList`, and the start of the turn performs them in the order
 * they arrived. A turn has to be confirmed before it starts, or its events are not found.
 */
#include "sim/ZKTurnEvaluator.h"

#include "engine/base/Log.h"
#include "sim/ZKFixedUpdator.h"

ZKTurnEvaluator::ZKTurnEvaluator(ZKSlaveTurnClient* parent) : parent(parent) {
    tempContainer.reserve(TEMP_TURN_BUFFER_CAPACITY);
    turnContainedList.reserve(CACHE_TURN_CAPACITY);
}

void ZKTurnEvaluator::StoreTurnEvent(int turn, const std::vector<uint8_t>& bytes) {
    tempContainer[turn].push_back(bytes);
}

void ZKTurnEvaluator::ConfirmTurn(int turn) {
    if (turn < 0) return;
    ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    updator->Turn(turn);
    DifferentiateEvents(turn);
    // Comes last, so that the events are decoded before the turn may start.
    updator->SetTurnReady(turn);
}

void ZKTurnEvaluator::DifferentiateEvents(int turn) {
    // Taken out of the map, so confirming a turn again finds nothing and changes nothing.
    const auto received = tempContainer.extract(turn);
    if (received.empty()) return;
    std::vector<CTCTurnData> events;
    for (const auto& bytes : received.mapped()) {
        CTCTurnData event;
        if (event.ToData(bytes))
            events.push_back(std::move(event));
        else
            engine::Log::Debug("A damaged event of {0} bytes in turn {1}", event.size, turn);
    }
    turnContainedList.try_emplace(turn, std::move(events));  // who was confirmed before keeps its events
}

void ZKTurnEvaluator::TurnIsAboutToStart(int turn) {
    currentTurnNumber = turn;
    DoWorkRelatedToTurn();
}

void ZKTurnEvaluator::DoWorkRelatedToTurn() {
    // Taken out as well, so no event is performed twice.
    const auto events = turnContainedList.extract(currentTurnNumber);
    if (events.empty()) return;
    for (const CTCTurnData& event : events.mapped())
        PerformTurnEvent(event);
}
