/*
 * Accepts connections on one port and answers the commands that come over them, plain or
 * encrypted. Open() finds a place for a newcomer and starts Welcome(), which looks at the first
 * byte, shakes hands if it must and goes on to Serve(), the loop over requests. All connections
 * share one House with the callbacks, the limits and the share of working time, while a Link holds
 * what belongs to one of them. Wind() and Stop() set the link's clock, which closes a silent
 * socket; the pending read then fails and ends the coroutine.
 */
#include "server/HttpDoor.h"

#include <asio/awaitable.hpp>
#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <asio/redirect_error.hpp>
#include <asio/ssl.hpp>
#include <asio/steady_timer.hpp>
#include <asio/use_awaitable.hpp>
#include <asio/write.hpp>
#include <vector>

#include "engine/base/Text.h"
#include "engine/system/Certificate.h"
#include "server/Listen.h"

using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

static constexpr size_t LongestHead = 16 << 10;
static constexpr int MostVisitors = 300;  // connections of one address

namespace {

/// The first lines of a web request, as far as they matter here.
struct Head {
    // A first line without exactly three words leaves `method` empty, which Serve() answers with
    // 400. A content-length that can't be read or exceeds what the path allows makes the head
    // unsound, and so does any transfer-encoding, since bodies are read by their length alone.
    explicit Head(const std::string& text) {
        const std::vector<std::string> lines = engine::Lines(text);
        const std::vector<std::string> first = engine::Split(lines.empty() ? "" : lines[0], ' ');
        if (first.size() != 3) return;
        method = first[0];
        query.path = first[1];
        // Older versions don't keep a connection open by default, so they get one answer and the
        // end.
        closes = first[2] != "HTTP/1.1";
        const size_t longest = WebServer::LongestMessage(query.path);
        for (const std::string& line : lines) {
            const size_t colon = line.find(':');
            if (colon == line.npos) continue;
            const std::string name = engine::Lower(line.substr(0, colon));
            const std::string value(engine::Trim(std::string_view(line).substr(colon + 1)));
            if (name == "host") query.host = value;
            const bool isLength = name == "content-length" && engine::ReadInt(value, length) && length <= longest;
            if ((name == "content-length" && !isLength) || name == "transfer-encoding") isSound = false;
            if (name == "connection" && engine::Lower(value) == "close") closes = true;
            if (name == engine::Lower(WebServerRequest::NumberHeader)) engine::ReadInt(value, query.number);
        }
    }

    WebQuery query;
    std::string method;
    size_t length = 0;  // of the body
    bool closes = false, isSound = true;
};

std::string Response(const char* status, const std::string& body) {
    // The length tells the client where the answer ends, as the connection may stay open after it.
    return engine::Format("HTTP/1.1 {0}\r\nContent-Type: application/json\r\nContent-Length: {1}\r\n\r\n{2}", status,
                          body.size(), body);
}

/// One connection, and the clock that closes it when nothing happens.
struct Link {
    using Clock = std::chrono::steady_clock;

    // Members are initialised in the order of their declaration. The address and the clock need
    // the socket, and must ask the member, since the parameter has been moved from by then.
    Link(tcp::socket socket, std::shared_ptr<void> place, std::chrono::milliseconds patience)
        : socket(std::move(socket)),
          address(AddressOf(this->socket)),
          clock(this->socket.get_executor()),
          place(std::move(place)),
          patience(patience) {}

    tcp::socket socket;
    const std::string address;
    asio::steady_timer clock;
    Clock::time_point silentSince = Clock::now();  // `max` while something is done for it
    // Null once FindPlace() has passed it on to a newcomer.
    std::shared_ptr<void> place;                   // among the visitors
    std::shared_ptr<void> presence{};              // of a player
    std::chrono::milliseconds patience;
};

/// On a busy machine the end may be on its way already when the clock is wound again, or stopped.
void Wind(const std::shared_ptr<Link>& link) {
    link->silentSince = Link::Clock::now();
    // A new end cancels the wait before it, whose handler then gets an error and does nothing.
    link->clock.expires_after(link->patience);
    // Held weakly, so that a running clock doesn't keep a finished connection alive.
    link->clock.async_wait([held = std::weak_ptr(link)](const asio::error_code& rewound) {
        const std::shared_ptr<Link> idle = held.lock();
        // A handler that was queued already comes without an error, but the new end lies ahead of
        // now, and the socket stays open.
        const bool isOver = !rewound && idle && idle->clock.expiry() <= Link::Clock::now();
        asio::error_code ignored;
        if (isOver) idle->socket.close(ignored);
    });
}

void Stop(Link& link) {
    // The old wait is cancelled and no new one begins, so the clock can't close the link. The same
    // value keeps FindPlace() from choosing it.
    link.silentSince = Link::Clock::time_point::max();
    link.clock.expires_at(link.silentSince);
}

template <class Stream>
awaitable<void> ReadMore(Stream& stream, std::string& received) {
    std::array<char, 4096> next;
    // Throws when the connection ends or has been closed, which is how the loops of the callers
    // end.
    const size_t count = co_await stream.async_read_some(asio::buffer(next), use_awaitable);
    received.append(next.data(), count);
}

/// Leaves no copy: whoever ends a battle waits for the referee, and many may do so at once.
std::string TakeFirst(std::string& text, size_t length) {
    // The text must have at least that length, or substr() throws. From "abcdef" a length of 4
    // returns "abcd" and leaves "ef", the start of the next request.
    std::string rest = text.substr(length);
    text.resize(length);
    return std::exchange(text, std::move(rest));
}

}  // namespace

