#pragma once

#include "match/ZKEventUpdatorBase.h"
#include "sim/ZKEventObject.h"

/// Puts a healing item at its point, and another one some time after a champion has taken it.
/// Parameters: seconds that it lasts, seconds between two items, and the point.
class ZKEventUpdator_ManageSupplyItem : public ZKEventUpdatorBase, public ZKIEventListener {
public:
    ZKEventUpdator_ManageSupplyItem() : ZKEventUpdatorBase(Type::ManageSupplyItem) {}
    ~ZKEventUpdator_ManageSupplyItem() override;

    void Initialize(const Parameters& parameters) override;
    void Process() override;
    void OnEvent(ZKEventObject& event) override;

    int id = -1;  // its place in the world's list, -1 while there is no item
    engine::Vector3 spawnPosition;
    float lastDeadTime = 0;  // on its own clock
    float respawnTimeInterval = 0;
    bool allowedCheckRespawn = false;
};
