/*
 * Talks to the server's doors over real loopback sockets and checks how commands are cut out of
 * the stream, who may stay connected and when the server ends. Some tests run a whole server in a
 * thread of its own, others put an HttpDoor on their own io_context to choose its handlers and
 * time limits. A running server stops only when its last player has gone, so a test has to let go
 * of its connections before the server's destructor waits for the thread.
 */
#include <gtest/gtest.h>

#include <asio/buffer.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <future>
#include <optional>
#include <thread>

#include "engine/system/Certificate.h"
#include "server/Database.h"
#include "server/HttpDoor.h"
#include "server/Listen.h"
#include "server/Server.h"
#include "support/TemporaryFolder.h"

using asio::ip::tcp;

namespace {

/// Everything that is answered there to these pieces until the connection is closed.
std::string Say(int port, std::initializer_list<std::string_view> pieces) {
    asio::io_context context;
    tcp::socket socket(context);
    socket.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)});
    // Sends each piece at once instead of collecting small ones; together with the pause below,
    // the server is likely to receive them apart.
    socket.set_option(tcp::no_delay(true));
    asio::error_code closed;
    for (const std::string_view piece : pieces) {
        // The server may hang up before everything is sent, so errors are collected rather than
        // thrown, and what it answered until then is still read.
        asio::write(socket, asio::buffer(piece), closed);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    socket.shutdown(tcp::socket::shutdown_send, closed);
    std::string answer;
    asio::read(socket, asio::dynamic_buffer(answer), closed);
    return answer;
}

// The value is worked out when this is called, not when the coroutine is awaited.
asio::awaitable<bool> Later(bool isReady) {
    co_return isReady;
}

/// A server in a thread of its own. It ends as it does for players: with its last game.
class RunningServer {
public:
    ~RunningServer() {
        // This connection counts as a game; once it closes and nobody else plays, Run() returns
        // and the thread can be joined.
        Say("GET /stay HTTP/1.1\r\nHost: here\r\n\r\n");
        thread.join();
    }
    std::string Say(std::initializer_list<std::string_view> pieces) { return ::Say(server.Port(), pieces); }
    std::string Say(std::string_view all) { return Say({all}); }

    Server& operator*() { return server; }
    std::string Accounts() const { return folder.path / "accounts.db"; }

private:
    // The order of these three matters: the server needs the folder and the thread needs the
    // server. They are destroyed the other way round, so the folder goes last.
    TemporaryFolder folder;
    Server server{{.folder = folder.path, .port = 0, .isHome = true}};
    std::thread thread{[this] { server.Run(); }};
};

size_t Count(std::string_view text, std::string_view what) {
    size_t count = 0;
    for (size_t at = text.find(what); at != text.npos; at = text.find(what, at + 1))
        ++count;
    return count;
}

/// Who is let in hears something, the others are sent away.
bool IsLetIn(tcp::socket& socket, const char* from, int port, std::string_view question = {}) {
    socket.open(tcp::v4());
    socket.bind({asio::ip::make_address(from), 0});
    socket.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)});
    asio::error_code refused;
    asio::write(socket, asio::buffer(question), refused);
    // Waits until a byte arrives or the connection ends; with an empty question, the server has to
    // speak first.
    char first = 0;
    asio::read(socket, asio::buffer(&first, 1), refused);
    return !refused;
}

bool IsStillOpen(tcp::socket& socket) {
    asio::error_code end;
    std::array<char, 1000> heard;
    // What has already arrived must be read off first, since it hides the end behind it. An open
    // connection then reports would_block, a closed one another error. The socket stays
    // non-blocking afterwards.
    socket.non_blocking(true);
    while (!end)
        socket.read_some(asio::buffer(heard), end);
    return end == asio::error::would_block;
}

}  // namespace

