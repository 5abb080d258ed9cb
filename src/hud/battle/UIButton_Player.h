#pragma once

#include "engine/Object.h"

class ZKUnitEntity;

/// Sends a ping to the own team.
class UIButtonPing : public engine::Component {
public:
    enum TYPE : int { Warning, Help, Upo };
};

/// The portrait of a champion of either side.
class UIButton_Player : public engine::Component {
public:
    void Ping(ZKUnitEntity*, UIButtonPing::TYPE) {}
};
