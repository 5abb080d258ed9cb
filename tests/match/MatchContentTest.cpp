#include <gtest/gtest.h>

#include <fstream>

#include "RegisterRooms.h"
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
    const MatchContent whole(*mission, *map);
    EXPECT_EQ(whole.Missing(), "");

    const TemporaryFolder folder;
    const std::string figures = "Base/Character/";
    for (const std::string& path : {figures + "Player/Prefabs/Agni", figures + "Player/Clips/Agni",
                                    figures + "Player/Clips/Human", figures + "Parts/Minion", map->tileMapDataPath}) {
        const std::filesystem::path file = folder.path / (path + ".xml");
        std::filesystem::create_directories(file.parent_path());
        for (const char* text : {"<Cut", "<Other/>"}) {
            std::ofstream(file) << text;
            engine::Resources::SetFolders("", "");  // the lists are read anew
            engine::Resources::SetFolders(engine::BuiltContentFolder(), folder.path.string());
            const MatchContent content(*mission, *map);
            EXPECT_EQ(content.Missing(), *text == '<' && text[1] == 'C' ? path : "");
            EXPECT_NE(content.Checksum(), whole.Checksum());
        }
        std::filesystem::remove(file);
    }
}
