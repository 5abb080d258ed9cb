/*
 * Gathers the files a match needs and joins their checksums into one. The constructor starts from
 * the tables, the map, the champions and, depending on the mode, the units of the mission or the
 * waves of the chosen stage. Codes are resolved to paths, and Add reads a path once, appends its
 * checksum to sums and follows the files it refers to. As Checksum hashes sums as one text, the
 * order of these steps is part of the result.
 */
#include "match/MatchContent.h"

#include <pugixml.hpp>

#include "account/ArenaInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_CachePrefab.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "engine/base/Cipher.h"
#include "engine/base/Text.h"
#include "engine/scene/Resources.h"
#include "match/DungeonManager.h"

using Mode = GameInfo::Mode;

MatchContent::MatchContent(const ZKResInfo_Mission& mission, const ZKResInfo_TerrainMap& map) {
    const GameInfo& game = *GameInfo::Singleton();
    AddTables();
    if (!map.tileMapDataPath.empty()) Add(map.tileMapDataPath);
    AddChampions();
    if (game.isLaneMatch())
        AddUnits(mission);
    else if (game.mode != Mode::Arena)
        AddWaves();
}

std::string MatchContent::Checksum() const {
    return engine::Md5(sums);
}

/// The tables have been read and checked long ago, but for upgrades, which a game can do without.
void MatchContent::AddTables() {
    const ResourceInfoManager& tables = *ResourceInfoManager::Singleton();
    if (!tables.featureInfo) missing = ZKResourceInfoDefine::Path("FeatureData");
    sums += tables.checksum;
}

// Who comes to the field ---------------------------------------------------------------------------------------------

void MatchContent::AddChampions() {
    const GameInfo& game = *GameInfo::Singleton();
    const ChampSkinManager& skins = *ChampSkinManager::Singleton();
    if (game.isMultiPlay()) {
        if (game.room)
            for (const auto& user : game.room->userList)
                if (user) AddChampion(user->hero, user->skin);
    } else if (game.mode == Mode::Arena) {
        // A member joins skin and champion in one number: 2007 is champion 7 with skin 2. Zero and
        // below are empty places.
        constexpr int skinStep = 1000;
        const auto& arena = MyInfo::Singleton()->arena;
        if (!arena) return;
        for (const auto& formation : {arena->formation[1], arena->getOpponent().formation})
            for (const int member : formation)
                if (member > 0) AddChampion(static_cast<uint32_t>(member % skinStep), member / skinStep);
        return;
    } else {
        // In a lane match just the first champion's skin comes from the player's selection, the
        // others from game.skins. Elsewhere the selection serves the whole squad.
        const size_t squad = game.mode == Mode::Challenge ? 5 : 3;
        for (size_t i = 0; i < squad; ++i)
            AddChampion(game.champs[i],
                        i == 0 || !game.isLaneMatch() ? skins.GetSelectedSkin(game.champs[i]) : game.skins[i]);
    }
    // The opponents' skins start at place 3 of the shared list, while PvE uses skin 0 throughout.
    if (game.mode == Mode::NormalMatch || game.mode == Mode::PvE)
        for (size_t i = 0; i < 3; ++i)
            AddChampion(game.enemy[i], game.mode == Mode::PvE ? 0 : game.skins[i + 3]);
}

void MatchContent::AddChampion(uint32_t champion, int skin) {
    if (!champion) return;
    if (const auto data = ChampSkinManager::Singleton()->GetSkinData(champion, skin))
        Add("Base/Character/Player/Prefabs/" + data->prefabName);
}

void MatchContent::AddUnits(const ZKResInfo_Mission& mission) {
    using Form = ZKGameDataDefine::EntityForm;
    for (const Form form : {Form::Structure_Citadel_Blue, Form::Structure_Citadel_Red})
        AddUnit(ZKGlobalData::ConvertBasicEntityFromForm(form));
    if (GameInfo::Singleton()->map == GameInfo::Arena)
        AddUnit(ZKGlobalData::ConvertBasicEntityFromForm(Form::Neutral_SoulEnt));
    for (const auto& side : mission.spawningInfo) {
        AddUnit(side.superMinionCode);
        for (const auto& turret : side.turretArrangementInfo.contArrangementInfo)
            AddUnit(turret.entityCode);
        // Codes that repeat between waves add nothing more, as Add skips a path it has seen.
        for (const auto* wave : {&side.oddWaveList, &side.evenWaveList})
            for (const uint32_t code : *wave)
                AddUnit(code);
    }
    for (const auto& camp : mission.contNeutralUnit)
        AddUnit(camp.entityCode);
}

void MatchContent::AddWaves() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    if (!stage) return;
    for (const auto& wave : stage->waveList)
        for (const int code : wave)
            if (code > 0) AddUnit(static_cast<uint32_t>(code));
}

/// What the tables don't know is no file.
void MatchContent::AddUnit(uint32_t entityCode) {
    const ResourceInfoManager& tables = *ResourceInfoManager::Singleton();
    // Goes from entity code to feature row to prefab row to file. A gap on the way adds nothing
    // and does not set missing.
    const auto unit = tables.infoTable_UnitFeature->Find(entityCode);
    const auto figure = unit ? tables.infoTable_CachePrefab->Find(unit->linkedPrefabID) : nullptr;
    if (figure) Add(figure->filePath);
}

// Files --------------------------------------------------------------------------------------------------------------

void MatchContent::Add(const std::string& path) {
    // The path is marked before the file is read, which ends the recursion when two files refer to
    // each other. Lower case makes two spellings of one path count once.
    if (!seen.insert(engine::Lower(path)).second) return;
    const auto text = engine::Resources::Text(path);
    pugi::xml_document document;
    if (!text || !document.load_buffer(text->data(), text->size())) {
        // Keeps the first path that failed; a file that fails adds nothing to sums.
        if (missing.empty()) missing = path;
        return;
    }
    sums += engine::Md5(*text);
    struct References : pugi::xml_tree_walker {
        bool for_each(pugi::xml_node& node) override {
            // The file attribute is followed on Clips nodes alone, template and like on any node.
            const bool isClips = std::string_view(node.name()) == "Clips";
            for (const char* attribute : {"template", "like", isClips ? "file" : ""})
                if (const auto found = node.attribute(attribute)) paths.push_back(found.value());
            return true;
        }
        std::vector<std::string> paths;
    } references;
    // Paths are collected first and read afterwards, so a file's own checksum stands before those
    // of the files it leads to.
    document.traverse(references);
    for (const std::string& other : references.paths)
        Add(other);
}
