#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "sim/TurnPace.h"

class CTCTurnData;
class ZKFixedUpdator;
class ZKTurnEvaluator;
class ZKUnitEntity;

/// Exchanges an online match's turns with the game server: sends the player's commands, has those of everybody applied
/// at their turn, catches up when turns pile up and lets the server compare what the clients have computed.
class ZKSlaveTurnClient {
public:
    enum class State { NotReady, Ready, ProcessTurn, End };

    static constexpr int MAX_TOLERABLE_AHEADING_TURN_COUNT = 2;  // confirmed turns that may wait at normal speed
    static constexpr int UNIT_SYNC_CHECK_COUNT = 50;             // turns between two checks
    static constexpr float TURN_BOOST_SPEED = 4;

    static ZKSlaveTurnClient* Singleton();  // of the current match; null outside and in single play

    ZKSlaveTurnClient();
    virtual ~ZKSlaveTurnClient();

    void Initialize();
    void SetReadyToReceiveTurnEvents();
    virtual void SendTurnEvent(CTCTurnData& event);  // takes effect when it comes back in a turn
    void EndEvent() { currentState = State::End; }

    // From the server: first a turn's events, then the turn itself.
    void OnTurnEvent(int turn, const std::vector<uint8_t>& bytes);
    void ConfirmTurn(int turn);

    void TurnStarting(ZKFixedUpdator& updator);
    void RenderUpdate();
    void BoostUp();
    void UnBoost();
    void SomeoneGotOut();   // ends the match once a whole team has left
    static int CheckSum();  // of the units: the same on every client

    ZKTurnEvaluator* Evaluator() const { return turnEvaluator.get(); }

    std::unique_ptr<ZKTurnEvaluator> turnEvaluator;
    State currentState = State::NotReady;
    int currentTurn = -1;      // the one that started last
    int receivedTurnMax = -1;  // highest that the server has confirmed
    int restoreTurnMax = -1;   // highest of the stored ones so far, after a return into a running match
    int restoreTurnEnd = -1;   // last stored one
    bool isOnBoost = false;
    TurnPace pace;  // without the boost

private:
    bool IsPlausible(int turn) const;
};
