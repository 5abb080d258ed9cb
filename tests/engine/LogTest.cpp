/*
 * Listens to the log through a hook and checks what arrives there and in which order. The
 * fixture's hook copies each entry into a list that the tests compare. Entries from other threads
 * wait until the main thread logs something itself or calls Deliver.
 */
#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>
#include <vector>

#include "engine/base/Ref.h"

using engine::Log;
using engine::LogEntry;
using engine::LogLevel;

struct LogTest : testing::Test {
    LogTest() {
        Log::SetHook([this](const LogEntry& entry) { heard.push_back(entry); });
    }
    // Drops the hook, which points to this object, before the list it writes to is destroyed.
    ~LogTest() override { engine::DropSingles(); }

    std::vector<std::string> Texts() const {
        std::vector<std::string> texts;
        for (const LogEntry& entry : heard)
            texts.push_back(entry.text);
        return texts;
    }

    std::vector<LogEntry> heard;
};

TEST_F(LogTest, AnEntryTellsLevelTextAndPlace) {
    Log::Error("Unit {0} has no row", 7);
    // Has to stay directly below the logged line, whose number it computes.
    const int line = __LINE__ - 1;
    // Without arguments the text is not treated as a format, so {0} stays as it is.
    Log::Warning(std::string("50% {0}"));
    EXPECT_TRUE(Log::Assert(true, "fine"));
    EXPECT_FALSE(Log::Assert(false, "broken"));
    Log::Exception("thrown");
    ASSERT_EQ(Texts(), (std::vector<std::string>{"Unit 7 has no row", "50% {0}", "broken", "thrown"}));
    EXPECT_TRUE(heard[0].place.starts_with("LogTest.cpp:" + std::to_string(line) + " ")) << heard[0].place;
    const LogLevel levels[] = {LogLevel::Error, LogLevel::Warning, LogLevel::Assert, LogLevel::Exception};
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(heard[i].level, levels[i]);
}

TEST_F(LogTest, DebugLinesStandBehindTheirSwitch) {
    Log::Debug("unheard");
    Log::SetDebugLines(true);
    Log::Debug("heard");
    EXPECT_EQ(Texts(), std::vector<std::string>{"heard"});
    engine::DropSingles();
    EXPECT_FALSE(Log::DebugLines()) << "the next run starts clean";
}

TEST_F(LogTest, OtherThreadsAreHeardOnTheMainOneInOrder) {
    std::thread([] {
        Log::Error("1");
        Log::Error("2");
    }).join();
    EXPECT_TRUE(heard.empty());
    Log::Error("3");
    std::thread([] { Log::Error("4"); }).join();
    // Brings "4", which no later entry of the main thread has fetched. The second call must not
    // deliver anything twice.
    Log::Deliver();
    Log::Deliver();
    EXPECT_EQ(Texts(), (std::vector<std::string>{"1", "2", "3", "4"}));
}

TEST_F(LogTest, TheHookDoesNotHearItself) {
    int calls = 0;
    // What the hook logs does not call it again, and what it throws does not reach the caller, so
    // two errors give two calls.
    Log::Hook before = Log::SetHook([&](const LogEntry& entry) {
        ++calls;
        Log::Error("Error!! : " + entry.text);
        throw std::runtime_error("from the hook");
    });
    Log::Error("a");
    Log::Error("b");
    EXPECT_EQ(calls, 2);
    Log::SetHook(before);
    Log::Error("c");
    EXPECT_EQ(Texts(), std::vector<std::string>{"c"});
}
