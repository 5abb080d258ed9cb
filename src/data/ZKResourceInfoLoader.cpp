/*
 * Brings the text of a table from its resource into the table. `ZKResourceInfoLoader` picks the
 * loader by kind; its `Load` checks the owner, fetches the text and passes it to
 * `LoadWithTextAsset`, which deciphers it if necessary and lets `ReadInto` parse it. What goes
 * wrong with the text becomes one error in the log, in which `WithFile` names the source file
 * where it can, and the caller gets false.
 */
#include "data/ZKResourceInfoLoader.h"

#include <algorithm>
#include <cstdio>

#include "data/ZKBuildOptionDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/scene/Resources.h"

using Type = ZKResourceInfoDefine::Type;

/// Where it says "line 291: ...", as "UnitStatus3/Badger.xml: line 12: ...": the build joins the files of a folder and
/// notes before the records of each where they come from, "<!-- Badger.xml:2 -->".
static std::string WithFile(const std::string& error, const std::string& table, const std::string& document) {
    const std::vector<std::string> lines = engine::Lines(document);
    int line = 0, cause = 0;
    // `%n` stores how many characters were read, so that the text from `cause` on is the rest
    // after the number. If the error doesn't start with a line number, both stay 0, the loop is
    // skipped and the plain table name goes in front.
    std::sscanf(error.c_str(), "line %d%n", &line, &cause);
    // Goes upwards from the faulty line, so the nearest note above it wins. The minimum keeps a
    // line number past the end of the document inside the list.
    for (int i = std::min(line, static_cast<int>(lines.size())); i-- > 0;) {
        char file[100];
        int first = 0;
        if (std::sscanf(lines[static_cast<size_t>(i)].c_str(), "<!-- %99[^: ]:%d", file, &first) == 2)
            return engine::Format("{0}/{1}: line {2}{3}", table, file, first + line - 1 - i,
                                  error.substr(static_cast<size_t>(cause)));
    }
    return table + ".xml: " + error;
}

bool ZKResInfoLoaderBase::Load(const std::string& FilePath, ZKResourceInfoTableBase* OwnerTable) const {
    // The loaders of tables test with a dynamic_cast, which refuses null as well as a table of
    // another class. The one for global settings keeps the default and accepts null.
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
    // None and an empty result are different failures here, each with its own message. Without
    // encryption an empty document isn't rejected at this point but goes on to `ReadInto`.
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
    // A text that couldn't be deciphered counts as empty here, so `WithFile` finds no note and
    // names just the table.
    engine::Log::Error(WithFile(error, name, document.value_or("")));
    return false;
}

ZKResourceInfoLoader* ZKResourceInfoLoader::Singleton() {
    static engine::Single<ZKResourceInfoLoader> loader;
    return &*loader;
}

bool ZKResourceInfoLoader::Load(ZKResourceInfoDefine::Type type, const std::string& FilePath,
                                ZKResourceInfoTableBase* OwnerTable) const {
    // Global settings go to `ZKGlobalData` and not to a table, so this kind alone may come without
    // an owner.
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
        // `Action` and `Sound` end here, as do `Invalid` and `Max`. A new kind with a table needs
        // its own case, or it would report success with nothing loaded.
        default:
            return true;
    }
}
