#include "server/WebServer.h"

#include <algorithm>

#include "data/ResourceInfoManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "match/BattleRecord.h"
#include "net/ZKSecurityAES.h"
#include "server/Blocks.h"
#include "server/games/CampaignRecord.h"
#include "server/games/GameRecord.h"
#include "server/games/MatchResult.h"
#include "sim/ZKFixedUpdator.h"

using engine::Json;
using engine::Log;
using Code = WebServerRequest::Code;

/// Where a message goes: "/TOKEN/vrw/login/notice". The version check has no token yet.
struct WebServer::Place {
    std::string token, name;
    Code code = WebServerRequest::none;  // or a command that there isn't

    explicit Place(std::string_view path) {
        const std::vector<std::string> steps = engine::Split(path, '/');
        auto step = std::find_if(steps.begin(), steps.end(), [](const auto& name) { return name.starts_with("vrw"); });
        if (step == steps.end()) return;
        if (step != steps.begin()) token = *std::prev(step);
        while (++step != steps.end())
            name += (name.empty() ? "" : "_") + *step;
        code = WebServerRequest::CodeOf(name);
    }

    /// Clients may send it before they have a key.
    bool IsForStrangers() const {
        return IsOneOf({WebServerRequest::login_info_version, WebServerRequest::login_notice,
                        WebServerRequest::login_login, WebServerRequest::login_error});
    }
    /// The command comes before a session's first look at the account, or is that look.
    bool IsBeforeSession() const {
        return IsForStrangers() || IsOneOf({WebServerRequest::login_name_change, WebServerRequest::user_info_get});
    }
    bool IsEndOfBattle() const {
        return IsOneOf({WebServerRequest::game_finish, WebServerRequest::game_campaign_finish,
                        WebServerRequest::game_chmode_finish, WebServerRequest::game_colosseum_finish});
    }

private:
    bool IsOneOf(std::initializer_list<Code> codes) const {
        return std::find(codes.begin(), codes.end(), code) != codes.end();
    }
};

static const CommandRow* FindRow(Code code) {
    for (const std::span<const CommandRow> group :
         {SignInCommands(), GameCommands(), ProgressCommands(), SocialCommands(), QuestCommands(), GiftCommands(),
          CampaignCommands(), ItemCommands(), ShopCommands(), ArenaCommands(), RankingCommands()})
        for (const CommandRow& row : group)
            if (row.code == code) return &row;
    return nullptr;
}

static Json Refused(int code) {
    return Json::Object({{"code", code}});
}

WebServer::WebServer(Database& database, int gamePort)
    : database(database), gamePort(gamePort), tables(ResourceInfoManager::Singleton()->checksum) {}

/// Anybody on the way can see and change what stands outside the cipher, so it must agree with what is inside. Whoever
/// was here before an update signs in again, and hears of it.
int WebServer::CheckCover(const WebQuery& query, const Place& place, const Message& message) const {
    const Json* number = message.text.Find(WebServerRequest::NumberMember);
    if (!number || message.sender.tables != tables) return Refusal::Expired;
    const bool isGenuine = number->ToText() == engine::ToText(query.number) &&
                           message.text[WebServerRequest::CommandMember].ToText() == place.name;
    return isGenuine ? WebServerRequest::Success : Refusal::BadMessage;
}

size_t WebServer::LongestMessage(std::string_view path) {
    constexpr size_t longest = 1 << 20, longestReport = 256 << 10;
    return Place(path).IsEndOfBattle() ? longestReport : longest;
}

std::optional<std::string> WebServer::Answer(const WebQuery& query, bool* isPlayer) {
    const Place place(query.path);
    if (const auto message = Json::Parse(query.body); message && message->IsObject()) {
        SignIn visitor{.token = place.token, .tables = tables};
        return place.IsForStrangers() ? Handle(query, place, *message, visitor) : Refused(Refusal::BadMessage).Write();
    }
    auto message = Open(query, place);
    if (!message) return std::nullopt;
    if (isPlayer) *isPlayer = true;
    const int fault = CheckCover(query, place, *message);
    const std::string answer = fault == WebServerRequest::Success ? Handle(query, place, message->text, message->sender)
                                                                  : Refused(fault).Write();
    return place.code == WebServerRequest::login_error ? answer : ZKSecurityAES::Encrypt(answer, message->sender.key);
}

/// The key that fits tells who it is.
std::optional<WebServer::Message> WebServer::Open(const WebQuery& query, const Place& place) {
    constexpr const char* newestFirst = "WHERE token = ? ORDER BY rowid DESC LIMIT 20";
    for (const SignIn& signIn : database.All<SignIn>(newestFirst, place.token)) {
        const auto text = ZKSecurityAES::Decrypt(query.body, signIn.key);
        auto message = text ? Json::Parse(*text) : std::nullopt;
        if (message && message->IsObject()) return Message{signIn, std::move(*message)};
    }
    return std::nullopt;
}

// Battles of one player ----------------------------------------------------------------------------------------------

