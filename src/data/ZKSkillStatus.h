#pragma once

#include <cstdint>

/// One level of a skill as a scroll sells it.
struct ZKSkillStatusBase {
    virtual ~ZKSkillStatusBase() = 0;

    int8_t level = 0, requiredUnitLevel = 0;
    float duration = 0;  // seconds
    int cost_MagicPoint = 0;
    float range = 0;
    float cooldownTime = 0;  // seconds
    float scrollPrice = 0, eventScrollPrice = 0;
};
inline ZKSkillStatusBase::~ZKSkillStatusBase() = default;

struct ZKSkillStatus_NormalAttack_Melee : ZKSkillStatusBase {};
struct ZKSkillStatus_NormalAttack_Ranged : ZKSkillStatusBase {};
