#pragma once

#include <asio/awaitable.hpp>
#include <asio/ip/tcp.hpp>
#include <string>

#include "server/Visitors.h"

/// Listens on the first free one of so many ports. Throws when all are taken.
asio::ip::tcp::acceptor Listen(asio::io_context& context, int port, int count = 1);

/// Waits for somebody, however often that goes wrong.
asio::awaitable<asio::ip::tcp::socket> Accept(asio::ip::tcp::acceptor& acceptor);

/// Waits until something may be done for the other side. Matches are carried on meanwhile, so nobody keeps the server
/// busy without end. This machine's own games are no strangers.
asio::awaitable<void> WaitForTurn(const asio::ip::tcp::socket& socket, const Share& share);

/// The other side's address, without the port; empty when it has gone already.
std::string AddressOf(const asio::ip::tcp::socket& socket);
