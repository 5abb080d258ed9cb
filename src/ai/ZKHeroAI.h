#pragma once

#include "ai/ZKUnitBaseAI.h"

/// Plays a champion.
class ZKHeroAI : public ZKUnitBaseAI {
public:
    void UseUpAllFeaturePoint() {}
    void UseUpAllSkillPoint() {}
};
