#pragma once

#include "match/ZKEventUpdatorBase.h"
#include "sim/ZKEventObject.h"

/// Brings a camp's monster back some time after its death; those of a group wait until all of them are dead.
/// Parameters: seconds that it lasts, seconds until the monster returns, where, facing which way in degrees, and the
/// monster.
class ZKEventUpdator_ManageNeutralUnit : public ZKEventUpdatorBase, public ZKIEventListener {
public:
    ZKEventUpdator_ManageNeutralUnit() : ZKEventUpdatorBase(Type::ManageNeutralUnit) {}
    ~ZKEventUpdator_ManageNeutralUnit() override;

    void Initialize(const Parameters& parameters) override;
    void Process() override;
    void OnEvent(ZKEventObject& event) override;
    void StartRespawn();

    ZKUnitEntity* target = nullptr;
    engine::Vector3 spawnPosition;
    float spawnAngleAxisY = 0;
    float lastDeadTime = 0;  // on its own clock
    float respawnTimeInterval = 0;
    bool allowedCheckRespawn = false;  // the time until its return runs
};