TEST(HttpDoor, PutsCommandsTogetherAndStopsAtNonsense) {
    RunningServer server;
    const std::string version =
        "POST /vrw/login/info/version HTTP/1.1\r\nhost: 10.0.0.1:7700\r\nCONTENT-LENGTH: 2\r\n\r\n{}";
    const std::string_view all = version;
    // Cut after 1 and after 41 bytes, in the middle of the headers. The answer names the sent host
    // twice, so the header was found although it is written in small letters.
    EXPECT_EQ(Count(server.Say({all.substr(0, 1), all.substr(1, 40), all.substr(41)}), "10.0.0.1:7700/"), 2u);
    EXPECT_EQ(Count(server.Say(version + version + version), "200 OK"), 3u) << "three at once";

    for (const std::string& nonsense :
         {std::string("POST / HTTP/1.1\r\n\r\n"), std::string("GET /vrw HTTP/1.1\r\nHost: x\r\n\r\n"),
          std::string("POST / HTTP/1.1\r\nHost: x\r\nContent-Length: 99999999999999999999\r\n\r\n"),
          std::string("POST / HTTP/1.1\r\nHost: x\r\nContent-Length: -5\r\n\r\n"),
          std::string("POST / HTTP/1.1\r\nHost: x\r\nTransfer-Encoding: chunked\r\n\r\n0\r\n\r\n"),
          std::string("POST / HTTP/1.1\r\nHost: x\r\nTransfer-Encoding: chunked\r\nContent-Length: 2\r\n\r\n{}"),
          std::string("POST /vrw/game/finish HTTP/1.1\r\nHost: x\r\nContent-Length: 300000\r\n\r\n"),
          std::string("\r\n\r\n")}) {
        // A good command follows each bad one. Where the bad one ends is unknown, so the only
        // answer is one 400, and the good one must not be answered.
        const std::string answer = server.Say(nonsense + version);
        EXPECT_TRUE(answer.starts_with("HTTP/1.1 400")) << nonsense;
        EXPECT_EQ(Count(answer, "HTTP/1.1"), 1u) << "what follows can't be understood";
    }
    // Headers that go on without an end are cut off without any answer.
    EXPECT_EQ(server.Say(std::string(40'000, 'x')), "");
    EXPECT_EQ(Count(server.Say("\x16\x03\x01nonsense"), "HTTP"), 0u);
    EXPECT_EQ(Count(server.Say(version), "200 OK"), 1u);
}

TEST(Listen, TakesAnotherPortOnlyWhereItMay) {
    asio::io_context context;
    const tcp::acceptor first = Listen(context, 0);
    const int port = first.local_endpoint().port();
    // The first acceptor still holds the port. Without a third argument that is an error; with 10,
    // a higher port is taken.
    EXPECT_THROW(Listen(context, port), std::runtime_error);
    EXPECT_GT(Listen(context, port, 10).local_endpoint().port(), port);
}

/// As when the machine had no room for the referee.
TEST(HttpDoor, EndsAConnectionWhoseQuestionHasToComeAgain) {
    asio::io_context context;
    int asked = 0;
    // False for the first question and true from the second on: the first connection is closed
    // without an answer, and the same question succeeds on a new one.
    const auto prepare = [&](WebQuery&) { return Later(++asked > 1); };
    HttpDoor door(Listen(context, 0), engine::Certificate("here", 1),
                  [](const WebQuery& query, bool&) { return query.body; }, prepare, {});
    std::thread thread([&] { context.run(); });
    const std::string question = "POST /vrw/game/finish HTTP/1.1\r\nHost: x\r\nContent-Length: 4\r\n\r\nwon!";
    EXPECT_EQ(Say(door.Port(), {question}), "");
    EXPECT_TRUE(Say(door.Port(), {question}).ends_with("won!"));
    // The door goes on waiting for connections, so run() wouldn't return by itself; the thread has
    // to end before the door and the context are destroyed.
    context.stop();
    thread.join();
}

/// Whoever fights alone asks nothing meanwhile.
TEST(HttpDoor, IsPatientWithThoseWhoHaveSignedIn) {
    using namespace std::chrono_literals;
    asio::io_context context;
    // Only the visitor's limit of 50 ms can run out during the test, so whichever connection
    // closes shows how the door has classed it.
    const HttpDoor door(Listen(context, 0), engine::Certificate("here"),
                        [](const WebQuery& query, bool& isPlayer) {
                            isPlayer = query.path == "/player";
                            return "{}";
                        },
                        {}, {.stranger = 1h, .visitor = 50ms, .player = 1h});
    // Server and client share this thread: the question is only written here and is dealt with
    // when the context runs below.
    const auto call = [&](const std::string& path) {
        tcp::socket socket(context);
        socket.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(door.Port())});
        asio::write(socket, asio::buffer("POST " + path + " HTTP/1.1\r\nHost: x\r\nContent-Length: 2\r\n\r\n{}"));
        return socket;
    };
    tcp::socket player = call("/player"), visitor = call("/visitor");
    while (IsStillOpen(visitor))
        context.run_for(10ms);
    // Twice the visitor's limit again, and the player must still be connected.
    context.run_for(100ms);
    EXPECT_TRUE(IsStillOpen(player));
    EXPECT_TRUE(door.IsUsed());
    player.close();
    while (door.IsUsed())  // it ends with his game
        context.run_for(10ms);
}

/// Whoever started it may close his game: the others play on. The end of the test waits for the server's.
TEST(Doors, CloseWithTheLastOfAllWhoPlay) {
    RunningServer server;
    asio::io_context context;
    // Declared after the server and so closed before its destructor waits; otherwise this player
    // would keep the server running.
    tcp::socket other(context);
    other.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>((*server).Port())});
    const auto isAnswered = [&] {
        const std::string_view version =
            "POST /vrw/login/info/version HTTP/1.1\r\nHost: x\r\nContent-Length: 2\r\n\r\n{}";
        asio::error_code closed;
        asio::write(other, asio::buffer(version), closed);
        std::string answer;
        asio::read_until(other, asio::dynamic_buffer(answer), "}", closed);
        return !closed;
    };
    EXPECT_TRUE(isAnswered());
    server.Say("GET /stay HTTP/1.1\r\nHost: here\r\n\r\n");
    // Time enough for the server to end wrongly, now that the connection of "/stay" has closed.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    EXPECT_TRUE(isAnswered());
}

