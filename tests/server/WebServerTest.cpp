/*
 * Puts commands to the web server, mostly as a signed-in guest and sometimes directly through
 * Answer, and checks the codes, the rows in the database and the lines in the log. Guest keeps its
 * latest query and number, so a test can send the same message again, altered or renumbered.
 * BadMessage stands for a message that is not accepted, Expired for a client who has to sign in
 * again. Tests that change the log hook or the checksum of the tables put the old value back, as
 * both outlive the test.
 */
#include <map>
#include <random>

#include "Guest.h"
#include "data/ResourceInfoManager.h"
#include "engine/base/Log.h"

using engine::Json;

TEST(WebServer, ARepeatedCommandCountsOnce) {
    TestServer server;
    Guest guest(server);
    const auto lines = [&server] { return server.database.Number("SELECT COUNT(*) FROM chat WHERE channel = 7"); };
    const auto say = [&guest](const char* text, int64_t number) {
        return guest.Ask("chat_msg", {{"channel", 7}, {"idx", 0}, {"chat", text}}, number);
    };
    const Json first = say("Hello", 50), second = say("Anybody?", 51);
    // The latest number again gets the same answer as before without being carried out again, so a
    // client whose answer was lost may simply repeat. An older number, like 50 after 51, is
    // refused. Four messages thus leave two rows.
    EXPECT_EQ(say("Anybody?", 51), second);
    EXPECT_EQ(say("Hello", 50)["code"].Integer(), Refusal::BadMessage) << "it was under way for too long";
    EXPECT_EQ(lines(), 2);
}

TEST(WebServer, ARecordedCommandIsNoNewOne) {
    TestServer server;
    Guest guest(server);
    guest.Ask("chat_msg", {{"channel", 7}, {"idx", 0}, {"chat", "Hello"}});
    WebQuery recorded = guest.latest;
    // Zero, the very number that is due next, and one far ahead: all fail, because the recorded
    // message is bound to the number it was sent with.
    for (const int64_t number : {int64_t{0}, guest.lastNumber + 1, int64_t{1} << 60}) {
        recorded.number = number;
        EXPECT_EQ(guest.Send(recorded)["code"].Integer(), Refusal::BadMessage) << number;
    }
    EXPECT_EQ(server.database.Number("SELECT COUNT(*) FROM chat"), 1);
    guest.Ask("login_friend_list");
    WebQuery harmless = guest.latest;
    // The same holds for the path: a harmless question cannot be turned into a purchase by
    // exchanging the command in it.
    harmless.path = engine::Replace(harmless.path, "login/friend/list", "item/buy/genkey");
    EXPECT_EQ(guest.Send(harmless)["code"].Integer(), Refusal::BadMessage) << "what was asked is asked, nothing else";
    // The refused copies must not use up numbers, or the guest's own next command would fail.
    EXPECT_EQ(guest.CodeOf("login_icon_change", {{"iconid", 3}}), 200) << "his own ones go on";

    // The key fits, so this body can be read, but it holds nothing besides the icon. The answer is
    // therefore that the session is over and not that the message is bad.
    recorded.body = ZKSecurityAES::Encrypt(R"({"iconid":4})", guest.key);
    EXPECT_EQ(guest.Send(recorded)["code"].Integer(), Refusal::Expired) << "of a client that knows no better";
}

TEST(WebServer, RefusesWhatItDoesNotKnow) {
    TestServer server;
    Guest guest(server);
    for (const char* unknown : {"user_cm_install", "user_dance", "login_name_change"})
        EXPECT_EQ(guest.CodeOf(unknown), Refusal::BadMessage) << unknown;
    // The guest's address without its host: everything from the first slash on, with the command
    // added.
    const std::string path = guest.web.substr(guest.web.find('/')) + "/vrw/login/game/login";
    // What cannot be read gets no answer at all, while readable text in the clear gets a code.
    // Neither creates an account, so the guest's stays the only one.
    EXPECT_FALSE(server.web.Answer({.path = path, .body = "damaged", .host = "here"}));
    EXPECT_EQ(server.web.Answer({.path = path, .body = R"({"usn":"1"})", .host = "here"}), R"({"code":500})")
        << "in the clear nobody is anybody";
    EXPECT_EQ(server.database.Number("SELECT COUNT(*) FROM accounts"), 1);
}

