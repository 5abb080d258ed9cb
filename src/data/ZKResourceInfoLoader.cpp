#include "data/ZKResourceInfoLoader.h"

#include "data/ZKBuildOptionDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/scene/Resources.h"

using Type = ZKResourceInfoDefine::Type;

bool ZKResInfoLoaderBase::Load(const std::string& FilePath, ZKResourceInfoTableBase* OwnerTable) const {
    if (!Accepts(OwnerTable)) {
        engine::Log::Debug("Owner cache prefab table object is NULL!");
        return false;
    }
    const std::optional<std::string> text = engine::Resources::Text(FilePath);
    if (!text) {
        engine::Log::Error("Can't Open XML File : {0}", FilePath);
        return false;
    }
    engine::Log::Debug("[{0}.xml] loading (by local) start!", name);
    return LoadWithTextAsset(*text, OwnerTable);
}

bool ZKResInfoLoaderBase::LoadWithTextAsset(std::string_view XMLAsset, ZKResourceInfoTableBase* OwnerTable) const {
    if (!Accepts(OwnerTable)) return false;
    std::optional<std::string> document(XMLAsset);
    if (ZKBuildOptionDefine::useEncrypt) document = ZKUtility::Verify(XMLAsset);
    std::string error;
    if (!document) {
        error = "cannot be deciphered";
    } else if (ZKBuildOptionDefine::useEncrypt && document->empty()) {
        error = "is not genuine";
    } else if (ReadInto(OwnerTable, *document, error)) {
        engine::Log::Debug("[{0}.xml] loading is complete!", name);
        return true;
    }
    engine::Log::Error("{0}.xml: {1}", name, error);
    return false;
}

ZKResourceInfoLoader* ZKResourceInfoLoader::Singleton() {
    static engine::Single<ZKResourceInfoLoader> loader;
    return &*loader;
}

bool ZKResourceInfoLoader::Load(ZKResourceInfoDefine::Type type, const std::string& FilePath,
                                ZKResourceInfoTableBase* OwnerTable) const {
    if (type != Type::GlobalSettings && !OwnerTable) {
        engine::Log::Debug("Owner resource information table is NULL! : {0}", FilePath);
        return false;
    }
    switch (type) {
        case Type::GlobalSettings:
            return infoLoader_GlobalSettings.Load(FilePath);
        case Type::CachePrefab:
            return infoLoader_CachePrefab.Load(FilePath, OwnerTable);
        case Type::TerrainMap:
            return infoLoader_TerrainMap.Load(FilePath, OwnerTable);
        case Type::UnitFeature:
            return infoLoader_UnitFeature.Load(FilePath, OwnerTable);
        case Type::UnitStatus:
            return infoLoader_UnitStatus.Load(FilePath, OwnerTable);
        case Type::Mission:
            return infoLoader_Mission.Load(FilePath, OwnerTable);
        default:
            return true;
    }
}
