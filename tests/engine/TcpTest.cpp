/*
 * Talks to a server on the loopback address and checks what a connection reports. Calls return at
 * once, and the outcome comes later on the network thread, where `Results` notes it under a lock.
 * The test thread waits for the n-th result before it goes on, which puts the steps in order.
 * Results stay in one list per test, so the counts given to `Wait` run on across connecting,
 * sending and receiving.
 */
#include "engine/system/Tcp.h"

#include <gtest/gtest.h>

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <vector>

#include "support/LoopbackServer.h"

using engine::TcpConnection;
using engine::TcpResult;

namespace {

/// Collects what arrives on the network thread.
class Results {
public:
    // The callback keeps a pointer to this object, so the tests declare `Results` before the
    // connection, which is then destroyed first.
    TcpConnection::Result Take(const std::string& what) {
        return [this, what](const TcpResult& result) {
            const std::lock_guard hold(lock);
            // A success without bytes leaves a trailing space, as in "connected ". All fields
            // change under one hold of the lock, so after `Wait` the test also sees the matching
            // `numbers` and `sent`.
            all.push_back(what + (result.error.empty() ? " " + std::string(result.bytes) : " failed"));
            numbers.push_back(result.connection);
            sent += result.count;
            changed.notify_all();
        };
    }
    /// The newest, once there are `count` of them.
    std::string Wait(size_t count) {
        std::unique_lock hold(lock);
        // The limit turns a result that stays away into a failed comparison instead of a hanging
        // test.
        const bool came = changed.wait_for(hold, std::chrono::seconds(10), [&] { return all.size() >= count; });
        return came ? all[count - 1] : "nothing came";
    }

    std::vector<unsigned> numbers;
    size_t sent = 0;

private:
    std::mutex lock;
    std::condition_variable changed;
    std::vector<std::string> all;
};

}  // namespace

TEST(Tcp, CarriesBytesBothWaysUntilTheServerCloses) {
    LoopbackServer server([](LoopbackServer::Client& client) { client.Write("<" + client.Read(5) + ">"); });
    Results results;
    TcpConnection connection;
    // Refused at once, as nothing is connected, and no result may follow: the first one awaited
    // below is "connected ".
    EXPECT_FALSE(connection.Send("x", results.Take("sent")));
    ASSERT_NE(connection.Connect("127.0.0.1", server.Port(), results.Take("connected")), 0u);
    ASSERT_EQ(results.Wait(1), "connected ");
    // The length is given because the text holds a zero byte, where a plain literal would end.
    EXPECT_TRUE(connection.Send(std::string("a\0b\xff\n", 5), results.Take("sent")));
    ASSERT_EQ(results.Wait(2), "sent ");
    EXPECT_EQ(results.sent, 5u);
    std::string received;
    // TCP keeps no message borders, so the seven bytes may come in pieces of any size up to 4.
    // "received " has 9 characters, so a length of 10 to 13 means one to four bytes.
    for (size_t count = 3; received.size() < 7; ++count) {
        ASSERT_TRUE(connection.Receive(4, results.Take("received")));
        const std::string next = results.Wait(count);
        ASSERT_TRUE(next.starts_with("received ") && next.size() > 9 && next.size() <= 13) << next;
        received += next.substr(9);
        if (received.size() == 7) {
            ASSERT_TRUE(connection.Receive(4, results.Take("received")));
            EXPECT_EQ(results.Wait(count + 1), "received ");  // closed by the server
        }
    }
    EXPECT_EQ(received, std::string("<a\0b\xff\n>", 7));
}

TEST(Tcp, FailuresAreTold) {
    Results results;
    TcpConnection connection;
    // A host name is refused at once with 0. A closed port gets a number first and fails through
    // the callback.
    EXPECT_EQ(connection.Connect("name.invalid", 1, results.Take("connected")), 0u);
    EXPECT_NE(connection.Connect("127.0.0.1", ClosedPort(), results.Take("connected")), 0u);
    EXPECT_EQ(results.Wait(1), "connected failed");
}

TEST(Tcp, LateResultsCarryTheNumberOfTheirConnection) {
    // The server waits for a byte that is not sent, so the receive below is still open when
    // `Close` ends it.
    LoopbackServer server([](LoopbackServer::Client& client) { client.Read(1); });
    Results results;
    TcpConnection connection;
    const unsigned first = connection.Connect("127.0.0.1", server.Port(), results.Take("connected"));
    ASSERT_EQ(results.Wait(1), "connected ");
    ASSERT_TRUE(connection.Receive(10, results.Take("received")));
    connection.Close();
    const std::string ended = results.Wait(2);
    EXPECT_TRUE(ended == "received failed" || ended == "received ") << ended;  // no bytes in either case
    EXPECT_FALSE(connection.Receive(10, results.Take("received")));
    const unsigned second = connection.Connect("127.0.0.1", server.Port(), results.Take("connected"));
    ASSERT_EQ(results.Wait(3), "connected ");
    EXPECT_NE(first, second);
    // The second entry was told around the closing and still carries the first number. The refused
    // receive left no entry.
    EXPECT_EQ(results.numbers, (std::vector<unsigned>{first, first, second}));
}

TEST(Tcp, NothingArrivesOnceTheObjectIsGone) {
    // Far more than the 100 bytes asked for at a time, so data is likely still flowing when the
    // connection is destroyed.
    LoopbackServer server([](LoopbackServer::Client& client) { client.Write(std::string(100'000, 'x')); });
    for (int i = 0; i < 20; ++i) {
        auto isGone = std::make_unique<bool>(false);  // a late call touches freed memory, which the sanitizer reports
        std::function<void(const TcpResult&)> more;
        TcpConnection other;  // keeps the network thread running
        // Declared last and so destroyed first, while `more` and `isGone`, which its callbacks
        // use, still exist.
        TcpConnection connection;
        // Each result asks for the next, so a callback is usually under way when the scope ends.
        more = [&, gone = isGone.get()](const TcpResult&) {
            EXPECT_FALSE(*gone);
            connection.Receive(100, more);
        };
        connection.Connect("127.0.0.1", server.Port(), more);
    }
}
