#pragma once

#include <asio/awaitable.hpp>
#include <asio/ip/tcp.hpp>
#include <string>

/// Listens on that port, or on the first free one of the next ten.
asio::ip::tcp::acceptor Listen(asio::io_context& context, int port);

/// Waits for somebody, however often that goes wrong.
asio::awaitable<asio::ip::tcp::socket> Accept(asio::ip::tcp::acceptor& acceptor);

/// The other side's, without the port; empty when it has gone already.
std::string AddressOf(const asio::ip::tcp::socket& socket);
