#pragma once

#include <span>
#include <string>
#include <string_view>

#include "account/OpenSystem.h"
#include "engine/base/Date.h"
#include "engine/base/Json.h"
#include "net/WebServerRequest.h"
#include "server/Account.h"
#include "server/Database.h"
#include "server/Visitors.h"

/// One command of a client while it is answered. What its handler writes is kept when it ends well, all or nothing.
struct Command {
    const engine::Json& message;
    Database& database;
    Account& account;  // the sender's; stored afterwards when it has changed
    SignIn& signIn;
    const std::string& host;     // under which the client has reached this server, such as "192.168.0.7:7700"
    const std::string& address;  // of the client itself
    int gamePort;                // of the game server there
    Allowances& allowances;
    engine::Date now;
    int64_t number;              // the same in every repeat; 0: none
    const engine::Json& report;  // the referee's, on a battle that one player has fought alone; none: it hasn't ended

    engine::Json answer = engine::Json::Object();  // "code" 200 comes by itself
    int lesson = 0;                                // of the tutorial, that this command ends; mostly none

    // Members of the message. Without them, or with something else there, the command is refused.
    int Int(std::string_view name) const;
    std::string Text(std::string_view name) const;
    const std::vector<engine::Json>& List(std::string_view name) const;  // no longer than screens make them

    int Reported(std::string_view name) const;  // 0 when the referee doesn't say
    void Note(const std::string& what) const;   // about him, in the log, which nobody can fill
    std::string GameAddress() const;            // of the game server, "192.168.0.7:7701"

    /// From now on the commands of his other clients are answered with `Expired`.
    std::string BeginSession();
};

static constexpr int OnlyGameServer = 1;  // as clients number them

/// The token of the client whose session that key is.
std::string ClientOf(const std::string& loginKey);

/// Thrown to refuse a command: the client hears the code, and nothing has changed.
struct Refusal {
    // Some that clients know.
    static constexpr int SameNickname = WebServerRequest::NameTaken, SameAccount = 351, AcceptedAlready = 352,
                         Failed = 400, BadMessage = 500, Expired = 600;
    static constexpr int CouponUsed = 321, CouponOver = 322;
    int code = Failed;
};

struct CommandRow {
    WebServerRequest::Code code;
    void (*handle)(Command& command);
    OpenSystem part = OpenSystem::None;  // of the game, that the sender's level must have opened
};

// By groups, a file of `commands/` each. Without a row a command is refused with 500.
std::span<const CommandRow> SignInCommands();
std::span<const CommandRow> GameCommands();
std::span<const CommandRow> ProgressCommands();
std::span<const CommandRow> SocialCommands();
std::span<const CommandRow> QuestCommands();
std::span<const CommandRow> GiftCommands();
std::span<const CommandRow> CampaignCommands();
std::span<const CommandRow> ItemCommands();
std::span<const CommandRow> ShopCommands();
std::span<const CommandRow> ArenaCommands();
std::span<const CommandRow> RankingCommands();

/// The game's tables, by which commands are answered. Once, before the first one.
void LoadRules();

/// Texts that nobody guesses, of that many letters and digits.
std::string NewSecret(int length);
int NewGameKey();
