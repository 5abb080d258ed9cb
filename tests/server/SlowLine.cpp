/*
 * Passes bytes between TCP clients and a server on the loopback address, holding each piece back
 * for a random number of milliseconds. For each client, Open connects to the server and starts
 * Carry twice, once per direction. Everything after the constructor runs on the one thread of the
 * context, so the coroutines share random and delay without a lock.
 */
#include "SlowLine.h"

#include <asio/awaitable.hpp>
#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/redirect_error.hpp>
#include <asio/steady_timer.hpp>
#include <asio/use_awaitable.hpp>
#include <asio/write.hpp>
#include <chrono>
#include <random>
#include <thread>

#include "server/Listen.h"

using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;
using Clock = std::chrono::steady_clock;

struct SlowLine::State {
    /// One direction: what is under way, in its order.
    awaitable<void> Carry(std::shared_ptr<tcp::socket> from, std::shared_ptr<tcp::socket> to) {
        // When the latest piece is due. If that is at 40 ms and the next piece, read at 10 ms,
        // draws a delay of 5, it goes out a microsecond after 40 and not at 15.
        Clock::time_point last;
        std::array<char, 4096> bytes;
        for (;;) {
            asio::error_code end;
            const size_t count =
                co_await from->async_read_some(asio::buffer(bytes), asio::redirect_error(use_awaitable, end));
            // Never two at the same time: their order would be lost.
            last =
                std::max(last + std::chrono::microseconds(1), Clock::now() + std::chrono::milliseconds(delay(random)));
            // The next read overwrites bytes while this piece still waits, so it needs a copy. The
            // handler holds the timer too, for a destroyed timer is cancelled.
            auto piece = std::make_shared<std::string>(bytes.data(), count);
            auto timer = std::make_shared<asio::steady_timer>(context, last);
            timer->async_wait([to, piece, timer, isLast = bool(end)](const asio::error_code&) {
                asio::error_code ignored;
                asio::write(*to, asio::buffer(*piece), ignored);
                // The end waits its turn behind the last piece, and the other direction stays
                // open.
                if (isLast) to->shutdown(tcp::socket::shutdown_send, ignored);
            });
            if (end) co_return;
        }
    }
    awaitable<void> Open(tcp::acceptor acceptor, unsigned short port) {
        for (;;) {
            auto client = std::make_shared<tcp::socket>(co_await Accept(acceptor));
            auto server = std::make_shared<tcp::socket>(context);
            const tcp::endpoint home(asio::ip::address_v4::loopback(), port);
            asio::error_code refused;
            server->connect(home, refused);
            server->set_option(tcp::no_delay(true), refused);
            asio::co_spawn(context, Carry(client, server), asio::detached);
            asio::co_spawn(context, Carry(server, client), asio::detached);
        }
    }

    asio::io_context context{1};
    std::minstd_rand random;
    std::uniform_int_distribution<int> delay;
    int port = 0;
    std::thread thread;
};

SlowLine::SlowLine(int port, int least, int most) : state(std::make_unique<State>()) {
    state->delay = std::uniform_int_distribution<int>(least, most);
    tcp::acceptor acceptor = Listen(state->context, 0);
    state->port = acceptor.local_endpoint().port();
    asio::co_spawn(state->context, state->Open(std::move(acceptor), static_cast<unsigned short>(port)), asio::detached);
    // Started last: the delays are set by now, and Open gives run() work, without which it would
    // return at once.
    state->thread = std::thread([this] { state->context.run(); });
}

SlowLine::~SlowLine() {
    // Open accepts without end, so join() would wait forever without the stop.
    state->context.stop();
    state->thread.join();
}

int SlowLine::Port() const {
    return state->port;
}
