#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <utility>

#include "data/ZKResourceInfoDefine.h"

struct ZKResInfo_CachePrefab;
struct ZKResInfo_TerrainMap;
struct ZKResInfo_UnitFeature;
struct ZKResInfo_UnitStatus;
struct ZKResInfo_Mission;

/// One table of the game's data.
class ZKResourceInfoTableBase {
public:
    virtual ~ZKResourceInfoTableBase() = default;

    virtual bool Initialize() = 0;  // empties the table and loads it

    const ZKResourceInfoDefine::Type type;

protected:
    explicit ZKResourceInfoTableBase(ZKResourceInfoDefine::Type type) : type(type) {}
    bool LoadFile();
};

/// Records by code. Whoever holds a record keeps it, even when the table is loaded again.
template <ZKResourceInfoDefine::Type Kind, class Code, class Record>
class ZKResourceInfoTable final : public ZKResourceInfoTableBase {
public:
    ZKResourceInfoTable() : ZKResourceInfoTableBase(Kind) {}

    bool Initialize() override {
        contResourceInfo.clear();
        return LoadFile();
    }

    /// Null when there is no such record.
    std::shared_ptr<const Record> Find(Code code) const {
        const auto found = contResourceInfo.find(code);
        return found == contResourceInfo.end() ? nullptr : found->second;
    }
    /// False, and the table as it was, when it has that code already.
    bool Add(Code code, std::shared_ptr<const Record> record) {
        return contResourceInfo.emplace(code, std::move(record)).second;
    }

    std::unordered_map<Code, std::shared_ptr<const Record>> contResourceInfo;
};

using ZKResInfoTable_CachePrefab =  // templates by template code
    ZKResourceInfoTable<ZKResourceInfoDefine::Type::CachePrefab, int32_t, ZKResInfo_CachePrefab>;
using ZKResInfoTable_TerrainMap =  // battlefields by map code
    ZKResourceInfoTable<ZKResourceInfoDefine::Type::TerrainMap, int32_t, ZKResInfo_TerrainMap>;
using ZKResInfoTable_UnitFeature =  // what a unit's body looks like, by the unit's unique code
    ZKResourceInfoTable<ZKResourceInfoDefine::Type::UnitFeature, uint32_t, ZKResInfo_UnitFeature>;
using ZKResInfoTable_UnitStatus =  // stats, rewards and skills by the unit's unique code
    ZKResourceInfoTable<ZKResourceInfoDefine::Type::UnitStatus, uint32_t, ZKResInfo_UnitStatus>;
using ZKResInfoTable_Mission =  // set-ups of battles by the mission's unique code
    ZKResourceInfoTable<ZKResourceInfoDefine::Type::Mission, uint32_t, ZKResInfo_Mission>;
