#pragma once

#include "match/ZKEventUpdatorBase.h"

/// Calls something again and again.
/// Parameters: the call, one at the start, one at the end (each may be empty), how often (below 1: without end), and
/// seconds between two calls.
class ZKEventUpdator_CallbackSequency : public ZKEventUpdatorBase {
public:
    ZKEventUpdator_CallbackSequency() : ZKEventUpdatorBase(Type::CallbackSequency) {}

    void Initialize(const Parameters& parameters) override;
    void Activate() override;
    void Deactivate() override;
    bool ValidUpdate() override;
    void Process() override;

    Callback updateCallback, preCallback, postCallback;
    int callSize = 0;
    float callTimeInterval = 0;
    int currCallCount = 0;  // a process that is used again goes on counting
    float currElapsedCallTime = 0;
};
