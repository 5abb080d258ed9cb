/*
 * Owns the tables of game data and loads them in one go: global settings, language, each table, a
 * checksum and the features. `Initialize` has to come before `StartLoadResourceInfo`, because it
 * fills the list that `Loading` walks. The outcome is left in `loadingStatus`.
 */
#include "data/ResourceInfoManager.h"

#include "data/EnumNames.h"
#include "data/FeatureInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "data/ZKResourceInfoLoader.h"
#include "engine/base/Cipher.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"

using Type = ZKResourceInfoDefine::Type;
using Status = ZKResourceInfoDefine::DataLoadStatus;

ResourceInfoManager* ResourceInfoManager::Singleton() {
    static engine::Single<ResourceInfoManager> manager;
    return &*manager;
}

ResourceInfoManager::ResourceInfoManager() {
    MakeTables();
}

void ResourceInfoManager::MakeTables() {
    const auto make = []<class Table>(std::unique_ptr<Table>& table) {
        // Only missing tables are made, so those from the constructor survive `Initialize`, while
        // new ones appear after a `Release`.
        if (!table) table = std::make_unique<Table>();
    };
    make(infoTable_CachePrefab);
    make(infoTable_TerrainMap);
    make(infoTable_UnitFeature);
    make(infoTable_UnitStatus);
    make(infoTable_Mission);
}

bool ResourceInfoManager::Initialize() {
    engine::Log::Debug("Resource Loading");
    MakeTables();
    // These are bare pointers to tables owned by the members; their order here is the order of
    // loading.
    infoTableContainer = {infoTable_CachePrefab.get(), infoTable_TerrainMap.get(), infoTable_UnitFeature.get(),
                          infoTable_UnitStatus.get(), infoTable_Mission.get()};
    return true;
}

void ResourceInfoManager::Release() {
    // Emptied first, so that it never points at tables that are gone.
    infoTableContainer.clear();
    infoTable_CachePrefab = nullptr;
    infoTable_TerrainMap = nullptr;
    infoTable_UnitFeature = nullptr;
    infoTable_UnitStatus = nullptr;
    infoTable_Mission = nullptr;
}

// All the work is done before this returns, so the status is already Complete or Failed and the
// handle is empty.
engine::TaskHandle ResourceInfoManager::StartLoadResourceInfo() {
    loadingStatus = Status::Loading;
    LoadingResourceProcess();
    return {};
}

void ResourceInfoManager::LoadingResourceProcess() {
    engine::Log::Debug("리소스 로딩 시작");
    Loading();
    engine::Log::Debug(loadingStatus == Status::Complete ? "리소스 로딩이 완료되었음" : "리소스 로딩 실패!");
}

static std::string ChecksumOfTables() {
    using Tables = ZKResourceInfoDefine;
    // The version goes in first, then the sums in a fixed order; changing either changes the
    // result. A table that can't be read counts as an empty text.
    std::string sums = ZKBuildOptionDefine::version;
    for (const char* table : {Tables::FILENAME_GAMEDATA_GLOBALSETTINGS, Tables::FILENAME_GAMEDATA_CACHEPREFAB,
                              Tables::FILENAME_GAMEDATA_TERRAINMAP, Tables::FILENAME_GAMEDATA_UNIT_STATUS,
                              Tables::FILENAME_GAMEDATA_MISSION, "FeatureData"})
        sums += engine::Md5(Tables::ReadText(table).value_or(""));
    return engine::Md5(sums);
}

void ResourceInfoManager::Loading() {
    // An error of the debug log.
    const auto fail = [this](const std::string& line) {
        // The line depends on the debug log, but the status is set to Failed either way.
        if (engine::Log::DebugLines()) engine::Log::Error(line);
        loadingStatus = Status::Failed;
    };
    const std::string settings = ZKResourceInfoDefine::Path(ZKResourceInfoDefine::FILENAME_GAMEDATA_GLOBALSETTINGS);
    if (!ZKResourceInfoLoader::Singleton()->Load(Type::GlobalSettings, settings, nullptr))
        return fail("Failed Load global setting datas.");
    ZKLocalization::LoadLanguage();
    // The first table that fails ends the loading, and those after it are not initialized.
    for (ZKResourceInfoTableBase* table : infoTableContainer)
        if (!table->Initialize())
            return fail("Failed initialize " + std::string(NameOf(table->type)) + "information table.");
    checksum = ChecksumOfTables();
    bool isDamaged = false;
    featureInfo = FeatureInfo::Load(&isDamaged);
    // Damaged features fail the loading only here, when the tables and the checksum are already in
    // place.
    loadingStatus = isDamaged ? Status::Failed : Status::Complete;
}
