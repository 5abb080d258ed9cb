/*
 * Keeps a process's own clock in simulation steps and switches the process on or off by comparing
 * that clock with its duration.
 */
#include "match/ZKEventUpdatorBase.h"

#include <cmath>

#include "sim/ZKFixedUpdator.h"

void ZKEventUpdatorBase::UpdateTime() {
    currElapsedTime += ZKFixedUpdator::currentStepDelta;
}

bool ZKEventUpdatorBase::ValidUpdate() {
    if (std::isinf(duration)) return true;
    const bool isValid = currElapsedTime < duration;
    if (isValid && !activated) Activate();
    if (!isValid && activated) Deactivate();
    return isValid;
}
