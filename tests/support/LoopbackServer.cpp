#include "support/LoopbackServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

std::string LoopbackServer::Client::Read(size_t count) {
    std::string bytes(count, '\0');
    size_t filled = 0;
    while (filled < count) {
        const ssize_t got = recv(socket, bytes.data() + filled, count - filled, 0);
        if (got <= 0) break;
        filled += static_cast<size_t>(got);
    }
    bytes.resize(filled);
    return bytes;
}

std::string LoopbackServer::Client::ReadRequest() {
    std::string request;
    while (!request.ends_with("\r\n\r\n")) {
        const std::string next = Read(1);
        if (next.empty()) return request;
        request += next;
    }
    const std::string mark = "Content-Length: ";
    const size_t length = request.find(mark);
    if (length != std::string::npos) request += Read(std::stoul(request.substr(length + mark.size())));
    return request;
}

void LoopbackServer::Client::Write(const std::string& bytes) const {
    for (size_t sent = 0; sent < bytes.size();) {
        const ssize_t count = send(socket, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return;
        sent += static_cast<size_t>(count);
    }
}

void LoopbackServer::Client::Answer(const std::string& status, const std::string& body,
                                    const std::string& headers) const {
    Write("HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
          headers + "\r\n" + body);
}

/// A listening socket on a free port of the loopback.
static int Listen(int& port) {
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    if (listener < 0 || bind(listener, any, size) != 0 || listen(listener, 16) != 0 ||
        getsockname(listener, any, &size) != 0)
        throw std::runtime_error("no server on the loopback");
    port = ntohs(address.sin_port);
    return listener;
}

LoopbackServer::LoopbackServer(std::function<void(Client&)> serve) : listener(Listen(port)) {
    thread = std::thread([this, serve = std::move(serve)] { Run(serve); });
}

LoopbackServer::~LoopbackServer() {
    stops = true;
    shutdown(listener, SHUT_RDWR);
    if (const int socket = open; socket >= 0) shutdown(socket, SHUT_RDWR);
    thread.join();
    close(listener);
}

void LoopbackServer::Run(const std::function<void(Client&)>& serve) {
    while (!stops) {
        const int socket = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (socket < 0) continue;
        const timeval patience{.tv_sec = 5, .tv_usec = 0};
        setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
        open = socket;
        Client client(socket);
        if (!stops) serve(client);
        open = -1;
        close(socket);
    }
}

std::string LoopbackServer::Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port) + path;
}

int ClosedPort() {
    int port = 0;
    close(Listen(port));
    return port;
}
