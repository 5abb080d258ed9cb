// From the version check to the game server's address.

#include <algorithm>

#include "account/ChatRules.h"
#include "account/Icons.h"
#include "account/Nickname.h"
#include "account/Prices.h"
#include "data/JsonRows.h"
#include "data/ResourceInfoManager.h"
#include "data/ServerValues.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "server/Career.h"
#include "server/Goods.h"

using engine::Json;

/// Clients that are older play by other rules. A client that has been here since its start keeps its token, because
/// some of its commands may still wait; the session's key begins with it.
static void CheckVersion(Command& command) {
    const std::string& loginKey = command.message["loginkey"].Text();
    const std::string token = loginKey.empty() ? NewSecret(16) : ClientOf(loginKey);
    command.answer["client"] = ZKBuildOptionDefine::version;
    command.answer["tables"] = ResourceInfoManager::Singleton()->checksum;
    command.answer["updateurl"] = "";
    command.answer["patch"] = 0;
    command.answer["web"] = command.host + "/" + token;
    command.answer["chat"] = command.host + "/" + token;
}

static constexpr const char* LobbyLine = "L";  // the type of a notice that the lobby shows

/// Notices for the player's language, and those for every one. The host may change them while the server runs.
static std::vector<Json> ReadNotices(const Command& command) {
    std::vector<Json> notices;
    // The rows are read anew on each call, so a change to the notices shows without a restart.
    ReadJsonRows("NoticeData", "notice", [&](RequiredValues& row) {
        const std::string language = row.Text("lang");
        Json notice = Json::Object({{"id", row.Int("id")},
                                    {"type", row.Text("type")},
                                    {"content", row.Text("content")},
                                    {"link", row.Text("link")}});
        // A row without a language is for every player. The list keeps the order in which the rows
        // are read, and Login relies on that when it lets the last match win.
        if (language.empty() || language == command.message["lang"].Text()) notices.push_back(std::move(notice));
    });
    return notices;
}

static void TellNotices(Command& command) {
    std::vector<Json> notices = ReadNotices(command);
    std::erase_if(notices, [](const Json& notice) { return notice["type"].Text() == LobbyLine; });
    command.answer["notices"] = Json::List(std::move(notices));
}

// Who it is ----------------------------------------------------------------------------------------------------------

/// A guest is known by his device, everybody else by his platform.
static std::string IdentityOf(const std::string& platform, const std::string& device, const std::string& account) {
    constexpr size_t longest = 200;
    const std::string& name = platform == "D" ? device : account;
    // Without this check, all clients that send no name would share one identity such as "D:", and
    // with it one account.
    if (name.empty() || platform.size() + name.size() > longest) throw Refusal{Refusal::BadMessage};
    return platform + ":" + name;
}

/// A player who takes the lessons gets his champions there.
static Account NewAccount(Command& command) {
    if (!command.allowances.newcomers.Take(command.address, command.now)) throw Refusal{};
    command.database.Know<Account>();
    const auto last = static_cast<uint32_t>(command.database.Number("SELECT MAX(usn) FROM accounts"));
    // Numbers go up by one from the highest in the table, and FirstPlayer is the lower bound. If
    // that were 1000, a last of 0 would give 1000 and a last of 1000 would give 1001.
    Account account{.usn = std::max(last + 1, FirstPlayer), .gameKey = NewGameKey(), .created = command.now};
    const bool isTaught = command.message.Find("tutorial") != nullptr;
    if (isTaught) account.tutorial = TutorialStep::None;
    // The account is saved before its champions, and before Login saves the identity, so both
    // refer to a row that exists.
    command.database.Save(account);
    if (isTaught) return account;
    for (const uint32_t id : {1, 2, 3, 5}) {
        Champion champion{.usn = account.usn, .id = id, .grade = 1};
        command.database.Save(champion);
    }
    return account;
}

/// A client that sends its sign-in again, because the answer got lost, gets the same one. After that its own commands
/// have other numbers.
static void BeginSignIn(Command& command) {
    SignIn& signIn = command.signIn;
    const uint32_t usn = command.account.usn;
    const auto same = command.database.All<SignIn>("WHERE token = ? AND usn = ? AND lastNumber = ?", signIn.token, usn,
                                                   command.number);
    // For a repeat the stored row, with its key, takes the place of the current one and nothing is
    // written. A command number of 0 does not count as a repeat, so it gets a new key.
    if (command.number != 0 && !same.empty()) return void(signIn = same.front());
    constexpr int length = 16;
    const std::string token = signIn.token.size() == length ? signIn.token : NewSecret(length);
    // The right side is built before the assignment, so tables still comes from the sign-in that
    // is being replaced. The fields not named here start from their defaults again.
    signIn = {.token = token, .key = NewSecret(16), .usn = usn, .tables = signIn.tables};
    command.database.Save(signIn);
    // Comes after Save, so that the new row is among the 20 newest, which stay. With 21 rows, the
    // one with the lowest rowid goes. Both ?1 take the same argument.
    command.database.Run(
        "DELETE FROM signins WHERE usn = ?1 AND rowid NOT IN "
        "(SELECT rowid FROM signins WHERE usn = ?1 ORDER BY rowid DESC LIMIT 20)",
        usn);
}

