/*
 * Checks file access below one data folder and the settings stored there, using real files in a
 * temporary folder. The fixture points Files at a subfolder, which leaves room beside it for files
 * that must stay out of reach. StartAgain plays the end of one run and the start of the next, so
 * that what a test reads afterwards has to come from the disk. Two tests fork, since they need a
 * second process.
 */
#include "engine/base/Files.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/system/Settings.h"
#include "support/TemporaryFolder.h"

using engine::Files;
using engine::Settings;

struct FilesTest : testing::Test {
    FilesTest() { Files::SetFolder((folder.path / "data").string()); }
    // This body runs before the member folder is destroyed, so the singles are dropped while their
    // files still exist.
    ~FilesTest() override { engine::DropSingles(); }

    void StartAgain() {
        // A copy, taken before the singles are dropped, so that the next run gets the same folder.
        const std::string data = Files::Folder();
        engine::DropSingles();
        Files::SetFolder(data);
    }

    TemporaryFolder folder;
};

TEST_F(FilesTest, AreWrittenReadAndDeleted) {
    EXPECT_EQ(Files::Read("PatchList.xml"), std::nullopt);
    // The length is given because the first byte is zero, where a plain literal would end. The
    // other bytes would show a translation of line ends or of text.
    const std::string bytes("\0\r\n\xFF", 4);
    EXPECT_TRUE(Files::Write("PatchList.xml", "a longer text"));
    // Shorter than the text before it, so a leftover tail would show.
    EXPECT_TRUE(Files::Write("PatchList.xml", bytes));
    EXPECT_EQ(Files::Read(Files::Folder() + "/PatchList.xml"), bytes) << "whole paths are fine too";
    EXPECT_TRUE(Files::Append("Logs/1.txt", "a"));
    // A leading slash still means the data folder, so both calls reach one file. The first also
    // made the folder Logs.
    EXPECT_TRUE(Files::Append("/Logs/1.txt", "b"));
    EXPECT_EQ(Files::Read("Logs/1.txt"), "ab");
    EXPECT_TRUE(Files::Exists("Logs"));
    EXPECT_TRUE(Files::Delete("PatchList.xml"));
    EXPECT_FALSE(Files::Delete("PatchList.xml"));
    EXPECT_FALSE(Files::Exists("PatchList.xml"));
    EXPECT_TRUE(Files::MakeFolder("a/b"));
    EXPECT_TRUE(Files::MakeFolder("a/b"));
}

TEST_F(FilesTest, FailureIsAnAnswer) {
    ASSERT_TRUE(Files::Write("file", "x"));
    ASSERT_TRUE(Files::MakeFolder("folder/inner"));
    // Asking for a folder that exists succeeds, but a file of that name is a failure.
    EXPECT_FALSE(Files::MakeFolder("file"));
    EXPECT_FALSE(Files::Write("file/below", "x"));
    EXPECT_FALSE(Files::Write("folder", "x"));
    EXPECT_FALSE(Files::Append("folder", "x"));
    EXPECT_EQ(Files::Read("folder"), std::nullopt);
    EXPECT_FALSE(Files::Delete("folder")) << "it is not empty";
    for (const auto& each : std::filesystem::directory_iterator(Files::Folder()))
        EXPECT_FALSE(each.path().string().ends_with(".new")) << "nothing half-written stays";
}

TEST_F(FilesTest, NothingStaysOfWhatAKilledRunHasBegunToWrite) {
    // The child ends at once and has been waited for, so its number belongs to a process that no
    // longer runs.
    const pid_t killed = fork();
    if (killed == 0) _exit(0);
    waitpid(killed, nullptr, 0);
    const std::string half = "Settings.json." + std::to_string(killed) + ".new",
                      others = "Settings.json." + std::to_string(getppid()) + ".new";
    for (const std::string& name : {half, others, std::string("Settings.json")})
        ASSERT_TRUE(Files::Write(name, "x"));
    // Setting the folder is what clears leftovers. The process number in the name decides: the
    // dead child's file goes, that of the living parent process stays.
    Files::SetFolder(Files::Folder());
    EXPECT_FALSE(Files::Exists(half));
    EXPECT_TRUE(Files::Exists(others)) << "that run still writes";
    EXPECT_TRUE(Files::Exists("Settings.json"));
}

