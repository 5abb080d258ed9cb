#pragma once

#include <memory>
#include <vector>

#include "match/ZKEventUpdatorBase.h"

/// The processes of a match that take their time: minion waves, respawns, camps, supply items.
class ZKEventUpdatorManager {
public:
    using Type = ZKEventUpdatorBase::Type;
    using Parameters = ZKEventUpdatorBase::Parameters;

    static ZKEventUpdatorManager* Singleton();  // of the current world; null outside a match

    /// Starts a process, with one of its kind that has finished if there is any. Null for an unknown kind.
    ZKEventUpdatorBase* GenerateEventUpdator(Type type, const Parameters& parameters);
    ZKEventUpdatorBase* CreateEventUpdator(Type type, const Parameters& parameters);
    ZKEventUpdatorBase* FindDeavtivatedEventUpdator(Type type) const;
    void UpdateStep(float fixedTime);
    int GetUpdatorIndex(const ZKEventUpdatorBase* updator) const;  // -1: not here
    void Release() { contEventUpdator.clear(); }

    std::vector<std::unique_ptr<ZKEventUpdatorBase>> contEventUpdator;  // all of the match, in the order made
};
