/*
 * Runs the loading of the resource tables on small made-up content and checks the final status and
 * the log lines it leaves. A Load writes the content, hooks the log, reads the options and drives
 * the singleton manager from Stopped to its end, all within the constructor, so a test just
 * inspects the result. Manager, options and hook are shared by the whole process, so one Load has
 * to end before the next begins.
 */
#include "data/ResourceInfoManager.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "data/RegisterData.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKResourceInfoLoader.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "engine/system/Phone.h"
#include "support/TestContent.h"

using Tables = ZKResourceInfoDefine;
using Status = Tables::DataLoadStatus;

/// One run over content with an empty table of each kind, some of them replaced.
struct Load {
    using Files = std::vector<TestContent::File>;

    // The content has to be in place before options and tables are read, and the hook is set in
    // the body, when lines already exists. Initialize() has to bring the singleton back to Stopped
    // even after a run that ended in Complete or Failed.
    explicit Load(const Files& changes = {}, const std::string& options = "") : content(Texts(changes, options)) {
        engine::Log::SetHook([this](const engine::LogEntry& entry) { lines.push_back(entry.text); });
        ZKBuildOptionDefine::Config();
        RegisterData();
        manager.Initialize();
        EXPECT_EQ(manager.LoadingStatus(), Status::Stopped);
        EXPECT_FALSE(manager.StartLoadResourceInfo().Running());
    }
    // The hook holds this, so it goes before lines is destroyed.
    ~Load() { engine::Log::SetHook(nullptr); }

    // Each change drops the files whose path contains its name, then adds its text under
    // Base/DataScript. An empty text adds nothing, so {"Mission2", ""} just takes Mission2.xml
    // away. A name such as Encrypt/Mission2 matches no path of the plain files and is put beside
    // them. Options that are given replace the Encrypt=false line entirely.
    static Files Texts(const Files& changes, const std::string& options) {
        Files files = {{"Config.ini", "[Config]\nDebug=true\n" + (options.empty() ? "Encrypt=false" : options)},
                       {"Base/DataScript/GlobalSettings.xml", "<GameStatus/>"},
                       {"Base/DataScript/CachePrefab.xml", "<Templates/>"},
                       {"Base/DataScript/TerrainMap.xml", "<Maps/>"},
                       {"Base/DataScript/UnitStatus3.xml", "<ArrayOfUnitStatus/>"},
                       {"Base/DataScript/Mission2.xml", "<ArrayOfMissionInfo/>"}};
        for (const auto& [name, text] : changes) {
            std::erase_if(files, [&](const auto& file) { return file.first.find(name) != name.npos; });
            if (!text.empty()) files.emplace_back("Base/DataScript/" + name + ".xml", text);
        }
        return files;
    }

    bool Logged(std::string_view line) const { return std::find(lines.begin(), lines.end(), line) != lines.end(); }

    TestContent content;
    ResourceInfoManager& manager = *ResourceInfoManager::Singleton();
    std::vector<std::string> lines;
};

TEST(ResourceInfoManager, LoadsEveryTableInsideTheCall) {
    Load load;
    EXPECT_EQ(load.manager.LoadingStatus(), Status::Complete);
    EXPECT_TRUE(load.Logged("[Mission2.xml] loading is complete!"));
    EXPECT_TRUE(load.Logged("리소스 로딩이 완료되었음"));
    EXPECT_FALSE(load.manager.infoTable_Mission->Find(1)) << "a code without a record finds nothing";
}

// Each row takes one table away. The name of the next table must then turn up in no log line at
// all, which shows that loading stopped there and also fixes the order of the tables.
TEST(ResourceInfoManager, StopsAtTheFirstTableThatFails) {
    const struct {
        const char *file, *line, *next;  // what is missing, what the log says, which table is left alone
    } cases[] = {
        {"GlobalSettings", "Failed Load global setting datas.", "CachePrefab"},
        {"CachePrefab", "Failed initialize CachePrefabinformation table.", "TerrainMap"},
        {"TerrainMap", "Failed initialize TerrainMapinformation table.", "UnitStatus3"},
        {"UnitStatus3", "Failed initialize UnitFeatureinformation table.", "Mission2"},
        {"Mission2", "Failed initialize Missioninformation table.", "FeatureData"},
    };
    for (const auto& each : cases) {
        Load load(Load::Files{{each.file, ""}});
        EXPECT_EQ(load.manager.LoadingStatus(), Status::Failed) << each.file;
        EXPECT_TRUE(load.Logged(each.line)) << each.line;
        EXPECT_TRUE(load.Logged(std::string("Can't Open XML File : Base/DataScript/") + each.file));
        EXPECT_TRUE(load.Logged("리소스 로딩 실패!"));
        for (const std::string& line : load.lines)
            EXPECT_EQ(line.find(each.next), line.npos) << line;
    }
}

