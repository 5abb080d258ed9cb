/*
 * Picks the file for a table's type and has the shared loader fill the table from it. Initialize
 * empties the table first, so a failed load does not bring the former records back.
 */
#include "data/ZKResourceInfoTable.h"

#include "data/ZKResourceInfoLoader.h"
#include "engine/base/Log.h"

static const char* TableFile(ZKResourceInfoDefine::Type type) {
    using Define = ZKResourceInfoDefine;
    switch (type) {
        case Define::Type::CachePrefab:
            return Define::FILENAME_GAMEDATA_CACHEPREFAB;
        case Define::Type::TerrainMap:
            return Define::FILENAME_GAMEDATA_TERRAINMAP;
        case Define::Type::UnitFeature:
            return Define::FILENAME_GAMEDATA_UNIT_FEATURE;
        case Define::Type::UnitStatus:
            return Define::FILENAME_GAMEDATA_UNIT_STATUS;
        default:
            // Mission shares this branch with any type not listed above, so a new type without its
            // own case would read the mission file.
            return Define::FILENAME_GAMEDATA_MISSION;
    }
}

bool ZKResourceInfoTableBase::LoadFile() {
    const std::string path = ZKResourceInfoDefine::Path(TableFile(type));
    if (ZKResourceInfoLoader::Singleton()->Load(type, path, this)) return true;
    engine::Log::Debug("Failed resource information table : {0}", path);
    return false;
}