struct HttpDoor::House {
    asio::ssl::context identity{asio::ssl::context::tls_server};
    std::string certificate;
    Answer answer;
    Prepare prepare;
    Patience patience;
    Visitors visitors{MostVisitors};
    std::vector<std::weak_ptr<Link>> links{};
    Share share;
    // Nothing is stored in it; IsUsed() only counts its owners.
    std::shared_ptr<void> presence = std::make_shared<char>();  // players hold it too
    bool hasHadGames = false;
};

/// A game of this machine is there until its connection ends.
static awaitable<void> Stay(HttpDoor::House& house, Link& link) {
    const std::string welcome = Response("200 OK", house.certificate);
    house.hasHadGames = true;
    link.presence = house.presence;
    asio::error_code end;
    // An error is stored instead of thrown, and the loop below then doesn't begin.
    co_await asio::async_write(link.socket, asio::buffer(welcome), asio::redirect_error(use_awaitable, end));
    // From here on the connection may be silent for as long as it likes.
    Stop(link);
    char nothing = 0;
    // Bytes that arrive are dropped; only an error, such as the other side's leaving, ends the
    // loop.
    while (!end)
        co_await link.socket.async_read_some(asio::buffer(&nothing, 1), asio::redirect_error(use_awaitable, end));
}

static awaitable<bool> GetReady(HttpDoor::House& house, Link& link, WebQuery& query) {
    // The turn comes first, so that an address that has used up its share can't start the longer
    // work either.
    co_await WaitForTurn(link.socket, house.share);
    if (!house.prepare) co_return true;
    co_return co_await house.prepare(query);
}

static std::optional<std::string> Ask(HttpDoor::House& house, Link& link, const WebQuery& query) {
    // Must live until the return, so that it spans the call of `answer`.
    const Share::Work work(house.share, query.address);
    bool isPlayer = false;
    std::optional<std::string> answer = house.answer(query, isPlayer);
    if (!answer) return answer;
    // A player's command sets the long patience. A later command that isn't one leaves it alone,
    // because the link has its presence by then. Refused commands change nothing.
    if (isPlayer || !link.presence) link.patience = isPlayer ? house.patience.player : house.patience.visitor;
    link.presence = house.presence;
    return answer;
}

/// One request after the other.
template <class Stream>
static awaitable<void> Serve(std::shared_ptr<HttpDoor::House> house, std::shared_ptr<Link> link, Stream& stream,
                             std::string received) {
    // `received` may hold more than one request; what lies behind a body stays there for the next
    // round.
    for (bool closes = false; !closes;) {
        Wind(link);
        size_t end = 0;
        while ((end = received.find("\r\n\r\n")) == received.npos) {
            // Checked before each read of at most 4096 bytes, so an unfinished head never grows
            // beyond 16384 + 4096 = 20480.
            if (received.size() > LongestHead) co_return;
            co_await ReadMore(stream, received);
        }
        Head head(received.substr(0, end));
        received.erase(0, end + 4);
        while (head.isSound && received.size() < head.length)
            co_await ReadMore(stream, received);
        // The body of an unsound head is never read, so its bytes can't be told from a next
        // request; the last branch below closes the connection for that reason.
        if (head.isSound) head.query.body = TakeFirst(received, head.length);

        // Only this machine may stay, as such a connection has no time limit.
        if (head.query.path == "/stay" && link->socket.remote_endpoint().address().is_loopback()) {
            co_await Stay(*house, *link);
            co_return;
        }
        std::string response;
        if (head.isSound && head.method == "GET" && head.query.path == "/certificate") {
            response = Response("200 OK", house->certificate);
        } else if (head.isSound && head.method == "POST" && !head.query.host.empty()) {
            head.query.address = link->address;
            Stop(*link);  // whoever waits for his answer has done his part
            if (!co_await GetReady(*house, *link, head.query)) co_return;
            const std::optional<std::string> answer = Ask(*house, *link, head.query);
            // After Ask(), which may have just changed the patience that the clock is wound with.
            Wind(link);
            // No answer from the callback means that the command is refused, but the connection
            // may go on.
            response = answer ? Response("200 OK", *answer) : Response("403 Forbidden", "");
        } else {
            response = Response("400 Bad Request", "");
            head.closes = true;
        }
        closes = head.closes;
        co_await asio::async_write(stream, asio::buffer(response), use_awaitable);
    }
}

