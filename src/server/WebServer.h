#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "server/Commands.h"
#include "server/referee/Battle.h"

/// What a client has posted.
struct WebQuery {
    std::string path, body;
    std::string host;       // under which it has reached this server, with the port
    int64_t number = 0;     // of the command, the same in every repeat; 0: none
    std::string address{};  // of the client
    engine::Json report{};  // the referee's, on the battle that it ends
};

/// Answers the commands of all clients, one after another.
///
/// The addresses that a client is given carry a token, for everything but its first words is enciphered as a whole: the
/// token leads to its keys, and the key that opens a message tells whose it is.
class WebServer {
public:
    WebServer(Database& database, int gamePort);

    /// How many bytes a message to that path may have. Reports of battles wait for the referee, so they are smaller.
    static size_t LongestMessage(std::string_view path);

    /// The body of the answer. None when the message makes no sense: then only an error of HTTP can tell.
    std::optional<std::string> Answer(const WebQuery& query, bool* isPlayer = nullptr);  // who has signed in

    /// What the referee has to play again before that. Of an online match it is only the number, and what the sender
    /// tells of its end is noted. None when it ends no such battle, tells what can't be true, or is refused in any
    /// case.
    std::optional<FoughtBattle> BattleOf(const WebQuery& query);

private:
    struct Place;
    struct Message {
        SignIn sender;
        engine::Json text;
    };
    std::optional<Message> Open(const WebQuery& query, const Place& place);
    std::string FindBattle(WebServerRequest::Code end, int id, uint32_t usn);
    int CheckCover(const WebQuery& query, const Place& place, const Message& message) const;
    std::string Handle(const WebQuery& query, const Place& place, const engine::Json& message, SignIn& signIn);
    static bool IsSessionOver(const Account& account, const engine::Json& message, engine::Date now);
    engine::Json Run(Command& command, const Place& place);

    Database& database;
    int gamePort;
    const std::string tables;  // checksum of those that it has
    Allowances allowances;
};
