#pragma once

#include "sim/ZKComponentBase.h"

/// Eases what is drawn of a unit towards its place and facing in the simulation.
class ZKComponent_VisualMoveControl : public ZKComponentBase {
public:
    void SetType() override { type = VISUAL_MOVE_CONTROL; }
    void Frame() override;
};
