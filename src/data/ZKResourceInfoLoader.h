#pragma once

#include <string>
#include <string_view>

#include "data/ZKResourceInfoTable.h"

/// Reads the text of one table. All loaders fetch and open it alike, and what is wrong with it becomes one line of the
/// log; they keep nothing between two loads.
class ZKResInfoLoaderBase {
public:
    virtual ~ZKResInfoLoaderBase() = default;

    bool Load(const std::string& FilePath, ZKResourceInfoTableBase* OwnerTable = nullptr) const;
    /// The same with a text that has been fetched already, enciphered when the build's data is.
    bool LoadWithTextAsset(std::string_view XMLAsset, ZKResourceInfoTableBase* OwnerTable = nullptr) const;

protected:
    explicit ZKResInfoLoaderBase(const char* name) : name(name) {}

private:
    virtual bool Accepts(const ZKResourceInfoTableBase*) const { return true; }
    virtual bool ReadInto(ZKResourceInfoTableBase* table, const std::string& document, std::string& error) const = 0;

    const char* name;  // of the file, for the log
};

/// Publishes the values of the whole game in `ZKGlobalData`.
class ZKResInfoLoader_GlobalSettings final : public ZKResInfoLoaderBase {
public:
    ZKResInfoLoader_GlobalSettings() : ZKResInfoLoaderBase(ZKResourceInfoDefine::FILENAME_GAMEDATA_GLOBALSETTINGS) {}

private:
    bool ReadInto(ZKResourceInfoTableBase*, const std::string& document, std::string& error) const override;
};

/// Reads the records of one class of tables.
template <class Table>
class ZKResInfoTableLoader : public ZKResInfoLoaderBase {
protected:
    using ZKResInfoLoaderBase::ZKResInfoLoaderBase;

    /// Adds the document's records to the table. False when something is wrong; `error` then tells place and cause:
    /// "line 12: ...".
    virtual bool Read(Table& table, const std::string& document, std::string& error) const = 0;

private:
    bool Accepts(const ZKResourceInfoTableBase* table) const final { return dynamic_cast<const Table*>(table); }
    bool ReadInto(ZKResourceInfoTableBase* table, const std::string& document, std::string& error) const final {
        return Read(static_cast<Table&>(*table), document, error);
    }
};

class ZKResInfoLoader_CachePrefab final : public ZKResInfoTableLoader<ZKResInfoTable_CachePrefab> {
public:
    ZKResInfoLoader_CachePrefab() : ZKResInfoTableLoader(ZKResourceInfoDefine::FILENAME_GAMEDATA_CACHEPREFAB) {}

private:
    bool Read(ZKResInfoTable_CachePrefab& table, const std::string& document, std::string& error) const override;
};

class ZKResInfoLoader_TerrainMap final : public ZKResInfoTableLoader<ZKResInfoTable_TerrainMap> {
public:
    ZKResInfoLoader_TerrainMap() : ZKResInfoTableLoader(ZKResourceInfoDefine::FILENAME_GAMEDATA_TERRAINMAP) {}

private:
    bool Read(ZKResInfoTable_TerrainMap& table, const std::string& document, std::string& error) const override;
};

class ZKResInfoLoader_UnitFeature final : public ZKResInfoTableLoader<ZKResInfoTable_UnitFeature> {
public:
    ZKResInfoLoader_UnitFeature() : ZKResInfoTableLoader(ZKResourceInfoDefine::FILENAME_GAMEDATA_UNIT_FEATURE) {}

private:
    bool Read(ZKResInfoTable_UnitFeature& table, const std::string& document, std::string& error) const override;
};

class ZKResInfoLoader_UnitStatus final : public ZKResInfoTableLoader<ZKResInfoTable_UnitStatus> {
public:
    ZKResInfoLoader_UnitStatus() : ZKResInfoTableLoader(ZKResourceInfoDefine::FILENAME_GAMEDATA_UNIT_STATUS) {}

private:
    bool Read(ZKResInfoTable_UnitStatus& table, const std::string& document, std::string& error) const override;
};

class ZKResInfoLoader_Mission final : public ZKResInfoTableLoader<ZKResInfoTable_Mission> {
public:
    ZKResInfoLoader_Mission() : ZKResInfoTableLoader(ZKResourceInfoDefine::FILENAME_GAMEDATA_MISSION) {}

private:
    bool Read(ZKResInfoTable_Mission& table, const std::string& document, std::string& error) const override;
};

/// Hands a table to the loader of its kind.
class ZKResourceInfoLoader {
public:
    static ZKResourceInfoLoader* Singleton();

    bool Initialize() { return true; }
    /// Loads nothing, successfully, for a kind without a table.
    bool Load(ZKResourceInfoDefine::Type type, const std::string& FilePath, ZKResourceInfoTableBase* OwnerTable) const;

    ZKResInfoLoader_GlobalSettings infoLoader_GlobalSettings;
    ZKResInfoLoader_CachePrefab infoLoader_CachePrefab;
    ZKResInfoLoader_TerrainMap infoLoader_TerrainMap;
    ZKResInfoLoader_UnitFeature infoLoader_UnitFeature;
    ZKResInfoLoader_UnitStatus infoLoader_UnitStatus;
    ZKResInfoLoader_Mission infoLoader_Mission;
};
