#pragma once

#include "sim/ZKComponentBase.h"

/// Eases what is drawn of a unit towards its place and facing in the simulation. Who shares a spot there is drawn
/// beside the others.
class ZKComponent_VisualMoveControl : public ZKComponentBase {
public:
    void SetType() override { type = VISUAL_MOVE_CONTROL; }
    void Frame() override;

private:
    engine::Vector3 Push() const;

    engine::Vector3 aside;  // from its true place
};
