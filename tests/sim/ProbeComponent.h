#pragma once

#include <vector>

#include "sim/ZKComponentBase.h"
#include "sim/ZKEventObject.h"

/// Takes a slot that units leave free and notes what reaches it.
class ProbeComponent : public ZKComponentBase {
public:
    void SetType() override { type = ITEM; }
    bool Initialize() override { return ++initialized; }
    void Reset() override { ++resets; }
    void OnEvent(ZKEventObject& event) override { heard.push_back(event.intArg[0]); }

    int initialized = 0, resets = 0, steps = 0;
    std::vector<int> heard;  // first arguments
};
