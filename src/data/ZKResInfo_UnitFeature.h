#pragma once

#include <cstdint>
#include <string>

#include "data/ZKGameDataDefine.h"
#include "engine/base/Math.h"

/// What the body of one kind of unit is made of.
struct ZKResInfo_UnitFeature {
    struct Art {
        float projectileImpact_Y = 0;         // height where missiles hit
        engine::Vector3 posProjectileLaunch;  // in the unit's own frame
        int modelScale = 1;                   // footprint in tiles
        float shadowScale = 1, indicatorScale = 1;
        float statusInfoUIHeight = 0, affectedInfoUIHeight = 0;
    };
    struct AI {
        bool isAttackOnSpotted = false, isSiegeMode = false, isFaceTargetDuringAttack = false;
        std::string customAIName;
    };

    uint32_t entityCode = 0;  // unique code
    uint32_t typeCode = 0;    // number of the kind in the table, not the type bits
    ZKGameDataDefine::EntityForm formCode = ZKGameDataDefine::EntityForm::Invalid;
    int linkedPrefabID = -1;  // template code
    std::string name;
    Art artData;
    AI AIData;
};

void RegisterZKResInfo_UnitFeature();
