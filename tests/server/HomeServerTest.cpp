#include "net/HomeServer.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/base/Files.h"
#include "support/LoopbackServer.h"
#include "support/TemporaryFolder.h"

/// Another game, until it is killed; gives the port of its server.
static std::pair<pid_t, int> StartGame(int firstPort) {
    int ends[2], port = 0;
    if (pipe(ends) != 0) return {};
    const pid_t game = fork();
    if (game == 0) {
        port = HomeServer::Start(firstPort);
        if (write(ends[1], &port, sizeof port) > 0) pause();
        _exit(0);
    }
    close(ends[1]);
    EXPECT_EQ(read(ends[0], &port, sizeof port), ssize_t{sizeof port});
    close(ends[0]);
    return {game, port};
}

TEST(HomeServer, LastsAsLongAsOneOfItsGames) {
    const TemporaryFolder folder;
    engine::Files::SetFolder(folder.path);
    const int firstPort = ClosedPort();
    const auto [first, port] = StartGame(firstPort);
    ASSERT_NE(port, 0);
    engine::Files::SetFolder(folder.path / "another");
    const auto [second, same] = StartGame(firstPort);
    EXPECT_EQ(same, port) << "players of one machine meet, whatever their data";

    const auto end = [](pid_t game) {
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
    };
    end(first);
    const auto [third, still] = StartGame(firstPort);
    EXPECT_EQ(still, port);
    end(second);
    end(third);
    engine::Files::SetFolder(folder.path);
    // The data is free as soon as the server has ended, and then the next one has it.
    const auto [fourth, next] = StartGame(firstPort);
    EXPECT_NE(next, 0);
    end(fourth);
    engine::Files::SetFolder("");
}
