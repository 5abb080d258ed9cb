#pragma once

#include <string>

class ZKFixedUpdator;

/// What the scheduler drives: the match scene.
class ZKIFixedUpdatee {
public:
    virtual ~ZKIFixedUpdatee() = default;
    virtual std::string NameOfUpdatee() const = 0;
    virtual void TurnStarting(ZKFixedUpdator& updator) = 0;
    virtual void StepStarting(ZKFixedUpdator&) {}  // the clock still stands where the last one has left it
    virtual void FixedStep(ZKFixedUpdator& updator) = 0;
    virtual void LateFixedStep(ZKFixedUpdator& updator) = 0;
    virtual void UpdateeDestroyed(ZKFixedUpdator& updator) = 0;
};
