/*
 * Sends sign-in commands to a fresh server in each test and checks the answers, the refusal codes
 * and now and then the database behind them. A Guest has signed in once it is constructed and then
 * holds the usn and key of its account. Ask gives the answer itself, CodeOf just its code. A test
 * that signs in by hand clears the key first and takes what it needs from the answer.
 */
#include <fstream>

#include "Guest.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Clock.h"
#include "engine/scene/Resources.h"
#include "support/TestContent.h"

using engine::Json;

TEST(SignInCommands, ADeviceComesBackToItsAccount) {
    TestServer server;
    Guest first(server), other(server, "another device");
    EXPECT_EQ(first.Ask("login_name_change", {{"nickname", "Minerva"}})["nickname"].Text(), "Minerva");
    EXPECT_EQ(other.CodeOf("login_name_change", {{"nickname", "Minerva"}}), Refusal::SameNickname);
    EXPECT_EQ(other.CodeOf("login_name_change", {{"nickname", "Min"}}), Refusal::Failed);

    // Made without a device name, like the first, so it stands for the same device: the account
    // stays, the key is a new one.
    Guest again(server);
    EXPECT_EQ(again.usn, first.usn);
    EXPECT_NE(again.usn, other.usn);
    EXPECT_NE(again.key, first.key);
    EXPECT_EQ(first.CodeOf("login_icon_change", {{"iconid", 7}}), 200) << "the earlier sign-in still counts";
    // The icon went in under the old key and is read from the account of the new one. std::stoi
    // throws on empty text, hence the 0.
    EXPECT_EQ(server.database.Find<Account>(again.usn.empty() ? 0 : std::stoi(again.usn))->icon, 7);
}

/// Its answer got lost on the way.
TEST(SignInCommands, ARepeatedSignInIsTheSameOne) {
    TestServer server;
    Guest guest(server);
    guest.key.clear();
    const auto signIn = [&guest](const char* device, int64_t number) {
        return guest.Ask("login_login", {{"udid", device}, {"platform", "D"}, {"platformid", "0"}}, number);
    };
    const Json first = signIn("a new device", 70);
    EXPECT_EQ(signIn("a new device", 70), first);
    // One account came with the Guest's own sign-in, one with the new device; the repeat has added
    // none.
    EXPECT_EQ(server.database.Number("SELECT COUNT(*) FROM accounts"), 2);
    EXPECT_NE(signIn("another one", 70)["key"], first["key"]) << "the number alone is no secret";
    // The check before kept the number and changed the device, this one does the opposite: both
    // must agree for an answer to be repeated.
    EXPECT_NE(signIn("a new device", 71)["key"], first["key"]);

    guest.usn = first["usn"].Text();
    guest.key = first["key"].Text();
    EXPECT_EQ(guest.Ask("login_name_change", {{"nickname", "Minerva"}}, 72)["nickname"].Text(), "Minerva");
}

TEST(SignInCommands, APlatformLeadsToTheAccountThatWasConnected) {
    TestServer server;
    Guest guest(server), other(server, "another device");
    // login_connect takes the platform's id as udid; at the sign-in below it comes as platformid,
    // beside an unrelated device.
    const Json::Entries platform{{"udid", "google-7"}, {"platform", "G"}};
    EXPECT_EQ(guest.CodeOf("login_connect", platform), 200);
    EXPECT_EQ(other.CodeOf("login_connect", platform), Refusal::SameAccount);
    other.key.clear();  // as the next start says it
    const Json login = other.Ask("login_login", {{"udid", "x"}, {"platform", "G"}, {"platformid", "google-7"}});
    EXPECT_EQ(login["usn"].Text(), guest.usn);
}

TEST(SignInCommands, WhoIsToBeTaughtGetsHisChampionsInTheLessons) {
    TestServer server;
    Guest guest(server);
    const auto champions = [&server](const std::string& usn) {
        return server.database.Number("SELECT COUNT(*) FROM champions WHERE usn = ? AND grade > 0", std::stoi(usn));
    };
    EXPECT_GT(champions(guest.usn), 0);
    guest.key.clear();
    // With tutorial 0 the new account starts before the first lesson, so it has no champion above
    // grade 0, unlike the Guest's.
    const Json login =
        guest.Ask("login_login", {{"udid", "new"}, {"platform", "D"}, {"platformid", ""}, {"tutorial", 0}});
    const std::string usn = login["usn"].Text();
    EXPECT_EQ(champions(usn), 0);
    EXPECT_EQ(server.database.Find<Account>(std::stoi(usn))->tutorial, TutorialStep::None);
}

