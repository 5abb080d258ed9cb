/*
 * Makes its calls at a fixed interval of simulation time and ends by their number, not by a
 * duration. Process asks ValidUpdate before anything is called, so the end is noticed one step
 * after the last call, and the closing call comes then.
 */
#include "match/ZKEventUpdator_CallbackSequency.h"

#include "sim/ZKFixedUpdator.h"

void ZKEventUpdator_CallbackSequency::Initialize(const Parameters& parameters) {
    currElapsedTime = 0;
    const auto values = Read<Callback, Callback, Callback, int, float>(parameters);
    if (!values) return;
    std::tie(updateCallback, preCallback, postCallback, callSize, callTimeInterval) = *values;
    Activate();
}

void ZKEventUpdator_CallbackSequency::Activate() {
    activated = true;
    if (preCallback) preCallback();
}
void ZKEventUpdator_CallbackSequency::Deactivate() {
    activated = false;
    if (postCallback) postCallback();
}

bool ZKEventUpdator_CallbackSequency::ValidUpdate() {
    const bool isOver = callSize >= 1 && currCallCount >= callSize;
    if (isOver) Deactivate();
    if (!isOver && !activated) Activate();
    return !isOver;
}

void ZKEventUpdator_CallbackSequency::Process() {
    UpdateTime();
    if (!ValidUpdate()) return;
    if (currElapsedCallTime >= callTimeInterval && updateCallback) {
        updateCallback();
        ++currCallCount;
        currElapsedCallTime = 0;
    }
    // Added after the check, so a new process starts from 0. With an interval of 1 and steps of
    // 0.25 it calls in step 5, then in steps 9 and 13.
    currElapsedCallTime += ZKFixedUpdator::currentStepDelta;
}