TEST(ResourceInfoManager, UpgradesMayBeMissingButNotDamaged) {
    {
        // The block ends this run before the next one starts; otherwise two runs would want the
        // hook at once.
        Load missing;
        EXPECT_EQ(missing.manager.LoadingStatus(), Status::Complete);
        EXPECT_FALSE(missing.manager.featureInfo);
    }
    EXPECT_EQ(Load(Load::Files{{"FeatureData", "<Upgrades/>"}}).manager.LoadingStatus(), Status::Failed);
}

TEST(ResourceInfoManager, NeedsAllTablesWhereverTheyComeFrom) {
    // "none" matches no path and has an empty text, so nothing changes and the full set loads.
    for (const char* missing : {"Mission2", "none"}) {
        Load load(Load::Files{{missing, ""}}, "Encrypt=false\nInApp=false");
        EXPECT_EQ(load.manager.LoadingStatus(), missing[0] == 'M' ? Status::Failed : Status::Complete) << missing;
    }
}

TEST(ResourceInfoManager, OpensEncipheredTables) {
    // The MD5 string of the text goes in front of it, and both are enciphered together.
    const auto sealed = [](const std::string& text) {
        return ZKUtility::Encrypt(ZKUtility::GetMD5String(text) + text);
    };
    const Load::Files good = {{"Encrypt/GlobalSettings", sealed("<GameStatus/>")},
                              {"Encrypt/CachePrefab", sealed("<Templates/>")},
                              {"Encrypt/TerrainMap", sealed("<Maps/>")},
                              {"Encrypt/UnitStatus3", sealed("<ArrayOfUnitStatus/>")},
                              {"Encrypt/Mission2", sealed("<ArrayOfMissionInfo/>")}};
    EXPECT_EQ(Load(good, "Encrypt=true").manager.LoadingStatus(), Status::Complete);

    // The first text isn't enciphered at all; the second deciphers, but its digest belongs to "a"
    // and not to the text behind it. The plain GlobalSettings.xml is still there both times, so
    // the failure also shows that it isn't taken instead.
    const std::pair<std::string, std::string> damages[] = {
        {"<GameStatus/>", "GlobalSettings.xml: cannot be deciphered"},
        {ZKUtility::Encrypt(ZKUtility::GetMD5String("a") + "<GameStatus/>"), "GlobalSettings.xml: is not genuine"}};
    for (const auto& [text, line] : damages) {
        Load::Files files = good;
        files[0].second = text;
        Load load(files, "Encrypt=true");
        EXPECT_EQ(load.manager.LoadingStatus(), Status::Failed);
        EXPECT_TRUE(load.Logged(line)) << line;
    }
}

TEST(ResourceInfoManager, FillsOnlyTablesOfTheLoadersKind) {
    Load load;
    const ZKResourceInfoLoader& loader = *ZKResourceInfoLoader::Singleton();
    const std::string path = Tables::Path("Mission2");
    EXPECT_FALSE(loader.Load(Tables::Type::Mission, path, nullptr));
    EXPECT_FALSE(loader.Load(Tables::Type::Mission, path, load.manager.infoTable_TerrainMap.get()));
    EXPECT_TRUE(loader.Load(Tables::Type::Mission, path, load.manager.infoTable_Mission.get()));
    // A Sound load returns true although the path names no file and the table is one for missions,
    // so true alone doesn't prove that something was read.
    EXPECT_TRUE(loader.Load(Tables::Type::Sound, "no such file", load.manager.infoTable_Mission.get()));
}

TEST(ResourceInfoDefine, TellsTheKindOfACode) {
    EXPECT_TRUE(Tables::IsCodeUnit(500'000) && Tables::IsCodeHero(500'000) && Tables::IsCodeMonster(799'999));
    EXPECT_FALSE(Tables::IsCodeMinion(700'000) || Tables::IsCodePrefab(100'000'000) || Tables::ValidCode(0));
}