/// Nor does he keep those out who share his address: commands are answered whoever else is silent there.
TEST(Doors, StayOpenBesideSomebodysSilentConnections) {
    RunningServer server;
    asio::io_context context;
    const std::string_view question = "GET /certificate HTTP/1.1\r\nHost: x\r\n\r\n";
    // The game's port is tried with silent connections, the other one with a question on each.
    for (const auto& [port, words] :
         {std::pair((*server).GamePort(), std::string_view()), {(*server).Port(), question}}) {
        std::vector<tcp::socket> sockets;
        int inside = 0;
        for (int i = 0; i < 400; ++i)
            inside += IsLetIn(sockets.emplace_back(context), "127.0.0.2", port, words);
        // At least 50 silent ones get in, while all 400 questions are answered. At most 300
        // connections are still open afterwards, so being let in doesn't mean being kept.
        EXPECT_GE(inside, words.empty() ? 50 : 400);
        EXPECT_LE(std::ranges::count_if(sockets, IsStillOpen), 300);
        tcp::socket other(context);
        EXPECT_TRUE(IsLetIn(other, "127.0.0.1", port, words));
    }
}

/// Matches go on as well as they do: one thread carries everything.
TEST(Doors, StayOpenWhileAnotherProgramWritesIntoTheAccounts) {
    using namespace std::chrono_literals;
    RunningServer server;
    Database other(server.Accounts());
    // Optional, so that the transaction can be ended in the middle of the test, while the command
    // waits.
    std::optional<Database::Transaction> writing(std::in_place, other);
    std::future<std::string> command = std::async(std::launch::async, [&] {
        return server.Say("POST /vrw/login/info/version HTTP/1.1\r\nHost: x\r\nContent-Length: 2\r\n\r\n{}");
    });
    // Still unanswered after half a second: the command waits for the accounts. The certificate
    // doesn't need them and must come meanwhile, which fails if the waiting blocks the thread that
    // serves both.
    EXPECT_EQ(command.wait_for(500ms), std::future_status::timeout);
    std::future<std::string> certificate =
        std::async(std::launch::async, [&] { return server.Say("GET /certificate HTTP/1.1\r\nHost: x\r\n\r\n"); });
    EXPECT_EQ(certificate.wait_for(2s), std::future_status::ready);
    writing.reset();
    EXPECT_EQ(Count(command.get(), "200 OK"), 1u) << "it has waited";
}

/// The number that a player proves himself with is short.
TEST(Doors, LetNobodyTryOneNumberAfterTheOther) {
    RunningServer server;
    asio::io_context context;
    int tries = 0;
    for (int i = 0; i < 200; ++i) {
        // Since no two are open together, a limit on open connections alone would let all 200 in.
        // At most 100 may pass, so the tries themselves are counted, yet at least 50 are allowed.
        tcp::socket socket(context);  // is gone before the next one comes
        tries += IsLetIn(socket, "127.0.0.3", (*server).GamePort());
    }
    EXPECT_GE(tries, 50);
    EXPECT_LE(tries, 100);
}
