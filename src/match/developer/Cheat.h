#pragma once

#include "engine/base/Math.h"
#include "engine/base/Task.h"
#include "engine/scene/Object.h"

class ZKUnitEntity;

/// Buttons with which developers make the own hero strong and the match fast. In every build that people get the panel
/// takes itself out of the scene before it is seen.
class Cheat : public engine::Component {
public:
    void FirstFrame() override;
    void DebugGui() override;

    static void DrawState(const engine::Rect& place, ZKUnitEntity* entity);  // its final stats
    void UnitEntityState();
    // Tasks for the match's steps.
    static engine::Task unitStun(ZKUnitEntity* unit);
    static engine::Task SilenceTime(ZKUnitEntity* targetUnit, float silenceTime);  // seconds

    bool useCheat = true;
    bool isCheat = false;    // the buttons are open
    bool isSuper = false;    // the hero is overpowering
    bool openPopup = false;  // the list of entities is open

private:
    void DrawCommands();
};
