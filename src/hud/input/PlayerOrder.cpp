#include "hud/input/PlayerOrder.h"

#include "data/GameTerms.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKSlaveTurnClient.h"
#include "sim/ZKTurnEvaluator.h"
#include "sim/ZKUnitEntity.h"

PlayerOrder::PlayerOrder(const ZKUnitEntity& champion, ZKTurnEventDefine::TurnEvent code, const ZKUnitEntity* unit) {
    SetEvent(code);
    sender = static_cast<uint8_t>(champion.instanceID);
    if (unit) target = static_cast<uint8_t>(unit->instanceID);
}

/// What the champion himself carries out, and the computer that leads him would not.
bool PlayerOrder::IsForAgent() const {
    return eventCode <= ZKTurnEventDefine::UseSkillToDirection ||
           eventCode == ZKTurnEventDefine::TownPortalButtonPressed;
}

/// In a battle that is played again the record has all of them, also what the screen has ordered by itself.
void PlayerOrder::Give() {
    if (const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton(); match && match->isPlayedAgain) return;
    if (GameTerms::Current()->isMultiPlay()) return Send();
    ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    const bool isWalk = eventCode == ZKTurnEventDefine::MoveToDestination || eventCode == ZKTurnEventDefine::StopMoving;
    if (screen && screen->IsAutoMode() && IsForAgent()) screen->RequestTempCommand(!isWalk);
    ToBytes();
    if (ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton()) match->record.Add(byteData);
    CTCTurnData order;  // as it comes out of a turn, for it is done again from its bytes
    if (order.ToData(byteData)) ZKTurnEvaluator::PerformTurnEvent(order);
}

void PlayerOrder::Send() {
    if (ZKSlaveTurnClient* client = ZKSlaveTurnClient::Singleton()) client->SendTurnEvent(*this);
    const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    const bool needsReach =
        eventCode == ZKTurnEventDefine::UseSkillOnTarget || eventCode == ZKTurnEventDefine::UseSkillOnGround;
    if (needsReach && match && match->inputEvent) match->inputEvent->LetSkillBegin();
}

void PlayerOrder::Move(const ZKUnitEntity& champion, engine::Vector3 destination, bool stops) {
    constexpr int firstTurn = 25;
    if (GameTerms::Current()->isMultiPlay()) {
        const ZKSlaveTurnClient* client = ZKSlaveTurnClient::Singleton();
        if (client && client->currentTurn < firstTurn) return;
    }
    PlayerOrder order(champion, stops ? ZKTurnEventDefine::StopMoving : ZKTurnEventDefine::MoveToDestination);
    order.destnation = destination;
    order.Give();
}
