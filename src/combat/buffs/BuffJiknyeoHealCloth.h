#pragma once

#include "combat/ZKBuffBase.h"

/// Quickens the regeneration of all heroes of a team: written into their passives' stats, where it stays.
class BuffJiknyeoHealCloth : public ZKBuffBase {
public:
    BuffJiknyeoHealCloth() : ZKBuffBase(ZKBuffDefine::JiknyeoHealCloth) {}

    void OnBuffAffectStart() override;
};
