#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/ZKResourceInfoTable.h"
#include "engine/base/Task.h"

class FeatureInfo;

/// Owns the data tables and loads them in order: `ResourceInfoManager::Singleton()->infoTable_Mission->Find(code)`.
class ResourceInfoManager {
public:
    static ResourceInfoManager* Singleton();

    ResourceInfoManager();

    bool Initialize();  // lists the tables that are to be loaded
    /// Loads everything inside this call; the task that it answers has finished. Whoever goes on with the tables asks
    /// `LoadingStatus` first: after a failure only some of them are there.
    engine::TaskHandle StartLoadResourceInfo();
    void LoadingResourceProcess();
    void Loading();
    ZKResourceInfoDefine::DataLoadStatus LoadingStatus() const { return loadingStatus; }
    void Release();

    std::unique_ptr<ZKResInfoTable_CachePrefab> infoTable_CachePrefab;
    std::unique_ptr<ZKResInfoTable_TerrainMap> infoTable_TerrainMap;
    std::unique_ptr<ZKResInfoTable_UnitFeature> infoTable_UnitFeature;
    std::unique_ptr<ZKResInfoTable_UnitStatus> infoTable_UnitStatus;
    std::unique_ptr<ZKResInfoTable_Mission> infoTable_Mission;
    std::vector<ZKResourceInfoTableBase*> infoTableContainer;  // in the order of loading
    std::shared_ptr<const FeatureInfo> featureInfo;            // null: no upgrade is for sale
    ZKResourceInfoDefine::DataLoadStatus loadingStatus = ZKResourceInfoDefine::DataLoadStatus::Stopped;

    std::string checksum;        // of version and tables: whoever has others computes another match
    std::string serverChecksum;  // what the server has told; "" by one that doesn't

    /// Else he sees another match than the others, and the server another battle than he.
    bool AreOfServer() const { return serverChecksum.empty() || serverChecksum == checksum; }

private:
    void MakeTables();
};
