/*
 * Leads a simulated player from the title screen to the lobby, in a headless app that talks to a
 * server on the loopback address. TitleStand sets the locale and the address, loads the title and
 * then advances frames until a condition holds or patience ends. The first test walks the whole
 * way and starts again on the same device folder, which outlives a stand and so plays the part of
 * the player's device. The later tests disturb the remembered address, the kept certificate or the
 * checksum of the tables, and check which message box the title shows and where its buttons lead.
 */
#include "lobby/Title.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <functional>
#include <thread>
#include <utility>

#include "OwnServer.h"
#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Input.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyManager.h"
#include "net/HomeServer.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "support/LayoutFaults.h"
#include "support/LoopbackServer.h"
#include "support/Pupil.h"
#include "support/TemporaryFolder.h"
#include "ui/Kit.h"
#include "ui/MessageBox.h"

using engine::Object;

namespace {

/// A player before the title, on a device of his own.
struct TitleStand {
    // The order counts: locale and address are in place before the scene is loaded, so the title
    // finds both when it starts. The frame of length zero then runs the app once without letting
    // game time pass.
    TitleStand(const std::string& data, const char* locale) : app({.headless = true, .dataFolder = data}) {
        engine::Host::Set().locale = locale;
        RegisterRooms();
        const std::string address = "127.0.0.1:" + std::to_string(OwnServer());
        ZKGlobalData::SetWebServer(address);
        EXPECT_TRUE(HomeServer::Meet(address));
        engine::LoadScene("Title");
        app.Frame(0);
    }

