/*
 * Wraps the network calls that servers here share: opening a port, accepting connections, waiting
 * for a turn and naming the other side. Failures that are to be expected are taken as error codes
 * and handled on the spot; only Listen() throws when it finds no port.
 */
#include "server/Listen.h"

#include <asio/redirect_error.hpp>
#include <asio/steady_timer.hpp>
#include <asio/this_coro.hpp>
#include <asio/use_awaitable.hpp>
#include <chrono>
#include <stdexcept>

#include "engine/system/Tcp.h"

using asio::ip::tcp;

tcp::acceptor Listen(asio::io_context& context, int port, int count) {
    for (int next = port;; ++next) {
        tcp::acceptor acceptor(context, tcp::v4());
        acceptor.set_option(tcp::acceptor::reuse_address(true));
        asio::error_code taken;
        acceptor.bind({tcp::v4(), static_cast<unsigned short>(next)}, taken);
        // An address in use may show only here, since reuse_address can let the bind pass on some
        // systems.
        if (!taken) acceptor.listen(asio::socket_base::max_listen_connections, taken);
        if (!taken) return acceptor;
        // From port 8000 with a count of 3 it tries 8000, 8001 and 8002, then throws.
        if (next + 1 < port + count) continue;
        const bool isTaken = taken == asio::error::address_in_use;
        throw std::runtime_error("port " + std::to_string(port) + (isTaken ? " is taken" : ": " + taken.message()));
    }
}

asio::awaitable<tcp::socket> Accept(tcp::acceptor& acceptor) {
    for (;;) {
        asio::error_code problem;
        tcp::socket socket(acceptor.get_executor());
        co_await acceptor.async_accept(socket, asio::redirect_error(asio::use_awaitable, problem));
        if (!problem) {
            socket.set_option(tcp::no_delay(true), problem);
            engine::EndWhenDead(socket.native_handle());
            co_return socket;
        }
        // Too many connections at once, for instance.
        asio::steady_timer pause(acceptor.get_executor(), std::chrono::milliseconds(100));
        // Without the pause a lasting error would make this loop spin.
        co_await pause.async_wait(asio::use_awaitable);
    }
}

asio::awaitable<void> WaitForTurn(const tcp::socket& socket, const Share& share) {
    const std::string address = AddressOf(socket);
    asio::steady_timer pause(co_await asio::this_coro::executor);
    for (;;) {
        // Asked again after each pause, as other connections from the address may have used time
        // meanwhile.
        const auto wait = share.Wait(address, Share::Clock::now());
        if (address.starts_with("127.") || wait == wait.zero()) co_return;
        pause.expires_after(wait);
        co_await pause.async_wait(asio::use_awaitable);
    }
}

std::string AddressOf(const tcp::socket& socket) {
    asio::error_code gone;
    const tcp::endpoint other = socket.remote_endpoint(gone);
    return gone ? "" : other.address().to_string();
}
