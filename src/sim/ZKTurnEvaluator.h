#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "sim/CTCTurnData.h"

class ZKSlaveTurnClient;

/// Keeps the players' commands of an online match until their turn, and applies them when it starts.
class ZKTurnEvaluator {
public:
    // Turns that fit before a container grows.
    static constexpr int TEMP_TURN_BUFFER_CAPACITY = 1000;
    static constexpr int CACHE_TURN_CAPACITY = 10000;

    explicit ZKTurnEvaluator(ZKSlaveTurnClient* parent);

    void StoreTurnEvent(int turn, const std::vector<uint8_t>& bytes);
    void ConfirmTurn(int turn);  // all its events are here: it may start
    void DifferentiateEvents(int turn);
    void TurnIsAboutToStart(int turn);
    void DoWorkRelatedToTurn();  // applies the events of `currentTurnNumber`
    /// Whether commands wait for that turn.
    bool IsContainTurnInformation(int turn) const {
        return turn != ZKTurnEventDefine::INVALID_TURN && turnContainedList.contains(turn);
    }
    /// Hands one command to the unit, skill or rule that it addresses. What addresses nothing is ignored.
    static void PerformTurnEvent(const CTCTurnData& event);

    ZKSlaveTurnClient* parent;
    int currentTurnNumber = -1;
    std::unordered_map<int, std::vector<std::vector<uint8_t>>> tempContainer;  // as received, by turn
    std::unordered_map<int, std::vector<CTCTurnData>> turnContainedList;       // of confirmed turns
};
