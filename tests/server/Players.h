#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "support/OtherProcess.h"
#include "support/TemporaryFolder.h"

/// A program beside this test. It ends with this object.
class Process {
public:
    Process(const std::vector<std::string>& arguments, const std::string& output,
            const std::pair<const char*, std::string>& variable = {}) {
        pid = fork();
        if (pid != 0) return;
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        if (variable.first) setenv(variable.first, variable.second.c_str(), 1);
        if (!std::freopen(output.c_str(), "a", stdout) || !std::freopen(output.c_str(), "a", stderr)) _exit(1);
        std::vector<char*> list;
        for (const std::string& argument : arguments)
            list.push_back(const_cast<char*>(argument.c_str()));
        list.push_back(nullptr);
        execv(list[0], list.data());
        _exit(1);
    }
    ~Process() {
        if (pid <= 0) return;
        kill(pid, SIGKILL);
        Wait();
    }
    Process(const Process&) = delete;

    int Wait() {  // gives the exit code, or the signal that has ended it as a negative number
        int status = 0;
        waitpid(std::exchange(pid, 0), &status, 0);
        return WIFSIGNALED(status) ? -WTERMSIG(status) : WEXITSTATUS(status);
    }

private:
    pid_t pid;
};

/// The game's server and its players. Each player is a process of its own, which runs the same test again with what it
/// is told to do; there is no server of its own then.
struct PlayersTest : testing::Test {
    static constexpr const char* Orders = "ONLINE_CLIENT";
    static const char* OrdersOfThis() { return std::getenv(Orders); }  // null in the test itself

    /// Matches are played quickly.
    explicit PlayersTest(int turnLength = 6) {  // milliseconds
        if (OrdersOfThis()) return;
        const std::string program = self.parent_path() / "teambattle-server";
        server = std::make_unique<Process>(std::vector<std::string>{program, "--data", folder.path / "server", "--port",
                                                                    "0", "--turn", std::to_string(turnLength)},
                                           folder.path / "log");
        for (int i = 0; i < 600 && game == 0; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            std::ifstream(folder.path / "server" / "port") >> web >> game;
        }
    }

    std::string FolderOf(const std::string& nickname) const {
        std::filesystem::create_directories(folder.path / nickname);
        return folder.path / nickname;
    }
    std::unique_ptr<Process> StartPlayer(const std::string& nickname, const std::string& orders) const {
        const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
        OtherProcess::LeaveShares();
        return std::make_unique<Process>(
            std::vector<std::string>{self,
                                     std::string("--gtest_filter=") + test->test_suite_name() + "." + test->name()},
            FolderOf(nickname) + "/log", std::pair(Orders, orders));
    }
    std::string LogOf(const std::string& nickname) const {
        std::ostringstream text;
        text << std::ifstream(folder.path / nickname / "log").rdbuf();
        const std::string log = text.str();
        return log.substr(log.size() > 300000 ? log.size() - 300000 : 0);
    }

    const std::filesystem::path self = std::filesystem::read_symlink("/proc/self/exe");
    TemporaryFolder folder;
    std::unique_ptr<Process> server;
    int web = 0, game = 0;  // ports
};
