/*
 * Checks how resources are found by path among shipped files, generated files and downloaded
 * bundles. The tests write small files into a temporary folder and then name its subfolders,
 * through Start or an App, before they ask Resources for anything. Files have to be put there
 * first, since later ones are not seen. The folders and bundles are state shared by the whole
 * process, which the fixture drops after each test.
 */
#include "engine/scene/Resources.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Files.h"
#include "engine/base/Ref.h"
#include "engine/scene/App.h"
#include "support/Archive.h"
#include "support/TemporaryFolder.h"

using engine::Resources;

struct ResourcesTest : testing::Test {
    // Runs before the member folder is destroyed, so the shared state is gone before the files
    // are.
    ~ResourcesTest() override { engine::DropSingles(); }

    void Put(const std::string& file, const std::string& bytes) {
        std::filesystem::create_directories((folder.path / file).parent_path());
        // The unnamed stream closes at the end of the statement, so the bytes are in the file when
        // Put returns.
        std::ofstream(folder.path / file) << bytes;
    }
    void Start() { Resources::SetFolders((folder.path / "content").string(), (folder.path / "made").string()); }

    TemporaryFolder folder;
};

TEST_F(ResourcesTest, AreFoundByPathWithoutExtensionInAnyLetterCase) {
    // The text starts with a UTF-8 byte order mark, which Text leaves out.
    Put("content/Data/UnitStatus.xml", "\xEF\xBB\xBF<a/>");
    Put("content/Icon/cb_01.PNG", "picture");
    Put("content/Icon/cb_01.txt", "text");
    Put("made/x", "");
    Start();
    EXPECT_EQ(Resources::Text("data/unitSTATUS"), "<a/>");
    EXPECT_EQ(Resources::Text("Icon/CB_01"), "text");
    // There is no jpg, so the next extension in the list is tried, and it matches ".PNG" too.
    EXPECT_EQ(Resources::Bytes("Icon/cb_01", {"jpg", "png"}), "picture");
    EXPECT_EQ(Resources::File("icon/cb_01", {"png"}), folder.path / "content/Icon/cb_01.PNG");
    EXPECT_FALSE(Resources::Has("Icon/cb_01", {"ogg"}));
    EXPECT_EQ(Resources::Text("Data"), std::nullopt);
    EXPECT_EQ(Resources::Text("Data/UnitStatus.xml"), std::nullopt);
}

// A generated file wins even if its extension and letter case differ from the shipped one. Where
// the wanted extension exists only among the shipped files, that one is still found.
TEST_F(ResourcesTest, GeneratedFilesComeFirst) {
    Put("content/a.txt", "written");
    Put("content/a.ogg", "sound");
    Put("made/A.json", "generated");
    Start();
    EXPECT_EQ(Resources::Text("a"), "generated");
    EXPECT_EQ(Resources::Bytes("a", {"ogg"}), "sound");
}

TEST_F(ResourcesTest, OnlyWhatWasListedAtStartIsReached) {
    Put("content/a.txt", "a");
    // Lies beside the content folder, where the paths below try to climb to.
    Put("secret.txt", "secret");
    Put("made/x", "");
    Start();
    Put("content/late.txt", "late");
    for (std::string path : {"../secret", "x/../../secret", "./a", "/a", "", "late", "//a"})
        EXPECT_EQ(Resources::Text(path), std::nullopt) << path;
    EXPECT_EQ(Resources::Text((folder.path / "secret").string()), std::nullopt);
}

TEST_F(ResourcesTest, AFolderIsListed) {
    Put("content/Table/b.xml", "");
    Put("content/Table/b.txt", "");
    Put("content/Table/Deep/c.xml", "");
    Put("content/Table2/d.xml", "");
    Put("content/Table/e.png", "");
    Put("made/table/a.xml", "");
    Put("made/Table/B.xml", "");
    Start();
    // The list goes into subfolders but not into Table2, which merely begins alike. B and b are
    // one entry, spelled as in the generated folder, and letter case does not affect the order.
    EXPECT_EQ(Resources::List("table", {"xml"}), (std::vector<std::string>{"table/a", "Table/B", "Table/Deep/c"}));
    EXPECT_EQ(Resources::List("", {"png"}), std::vector<std::string>{"Table/e"});
}

TEST_F(ResourcesTest, WhatHasBeenDownloadedComesFirst) {
    const auto pack = [](const std::vector<std::pair<std::string, std::string>>& files) {
        return std::make_shared<const std::string>(Pack(files));
    };
    Put("content/Table/a.xml", "shipped");
    Put("made/Table/a.xml", "generated");
    Put("content/Table/b.xml", "shipped");
    Start();
    // Neither the leading "./" nor the letter case in the bundle matters.
    EXPECT_TRUE(Resources::AddBundle("Data", pack({{"./table/A.xml", "old"}, {"Table/c.ogg", std::string(700, 'c')}})));
    EXPECT_EQ(Resources::Text("Table/a"), "old");
    EXPECT_EQ(Resources::Text("Table/b"), "shipped");
    EXPECT_EQ(Resources::Bytes("Table/c", {"ogg"}), std::string(700, 'c'));
    // A second bundle of the same name replaces the first as a whole, so Table/c is gone with it.
    EXPECT_TRUE(Resources::AddBundle("Data", pack({{"Table/a.xml", "new"}, {"Table/d.xml", ""}})));
    EXPECT_EQ(Resources::Text("Table/a"), "new");
    EXPECT_FALSE(Resources::Has("Table/c", {"ogg"}));
    EXPECT_EQ(Resources::List("Table", {"xml"}), (std::vector<std::string>{"Table/a", "Table/b", "Table/d"}));

    const std::string whole = *pack({{"Table/a.xml", std::string(600, 'x')}});
    // One is no archive at all, the other is cut short. Both are refused, and the earlier "Data"
    // bundle goes too, which brings the generated file back.
    for (const std::string& damaged : {std::string(2000, 'x'), whole.substr(0, 1000)}) {
        EXPECT_FALSE(Resources::AddBundle("Data", std::make_shared<const std::string>(damaged)));
        EXPECT_EQ(Resources::Text("Table/a"), "generated");
    }
}

TEST_F(ResourcesTest, TheNextRunStartsWithTheFoldersOfTheBuild) {
    Put("content/only here.txt", "x");
    Put("made/x", "");
    Start();
    engine::DropSingles();
    EXPECT_EQ(Resources::Text("only here"), std::nullopt);
}

TEST_F(ResourcesTest, ARunNamesItsFolders) {
    Put("content/a.txt", "a");
    engine::App app({.headless = true,
                     .contentFolder = (folder.path / "content").string(),
                     .dataFolder = (folder.path / "data/").string()});
    EXPECT_EQ(Resources::Text("a"), "a");
    EXPECT_TRUE(engine::Files::Write("b", "b"));
    EXPECT_TRUE(std::filesystem::exists(folder.path / "data/b"));
}
