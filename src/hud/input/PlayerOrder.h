#pragma once

#include "sim/CTCTurnData.h"

class ZKUnitEntity;

/// What the local player tells a champion to do. In single play it is done at once, and takes him over from automatic
/// play; online it goes to everybody and is done when it comes back in a turn:
///     PlayerOrder(*hero, ZKTurnEventDefine::AttackTarget, enemy).Give();
class PlayerOrder : public CTCTurnData {
public:
    PlayerOrder(const ZKUnitEntity& champion, ZKTurnEventDefine::TurnEvent code, const ZKUnitEntity* target = nullptr);
    void Give();

    /// To a place, or to stop there. Online nobody moves before turn 25: the screens count down.
    static void Move(const ZKUnitEntity& champion, engine::Vector3 destination, bool stops = false);

private:
    bool IsForAgent() const;
    void Send();
};
