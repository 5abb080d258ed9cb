#pragma once

#include "combat/ZKBuffBase.h"

/// Makes a turret weaker while enemy minions stand under it.
class BuffTower : public ZKBuffBase {
public:
    BuffTower() : ZKBuffBase(ZKBuffDefine::TowerEffect) { isForced = true; }

    void CheckBuff() {}  // before each physical hit
};
