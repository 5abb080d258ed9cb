#pragma once

#include "engine/Object.h"

class ZKUILabel_PlayMessage;

/// The battle screen.
class ZKUIEvent_GamePlay : public engine::Component {
public:
    bool IsAutoMode() const { return false; }
    void RequestTempCommand() {}  // lets the player command for a moment during automatic play

    engine::Ref<ZKUILabel_PlayMessage> playMessageView;  // null in the arena
    engine::Ref<engine::Object> worldUIObjectsContainer, statusBarContainer;
};
