#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <thread>

#include "engine/system/Certificate.h"

struct ssl_st;
struct ssl_ctx_st;

using engine::Certificate;

/// A server on the loopback for one test: hands each connection to `serve`, one after another. A wait for bytes ends
/// after some seconds, so that no test hangs. With a certificate it speaks https only.
class LoopbackServer {
public:
    /// The connected client, as the server sees it.
    class Client {
    public:
        explicit Client(int socket, ssl_st* secure = nullptr) : socket(socket), secure(secure) {}

        std::string Read(size_t count);  // that many bytes, fewer when the client has closed or waits too long
        std::string ReadRequest();       // a whole web request with its body
        void Write(const std::string& bytes) const;
        /// Answers a web request: `Answer("200 OK", "text")`.
        void Answer(const std::string& status, const std::string& body, const std::string& headers = "") const;

    private:
        int socket;
        ssl_st* secure;  // null: in the clear
    };

    explicit LoopbackServer(std::function<void(Client&)> serve, const Certificate* certificate = nullptr);
    ~LoopbackServer();
    LoopbackServer(const LoopbackServer&) = delete;

    int Port() const { return port; }
    std::string Url(const std::string& path) const;

private:
    void Run(const std::function<void(Client&)>& serve);
    void Serve(int socket, const std::function<void(Client&)>& serve);

    std::shared_ptr<ssl_ctx_st> identity;  // null: in the clear
    int port = 0, listener;                // in this order: listening finds the port
    std::atomic<int> open = -1;            // the connection that is being served
    std::atomic<bool> stops = false;
    std::thread thread;
};

/// A port on which nobody listens.
int ClosedPort();
