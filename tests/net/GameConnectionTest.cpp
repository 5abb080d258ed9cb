/*
 * Runs a `UserToken` against small servers on this machine and checks how it connects, sends,
 * measures and ends. The callbacks write into `told`, so one text shows both what was reported and
 * in which order. News from the connection is handled when `Update` is called, which `Until` does
 * while it waits. Packets can be exchanged with a `GamePeer` only after `Greet` has taken over its
 * key.
 */
#include <gtest/gtest.h>

#include <functional>
#include <future>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/scene/App.h"
#include "net/GamePeer.h"
#include "net/game/UserToken.h"

using Bytes = std::vector<uint8_t>;

namespace {

/// A connection that notes what it is told.
struct GameConnectionTest : testing::Test {
    GameConnectionTest() {
        connection.OnConnet = [this] { told += "connected "; };
        connection.OnError = [this](const std::string& reason) { told += reason + ", "; };
        connection.OnClose = [this] { told += "closed "; };
    }
    // Gives up after 5000 rounds of at least 1 ms, so a broken connection fails the test instead
    // of hanging it.
    bool Until(const std::function<bool()>& isDone) {
        for (int i = 0; i < 5000; ++i) {
            connection.Update();
            if (isDone()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
    /// Connected, and both sides use the server's key.
    void Greet(int port) {
        ASSERT_TRUE(connection.Connect("127.0.0.1", port));
        Bytes greeting;
        // `Next` gives an empty packet as long as nothing complete has come, so the condition also
        // stores the greeting once it is there.
        ASSERT_TRUE(Until([&] { return !(greeting = connection.Next()).empty(); }));
        connection.SetPasswordKey(ReadPacket<MsgSC_AuthKeyNotify>(greeting)->GetAuthKey());
    }

    // Declared before the connection, so it exists first and is destroyed last.
    engine::App app{{.headless = true}};
    UserToken connection;
    std::string told;
};

}  // namespace

TEST_F(GameConnectionTest, TellsHowItEnds) {
    EXPECT_FALSE(connection.Connect("name.invalid", 1));
    // `Connect` succeeds although nobody listens: it only starts the attempt, and the failure is
    // told later through the callbacks. A name that can't be resolved, as above, fails at once and
    // tells nothing.
    ASSERT_TRUE(connection.Connect("127.0.0.1", ClosedPort()));
    EXPECT_TRUE(Until([&] { return told == "connect failed, closed "; })) << told;

    told.clear();
    LoopbackServer leaves([](LoopbackServer::Client&) {});
    ASSERT_TRUE(connection.Connect("127.0.0.1", leaves.Port()));
    EXPECT_TRUE(Until([&] { return told == "connected Receive failed, closed "; })) << told;
    // Closing what has already ended must not tell it a second time.
    connection.Close();
    EXPECT_EQ(told, "connected Receive failed, closed ");

    told.clear();
    // These bytes form no valid packet. The server then waits in `Read`, so it is the client that
    // ends the connection.
    LoopbackServer babbles([](LoopbackServer::Client& client) { client.Write(std::string(64, 'x')), client.Read(1); });
    ASSERT_TRUE(connection.Connect("127.0.0.1", babbles.Port()));
    EXPECT_TRUE(Until([&] { return told == "connected Receive failed, closed "; })) << told;
}

TEST_F(GameConnectionTest, WhatWasSentArrivesBeforeItCloses) {
    constexpr int count = 20;
    std::promise<int> arrived;
    LoopbackServer server([&](LoopbackServer::Client& client) {
        GamePeer peer(client);
        int heard = 0;
        // Counting stops at the first value out of order, so 20 is reached only if all packets
        // came complete and in sequence. Their data grows by 200 bytes each, up to 3800.
        while (heard < count && peer.Hear<Msg_GameCustom>().value == heard)
            ++heard;
        peer.Hear<MsgCS_LogoutReq>();
        arrived.set_value(heard);
    });
    Greet(server.Port());
    for (int i = 0; i < count; ++i)
        connection.SendData(MakePacket(Msg_GameCustom{.value = static_cast<uint16_t>(i), .data = Bytes(i * 200)}));
    // If it were sent, it would reach the peer in place of the logout it waits for.
    connection.SendData(Bytes(LargestPacket + 1));  // refused
    connection.SendData(MakePacket(MsgCS_LogoutReq()));
    // Called right after sending, so what is still queued has to go out first. The end is told at
    // once, without an `Update`.
    connection.Close();
    EXPECT_EQ(told, "connected closed ");
    EXPECT_EQ(arrived.get_future().get(), count);
    connection.SendData(MakePacket(MsgCS_LogoutReq()));
    connection.Update();
    EXPECT_EQ(told, "connected closed ");
}

TEST_F(GameConnectionTest, MeasuresTheWayThereAndBack) {
    std::promise<void> answer;
    LoopbackServer server([&](LoopbackServer::Client& client) {
        GamePeer peer(client);
        peer.Hear<Msg_GamePing>();
        // Holds the reply back until the test has moved the clock.
        answer.get_future().wait();
        peer.Say(Msg_GamePing());
        peer.Hear<MsgCS_LogoutReq>();
        client.Read(1);  // stays
    });
    Greet(server.Port());
    engine::Clock::SetMilliseconds(1000);
    connection.SendData(MakePacket(Msg_GamePing()));
    // No time has passed yet. At 1400 the answer is still missing, and the 400 ms waited so far
    // are given; sending another packet doesn't start the measurement again.
    EXPECT_EQ(connection.Ping(), 0);
    engine::Clock::SetMilliseconds(1400);
    connection.SendData(MakePacket(MsgCS_LogoutReq()));
    EXPECT_EQ(connection.Ping(), 400);
    answer.set_value();
    EXPECT_TRUE(Until([&] { return !connection.Next().empty(); }));
    // Once the answer is there, the value stands still: it came at 1400, so 400 remains although
    // the clock now says 3000.
    engine::Clock::SetMilliseconds(3000);
    EXPECT_EQ(connection.Ping(), 400);
}