static void Login(Command& command) {
    Database& database = command.database;
    const std::string name =
        IdentityOf(command.Text("platform"), command.Text("udid"), command.message["platformid"].ToText());
    if (const auto known = database.Find<Identity>(name)) {
        // Each identity must have its account, because value() throws if Find returns nothing.
        command.account = database.Find<Account>(known->usn).value();
    } else {
        command.account = NewAccount(command);
        Identity identity{.name = name, .usn = command.account.usn};
        database.Save(identity);
    }
    Account& account = command.account;
    account.seen = command.now;
    account.bundle = engine::IntOr(command.message["bundle"].ToText());
    // Needs the usn of the account from above, and fills in command.signIn, whose key and token go
    // into the answer below.
    BeginSignIn(command);

    command.answer["usn"] = engine::ToText(account.usn);
    command.answer["nickname"] = account.nickname;
    command.answer["iconid"] = account.icon;
    command.answer["key"] = command.signIn.key;
    command.answer["ip"] = command.host + "/" + command.signIn.token;
    command.answer["notice"] = "";
    for (const Json& notice : ReadNotices(command))
        if (notice["type"].Text() == LobbyLine) command.answer["notice"] = notice["content"];  // the latest one
    command.answer["sgp"] = OnlyGameServer;
    command.answer["sgps"] = 1;  // to choose from
}

/// One more way into the same account.
static void Connect(Command& command) {
    // Here udid carries the platform's account, where Login reads platformid: platform "G" with
    // udid "77" gives "G:77", the name that Login makes from platformid "77". The device is passed
    // as empty, so IdentityOf refuses platform "D", and a guest's device cannot be added this way.
    Identity identity{.name = IdentityOf(command.Text("platform"), "", command.Text("udid")),
                      .usn = command.account.usn};
    constexpr int most = 20;
    const auto known = command.database.Find<Identity>(identity.name);
    if (known && known->usn != identity.usn) throw Refusal{Refusal::SameAccount};
    const int64_t ways = command.database.Number("SELECT COUNT(*) FROM identities WHERE usn = ?", identity.usn);
    // An identity that already belongs to this account passes even at the limit, since it adds no
    // way. With 19 ways a new one is still let in, with 20 it is not.
    if (!known && ways >= most) throw Refusal{};
    command.database.Save(identity);
}

static void Rename(Command& command) {
    const std::string nickname = command.Text("nickname");
    if (!IsNickname(nickname)) throw Refusal{Refusal::Failed};
    // The player's own account is skipped, so he may take the name that he already has.
    for (const Account& other : Account::Named(command.database, nickname))
        if (other.usn != command.account.usn) throw Refusal{Refusal::SameNickname};
    command.account.nickname = nickname;
    command.answer["nickname"] = nickname;
}

/// The first one.
static void TakeNickname(Command& command) {
    // ChangeNickname takes rubies. This check keeps the free way to players who have no nickname
    // yet.
    if (!command.account.nickname.empty()) throw Refusal{};
    Rename(command);
}

static void ChangeNickname(Command& command) {
    Account& account = command.account;
    Goods goods(command);
    // The price depends on the present nickname, so it has to be worked out before Rename replaces
    // it.
    goods.PayRubies(Prices::Nickname(account.nickname, account.usn));
    Rename(command);
    goods.TellAccount();
}

static void ChangeIcon(Command& command) {
    Account& account = command.account;
    const int icon = command.Int("iconid");
    // PriceOf is asked before Exists is checked, so it must cope with any number that a client
    // sends. An id other than 0 names the champion whose victories count; with 0, those of the
    // account count.
    const auto [victories, id] = Icons::PriceOf(icon);
    const Champion champion = command.database.Find<Champion>(account.usn, id).value_or(Champion());
    const int won = id ? champion.win + champion.rwin : account.gwin + account.rwin;
    // If the price is 10 victories, 6 in win and 3 in rwin make 9 and are refused; 10 are enough.
    if (!Icons::Exists(icon, ZKGlobalData::Singleton()->maxChamp) || won < victories) throw Refusal{};
    account.icon = icon;
}

static void ChangeGameServer(Command& command) {
    if (command.Int("sgp") != OnlyGameServer) throw Refusal{};
}
static void ChangeChannel(Command& command) {
    // A number out of range is not refused but moved to the nearest end, so -3 becomes 0.
    command.account.channel = std::clamp(command.Int("channel"), 0, ChatRules::LastChannel);
}

// --------------------------------------------------------------------------------------------------------------------

static void TellGameServer(Command& command) {
    command.answer["ip"] = command.GameAddress();
    command.answer["servercode"] = command.account.gameKey;
}

static void TakeAdvert(Command&) {}

static void TakeErrorReport(Command& command) {
    constexpr int longest = 500;  // characters
    // Cut before it goes into the note, so that a client cannot make the note as long as it likes.
    // Other fields of the report are not read.
    const std::string type = engine::FirstChars(command.message["type"].ToText(), longest);
    command.Note("reports: " + type);
}

std::span<const CommandRow> SignInCommands() {
    // Static, because the span that is returned only points at these rows and is used after the
    // function has ended.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::login_info_version, CheckVersion},
        {WebServerRequest::login_notice, TellNotices},
        {WebServerRequest::login_login, Login},
        {WebServerRequest::login_name_change, TakeNickname},
        {WebServerRequest::login_game_login, TellGameServer},
        {WebServerRequest::login_connect, Connect},
        {WebServerRequest::login_error, TakeErrorReport},
        {WebServerRequest::login_icon_change, ChangeIcon},
        {WebServerRequest::login_sgp_change, ChangeGameServer},
        {WebServerRequest::login_nickname_change, ChangeNickname},
        {WebServerRequest::user_channel_change, ChangeChannel},
        {WebServerRequest::user_ad, TakeAdvert},
    };
    return rows;
}
