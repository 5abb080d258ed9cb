/*
 * Runs TCP connections with asio on one network thread that all connection objects share. The
 * caller's thread starts an operation under the lock of `Shared`; its handler runs on the network
 * thread, turns the outcome into a `TcpResult` and passes it on through `Tell`. Each handler holds
 * the `Link` and the `Shared`, so socket, buffers and lock outlast the operation even if the
 * connection is closed or replaced meanwhile. Handlers do not hold the `NetworkThread`, which
 * therefore ends with the last connection object and not with a handler.
 */
#include "engine/system/Tcp.h"

#include <netinet/tcp.h>

#include <asio.hpp>
#include <future>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/App.h"

namespace engine {

namespace {

using asio::ip::tcp;

/// The one thread on which all results arrive. It lives as long as there are connection objects.
class NetworkThread {
public:
    static std::shared_ptr<NetworkThread> Take() {
        static std::mutex lock;
        // Weak, so that this variable does not keep the thread alive; after the last user has
        // gone, the next call makes a new one. The lock lets two simultaneous callers get the same
        // one.
        static std::weak_ptr<NetworkThread> shared;
        const std::lock_guard hold(lock);
        auto taken = shared.lock();
        if (!taken) shared = taken = std::make_shared<NetworkThread>();
        return taken;
    }
    ~NetworkThread() {
        // Without the guard `run` returns as soon as no operation is left, which is what the join
        // waits for.
        work.reset();
        thread.join();
    }

    /// Returns when everything that was running has ended.
    void WaitForRunning() {
        // On the network thread the wait would never end, as the posted call could run only after
        // the present one has returned.
        if (thread.get_id() == std::this_thread::get_id()) return;
        std::promise<void> passed;
        asio::post(context, [&passed] { passed.set_value(); });
        passed.get_future().wait();
    }

    asio::io_context context{1};

private:
    asio::executor_work_guard<asio::io_context::executor_type> work{context.get_executor()};
    // Must stay the last member: the thread starts at once and needs the context, and without the
    // guard `run` would find nothing to do and return.
    std::thread thread{[this] { context.run(); }};
};

/// One connection with its buffers; an operation under way keeps it until it has ended.
struct Link {
    Link(asio::io_context& context, unsigned number) : socket(context), number(number) {}

    tcp::socket socket;
    const unsigned number;
    // The system reads straight into this, so its size must not change while a receive is under
    // way.
    std::vector<char> received;
    std::string sent;
};

/// What operations under way share with the connection object, and may outlive it with.
struct Shared {
    std::mutex lock;             // for all below, and for every call on the socket
    std::shared_ptr<Link> link;  // null while there is no connection
    bool isGone = false;         // the object is: nothing is told any more

    // The caller holds the lock. Closing cancels what is under way; those handlers still run, with
    // an error, and keep the link until then. A shutdown that fails, as before the connection
    // stands, does not matter.
    void CloseLink() {
        if (!link) return;
        asio::error_code ignored;
        link->socket.shutdown(tcp::socket::shutdown_both, ignored);
        link->socket.close(ignored);
        link.reset();
    }

    void Tell(const TcpConnection::Result& result, const TcpResult& what) {
        {
            const std::lock_guard hold(lock);
            if (isGone) return;
        }
        // Called without the lock, because `result` may itself call `Receive`, `Send` or `Close`,
        // which take it and would block for good.
        Guarded([&] { result(what); });
    }
};

TcpResult Outcome(const Link& link, const asio::error_code& problem, size_t count) {
    TcpResult result{.connection = link.number, .error = {}, .bytes = {}, .count = count};
    // The other side's closing is no error: it shows as an empty `error` with a count of 0.
    if (problem && problem != asio::error::eof) result.error = problem.message();
    return result;
}

}  // namespace

void EndWhenDead(int socket) {
    constexpr std::pair<int, int> settings[] = {
        {TCP_KEEPIDLE, 10}, {TCP_KEEPINTVL, 5}, {TCP_KEEPCNT, 2}, {TCP_USER_TIMEOUT, 20'000}};  // seconds; the last: ms
    const int on = 1;
    setsockopt(socket, SOL_SOCKET, SO_KEEPALIVE, &on, sizeof on);
    for (const auto& [name, value] : settings)
        setsockopt(socket, IPPROTO_TCP, name, &value, sizeof value);
}

struct TcpConnection::State {
    std::shared_ptr<NetworkThread> network = NetworkThread::Take();
    std::shared_ptr<Shared> shared = std::make_shared<Shared>();
    unsigned lastNumber = 0;
};

TcpConnection::TcpConnection() : state(std::make_shared<State>()) {}

TcpConnection::~TcpConnection() {
    {
        const std::lock_guard hold(state->shared->lock);
        state->shared->isGone = true;
        state->shared->CloseLink();
    }
    // Outside the lock, which a running `Tell` may need. A result that passed the check before
    // `isGone` was set has returned when this does.
    state->network->WaitForRunning();
}

unsigned TcpConnection::Connect(const std::string& host, int port, Result connected) {
    // Comes first, so a failed attempt also leaves no earlier connection open.
    Close();
    asio::error_code problem;
    asio::io_context& context = state->network->context;
    const auto found = tcp::resolver(context).resolve(tcp::v4(), host, std::to_string(port), problem);
    if (problem || found.empty()) return 0;
    // 0 means failure to the caller, so it is left out when the counter wraps: 4294967295 is
    // followed by 1.
    if (++state->lastNumber == 0) ++state->lastNumber;
    const auto link = std::make_shared<Link>(context, state->lastNumber);
    if (link->socket.open(tcp::v4(), problem)) return 0;
    if (link->socket.set_option(tcp::no_delay(true), problem)) return 0;
    EndWhenDead(link->socket.native_handle());

    // The link is shared only once it is set up. Holding the lock while starting is harmless, as
    // asio never calls the handler from inside the starting call.
    const std::lock_guard hold(state->shared->lock);
    state->shared->link = link;
    link->socket.async_connect(
        found.begin()->endpoint(),
        [shared = state->shared, link, connected = std::move(connected)](const asio::error_code& problem) {
            shared->Tell(connected, Outcome(*link, problem, 0));
        });
    return link->number;
}

bool TcpConnection::Receive(size_t most, Result received) {
    const std::lock_guard hold(state->shared->lock);
    const std::shared_ptr<Link> link = state->shared->link;
    if (!link) return false;
    link->received.resize(most);
    link->socket.async_read_some(
        asio::buffer(link->received),
        [shared = state->shared, link, received = std::move(received)](const asio::error_code& problem, size_t count) {
            TcpResult result = Outcome(*link, problem, count);
            // A view into the link's buffer, which the next `Receive` resizes and fills again. A
            // callback must be done with the bytes before it asks for more.
            result.bytes = {link->received.data(), count};
            shared->Tell(received, result);
        });
    return true;
}

bool TcpConnection::Send(std::string_view bytes, Result sent) {
    const std::lock_guard hold(state->shared->lock);
    const std::shared_ptr<Link> link = state->shared->link;
    if (!link) return false;
    // The copy must stay unchanged until the handler has run, hence one send at a time. If 6 of 10
    // bytes were taken, the count is 6 and the caller sends the other 4.
    link->sent = bytes;
    link->socket.async_write_some(asio::buffer(link->sent), [shared = state->shared, link, sent = std::move(sent)](
                                                                const asio::error_code& problem, size_t count) {
        shared->Tell(sent, Outcome(*link, problem, count));
    });
    return true;
}

void TcpConnection::Close() {
    const std::lock_guard hold(state->shared->lock);
    state->shared->CloseLink();
}

}  // namespace engine
