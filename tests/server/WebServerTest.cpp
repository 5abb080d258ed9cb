#include "Guest.h"

using engine::Json;

TEST(WebServer, ARepeatedCommandCountsOnce) {
    TestServer server;
    Guest guest(server);
    const Json first = guest.Ask("login_name_change", {{"nickname", "Minerva"}}, 50);
    const Json second = guest.Ask("login_name_change", {{"nickname", "Vesta"}}, 51);
    EXPECT_EQ(guest.Ask("login_name_change", {{"nickname", "Vesta"}}, 51), second);
    EXPECT_EQ(guest.Ask("login_name_change", {{"nickname", "Minerva"}}, 50)["code"].Integer(), Refusal::BadMessage)
        << "it was under way for too long";
    EXPECT_EQ(server.database.All<Account>().at(0).nickname, "Vesta");
}

TEST(WebServer, RefusesWhatItDoesNotKnow) {
    TestServer server;
    Guest guest(server);
    for (const char* unknown : {"user_cm_install", "user_dance", "login_name_change"})
        EXPECT_EQ(guest.CodeOf(unknown), Refusal::BadMessage) << unknown;
    const std::string path = guest.web.substr(guest.web.find('/')) + "/vrw/login/game/login";
    EXPECT_FALSE(server.web.Answer({.path = path, .body = "damaged", .host = "here"}));
    EXPECT_EQ(server.web.Answer({.path = path, .body = R"({"usn":"1"})", .host = "here"}), R"({"code":500})")
        << "in the clear nobody is anybody";
    EXPECT_EQ(server.database.Number("SELECT COUNT(*) FROM accounts"), 1);
}

TEST(WebServer, AnotherDeviceEndsTheSession) {
    TestServer server;
    Guest guest(server);
    guest.loginKey = "an older one";
    EXPECT_EQ(guest.CodeOf("login_game_login"), Refusal::Expired);
    EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", "Minerva"}}), 200);
}
