#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "data/ZKStatusData.h"

struct AIFeature;
struct SkillInfo;

/// Stats, rewards and skills of one kind of unit.
struct ZKResInfo_UnitStatus {
    static constexpr int8_t MaxLevel = 14;

    /// How often the level factors count for a champion of that grade and level on the account.
    static constexpr float GrowthOfChampion(int grade, int level) {
        constexpr float byGrade[] = {0, 1.0f, 1.2f, 1.4f, 1.8f, 2.5f};
        return level > 1 ? byGrade[grade < 0 ? 0 : grade > 5 ? 5 : grade] * static_cast<float>(level - 1) : 0;
    }

    uint32_t entityCode = 0;  // unique code
    std::string Name, SpriteName, RecordName;
    ZKStatusData status;      // at level 1
    ZKStatusData lvUpStatus;  // gained with each level
    int requiredExperience = 0;
    int compensationExperience = 0, compensationMoney = 0;  // for whoever kills it
    float gradeHP = 0, gradeAD = 0, gradeAP = 0;
    float levelHP = 0, levelAD = 0, levelAP = 0;      // growth with the champion's account level
    std::array<int, 4> summary{};                     // three ratings of 1 to 5, and the number of a trait text
    bool hasBossMusic = false;                        // in the campaign, from the wave on that brings it
    uint32_t typeInfo = 0;                            // type bits of `ZKGameDataDefine`
    std::shared_ptr<const SkillInfo> skillInfo;       // null: a unit without skills
    std::shared_ptr<const AIFeature> aiFeatureBuild;  // of heroes
};
