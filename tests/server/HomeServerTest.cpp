/*
 * Checks that the games of one machine share a home server that lasts until the last of them ends,
 * and that a server met before is recognised by its stored certificate. Other games are forked
 * processes that start or join the server, report its port through a pipe and sleep until they are
 * killed. The data folder is set for the whole process, so it has to be chosen before each fork,
 * which hands it on to the child.
 */
#include "net/HomeServer.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <atomic>
#include <chrono>
#include <csignal>
#include <thread>

#include "OwnServer.h"
#include "engine/base/Files.h"
#include "engine/base/Ref.h"
#include "support/LoopbackServer.h"
#include "support/TemporaryFolder.h"

/// Another game, until it is killed; gives the port of its server.
static std::pair<pid_t, int> StartGame(int firstPort) {
    int ends[2], port = 0;
    if (pipe(ends) != 0) return {};
    const pid_t game = fork();
    if (game == 0) {
        // From here on this is the child: it has to stay alive after reporting, because the server
        // lasts only as long as its games.
        port = HomeServer::Start(firstPort);
        if (write(ends[1], &port, sizeof port) > 0) pause();
        // Leaves without running the exit handlers and the rest of the tests that the fork has
        // copied.
        _exit(0);
    }
    // If the parent kept its own writing end open, read() would wait forever for a child that died
    // before it wrote.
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
    // The game that started the server goes first; the second one alone has to keep it running for
    // the third.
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

TEST(HomeServer, IsTheOneThatKeepsTheAccount) {
    const TemporaryFolder folder;
    const int firstPort = ClosedPort();
    const auto play = [&](const char* player) {
        engine::Files::SetFolder(folder.path / player);
        return StartGame(firstPort);
    };
    const auto end = [](const std::pair<pid_t, int>& game) {
        kill(game.first, SIGKILL);
        waitpid(game.first, nullptr, 0);
    };
    // The server ends a little after its last game, so this connects every 50 ms until it is
    // refused. Going on earlier could let the next game meet the old server.
    const auto endServer = [&](const std::pair<pid_t, int>& game) {
        end(game);
        asio::io_context context;
        asio::error_code isOver;
        while (!isOver) {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            asio::ip::tcp::socket(context).connect(
                {asio::ip::address_v4::loopback(), static_cast<unsigned short>(game.second)}, isOver);
        }
    };
    // The path is relative to the folder set last, so this reads the certificate of whoever played
    // last.
    const auto certificate = [] { return engine::Files::Read("servers/home.pem"); };
    endServer(play("first"));
    const auto own = certificate();
    const auto other = play("second");
    EXPECT_NE(certificate(), own);
    const auto first = play("first");
    EXPECT_NE(first.second, other.second) << "that one runs, and doesn't know him";
    EXPECT_EQ(certificate(), own);
    end(first);

    // A guest of the second one, which has ended: his account is nowhere else.
    const auto guest = play("guest");
    // He has no certificate yet and therefore joins the server that runs, unlike the first player,
    // who has his own.
    EXPECT_EQ(guest.second, other.second);
    end(guest);
    endServer(other);
    engine::Files::SetFolder(folder.path / "guest");
    const auto home = certificate();
    // Started in this process instead of a child, so that Doubt() can be asked here. The stored
    // certificate stays as it is until PlayHere() accepts the new server.
    EXPECT_NE(HomeServer::Start(firstPort), 0);
    EXPECT_EQ(HomeServer::Doubt(), "server_strange");
    EXPECT_EQ(certificate(), home);
    HomeServer::PlayHere();
    EXPECT_EQ(HomeServer::Doubt(), "");
    EXPECT_NE(certificate(), home);
    engine::DropSingles();
}

TEST(HomeServer, AnotherOneAtAKnownAddressIsNotTakenForIt) {
    const TemporaryFolder folder;
    engine::Files::SetFolder(folder.path);
    const std::string port = std::to_string(OwnServer()), file = "servers/127.0.0.1_" + port + ".pem";
    EXPECT_TRUE(HomeServer::Meet("127.0.0.1:" + port));
    const auto own = engine::Files::Read(file);
    engine::Files::Write(file, "that of before");
    EXPECT_FALSE(HomeServer::Meet("127.0.0.1:" + port));
    // Without a stored certificate the next meeting counts as the first one again, which accepts
    // the server and writes the file anew.
    engine::Files::Delete(file);
    EXPECT_TRUE(HomeServer::Meet("127.0.0.1:" + port)) << "his player has decided";
    EXPECT_EQ(engine::Files::Read(file), own);
    engine::Files::SetFolder("");
}

TEST(HomeServer, NobodyHoldsTheGameUpWithHisAnswer) {
    const TemporaryFolder folder;
    engine::Files::SetFolder(folder.path);
    // Declared before the stranger, whose handler refers to it, so that it is destroyed after him.
    std::atomic<bool> isOver = false;
    LoopbackServer stranger([&](LoopbackServer::Client& client) {
        // One byte every 50 ms, for up to 20 seconds, keeps a limit on each single read from
        // running out. Only a limit on the whole meeting can end it within the 15 seconds checked
        // below.
        for (int i = 0; i < 400 && !isOver; ++i) {
            client.Write("x");
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        }
    });
    const std::string port = std::to_string(stranger.Port());
    engine::Files::Write("servers/127.0.0.1_" + port + ".pem", "that of who was there before");
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_FALSE(HomeServer::Meet("127.0.0.1:" + port));
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(15));
    isOver = true;
    engine::Files::SetFolder("");
}
