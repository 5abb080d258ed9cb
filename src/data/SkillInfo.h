#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/ZKSkillScriptDefine.h"

/// The skills of one kind of unit as its table row tells them. Shared and read only: nothing in a match writes to it.
struct SkillInfo {
    struct DefaultMeleeInfo {
        float totalProcessTime = 0, areaRad = 0, distance = 0;
        std::vector<std::string> animationName, attackSound, hitSound, hitEffect, attackEffect;
        float damageHitTime = 0;
    };

    struct DefaultRangeInfo {
        float totalProcessTime = 0, areaRad = 0, distance = 0;
        std::vector<std::string> animationName, firingSound, hitSound, firingEffect, hitEffect;
        std::string projectileName;
        float projectileLifeTime = 0, speed = 0, fireTime = 0, rad = 0;
        bool isLookAtTarget = false;
    };

    struct PassiveInfo {
        ZKSkillScriptDefine::SkillPassiveTrigger trigger = ZKSkillScriptDefine::SkillPassiveTrigger::Invalid;
        ZKSkillScriptDefine::SkillPassiveEffect effect = ZKSkillScriptDefine::SkillPassiveEffect::Invalid;
        float triggerConditionValue = 0;
        std::vector<int> paramInt;
        std::vector<float> paramFloat;
        std::string numbers{};  // see `SkillNumbers`
    };

    struct LevelInfo {
        /// A public field of the skill's class and its value at this level.
        struct PropertyInfo {
            std::string name, value;
        };

        int requiredUnitLevel = 0;
        float duration = 0;
        int costMagicPoint = 0;
        float range = 0;
        float coolTime = 0;  // seconds
        std::vector<PropertyInfo> propertyInfoList;
    };

    /// What brings a monster to its skill: one of the three, counted since the last time.
    struct Occasion {
        int attacks = 0;      // default attacks that it has begun
        int damage = 0;       // that it has taken
        int lifePercent = 0;  // the same, as a share of its whole life
    };

    struct SpecialSkillInfo {
        std::string skillType;                 // name of the skill's class
        std::vector<LevelInfo> levelInfoList;  // entry n - 1 for level n
        std::string numbers{};                 // what players read of them: see `SkillNumbers`
        Occasion usedAfter{};                  // of monsters; nothing: as usual, see `ZKUnitBaseAI`
    };

    std::shared_ptr<DefaultMeleeInfo> defaultMelee;  // null: the unit has none
    std::shared_ptr<DefaultRangeInfo> defaultRange;
    std::shared_ptr<PassiveInfo> passiveSkill;
    std::vector<SpecialSkillInfo> specialSkillList;  // in slot order
};

void RegisterSkillInfo();
