#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "data/AIFeature.h"
#include "data/SkillInfo.h"
#include "data/ZKResInfo_UnitFeature.h"

/// One unit as the file "UnitStatus3" writes it; two tables are made of it. Fields have the names of their elements.
struct UnitStatus {
    enum class Type { Hero, Minion, Neutral, Merchant, Crystal, Monster, Nexus, Tower };

    struct state {
        float Health = 0, HealthRegen = 0, Mana = 0, ManaRegen = 0;
        float AttackDamage = 0, Armor = 0, MagicResist = 0, AttackSpeed = 0;
        float MovementSpeed = 0, Range = 0, Sight = 0;
        int Exp = 0;
    };

    Type type = Type::Hero;
    std::string name;
    uint32_t code = 0;  // unique code
    int maxLevel = 0;
    int rewardExp = 0, rewardGold = 0;
    state status, lvupStatus;
    float gradeHP = 0, gradeAD = 0, gradeAP = 0;
    float levelHP = 0, levelAD = 0, levelAP = 0;
    std::array<int, 4> summary{};
    bool hasBossMusic = false;
    std::string formCode;  // name of a form
    uint32_t linkedPrefabID = 0;
    ZKResInfo_UnitFeature::AI ai;
    ZKResInfo_UnitFeature::Art art;
    std::shared_ptr<SkillInfo> skillInfo = std::make_shared<SkillInfo>();
    std::shared_ptr<AIFeature> aiFeature;  // null: none
};

/// Hands the units of the file on in order; `add` answers what is wrong with one, or "". The second of the two tables
/// gets what was read for the first.
bool ReadUnits(const std::string& document, std::string& error,
               const std::function<std::string(const UnitStatus&)>& add);

void RegisterUnitStatus();
