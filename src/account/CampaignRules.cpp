/*
 * Decides what a player may fight, sweep or challenge, from the dungeon tables and from stars that
 * the caller supplies through a function; nothing is stored here. `NextStage` walks the areas in
 * order and sets the limit for `MayEnter`.
 */
#include "account/CampaignRules.h"

#include <algorithm>

#include "account/Prices.h"
#include "match/DungeonManager.h"

/// An elite area opens once its normal stages are done.
int CampaignRules::NextStage(int level, const Stars& stars) {
    int next = 0;
    for (int area = 0; area < DungeonManager::Areas; ++area) {
        const DungeonData* dungeon = DungeonManager::Singleton()->getDungeon(area);
        if (!dungeon) return next;
        const int end = next + static_cast<int>(dungeon->stageList.size());
        // An unfinished normal stage stops the elite walk just before its area: if that starts at
        // 10, the answer is 9.
        if (level == Elite)
            for (int stage = next; stage < end; ++stage)
                if (stars(stage, Normal) == 0) return std::max(next - 1, 0);
        for (const StageData& stage : dungeon->stageList) {
            // Elite passes over stages without a boss but still counts them, so both levels use
            // the same stage numbers.
            if ((level == Normal || stage.isBoss) && stars(next, level) == 0) return next;
            ++next;
        }
    }
    return next;
}

bool CampaignRules::MayEnter(int stage, int level, const Stars& stars) {
    const bool isCampaign = stage < DungeonManager::Areas * DungeonManager::StagesPerDungeon;
    const StageData* data = isCampaign ? DungeonManager::Singleton()->FindStage(stage + 1) : nullptr;
    if (!data || stage > NextStage(level, stars)) return false;
    return data->isBoss || (level == Normal && stars(stage, level) == 0);
}

int CampaignRules::Energy(const StageData& stage, int level) {
    // Normal is 0 and Elite 1, so a stage of 6 costs 6 or 12.
    return stage.energy * (level + 1);
}

bool CampaignRules::IsMastered(const StageData& stage, int stars) {
    return stage.isBoss && stars >= 3;
}

int CampaignRules::VipForMany(int level) {
    return level == Elite ? 5 : 4;
}

CampaignRules::Sweep CampaignRules::CheckSweep(const StageData& stage, int level, int stars, int chances, int times,
                                               int vip) {
    if (times > 1 && vip < VipForMany(level)) return Sweep::NeedsVip;
    // Elite sweeps are limited by `chances`, normal ones by `SweepsAtOnce` alone: with 3 chances,
    // 4 sweeps fail only at Elite.
    if (times < 1 || times > (level == Elite ? chances : SweepsAtOnce)) return Sweep::NoChances;
    return IsMastered(stage, stars) ? Sweep::Allowed : Sweep::NeedsStars;
}

CampaignRules::Challenge CampaignRules::CheckChallenge(int difficulty, int playerLevel, int tries) {
    const bool exists = difficulty >= 0 && difficulty < static_cast<int>(std::size(Prices::challenges));
    if (!exists || playerLevel < Prices::challenges[difficulty].level) return Challenge::LevelTooLow;
    return tries > 0 ? Challenge::Allowed : Challenge::NoTries;
}
