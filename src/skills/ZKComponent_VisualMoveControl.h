#pragma once

#include "sim/ZKComponentBase.h"

/// Eases what is drawn of a unit towards its place and facing in the simulation. Who shares a spot there is drawn
/// beside the others.
class ZKComponent_VisualMoveControl : public ZKComponentBase {
public:
    void SetType() override { type = VISUAL_MOVE_CONTROL; }
    void Reset() override { aside = {}; }
    void Frame() override;

private:
    float YieldsTo(const ZKComponent_VisualMoveControl& other) const;
    engine::Vector3 Push() const;
    void StepAside();

    engine::Vector3 place;  // where he is, as far as his picture has come
    engine::Vector3 aside;  // from there
    bool walks = false;
};