    // Runs at most 4000 frames with a real pause of a millisecond after each, which gives the
    // server time to answer. At 0.05 s a frame that is 200 s of game time in at least 4 s of real
    // time. The result is whether the condition holds at the end, so one that was true for a
    // single frame only still gives false.
    bool Until(const std::function<bool()>& holds, float frame = 0.05f) {
        constexpr int patience = 4000;
        for (int i = 0; i < patience && !holds(); ++i) {
            app.Frame(frame);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // One frame more, so that what has just appeared is updated before the caller presses or
        // measures it.
        app.Frame(frame);
        return holds();
    }
    /// Waits for a part of the screen and looks at it: SHOTS=folder keeps a picture.
    void See(const std::string& part) {
        // A failed assertion leaves only this function; the test itself goes on with its next
        // step.
        ASSERT_TRUE(Until([&] { return Entrance::IsThere(Part(part)); })) << part;
        // Half a second of game time, so that the part is not judged in its very first frames.
        for (int i = 0; i < 10; ++i)
            app.Frame(0.05f);
        EXPECT_EQ(LayoutFaults(Screen()), "") << part;
        Shoot(part);
    }
    void Shoot(const std::string& name) const {
        // Slashes in a part's path would name folders, so Status/Waiting becomes
        // Title-Status-Waiting, followed by the locale code. Without SHOTS no picture is taken.
        if (const char* folder = std::getenv("SHOTS"))
            engine::Shot(std::string(folder) + "/Title-" + engine::Replace(name, "/", "-") + "-" +
                             ZKLocalization::LocaleCode() + ".png",
                         1280, 720);
    }
    static Object* Screen() { return engine::FindObject("TitleScreen"); }
    // Looks the part up anew at each call and gives null once the title screen is gone, so a wait
    // for a part may go on across a change of scene.
    static Object* Part(const std::string& path) { return Screen() ? Screen()->Find(path) : nullptr; }
    static void Click(const std::string& path) { EXPECT_TRUE(PressPart(Part(path))) << path; }
    static bool InLobby() { return LobbyManager::Singleton() != nullptr; }

    engine::App app;
};

}  // namespace

TEST(Title, LeadsANewPlayerToTheLobbyAndKnowsHimAgain) {
    const TemporaryFolder device;
    // Lives outside the block, because the first app must be destroyed before the second one opens
    // the same folder, and the number is still needed then.
    std::string usn;
    {
        TitleStand stand(device.path, "ko_KR");
        stand.See("Status/Waiting");
        stand.See("Terms");
        EXPECT_FALSE(TitleStand::Part("Terms/Frame/OkButton")->Get<engine::Button>()->usable);
        TitleStand::Click("Terms/Frame/Agree1");
        // Calls the handler itself, since the button is not usable yet: with one of the two terms
        // ticked, no consent may be stored.
        Title::Instance()->OnClickTermsOK();
        EXPECT_EQ(engine::Settings::Int(Title::AGREE_TERMS), 0);
        TitleStand::Click("Terms/Frame/Agree2");
        TitleStand::Click("Terms/Frame/OkButton");

        stand.See("Login");
        TitleStand::Click("Login/Guest");
        stand.Shoot("Guest");
        MessageBox::Current()->OnClickButton2();
        stand.See("Nickname");
        engine::InputField& name = *Title::Instance()->fieldNickName;
        // Eleven syllables go in and the first eight stay, so the cut falls between characters and
        // not within the three bytes that each takes in UTF-8.
        name.Set("가나다라마바사아자차카");  // pasted
        EXPECT_EQ(name.Text(), "가나다라마바사아");
        name.Set("ab");
        EXPECT_FALSE(Title::Instance()->createButton->usable) << "too short";
        name.Select(true);
        // Enter goes down in one frame and up in the next. Neither it nor the click on the
        // unusable button may send the short name, clear it, take the selection from the field or
        // open a box.
        for (const bool isDown : {true, false}) {
            engine::Input::FeedKey(engine::Key::Enter, isDown);
            stand.app.Frame(0.05f);
        }
        TitleStand::Click("Nickname/Board/Create");
        EXPECT_EQ(name.Text(), "ab");
        EXPECT_EQ(engine::InputField::Selected(), &name) << "he types on";
        EXPECT_FALSE(MessageBox::Current());
        TitleStand::Click("Nickname/Board/Random");
        const std::string chosen = name.Text();
        EXPECT_NE(chosen, "");
        TitleStand::Click("Nickname/Board/Create");
        ASSERT_TRUE(stand.Until([] { return !Entrance::IsThere(TitleStand::Part("Logo")); }));
        // Another 0.6 s after the logo has gone, to picture the passage before the lobby is there.
        for (int i = 0; i < 12; ++i)
            stand.app.Frame(0.05f);
        stand.Shoot("MovingIn");
        ASSERT_TRUE(stand.Until(TitleStand::InLobby));
        for (int i = 0; i < 60; ++i)
            stand.app.Frame(0.05f);
        stand.Shoot("Lobby");
        EXPECT_EQ(MyInfo::Singleton()->user->nickname, chosen);
        usn = NetworkManager::Singleton()->webServer->USN;
    }
    TitleStand stand(device.path, "ko_KR");
    const auto asks = [] {
        return Entrance::IsThere(TitleStand::Part("Login")) || Entrance::IsThere(TitleStand::Part("Terms"));
    };
    // Ends at whichever comes first, so a question that should not be asked fails at once and not
    // only when patience runs out.
    ASSERT_TRUE(stand.Until([&] { return asks() || TitleStand::InLobby(); }));
    EXPECT_TRUE(TitleStand::InLobby()) << "nothing is asked again";
    EXPECT_EQ(NetworkManager::Singleton()->webServer->USN, usn);
    EXPECT_TRUE(ZKGlobalData::Singleton()->isStartedFromIntro);
}

TEST(Title, AsksBeforeAnAccountBeginsElsewhere) {
    const TemporaryFolder device;
    TitleStand stand(device.path, "en_US");
    const std::string closed = std::to_string(ClosedPort());  // the one of the last time
    engine::Settings::SetText("server", "127.0.0.1:" + closed);
    // Certificates are kept by address, with an underscore for the colon. The content need not be
    // a real one, as nobody listens on that port.
    engine::Files::Write("servers/127.0.0.1_" + closed + ".pem", "its certificate");
    HomeServer::Find();
    ASSERT_TRUE(stand.Until([] { return MessageBox::Current() != nullptr; }));
    for (int i = 0; i < 20; ++i)
        stand.app.Frame(0.05f);
    EXPECT_EQ(LayoutFaults(MessageBox::Current()->object), "");
    stand.Shoot("Elsewhere");

    // It is back, and newer than his game.
    engine::Settings::SetText("server", "127.0.0.1:" + std::to_string(HomeServer::Start(ClosedPort())));
    // The version is global, so the old one is kept and put back below. Until then the game calls
    // itself 1.0 and has to hear that the server is newer.
    const std::string version = std::exchange(ZKBuildOptionDefine::version, "1.0");
    const auto decline = [] { Pupil::Tap(Pupil::PixelOf(MessageBox::Current()->button1->object)); };
    decline();
    const std::string newer = ZKLocalization::getString("server_newer");
    // The earlier box may still be open in the first frames, so its text is compared as well and
    // not just its presence.
    ASSERT_TRUE(stand.Until([&] { return MessageBox::Current() && MessageBox::Current()->descLabel->text == newer; }));
    for (int i = 0; i < 20; ++i)
        stand.app.Frame(0.05f);
    EXPECT_EQ(LayoutFaults(MessageBox::Current()->object), "");
    stand.Shoot("Newer");

    // Put back before the button is pressed, because the title's next attempt has to find versions
    // that fit.
    ZKBuildOptionDefine::version = version;
    decline();
    EXPECT_TRUE(stand.Until([] { return Entrance::IsThere(TitleStand::Part("Login")); }));
}

TEST(Title, LeadsAwayFromAHostWhoHasBegunAnew) {
    const TemporaryFolder device;
    TitleStand stand(device.path, "en_US");
    const std::string port = std::to_string(OwnServer());
    ASSERT_TRUE(HomeServer::Join("127.0.0.1:" + port));
    // The joined server still runs, but its certificate no longer matches the one kept here. The
    // title has to treat it like a server that does not answer.
    engine::Files::Write("servers/127.0.0.1_" + port + ".pem", "that of before");
    ASSERT_TRUE(stand.Until([] { return MessageBox::Current() != nullptr; }));
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("server_silent"));
    for (int i = 0; i < 20; ++i)
        stand.app.Frame(0.05f);
    Pupil::Tap(Pupil::PixelOf(MessageBox::Current()->button2->object));
    EXPECT_TRUE(stand.Until([] { return !HomeServer::IsJoined(); })) << "he plays on his own machine";
    HomeServer::Find();
    // Leaving holds for this run only: the address stays remembered, so the next search joins the
    // same host again.
    EXPECT_TRUE(HomeServer::IsJoined()) << "the next start knows his host";
}