/// The first byte of https is always the same, and no word of http begins with it.
static awaitable<void> Welcome(std::shared_ptr<HttpDoor::House> house, std::shared_ptr<Link> link) {
    constexpr char handshake = 0x16;
    constexpr std::chrono::milliseconds work{2};  // that a handshake is, about
    Wind(link);
    std::string received;
    // Returns with one byte at least or throws, so the first one can be read below.
    co_await ReadMore(link->socket, received);
    if (received[0] != handshake) {
        co_await Serve(house, link, link->socket, received);
        co_return;
    }
    co_await WaitForTurn(link->socket, house->share);
    // Counted before the handshake, so that others from that address who ask for their turn
    // meanwhile find it included.
    house->share.Count(AddressOf(link->socket), Share::Clock::now(), work);
    asio::ssl::stream<tcp::socket&> secure(link->socket, house->identity);
    const size_t used =
        co_await secure.async_handshake(asio::ssl::stream_base::server, asio::buffer(received), use_awaitable);
    static_cast<void>(used);
    co_await Serve(house, link, secure, std::string());
}

/// A whole school has one address. When it has all that it may have, whoever comes takes the place of the connection
/// there that has been silent for longest: a game opens another one when it needs it, and nobody keeps the others out.
static std::shared_ptr<void> FindPlace(HttpDoor::House& house, const std::string& address) {
    // With 300 connections from one address, the next one gets here no place of its own and has to
    // inherit one.
    if (auto place = house.visitors.Enter(address)) return place;
    std::shared_ptr<Link> silent;
    for (const std::weak_ptr<Link>& held : house.links) {
        std::shared_ptr<Link> link = held.lock();
        // Links that have given up their place are passed over, so none is inherited twice, and so
        // are those being worked for and games that stay.
        const bool isIdle = link && link->place && link->silentSince != Link::Clock::time_point::max();
        if (isIdle && link->address == address && (!silent || link->silentSince < silent->silentSince))
            silent = std::move(link);
    }
    if (!silent) return nullptr;
    asio::error_code ignored;
    silent->socket.close(ignored);
    // The place moves on without being freed in between, so the count for the address stays the
    // same.
    return std::exchange(silent->place, nullptr);
}

static awaitable<void> Open(std::shared_ptr<HttpDoor::House> house, tcp::acceptor acceptor) {
    for (;;) {
        tcp::socket socket = co_await Accept(acceptor);
        std::shared_ptr<void> place = FindPlace(*house, AddressOf(socket));
        // The socket goes out of scope here, which closes it.
        if (!place) continue;
        auto link = std::make_shared<Link>(std::move(socket), std::move(place), house->patience.stranger);
        // The list holds its links weakly, and finished ones are cleared away only when somebody
        // new comes.
        std::erase_if(house->links, [](const std::weak_ptr<Link>& other) { return other.expired(); });
        house->links.push_back(link);
        // A connection that breaks ends its own task only.
        asio::co_spawn(acceptor.get_executor(), Welcome(house, std::move(link)), asio::detached);
    }
}

HttpDoor::HttpDoor(tcp::acceptor acceptor, const engine::Certificate& certificate, Answer answer, Prepare prepare,
                   const Patience& patience)
    : house(std::make_shared<House>()), port(acceptor.local_endpoint().port()) {
    house->answer = std::move(answer);
    house->prepare = std::move(prepare);
    house->patience = patience;
    house->certificate = certificate.text;
    house->identity.use_certificate(asio::buffer(certificate.text), asio::ssl::context::pem);
    house->identity.use_private_key(asio::buffer(certificate.key), asio::ssl::context::pem);
    // Fetched before the acceptor is moved into the coroutine. That starts last, when the house
    // has all it needs.
    const auto context = acceptor.get_executor();
    asio::co_spawn(context, Open(house, std::move(acceptor)), asio::detached);
}

bool HttpDoor::IsUsed() const {
    // The house holds one itself, so more than one means that some link does too.
    return house->presence.use_count() > 1;
}
bool HttpDoor::HasHadGames() const {
    return house->hasHadGames;
}