TEST(WebServer, OneAddressFillsNoLogWithItsReports) {
    TestServer server;
    int lines = 0;
    // The hook refers to a local counter, so the old one has to return before the test ends.
    const auto before = engine::Log::SetHook([&](const engine::LogEntry&) { ++lines; });
    const auto report = [&](const char* address) {
        EXPECT_EQ(server.web.Answer(
                      {.path = "/vrw/login/error", .body = R"({"type":"help"})", .host = "here", .address = address}),
                  R"({"code":200})");
    };
    // All thousand reports are answered with 200, yet they leave at most 20 lines. The limit is
    // kept per address: the first report from another one is logged at once.
    for (int i = 0; i < 1000; ++i)
        report("10.0.0.2");
    EXPECT_LE(lines, 20);
    lines = 0;
    report("10.0.0.3");
    EXPECT_EQ(lines, 1);
    engine::Log::SetHook(before);
}

TEST(WebServer, AnotherDeviceEndsTheSession) {
    TestServer server;
    Guest guest(server);
    guest.loginKey = "an older one";
    EXPECT_EQ(guest.CodeOf("login_game_login"), Refusal::Expired);
    EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", "Minerva"}}), 200);
}

TEST(WebServer, WhoeverWasHereBeforeAnUpdateSignsInAgain) {
    TestServer server;
    Guest guest(server);
    std::string& tables = ResourceInfoManager::Singleton()->checksum;
    const std::string before = tables;
    // The first round restarts the server with the same tables and the session goes on; the second
    // changes them and the same login is expired.
    for (const auto& [now, code] : {std::pair{before, 200}, {"new ones", int{Refusal::Expired}}}) {
        tables = now;
        // Rebuilt in the same place on the same database, so the guest's way to the server stays
        // valid while what the server held only in memory is gone.
        std::destroy_at(&server.web);
        std::construct_at(&server.web, server.database, 7701);
        EXPECT_EQ(guest.CodeOf("login_game_login"), code);
    }
    tables = before;
}

/// Without an answer a client could never go on.
TEST(WebServer, AnswersEveryMessageThatItCanRead) {
    // The names come from the list of commands itself, so a command added there is tried here
    // without a change to the test.
    static constexpr const char* commands[] = {
#define COMMAND(name) #name,
#include "net/WebCommands.def"
#undef COMMAND
    };
    // Values at the edges: whole numbers at and beyond 32 bits, numbers as text, lists in text,
    // nothing at all, nested values, bytes that are not UTF-8, and a quote that would end a text
    // in SQL.
    const std::vector<Json> values{0,
                                   1,
                                   -1,
                                   2147483647,
                                   1e300,
                                   "",
                                   "-1",
                                   "99999999999",
                                   "1,2,3",
                                   "1:2:3,4",
                                   {},
                                   {},
                                   true,
                                   Json::List({1, 2}),
                                   Json::Object({{"a", 1}}),
                                   "\xff\xfe",
                                   "'; --"};
    const std::vector<std::string> names{"nickname", "platform", "udid", "gameid", "usn",   "iconid",
                                         "champid",  "pcode",    "slot", "relic",  "stgid", "mode",
                                         "type",     "id",       "cnt",  "idx"};
    // A fixed seed, so that a failure comes back in the next run with the same messages.
    std::mt19937 random(5);
    TestServer server;
    Guest guest(server);
    for (int i = 0; i < 20'000; ++i) {
        const std::string command = commands[random() % std::size(commands)];
        if (command == "login_login" || command == "login_error") continue;  // answered in the clear
        // A name drawn twice keeps its last value, so a message has at most five members and none
        // of them twice.
        std::map<std::string, Json> members;
        for (size_t count = random() % 6; count > 0; --count)
            members[names[random() % names.size()]] = values[random() % values.size()];
        Json::Entries list;
        for (const auto& [name, value] : members)
            if (name != "usn") list.push_back({name, value});
        // A refusal is as good as a success here; only zero fails.
        ASSERT_NE(guest.CodeOf(command, list), 0) << command;
    }
}
