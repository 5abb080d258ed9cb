#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// How an operation on a connection ended.
struct TcpResult {
    unsigned connection = 0;  // the number that `Connect` gave: tells late results of an earlier connection
    std::string error;        // empty when it went well
    std::string_view bytes;   // what was received, valid during the call; empty once the other side has closed
    size_t count = 0;         // bytes received or sent; a send may take fewer than it was given
};

/// Lets the system end that connection when the other side has been silent for 20 seconds. By itself it would go on
/// trying for a quarter of an hour, and never notice when there is nothing to send.
void EndWhenDead(int socket);

/// One TCP connection at a time, IPv4, without delay for small packets. Results arrive on the one network thread, one
/// after another; none arrives any more once the object is gone, which must not happen inside one.
class TcpConnection {
public:
    using Result = std::function<void(const TcpResult&)>;

    TcpConnection();
    ~TcpConnection();
    TcpConnection(const TcpConnection&) = delete;

    /// Looks the name up, which blocks, and starts connecting; an earlier connection is closed. Answers the number of
    /// the connection, or 0 when it cannot be started: `connected` is not called then.
    unsigned Connect(const std::string& host, int port, Result connected);
    // One receive and one send may be under way at a time. False when there is no connection.
    bool Receive(size_t most, Result received);      // as soon as there is at least one byte
    bool Send(std::string_view bytes, Result sent);  // copies the bytes
    void Close();                                    // both ways; what is under way ends without bytes

private:
    struct State;
    std::shared_ptr<State> state;
};

}  // namespace engine
