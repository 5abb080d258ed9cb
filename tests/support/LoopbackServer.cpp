/*
 * Runs a small server on a thread of its own, in the clear or over TLS. The constructor opens the
 * listening socket and starts the thread; `Run` accepts one connection at a time and `Serve` wraps
 * it in a `Client` for the test's function. The atomics `stops` and `open` are what the destructor
 * and the thread share: through them the destructor can wake the thread from a wait and join it.
 */
#include "support/LoopbackServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

/// What a server with that certificate shows to its clients.
static std::shared_ptr<SSL_CTX> Identity(const Certificate& certificate) {
    const std::shared_ptr<SSL_CTX> identity(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    const Owned<BIO> text(BIO_new_mem_buf(certificate.text.data(), static_cast<int>(certificate.text.size())),
                          BIO_free_all);
    const Owned<BIO> key(BIO_new_mem_buf(certificate.key.data(), static_cast<int>(certificate.key.size())),
                         BIO_free_all);
    const Owned<X509> shown(PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr), X509_free);
    const Owned<EVP_PKEY> secret(PEM_read_bio_PrivateKey(key.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
    // The certificate goes in first, since OpenSSL then checks that the key belongs to it. Text
    // that couldn't be parsed arrives here as null and ends in the same exception.
    if (SSL_CTX_use_certificate(identity.get(), shown.get()) != 1 ||
        SSL_CTX_use_PrivateKey(identity.get(), secret.get()) != 1)
        throw std::runtime_error("no server with that certificate");
    return identity;
}

// Either way of reading may deliver less than was asked for, so it goes on until the count is
// reached. A close, an error or a timeout ends it, and the string is cut to what came.
std::string LoopbackServer::Client::Read(size_t count) {
    std::string bytes(count, '\0');
    size_t filled = 0;
    while (filled < count) {
        const ssize_t got = secure ? SSL_read(secure, bytes.data() + filled, static_cast<int>(count - filled))
                                   : recv(socket, bytes.data() + filled, count - filled, 0);
        if (got <= 0) break;
        filled += static_cast<size_t>(got);
    }
    bytes.resize(filled);
    return bytes;
}

std::string LoopbackServer::Client::ReadRequest() {
    std::string request;
    // One byte at a time, so that nothing of the body is taken before its length is known. If the
    // client stops early, the part received so far is returned.
    while (!request.ends_with("\r\n\r\n")) {
        const std::string next = Read(1);
        if (next.empty()) return request;
        request += next;
    }
    const std::string mark = "Content-Length: ";
    const size_t length = request.find(mark);
    // `stoul` stops at the first character that is no digit, so the rest of the headers after the
    // number does no harm. Without this header the request is taken to have no body.
    if (length != std::string::npos) request += Read(std::stoul(request.substr(length + mark.size())));
    return request;
}

void LoopbackServer::Client::Write(const std::string& bytes) const {
    for (size_t sent = 0; sent < bytes.size();) {
        // `MSG_NOSIGNAL` covers the plain socket; `SSL_write` has no such flag, which is why `Run`
        // blocks SIGPIPE for its thread.
        const ssize_t count = secure ? SSL_write(secure, bytes.data() + sent, static_cast<int>(bytes.size() - sent))
                                     : send(socket, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return;
        sent += static_cast<size_t>(count);
    }
}

// `headers` is put right before the blank line, so every header in it must bring its own line end,
// as in "X-Test: 1\r\n".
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
    // The port is still zero here, which lets the system choose a free one; `getsockname` then
    // reads which it was.
    if (listener < 0 || bind(listener, any, size) != 0 || listen(listener, 16) != 0 ||
        getsockname(listener, any, &size) != 0)
        throw std::runtime_error("no server on the loopback");
    port = ntohs(address.sin_port);
    return listener;
}

LoopbackServer::LoopbackServer(std::function<void(Client&)> serve, const Certificate* certificate)
    : identity(certificate ? Identity(*certificate) : nullptr), listener(Listen(port)) {
    // Started last, when the members that `Run` uses are ready.
    thread = std::thread([this, serve = std::move(serve)] { Run(serve); });
}

LoopbackServer::~LoopbackServer() {
    // The order matters: `stops` is set before the sockets are shut down, so that a thread woken
    // by this finds it set. The listener is closed after the join, so its number can't be given to
    // another socket while the thread still accepts on it.
    stops = true;
    shutdown(listener, SHUT_RDWR);
    if (const int socket = open; socket >= 0) shutdown(socket, SHUT_RDWR);
    thread.join();
    close(listener);
}

void LoopbackServer::Run(const std::function<void(Client&)>& serve) {
    sigset_t broken;  // a client that has gone is no reason to end
    sigemptyset(&broken);
    sigaddset(&broken, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &broken, nullptr);
    while (!stops) {
        const int socket = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (socket < 0) continue;
        const timeval patience{.tv_sec = 5, .tv_usec = 0};
        setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
        open = socket;
        // `open` is set before `stops` is read. A destructor running at the same time therefore
        // either sees this connection and shuts it down, or has set `stops` early enough for it to
        // be skipped.
        if (!stops) Serve(socket, serve);
        open = -1;
        close(socket);
    }
}

void LoopbackServer::Serve(int socket, const std::function<void(Client&)>& serve) {
    const Owned<SSL> secure(identity ? SSL_new(identity.get()) : nullptr, SSL_free);
    // A failed handshake drops the connection without calling `serve`, and the server waits for
    // the next one.
    if (secure && (SSL_set_fd(secure.get(), socket) != 1 || SSL_accept(secure.get()) != 1)) return;
    Client client(socket, secure.get());
    serve(client);
    if (secure) SSL_shutdown(secure.get());
}

std::string LoopbackServer::Url(const std::string& path) const {
    return std::string(identity ? "https" : "http") + "://127.0.0.1:" + std::to_string(port) + path;
}

int ClosedPort() {
    int port = 0;
    // The system has just found this port free, and closing the listener leaves it without one. It
    // holds until another program takes the port.
    close(Listen(port));
    return port;
}