TEST(SignInCommands, TheGameServerIsWhereThisOneIs) {
    TestServer server;
    Guest guest(server);
    const Json answer = guest.Ask("login_game_login");
    EXPECT_EQ(answer["ip"].Text(), "10.0.0.1:7701");
    EXPECT_NE(answer["servercode"].Integer(), 0);
    EXPECT_EQ(guest.CodeOf("login_sgp_change", {{"sgp", 2}}), Refusal::Failed) << "there is no other";
}

TEST(SignInCommands, TheHostSpeaksToEverybodyAndSilencesSome) {
    // The blocks go by usn, and the guests get 1001, 1002 and 1003 in the order in which they are
    // made below, so that order must stay.
    const TestContent content{
        {"Base/DataScript/NoticeData.txt",
         R"({"notice": [{"id": 1, "type": "N", "lang": "EN", "content": "Hello", "link": ""},
                        {"id": 2, "type": "N", "lang": "KO", "content": "...", "link": ""},
                        {"id": 3, "type": "L", "lang": "", "content": "Tonight at eight!", "link": ""}]})"},
        {"Base/DataScript/BlockData.txt", R"({"block": [{"usn": 1001, "what": "play", "until": "2300-01-01 00:00:00"},
                                                        {"usn": 1002, "what": "chat"},
                                                        {"usn": 1003, "what": "play", "until": "2020-01-01 00:00:00"}]})"}};
    ZKBuildOptionDefine::useEncrypt = false;
    // In 2200 the block until 2300 still holds and the one until 2020 is long over.
    engine::Clock::SetNow(engine::Date(2200, 1, 1).ticks);  // whoever has asked before, the tables are read anew
    TestServer server;
    Guest blocked(server), silent(server, "another device"), free(server, "a third one");
    const Json notices = free.Ask("login_notice", {{"lang", "EN"}})["notices"];
    ASSERT_EQ(notices.Size(), 1u);
    EXPECT_EQ(notices.At(0)["content"].Text(), "Hello");
    free.key.clear();
    const Json login = free.Ask("login_login", {{"udid", "a third one"}, {"platform", "D"}, {"platformid", "0"}});
    EXPECT_EQ(login["notice"].Text(), "Tonight at eight!") << "in the lobby";
    free.key = login["key"].Text();

    const Json refusal = blocked.Ask("user_info_get");
    EXPECT_EQ(refusal["blocktime"].Text(), "2300-01-01 00:00:00");
    EXPECT_FALSE(refusal.Find("loginkey"));
    EXPECT_EQ(blocked.CodeOf("login_game_login"), Refusal::Expired) << "a client that goes on all the same";
    EXPECT_EQ(silent.Ask("user_info_get")["chatblock"].Text(), "9999-12-31 00:00:00");
    EXPECT_EQ(free.Ask("user_info_get")["chatblock"].Text(), "");
    const Json::Entries line{{"channel", "1"}, {"idx", 0}, {"chat", "Hello"}};
    EXPECT_EQ(silent.CodeOf("chat_msg", line), Refusal::Failed);
    EXPECT_EQ(free.CodeOf("chat_msg", line), 200);

    const TemporaryFolder damaged;
    std::filesystem::create_directories(damaged.path / "Base/DataScript");
    // Breaks off in the middle of a value. The stream is a temporary and closes with the
    // statement, so the text is written out before the next request.
    std::ofstream(damaged.path / "Base/DataScript/BlockData.txt") << R"({"block": [{"usn": )";
    engine::Resources::SetFolders(damaged.path.string(), damaged.path.string());
    // A year on, the table is due again; one that can't be read mustn't give the silenced guest
    // his voice back.
    engine::Clock::SetNow(engine::Date(2201, 1, 1).ticks);
    EXPECT_EQ(silent.CodeOf("chat_msg", line), Refusal::Failed) << "until the host has mended the table";
    // Clock and switch are shared by the whole process, so later tests would inherit them.
    engine::Clock::Reset();
    ZKBuildOptionDefine::useEncrypt = true;
}
