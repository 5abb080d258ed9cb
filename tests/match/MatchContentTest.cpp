/*
 * Checks that MatchContent notices whatever would make a match differ between players: a file that
 * cannot be read is named by Missing, and a readable one with other content changes Checksum. The
 * test lays damaged files in a temporary folder that is searched before the shipped content, and
 * asks again after each change.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "RegisterRooms.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/base/BuildFolders.h"
#include "engine/scene/App.h"
#include "engine/scene/Resources.h"
#include "match/MatchContent.h"
#include "match/TrialMatch.h"
#include "support/TemporaryFolder.h"

TEST(MatchContent, NamesTheFileThatWouldChangeTheMatch) {
    engine::App app{{.headless = true}};
    RegisterRooms();
    TrialMatch{.champions = {2, 1, 3, 4, 5, 6}}.Open();
    const ResourceInfoManager& tables = *ResourceInfoManager::Singleton();
    const auto mission = tables.infoTable_Mission->Find(GameInfo::Singleton()->mission);
    const auto map = tables.infoTable_TerrainMap->Find(mission->linkedMapCode);
    EXPECT_EQ(MatchContent(*mission, *map).Missing(), "");

    // Damaged files lie before the shipped ones, beside what the build makes: the tiles.
    const TemporaryFolder folder;
    // Writes one file and sets the folders anew, since a new file would not be noticed otherwise.
    // Returns the path for removing it later.
    const auto put = [&](const std::string& path, std::string_view text) {
        const std::filesystem::path file = folder.path / (path + ".xml");
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
        engine::Resources::SetFolders("", "");  // the lists are read anew
        engine::Resources::SetFolders(engine::BuiltContentFolder(), folder.path.string());
        return file;
    };
    const std::string tiles = *engine::Resources::Text(map->tileMapDataPath);
    // The tiles go in unchanged, so the checksum taken next is that of an undamaged match with
    // these folders.
    put(map->tileMapDataPath, tiles);
    const std::string whole = MatchContent(*mission, *map).Checksum();

    const std::string figures = "Base/Character/";
    for (const std::string& path : {figures + "Player/Prefabs/Agni", figures + "Player/Clips/Agni",
                                    figures + "Player/Clips/Human", figures + "Parts/Minion", map->tileMapDataPath}) {
        // Sound XML with other content: nothing is missing, but the checksum must differ.
        put(path, "<Other/>");
        const MatchContent other(*mission, *map);
        EXPECT_EQ(other.Missing(), "");
        EXPECT_NE(other.Checksum(), whole) << path;
        const std::filesystem::path file = put(path, "<Cut");
        EXPECT_EQ(MatchContent(*mission, *map).Missing(), path);
        std::filesystem::remove(file);
        // The last path is the tile file itself, just removed, so it is put back. The call also
        // makes the removal of the others known.
        put(map->tileMapDataPath, tiles);
    }

    constexpr uint32_t Zhaoyun = 5;
    GameInfo::Singleton()->mode = GameInfo::Mode::Challenge;
    // Zhaoyun stands fifth, so a check that stopped earlier would miss the damaged file.
    GameInfo::Singleton()->champs = {2, 1, 3, 4, Zhaoyun};
    const std::string last = figures + "Player/Prefabs/Zhaoyun";
    put(last, "<Cut");
    EXPECT_EQ(MatchContent(*mission, *map).Missing(), last) << "five fight in a challenge";
}
