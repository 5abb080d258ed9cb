#include "account/ChampSkinManager.h"

#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/Ref.h"

static engine::Single<ChampSkinManager> manager;

ChampSkinManager* ChampSkinManager::Singleton() {
    return &*manager;
}

ChampSkinManager::ChampSkinManager() = default;

/// Every champion has its own look, named like its row.
ChampSkinManager::Skin ChampSkinManager::GetSkinData(uint32_t champID, int skinID) const {
    const auto& table = ResourceInfoManager::Singleton()->infoTable_UnitStatus;
    if (skinID != 0 || champID > 0xFF || !table) return nullptr;
    const auto champ = static_cast<uint8_t>(champID);
    const auto row = table->Find(ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Hero, champ, 0));
    if (!row) return nullptr;
    auto skin = std::make_shared<ChampSkinData>();
    skin->code = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Skin, champ, 0);
    skin->skinName = skin->prefabName = skin->illustName = row->Name;
    return skin;
}

int ChampSkinManager::GetSelectedSkin(uint32_t champID) const {
    const auto found = selectSkinDic.find(champID);
    return found == selectSkinDic.end() ? 0 : found->second;
}