TEST_F(FilesTest, NoPathLeadsOutside) {
    // The file really exists beside the data folder, so the answers below come from refusing the
    // path and not from a missing file.
    std::ofstream(folder.path / "secret") << "x";
    ASSERT_TRUE(Files::MakeFolder("a"));
    const std::vector<std::string> paths = {"../secret", "a/../../secret", (folder.path / "secret").string(),
                                            "/../secret", Files::Folder() + "/../secret"};
    for (const std::string& path : paths) {
        EXPECT_EQ(Files::Read(path), std::nullopt) << path;
        EXPECT_FALSE(Files::Exists(path)) << path;
        EXPECT_FALSE(Files::Delete(path)) << path;
    }
    EXPECT_FALSE(Files::Write("../other", "x"));
    EXPECT_FALSE(Files::Delete("")) << "the data folder itself";
    // The name has a zero byte inside; a system call would stop there and take it for "a".
    EXPECT_FALSE(Files::Write(std::string("a\0b", 3), "x"));
}

TEST_F(FilesTest, SettingsOutliveTheRun) {
    Settings::SetInt("SoundFX", -1);
    // The quote, line break and control character must survive being escaped in the file and read
    // back.
    Settings::SetText("name", "한 \"\n\x01");
    Settings::SetInt("gone", 1);
    Settings::Delete("gone");
    StartAgain();
    EXPECT_EQ(Settings::Int("SoundFX"), -1);
    EXPECT_EQ(Settings::Text("name"), "한 \"\n\x01");
    EXPECT_FALSE(Settings::Has("gone"));
    // Asking for the wrong type gives the empty value of the type asked for, without converting.
    // Setting a value of another type replaces the old one.
    EXPECT_EQ(Settings::Text("SoundFX"), "") << "a number is no text";
    EXPECT_EQ(Settings::Int("name"), 0);
    EXPECT_EQ(Settings::Int("absent"), 0);
    EXPECT_FALSE(Settings::Has("absent")) << "reading makes nothing";
    Settings::SetText("SoundFX", "on");
    EXPECT_EQ(Settings::Text("SoundFX"), "on");
}

TEST_F(FilesTest, DamagedSettingsAreSetAside) {
    // The first two are no whole JSON; the last two are valid, but not the object that settings
    // need.
    for (const char* damaged : {"{\"SoundFX\": 1", "", "[1]", "null"}) {
        ASSERT_TRUE(Files::Write("Settings.json", damaged));
        StartAgain();
        EXPECT_FALSE(Settings::Has("SoundFX"));
        // The content is kept unchanged under the second name, where each pass replaces that of
        // the pass before.
        EXPECT_EQ(Files::Read("Settings.json.damaged"), damaged);
        Settings::SetInt("SoundFX", 2);
        StartAgain();
        EXPECT_EQ(Settings::Int("SoundFX"), 2);
    }
}

TEST_F(FilesTest, SettingsThatCannotBeReadAreSetAsideToo) {
    ASSERT_TRUE(Files::MakeFolder("Settings.json"));  // stands for a file that the disk doesn't give back
    // A file can't replace a folder, so the value outlives the run only if the folder has been
    // moved away first.
    Settings::SetInt("SoundFX", 2);
    StartAgain();
    EXPECT_EQ(Settings::Int("SoundFX"), 2);
    EXPECT_TRUE(Files::Exists("Settings.json.damaged"));
}

TEST_F(FilesTest, TwoCopiesOfTheGameKeepEachOthersSettings) {
    constexpr int count = 100;
    // Both processes start from this state and then write in turns. One that stored just what it
    // remembers would wipe out the names of the other.
    Settings::SetInt("both", 1);
    const pid_t other = fork();
    const std::string name = other == 0 ? "a" : "b";
    for (int i = 0; i < count; ++i)
        Settings::SetInt(name + std::to_string(i), i + 1);
    // Leaves without running the fixture's destructor, which would delete the folder that the
    // parent still uses.
    if (other == 0) _exit(0);
    int status = -1;
    waitpid(other, &status, 0);
    ASSERT_EQ(status, 0);
    StartAgain();
    EXPECT_EQ(Settings::Int("both"), 1);
    for (int i = 0; i < count; ++i)
        for (const char* each : {"a", "b"})
            EXPECT_EQ(Settings::Int(each + std::to_string(i)), i + 1) << each;
}

TEST_F(FilesTest, ARunWithoutADataFolderLeavesNothing) {
    // With an empty name Files picks a folder of its own, which exists during the run and is
    // deleted together with the singles.
    Files::SetFolder("");
    EXPECT_TRUE(Files::Write("file", "x"));
    Settings::SetInt("SoundFX", 1);
    const std::string data = Files::Folder();
    EXPECT_TRUE(std::filesystem::exists(data + "/file"));
    engine::DropSingles();
    EXPECT_FALSE(std::filesystem::exists(data));
    EXPECT_FALSE(Settings::Has("SoundFX"));
}
