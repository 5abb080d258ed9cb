#pragma once

#include <asio/awaitable.hpp>
#include <asio/ip/tcp.hpp>

/// Listens on that port, or on the first free one of the next ten.
asio::ip::tcp::acceptor Listen(asio::io_context& context, int port);

/// Waits for somebody, however often that goes wrong.
asio::awaitable<asio::ip::tcp::socket> Accept(asio::ip::tcp::acceptor& acceptor);