TEST(Title, AsksOnceWhetherToStayWhereTheTablesAreOthers) {
    const TemporaryFolder device;
    // The three rounds share one device folder and build on each other. The first asks and is
    // answered, the second finds the same tables and must stay silent, the third finds different
    // ones and must ask again.
    for (const auto& [tables, asks] : {std::pair{"other ones", true}, {"other ones", false}, {"new ones", true}}) {
        TitleStand stand(device.path, "en_US");
        ASSERT_TRUE(HomeServer::Join("127.0.0.1:" + std::to_string(OwnServer())));
        ResourceInfoManager::Singleton()->checksum = tables;  // the server runs here too; the game still reads its own
        const auto isThrough = [] { return Entrance::IsThere(TitleStand::Part("Login")); };
        ASSERT_TRUE(stand.Until([&] { return MessageBox::Current() || isThrough(); }));
        ASSERT_EQ(MessageBox::Current() != nullptr, asks) << tables;
        if (!asks) continue;
        EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("server_other"));
        for (int i = 0; i < 20; ++i)
            stand.app.Frame(0.05f);
        EXPECT_EQ(LayoutFaults(MessageBox::Current()->object), "");
        // The first button means staying. This answer is what the following round relies on when
        // it expects no question.
        Pupil::Tap(Pupil::PixelOf(MessageBox::Current()->button1->object));
        EXPECT_TRUE(stand.Until(isThrough));
    }
}
