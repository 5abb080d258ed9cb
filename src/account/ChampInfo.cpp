#include "account/ChampInfo.h"

#include "account/MyInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"

ChampInfo::ChampInfo(uint32_t champid) : id(champid) {
    SetOriginalStatus();
}

std::string ChampInfo::name() const {
    return ZKHeroDataDefine::HeroName(id);
}

/// What the champion brings into a fight at the match's first level.
void ChampInfo::SetOriginalStatus() {
    constexpr int part = ZKStatusData::VALUETYPE_CONSTANT;
    const uint32_t code = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Hero, id, 0);
    const ResourceInfoManager* tables = ResourceInfoManager::Singleton();
    if (const auto row = tables->infoTable_UnitStatus ? tables->infoTable_UnitStatus->Find(code) : nullptr) {
        *originalStatus = row->status;
        const float growth = ZKResInfo_UnitStatus::GrowthOfChampion(grade, level);
        originalStatus->AddLife(part, growth * row->levelHP);
        originalStatus->AddPhysicalDamage(part, growth * row->levelAD);
        originalStatus->AddMagicalDamage(part, growth * row->levelAP);
    }
    *finalStatus = *originalStatus + *statusItems;
}

// Coins for levels ----------------------------------------------------------------------------------------------------

static int CoinsForLevel(int from) {
    if (from <= 20) return from * 100;
    if (from <= 38) return from * 1000 - 18000;
    if (from <= 44) return from * 5000 - 170000;
    return from * 10000 - 390000;
}

int ChampInfo::reqCoinLevelUp() const {
    return CoinsForLevel(level);
}

int ChampInfo::reqCoinLevelUpMax() const {
    int coins = 0;
    for (int from = level; from < MyInfo::Singleton()->user->level; ++from)
        coins += CoinsForLevel(from);
    return coins;
}
