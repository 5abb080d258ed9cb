#pragma once

#include "engine/Object.h"

class ZKComponent_Inventory;
class ZKUILabel_PlayMessage;

/// The battle screen.
class ZKUIEvent_GamePlay : public engine::Component {
public:
    bool IsAutoMode() const { return false; }
    void SetRecallCounter(bool) {}
    void SetRecallTime(float) {}  // seconds left
    void RequestTempCommand() {}  // lets the player command for a moment during automatic play

    void SetRespawnCounter(bool) {}         // shows the own champion's countdown
    void SetRespawnCoolTimeValue(float) {}  // seconds
    void SetDisplayDeathScreenEffect(bool) {}
    void AddInventoryObserver(ZKComponent_Inventory*) {}  // whose money is shown

    engine::Ref<ZKUILabel_PlayMessage> playMessageView;  // null in the arena
    engine::Ref<engine::Object> worldUIObjectsContainer, statusBarContainer;
};
