#include "account/MyInfo.h"
#include "engine/scene/App.h"
#include "lobby/states/SocialStates.h"
#include "support/WebServerStand.h"

struct AccountCommandsTest : testing::Test {
    engine::App app{{.headless = true}};
    WebServerStand server;
    MyInfo& me = *MyInfo::Singleton();

    AccountCommandsTest() { server.web.USN = "1234"; }
};

TEST_F(AccountCommandsTest, AnIconCountsWhenTheServerAgrees) {
    UserIconState::Singleton()->curIcon = 7;
    server.web.MasterIcon(7);
    EXPECT_EQ(server.Sent().Write(), R"({"usn":"1234","iconid":"7"})");
    EXPECT_EQ(server.Answer(R"({"code": 500})"), 500);
    EXPECT_EQ(me.user->icon, 1);
    server.web.MasterIcon(7);
    EXPECT_EQ(server.Answer(R"({"code": 200})"), WebServerRequest::Success);
    EXPECT_EQ(me.user->icon, 7);
}
