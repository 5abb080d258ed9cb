#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <sstream>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyStand.h"
#include "lobby/Title.h"
#include "support/LayoutFaults.h"
#include "support/WebServerStand.h"
#include "ui/Kit.h"
#include "ui/MessageBox.h"

using engine::Object;

namespace {

/// The title with this test in the server's place.
struct TitleScreen {
    explicit TitleScreen(const std::string& platform = "") {
        engine::Host::Set().locale = "en_US";
        RegisterRooms();
        engine::Settings::SetText(Title::StoredPlatform, platform);
        engine::LoadScene("Title");
        app.Frame(0);
    }
    void Run(float seconds) {
        for (float left = seconds; left > 0.001f; left -= 0.05f)
            app.Frame(0.05f);
    }
    /// Answers the command that waits, which must be this one.
    void Answer(WebServerRequest::Code command, const std::string& answer) {
        WebServerRequest& web = server.web;
        for (int i = 0; i < 100 && web.requestList.empty(); ++i)
            app.Frame(0.05f);
        ASSERT_FALSE(web.requestList.empty()) << WebServerRequest::NameOf(command);
        const auto packet = web.requestList.front();
        ASSERT_EQ(packet->command, command);
        packet->response = engine::Json::Parse(answer).value();
        packet->state = 1;
        Run(0.1f);
    }
    void PassVersion() {
        Answer(WebServerRequest::login_info_version, R"({"code":200,"client":"1.0","patch":0,"web":"a","chat":"a"})");
    }
    void SignIn() {
        Answer(WebServerRequest::login_login,
               R"({"code":200,"usn":"7","nickname":"Ada","iconid":1,"key":"","ip":"a","notice":"","sgp":1})");
    }
    static Object* Part(const std::string& path) { return engine::FindObject("TitleScreen")->Find(path); }
    static std::string Shown() {
        const bool isThere = Entrance::IsThere(Part("Notice"));
        return isThere ? Title::Instance()->noticeLabel->text : "";
    }

    engine::App app{{.headless = true}};
    WebServerStand server;
};

}  // namespace

TEST(TitleScreen, ShowsNoticesInTheirOrderAndTheOneOfAnEventBeforeTheLobby) {
    TitleScreen title("guest");
    ZKBuildOptionDefine::skipNotice = true;
    title.PassVersion();
    title.Answer(WebServerRequest::login_notice, R"({"code":200,"notices":[{"id":1,"type":"M","content":"event"},
        {"id":2,"type":"N","content":"news"},{"id":3,"type":"C","content":"closed"},{"id":4,"type":"C","content":"shut"}]})");
    for (const char* text : {"closed", "shut", "news"}) {
        EXPECT_EQ(TitleScreen::Shown(), text);
        Title::Instance()->OnClickCloseNotice();
    }
    title.SignIn();
    std::stringstream account;
    account << std::ifstream(LobbyStand::Account()).rdbuf();
    title.Answer(WebServerRequest::user_info_get, account.str());
    EXPECT_EQ(TitleScreen::Shown(), "event");
    title.Run(2);
    ASSERT_TRUE(Title::Instance()) << "the notice is read first";
    Title::Instance()->OnClickCloseNotice();
    title.Run(2);
    EXPECT_EQ(engine::Scene::Current()->name, "Lobby2020");
}

TEST(TitleScreen, EndsTheGameBehindAClosingNotice) {
    TitleScreen title;
    title.PassVersion();
    title.Answer(WebServerRequest::login_notice, R"({"code":200,"notices":[{"id":3,"type":"C","content":"closed"}]})");
    EXPECT_FALSE(title.app.Quitting());
    Title::Instance()->OnClickCloseNotice();
    EXPECT_TRUE(title.app.Quitting());
}

TEST(TitleScreen, OffersEachRefusedStepAgain) {
    TitleScreen title("guest");
    const auto refuse = [&title](WebServerRequest::Code command) {
        title.Answer(command, R"({"code":400})");
        ASSERT_TRUE(MessageBox::Current());
        EXPECT_EQ(MessageBox::Current()->alertLabel->text, "400");
        MessageBox::Current()->OnClickButton2();
    };
    refuse(WebServerRequest::login_info_version);
    title.PassVersion();
    refuse(WebServerRequest::login_notice);
    title.Answer(WebServerRequest::login_notice, R"({"code":200})");
    refuse(WebServerRequest::login_login);
    EXPECT_TRUE(Entrance::IsThere(TitleScreen::Part("Login")));
    Title::Instance()->OnClickLoginByGoogle();
    title.SignIn();
    refuse(WebServerRequest::user_info_get);
    title.Answer(WebServerRequest::user_info_get, R"({"code":200,"servertime":"2026-12-01 10:00:00",
        "blocktime":"2026-12-02 10:00:00","user":{}})");
    ASSERT_TRUE(MessageBox::Current());
    MessageBox::Current()->OnClickButton2();
    EXPECT_TRUE(title.app.Quitting()) << "a blocked player";
}

TEST(TitleScreen, ShowsTheWaysToSignInWhenTheStoredOneIsUnknown) {
    TitleScreen title("facebook");
    title.PassVersion();
    title.Answer(WebServerRequest::login_notice, R"({"code":200})");
    EXPECT_TRUE(Entrance::IsThere(TitleScreen::Part("Login")));
}

TEST(TitleScreen, WaitsForThePermission) {
    TitleScreen title;
    title.Run(1);
    EXPECT_FALSE(Entrance::IsThere(TitleScreen::Part("Permission"))) << "this device has granted it";
    engine::Host::Set().permissionGranted = false;
    engine::Host::Set().permissionAnswer = "false";
    engine::LoadScene("Title");
    title.Run(4);
    EXPECT_TRUE(title.server.web.requestList.empty());
    Title::Instance()->OnClickPermission();
    title.Run(0.2f);
    EXPECT_TRUE(Entrance::IsThere(TitleScreen::Part("PermissionInfo")));
    Title::Instance()->OnClickPermissionInfo();
    title.Run(0.2f);
    EXPECT_TRUE(Entrance::IsThere(TitleScreen::Part("Permission"))) << "it is still missing";
    engine::Host::Set().permissionGranted = true;
    Title::Instance()->ResponsePermission("true");
    title.Run(4);
    EXPECT_FALSE(title.server.web.requestList.empty());
}

/// SHOTS=folder keeps pictures of every panel in every language.
TEST(TitleScreen, TextsFitInEveryLanguage) {
    std::string faults;
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        TitleScreen title;
        ZKLocalization::SetLanguage(static_cast<ZKLocalization::Locale>(language));
        engine::LoadScene("Title");
        title.Run(0.1f);
        Title::Instance()->OpenNickNamePanel();
        for (const char* name : {"Login", "Terms", "Nickname", "Notice", "Permission", "PermissionInfo"})
            for (const auto& [width, height] : {std::pair{1280, 720}, {960, 720}, {1600, 720}}) {
                title.app.SetSize(width, height);
                for (const char* other : {"Login", "Terms", "Nickname", "Notice", "Permission", "PermissionInfo"})
                    TitleScreen::Part(other)->SetVisible(std::string_view(other) == name);
                title.Run(0.25f);
                const std::string picture =
                    std::string(name) + "-" + ZKLocalization::LocaleCode() + "-" + std::to_string(width);
                if (const std::string found = LayoutFaults(engine::FindObject("TitleScreen")); !found.empty())
                    faults += picture + ":\n" + found;
                if (const char* folder = std::getenv("SHOTS"))
                    engine::Shot(std::string(folder) + "/" + picture + ".png", width, height);
            }
    }
    EXPECT_EQ(faults, "");
}