/// No battle has lasted longer than the time since it was allowed to begin.
static bool CanHaveLasted(int steps, int64_t begun) {
    constexpr double spare = 5, fastest = 1.05;         // seconds; nobody's stopwatch is quite like another
    const int64_t now = engine::Clock::Milliseconds();  // earlier than that when the machine has been restarted
    const double lasted = static_cast<double>(steps) * ZKFixedUpdator::currentStepDelta;
    return now < begun || lasted <= static_cast<double>(now - begun) / 1000 * fastest + spare;
}

/// That player's battle, not yet rewarded, as the referee takes it. Empty when there is none.
std::string WebServer::FindBattle(Code end, int id, uint32_t usn) {
    if (end != WebServerRequest::game_finish) {
        const auto play = database.Find<Play>(id);
        return play && play->usn == usn ? play->battle : "";
    }
    const auto part = database.Find<GamePart>(id, usn);
    const auto game = database.Find<Game>(id);
    return part && part->state == GamePart::Playing && game ? game->battle : "";
}

std::optional<FoughtBattle> WebServer::BattleOf(const WebQuery& query) {
    const Place place(query.path);
    if (!place.IsEndOfBattle()) return std::nullopt;
    const auto message = Open(query, place);
    if (!message || CheckCover(query, place, *message) != WebServerRequest::Success) return std::nullopt;
    const SignIn& sender = message->sender;
    const auto account = database.Find<Account>(sender.usn);
    // What is refused whatever has happened could be asked again and again.
    if (!account || query.number <= sender.lastNumber) return std::nullopt;
    if (IsSessionOver(*account, message->text, engine::Date::Now())) return std::nullopt;
    const int id = engine::IntOr(message->text["gameid"].ToText());
    if (place.code == WebServerRequest::game_finish && TellEnd(database, id, sender.usn, message->text))
        return FoughtBattle{.match = static_cast<uint32_t>(id), .player = sender.usn};
    const std::string battle = FindBattle(place.code, id, sender.usn);
    const std::string& text = message->text[WebServerRequest::RecordMember].Text();
    const auto record = battle.empty() ? std::nullopt : BattleRecord::Read(text);
    const Json begun = Json::Parse(battle).value_or(Json())["begun"];
    if (!record || !CanHaveLasted(record->steps, begun.Integer())) return std::nullopt;
    return FoughtBattle{.battle = battle, .record = text, .player = sender.usn};
}

// --------------------------------------------------------------------------------------------------------------------

/// Clients are told whole seconds, so by their clocks nothing is ready that isn't ready here.
static engine::Date WholeSecond(engine::Date time) {
    return engine::Date(time.ticks - time.ticks % engine::TimeSpan::PerSecond);
}

/// The same number is the same command, whose answer got lost. An older one is late: nobody waits for it any more.
std::string WebServer::Handle(const WebQuery& query, const Place& place, const Json& message, SignIn& signIn) {
    if (query.number != 0 && query.number == signIn.lastNumber) return signIn.lastAnswer;
    if (query.number < signIn.lastNumber) return Refused(Refusal::BadMessage).Write();

    Database::Transaction transaction(database);
    const int64_t changes = database.Changes();
    Account account = database.Find<Account>(signIn.usn).value_or(Account());
    const Account before = account;
    Command command{.message = message,
                    .database = database,
                    .account = account,
                    .signIn = signIn,
                    .host = query.host,
                    .address = query.address,
                    .gamePort = gamePort,
                    .allowances = allowances,
                    .now = WholeSecond(engine::Date::Now()),
                    .number = query.number,
                    .report = query.report};
    if (account.usn != 0) account.Refresh(command.now);
    const Json answer = Run(command, place);
    const std::string text = answer.Write();
    if (answer["code"].Integer() != WebServerRequest::Success) return text;
    if (account != before) database.Save(account);
    if (database.Changes() != changes && !signIn.key.empty()) {
        signIn.lastNumber = query.number;
        signIn.lastAnswer = text;
        database.Save(signIn);
    }
    transaction.Commit();
    return text;
}

bool WebServer::IsSessionOver(const Account& account, const Json& message, engine::Date now) {
    // A client that looks at the account again still has commands under way that carry the key from before.
    const Json* loginKey = message.Find("loginkey");
    if (loginKey && ClientOf(loginKey->Text()) != ClientOf(account.loginKey)) return true;
    // Whose client doesn't care that he is blocked hears it here.
    return BlockedUntil(account.usn, Blocked::Play, now) > now;
}

Json WebServer::Run(Command& command, const Place& place) {
    if (!place.IsBeforeSession() && IsSessionOver(command.account, command.message, command.now))
        return Refused(Refusal::Expired);

    const CommandRow* row = FindRow(place.code);
    if (!row) return Refused(Refusal::BadMessage);
    try {
        const int lesson = engine::IntOr(command.message["tutorial"].ToText());  // some commands belong to one
        if (command.account.Learn(lesson)) command.lesson = lesson;
        if (!IsOpen(row->part, command.account.level)) throw Refusal{};
        row->handle(command);
    } catch (const Refusal& refusal) {
        return Refused(refusal.code);
    } catch (const std::exception& fault) {
        Log::Error("Command {0} of player {1}: {2}", int{place.code}, command.account.usn, fault.what());
        return Refused(Refusal::BadMessage);
    }
    if (!command.answer.Find("code")) command.answer["code"] = WebServerRequest::Success;
    return std::move(command.answer);
}
