#pragma once

#include <future>
#include <string>
#include <vector>

/// Runs the running test a second time in a process of its own, to compare what both compute:
///     const std::vector<std::string> lines = Compute();
///     if (OtherProcess::Leave(lines)) return;
///     EXPECT_EQ(OtherProcess::Start().get(), lines);
namespace OtherProcess {

bool IsThis();
bool Leave(const std::vector<std::string>& lines);  // false in the first process, where nobody waits for them
std::future<std::vector<std::string>> Start();      // none when it fails

/// Where a room's tests are shared among processes, those that are started from now on run whatever they are told to.
void LeaveShares();

}  // namespace OtherProcess
