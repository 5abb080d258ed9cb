/*
 * Starts the test's own program again with a filter for the running test, and passes lines back
 * through a file. An environment variable holds that file's path; its presence is also how the
 * second process knows itself. `Start` works on another thread, so the first process can go on
 * computing meanwhile.
 */
#include "support/OtherProcess.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "support/TemporaryFolder.h"

static constexpr const char* Result = "OTHER_PROCESS";  // names the file for what it computes

bool OtherProcess::IsThis() {
    return std::getenv(Result) != nullptr;
}

bool OtherProcess::Leave(const std::vector<std::string>& lines) {
    if (!IsThis()) return false;
    std::ofstream out(std::getenv(Result));
    for (const std::string& line : lines)
        out << line << "\n";
    return true;
}

void OtherProcess::LeaveShares() {
    for (const char* share : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"})
        unsetenv(share);
}

static std::vector<std::string> Run(const std::string& test) {
    const TemporaryFolder folder;
    const std::string file = folder.path / "result", self = std::filesystem::read_symlink("/proc/self/exe");
    const std::string command =
        std::string(Result) + "='" + file + "' '" + self + "' --gtest_filter=" + test + " >'" + file + ".log' 2>&1";
    // The shell sets the variable for the child alone, so `IsThis` stays false here. A child that
    // fails yields no lines, even if it wrote some.
    if (std::system(command.c_str()) != 0) return {};
    std::ifstream in(file);
    std::vector<std::string> lines;
    for (std::string line; std::getline(in, line);)
        lines.push_back(line);
    return lines;
}

std::future<std::vector<std::string>> OtherProcess::Start() {
    const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
    // The child inherits the environment. With the sharding variables still set, its single test
    // could fall to another share and not run.
    LeaveShares();
    return std::async(std::launch::async, Run, std::string(test->test_suite_name()) + "." + test->name());
}
