#include "server/games/GameDoor.h"

#include <algorithm>
#include <asio/awaitable.hpp>
#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <asio/steady_timer.hpp>
#include <asio/use_awaitable.hpp>
#include <asio/write.hpp>
#include <chrono>
#include <random>
#include <utility>

#include "engine/base/Log.h"
#include "net/game/PacketStream.h"
#include "server/Listen.h"
#include "server/games/GameServer.h"

using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

// Until they have signed in, connections cost and bring nothing.
static constexpr std::chrono::seconds Patience{10};
static constexpr int MostStrangers = 50;  // of one address
// Whoever plays says less in a second than he may say in a tenth of one. The rest waits in his own line.
static constexpr int BytesPerMillisecond = 16;

namespace {

/// One client's line. Packets go out in the order in which they were said, as many at once as the line takes.
class Connection : public Player, public std::enable_shared_from_this<Connection> {
public:
    Connection(tcp::socket accepted, std::shared_ptr<void> place)
        : socket(std::move(accepted)),
          address(AddressOf(socket)),
          place(std::move(place)),
          patience(socket.get_executor()) {}

    void Send(std::vector<uint8_t> packet) override {
        constexpr size_t most = 4 << 20;  // bytes; a client that takes nothing is gone
        if (waiting.size() > most) return HangUp();
        key.Scramble(packet);
        waiting.insert(waiting.end(), packet.begin(), packet.end());
        if (!isSending) SendWaiting();
    }
    void HangUp() override {
        asio::error_code ignored;
        socket.shutdown(tcp::socket::shutdown_both, ignored);  // the reading task ends with it
    }

    /// Hangs up unless he signs in soon. A stranger keeps his place that long, gone or not: nobody gets to try one
    /// number after the other until it is a player's.
    void Await() {
        patience.expires_after(Patience);
        patience.async_wait([self = shared_from_this()](const asio::error_code&) {
            if (self->user.usn == 0) self->HangUp();
        });
    }

    tcp::socket socket;
    const std::string address;
    PacketKey key;
    std::shared_ptr<void> place;  // a stranger's, free for the next one when he has signed in

private:
    void SendWaiting() {
        isSending = true;
        sending.swap(waiting);
        waiting.clear();
        asio::async_write(socket, asio::buffer(sending),
                          [self = shared_from_this()](const asio::error_code& problem, size_t) {
                              self->isSending = false;
                              if (!problem && !self->waiting.empty()) self->SendWaiting();
                          });
    }

    std::vector<uint8_t> waiting, sending;
    bool isSending = false;
    asio::steady_timer patience;
};

/// The client answers the notice with the key that it names.
void ChooseKey(Connection& connection, PacketReceiver& receiver) {
    std::random_device random;
    MsgSC_AuthKeyNotify notice;
    for (uint16_t& key : notice.m_wKeys)
        key = static_cast<uint16_t>(random() | 1);
    notice.m_nKeyIdx = static_cast<uint8_t>(random() % notice.m_wKeys.size());
    connection.Say(notice);
    connection.key.Set(notice.GetAuthKey());
    receiver.key.Set(notice.GetAuthKey());
}

/// Takes one packet; false when nobody is signed in after it.
bool Take(Connection& connection, PacketReceiver& receiver, GameServer& games, Share& share) {
    const Share::Work work(share, connection.address);
    for (auto packet = receiver.Next(); !packet.empty(); packet = receiver.Next()) {
        games.Take(connection, packet);
        if (connection.user.usn == 0) return false;
        connection.place.reset();
    }
    return true;
}

/// A client's first packet signs him in, or he has to go. So he has when he signs out.
awaitable<void> Hear(std::shared_ptr<Connection> connection, GameServer& games, Share& share) {
    PacketReceiver receiver;
    asio::steady_timer pause(connection->socket.get_executor());
    ChooseKey(*connection, receiver);
    std::array<char, 4096> received;
    for (;;) {
        const size_t count = co_await connection->socket.async_read_some(asio::buffer(received), use_awaitable);
        if (!receiver.Add({received.data(), count})) co_return;
        co_await WaitForTurn(connection->socket, share);
        if (!Take(*connection, receiver, games, share)) co_return;
        pause.expires_after(std::chrono::milliseconds(count / BytesPerMillisecond));
        co_await pause.async_wait(use_awaitable);
    }
}

awaitable<void> Welcome(tcp::acceptor acceptor, GameServer& games) {
    Visitors strangers(MostStrangers);
    Share share;
    for (;;) {
        tcp::socket socket = co_await Accept(acceptor);
        std::shared_ptr<void> place = strangers.Enter(AddressOf(socket));
        if (!place) continue;
        auto connection = std::make_shared<Connection>(std::move(socket), std::move(place));
        connection->Await();
        asio::co_spawn(acceptor.get_executor(), Hear(connection, games, share),
                       [connection, &games, &share](std::exception_ptr) {
                           const Share::Work work(share, connection->address);  // a match is noted
                           games.Lost(*connection);
                           asio::error_code ignored;
                           connection->socket.close(ignored);
                       });
    }
}

/// While this process stands still nobody can be heard and no turn goes out, so that time doesn't count in a match.
awaitable<void> Tick(asio::steady_timer clock, GameServer& games) {
    using namespace std::chrono;
    constexpr steady_clock::duration longest = seconds(1);
    const milliseconds step(std::min(20, games.turnLength));
    steady_clock::time_point last = steady_clock::now(), time = last;
    for (;;) {
        const steady_clock::time_point now = steady_clock::now();
        time += std::min(now - std::exchange(last, now), longest);
        try {
            games.Pass(duration_cast<milliseconds>(time.time_since_epoch()).count());
        } catch (const std::exception& fault) {
            engine::Log::Error("The matches go on after this: {0}", fault.what());
        }
        clock.expires_after(step);
        co_await clock.async_wait(use_awaitable);
    }
}

}  // namespace

GameDoor::GameDoor(tcp::acceptor acceptor, GameServer& games) : port(acceptor.local_endpoint().port()) {
    const auto context = acceptor.get_executor();
    asio::co_spawn(context, Welcome(std::move(acceptor), games), asio::detached);
    asio::co_spawn(context, Tick(asio::steady_timer(context), games), asio::detached);
}
