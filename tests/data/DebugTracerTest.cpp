/*
 * Checks the debug log, which gathers text in one shared buffer and writes it to a file under
 * Logs. The tests cover the option that switches Trace on, the size at which printLog saves by
 * itself, and what happens to the text when the file can't be written. Buffer and option are
 * static, so a test has to leave them as the next one expects.
 */
#include "data/ZKDebugTracer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Files.h"
#include "support/TestContent.h"

struct DebugTracerTest : testing::Test {
    TestContent content{};

    // Without a Logs folder the list is empty; a plain file of that name counts as no folder too.
    static std::vector<std::string> Files() {
        std::vector<std::string> names;
        const std::string folder = engine::Files::Folder() + "/Logs";
        if (std::filesystem::is_directory(folder))
            for (const auto& entry : std::filesystem::directory_iterator(folder))
                names.push_back(entry.path().filename());
        return names;
    }
};

TEST_F(DebugTracerTest, WritesEntriesAndTheClosingMessageToANewFile) {
    ZKDebugTracer::Trace("\nTurn : {0}", 1);
    ZKDebugTracer::WriteLogFile("GameEnd");
    EXPECT_TRUE(Files().empty()) << "nothing is collected while the option is off";

    ZKBuildOptionDefine::useDebugTracer = true;
    ZKDebugTracer::Trace("\nTurn : {0}", 1);
    // The option governs collecting: text gathered while it was on is still written afterwards.
    ZKBuildOptionDefine::useDebugTracer = false;
    ZKDebugTracer::WriteLogFile("GameEnd");
    ASSERT_EQ(Files().size(), 1u);
    const std::string name = Files()[0];
    EXPECT_EQ(name.substr(15), "_Linux.txt") << name;
    EXPECT_EQ(engine::Files::Read("Logs/" + name), "\nTurn : 1\nGameEnd\n");
    EXPECT_TRUE(ZKDebugTracer::logBuilder().empty());
}

TEST_F(DebugTracerTest, SavesItselfOnceItHoldsMoreThanAMillionCharacters) {
    // The limit counts characters, not bytes. The Korean letter takes three bytes, yet with the
    // line break added by addLog this makes exactly 1,000,000 characters, which is not yet too
    // many.
    ZKDebugTracer::addLog(std::string(999'998, 'x') + "뜻");
    ZKDebugTracer::printLog();
    EXPECT_TRUE(Files().empty());
    ZKDebugTracer::logBuilder() += 'x';
    ZKDebugTracer::printLog();
    EXPECT_EQ(Files().size(), 1u);
}

TEST_F(DebugTracerTest, KeepsWhatCannotBeWrittenWithinBounds) {
    // A file in the folder's place makes each write fail until it is deleted below.
    engine::Files::Write("Logs", "a file where the folder should be");
    ZKDebugTracer::addLog("first");
    ZKDebugTracer::WriteLogFile("GameEnd");
    EXPECT_EQ(ZKDebugTracer::logBuilder(), "first\n");
    const std::string entry(1'000'000, 'x');
    for (int i = 0; i < 8; ++i) {
        ZKDebugTracer::addLog(entry);
        ZKDebugTracer::printLog();
    }
    EXPECT_LT(ZKDebugTracer::logBuilder().size(), 6'000'000u);
    engine::Files::Delete("Logs");
    ZKDebugTracer::WriteLogFile("GameEnd");
    EXPECT_EQ(Files().size(), 1u);
}
