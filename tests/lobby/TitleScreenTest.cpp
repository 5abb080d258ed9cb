/*
 * Leads the title from its start to the lobby while the test itself answers the server's commands.
 * TitleScreen starts the app and loads the scene; its Answer waits for the next command, checks
 * that it is the expected one and lets the title go on. The commands come in a fixed order:
 * version, notices, login, account, with the patch between version and notices when the content
 * has to be downloaded. SlimBuild provides a build without tables for the patch tests. Switches of
 * the build and the host are shared by the whole program, so the tests set them before the step
 * that reads them.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <thread>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/BuildFolders.h"
#include "engine/base/Cipher.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Http.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyStand.h"
#include "lobby/Title.h"
#include "support/Archive.h"
#include "support/LayoutFaults.h"
#include "support/LoopbackServer.h"
#include "support/TemporaryFolder.h"
#include "support/WebServerStand.h"
#include "ui/Kit.h"
#include "ui/MessageBox.h"

using engine::Object;

namespace {

/// The title with this test in the server's place.
struct TitleScreen {
    // The locale and the stored platform are written before the scene is loaded, so the title
    // finds them from its first frame on. An empty platform means that nobody has signed in on
    // this device yet.
    explicit TitleScreen(const std::string& platform = "", engine::AppOptions options = {}) : app(Unseen(options)) {
        engine::Host::Set().locale = "en_US";
        RegisterRooms();
        engine::Settings::SetText(Title::StoredPlatform, platform);
        engine::LoadScene("Title");
        app.Frame(0);
    }
    void Run(float seconds) {
        // The bound of 0.001 absorbs what rounding leaves over: 0.1 seconds are two frames of 0.05
        // and not three.
        for (float left = seconds; left > 0.001f; left -= 0.05f)
            app.Frame(0.05f);
    }
    /// Answers the command that waits, which must be this one.
    void Answer(WebServerRequest::Code command, const std::string& answer) {
        WebServerRequest& web = server.web;
        // The title may need some time before it asks, so up to 100 frames, or 5 seconds of the
        // game's time, may pass. A failed ASSERT below leaves only this method; the calling test
        // goes on.
        for (int i = 0; i < 100 && web.requestList.empty(); ++i)
            app.Frame(0.05f);
        ASSERT_FALSE(web.requestList.empty()) << WebServerRequest::NameOf(command);
        const auto packet = web.requestList.front();
        ASSERT_EQ(packet->command, command);
        packet->response = engine::Json::Parse(answer).value();
        // State 1 marks the request as answered. The title notices it in one of the two frames
        // that follow, so a caller can check the result at once.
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
    // Static because the constructor needs it before app exists.
    static engine::AppOptions Unseen(engine::AppOptions options) {
        options.headless = true;
        return options;
    }
    // Looks the part up anew at each call, so it also works after a test has loaded the scene
    // again.
    static Object* Part(const std::string& path) { return engine::FindObject("TitleScreen")->Find(path); }
    static std::string Shown() {
        // An empty text means that no notice is open, whatever the label still holds.
        const bool isThere = Entrance::IsThere(Part("Notice"));
        return isThere ? Title::Instance()->noticeLabel->text : "";
    }

    // The app is built before the server and outlives it. Both exist when the constructor's body
    // loads the scene.
    engine::App app;
    WebServerStand server;
};

/// A build that comes without its tables, and what it lacks.
struct SlimBuild {
    // Rebuilds both folders out of links to the real files and keeps the tables aside in memory,
    // so a test can pack them into a bundle and leave some out.
    SlimBuild() {
        for (const auto& [from, to] : {std::pair{engine::BuiltContentFolder(), "content"},
                                       std::pair{engine::BuiltGeneratedFolder(), "generated"}})
            for (const auto& file : std::filesystem::recursive_directory_iterator(from))
                if (file.is_regular_file()) Take(file.path(), file.path().lexically_relative(from), folder.path / to);
    }
    void Take(const std::filesystem::path& file, const std::filesystem::path& path, const std::filesystem::path& to) {
        static const std::set<std::string> languages = {"Korean", "English", "Chinese", "ChineseTW", "Japanease"};
        // Only files directly in Base/DataScript count as tables. The languages in the same folder
        // stay in the build, so the title has texts to show before any download.
        const bool isTable = path.parent_path() == "Base/DataScript" && !languages.contains(path.stem().string());
        if (isTable) {
            tables.emplace_back(path.string(), engine::detail::ReadWhole(file.string()).value());
            return;
        }
        // A link does not create its folders, so they come first. The target is stored as it is
        // given: a relative one would be resolved from the folder of the link, so the built
        // folders must be absolute paths.
        std::filesystem::create_directories((to / path).parent_path());
        std::filesystem::create_symlink(file, to / path);
    }
    // The paths lead into the temporary folder, so the SlimBuild must outlive the title that was
    // started with them.
    engine::AppOptions Options() const {
        return {.contentFolder = folder.path / "content", .generatedFolder = folder.path / "generated"};
    }

    TemporaryFolder folder;
    std::vector<std::pair<std::string, std::string>> tables;
};

}  // namespace

TEST(TitleScreen, ShowsNoticesInTheirOrderAndTheOneOfAnEventBeforeTheLobby) {
    TitleScreen title("guest");
    // With this switch set, closing a notice of type C leads on to the next one. The test below
    // leaves the switch alone, and there the same click ends the game.
    ZKBuildOptionDefine::skipNotice = true;
    title.PassVersion();
    // Sent as M, N, C, C but shown as C, C, N: those of type C come first and keep their order
    // among themselves. M is held back until the account has arrived.
    title.Answer(WebServerRequest::login_notice, R"({"code":200,"notices":[{"id":1,"type":"M","content":"event"},
        {"id":2,"type":"N","content":"news"},{"id":3,"type":"C","content":"closed"},{"id":4,"type":"C","content":"shut"}]})");
    for (const char* text : {"closed", "shut", "news"}) {
        EXPECT_EQ(TitleScreen::Shown(), text);
        Title::Instance()->OnClickCloseNotice();
    }
    title.SignIn();
    // The same stored account that the lobby tests start with, so the lobby can really open at the
    // end.
    std::stringstream account;
    account << std::ifstream(LobbyStand::Account()).rdbuf();
    title.Answer(WebServerRequest::user_info_get, account.str());
    EXPECT_EQ(TitleScreen::Shown(), "event");
    // Two seconds would be enough to reach the lobby, as the same wait after the click shows.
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
    // Refuses a command and presses the second button of the message, which repeats the step. The
    // frame of zero length lets the title act on the click without time passing. The same command
    // must then arrive again, which the next Answer checks.
    const auto refuse = [&title](WebServerRequest::Code command) {
        title.Answer(command, R"({"code":400})");
        ASSERT_TRUE(MessageBox::Current());
        EXPECT_EQ(MessageBox::Current()->alertLabel->text, "400");
        MessageBox::Current()->OnClickButton2();
        title.app.Frame(0);
    };
    refuse(WebServerRequest::login_info_version);
    title.PassVersion();
    refuse(WebServerRequest::login_notice);
    title.Answer(WebServerRequest::login_notice, R"({"code":200})");
    // The stored platform signs in without a click. Once that is refused, the repeat leads to the
    // choice of platforms instead, so the test has to pick one before the next login is sent.
    refuse(WebServerRequest::login_login);
    EXPECT_TRUE(Entrance::IsThere(TitleScreen::Part("Login")));
    Title::Instance()->OnClickLoginByGoogle();
    title.SignIn();
    refuse(WebServerRequest::user_info_get);
    // The request succeeds, but blocktime lies one day after servertime, so the player is still
    // blocked and the button quits instead of repeating.
    title.Answer(WebServerRequest::user_info_get, R"({"code":200,"servertime":"2026-12-01 10:00:00",
        "blocktime":"2026-12-02 10:00:00","user":{}})");
    ASSERT_TRUE(MessageBox::Current());
    MessageBox::Current()->OnClickButton2();
    title.app.Frame(0);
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
    // The title loaded first has already found the permission granted, so the scene is loaded
    // again after the host has changed. The answer "false" is what the player's refusal returns.
    engine::Host::Set().permissionGranted = false;
    engine::Host::Set().permissionAnswer = "false";
    engine::LoadScene("Title");
    // Four seconds without any request show that the title stands still here. The same wait after
    // the permission is granted does bring one.
    title.Run(4);
    EXPECT_TRUE(title.server.web.requestList.empty());
    Title::Instance()->OnClickPermission();
    title.Run(0.2f);
    EXPECT_TRUE(Entrance::IsThere(TitleScreen::Part("PermissionInfo")));
    Title::Instance()->OnClickPermissionInfo();
    title.Run(0.2f);
    EXPECT_TRUE(Entrance::IsThere(TitleScreen::Part("Permission"))) << "it is still missing";
    engine::Host::Set().permissionGranted = true;
    // Calls the title directly with the answer that would otherwise come from the device.
    Title::Instance()->ResponsePermission("true");
    title.Run(4);
    EXPECT_FALSE(title.server.web.requestList.empty());
}

/// A build without content of its own asks the patch server, and goes on when all is there.
TEST(TitleScreen, LoadsTheFilesOfANewPatch) {
    // Packing adds 1,632 bytes to the 2,498,464 of the file. The total is checked because entry()
    // writes 2500096 as fixed text, and a different size would spoil the good case too.
    const std::string bytes = Pack({{"Etc/Empty.txt", std::string(2'498'464, 'x')}});
    ASSERT_EQ(bytes.size(), 2'500'096u);
    const auto entry = [](const char* name, uint32_t sum) {
        return engine::Format(
            "<PatchInfo><name>{0}</name><version>2</version><crc>{1}</crc><size>2500096</size>"
            "</PatchInfo>",
            name, sum);
    };
    const uint32_t sum = engine::Crc32(bytes);
    // Three ways to fail besides the good entry: a sum that is off by one, a name that leads out
    // of the folder, and "<", which breaks the list itself. They share one message.
    const std::string good = entry("GameData", sum), damaged = entry("GameData", sum + 1),
                      strange = entry("../Effect", sum);
    const struct {
        std::string bundle;
        const char* fault;
    } cases[] = {{good, ""}, {damaged, "MessageInfoTips7"}, {strange, "MessageInfoTips7"}, {"<", "MessageInfoTips7"}};
    for (const auto& each : cases) {
        TitleScreen title;
        // Set before the version is answered, because that answer decides whether the title turns
        // to the patch server.
        ZKBuildOptionDefine::useGameDataInApp = false;
        std::vector<std::string> asked;
        // The first transfer gets the list and later ones the bundle; the address is noted before
        // the count is read, so the first sees a size of 1. An address without "/android" would
        // make substr throw.
        engine::SetWebAnswers([&](engine::Transfer& transfer) {
            asked.push_back(transfer.request.url.substr(transfer.request.url.find("/android")));
            transfer.status = 200;
            transfer.text = asked.size() > 1 ? bytes
                                             : "<AssetBundlePatchList><patchVersion>7</patchVersion><patchList>" +
                                                   each.bundle + "</patchList></AssetBundlePatchList>";
            return true;
        });
        title.Answer(WebServerRequest::login_info_version,
                     R"({"code":200,"client":"1.0","patch":7,"web":"a","chat":"a"})");
        ASSERT_TRUE(MessageBox::Current());
        MessageBox::Current()->OnClickButton2();
        title.Run(1);
        EXPECT_EQ(asked.front(), "/android/7/PatchList.xml");
        if (each.fault[0]) {
            // A locked box only shows that something is still going on. The fault must be a
            // message that the player can close.
            ASSERT_TRUE(MessageBox::Current() && !MessageBox::IsLock());
            EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString(each.fault));
            continue;
        }
        EXPECT_EQ(asked.back(), "/android/7/GameData.bundle");
        EXPECT_EQ(ZKGlobalData::Singleton()->Patch(), 7);
        EXPECT_FALSE(MessageBox::Current());
        EXPECT_EQ(title.server.web.requestList.front()->command, WebServerRequest::login_notice);

        // The next start finds all of it here.
        engine::LoadScene("Title");
        // This start sends its request with patch 7 again, and asked stays at two entries, the
        // list and the bundle: nothing is fetched a second time.
        title.Run(3.5f);
        EXPECT_EQ(title.server.web.requestList.back()->request["patch"].Text(), "7");
        EXPECT_EQ(asked.size(), 2u);
    }
    ZKBuildOptionDefine::useGameDataInApp = true;
}

TEST(TitleScreen, PlaysWithTheTablesThatItHasDownloaded) {
    SlimBuild build;
    // Packed before the table is erased below, so this bundle holds them all.
    const std::string whole = Pack(build.tables);
    std::erase_if(build.tables, [](const auto& table) { return table.first.find("UnitStatus3") != std::string::npos; });
    // The whole bundle comes last, so it also has to replace what the two damaged ones left
    // behind.
    for (const std::string& bundle : {Pack(build.tables), std::string("no archive"), whole}) {
        // Sum and size in the list are taken from the bundle that is really sent. Even "no
        // archive" therefore matches its entry, and the fault can only show when the content is
        // opened.
        LoopbackServer patches([&bundle](LoopbackServer::Client& client) {
            const bool isList = client.ReadRequest().find("/bundle/android/3/PatchList.xml") != std::string::npos;
            const std::string list = engine::Format(
                "<AssetBundlePatchList><patchVersion>3</patchVersion><patchList><PatchInfo><name>GameData</name>"
                "<version>1</version><crc>{0}</crc><size>{1}</size></PatchInfo></patchList></AssetBundlePatchList>",
                engine::Crc32(bundle), bundle.size());
            client.Answer("200 OK", isList ? list : bundle);
        });
        // The address differs with each server, so the configuration is written anew and before
        // the title is built. The server is declared before the title and therefore outlives it.
        engine::Host::Set().configuration =
            "[Config]\nInApp=false\nEncrypt=false\n[Servers]\nPatch=" + patches.Url("/bundle/");
        TitleScreen title("", build.Options());
        title.Answer(WebServerRequest::login_info_version,
                     R"({"code":200,"client":"1.0","patch":3,"web":"a","chat":"a"})");
        ASSERT_TRUE(MessageBox::Current());
        MessageBox::Current()->OnClickButton2();
        // Decided means that the title either asks for the notices or shows a message that can be
        // closed.
        const auto isDecided = [&title] {
            return !title.server.web.requestList.empty() || (MessageBox::Current() && !MessageBox::IsLock());
        };
        // The transfer runs over a real connection and needs real time, which frames alone do not
        // give. At most 1000 rounds pass, at least 5 seconds of real time and 50 of the game's.
        for (int frames = 0; frames < 1000 && !isDecided(); ++frames) {
            title.app.Frame(0.05f);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        if (bundle != whole) {
            ASSERT_TRUE(MessageBox::Current());
            EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("damagedGame"));
            continue;
        }
        EXPECT_FALSE(MessageBox::Current());
        EXPECT_EQ(title.server.web.requestList.front()->command, WebServerRequest::login_notice);
        // The build itself has no tables, so a count above 0 can only come from the bundle.
        EXPECT_GT(ZKGlobalData::Singleton()->maxChamp, 0);
    }
}

/// SHOTS=folder keeps pictures of every panel in every language.
TEST(TitleScreen, TextsFitInEveryLanguage) {
    // Collected instead of checked on the spot, so a single run names all the layouts that do not
    // fit.
    std::string faults;
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        TitleScreen title;
        ZKLocalization::SetLanguage(static_cast<ZKLocalization::Locale>(language));
        // The constructor has loaded the scene in the first language. Loading it again fills the
        // labels with texts of the language just set.
        engine::LoadScene("Title");
        title.Run(0.1f);
        Title::Instance()->OpenNickNamePanel();
        // Long sample values, as they appear in the middle of a download.
        Title::Instance()->patchLabel->text = ZKLocalization::getString("login52") + " Champion : 12,500k/120,000k";
        Title::Instance()->patchPercent->text = "10.42% 3/8";
        Title::Instance()->patchSlider->Set(0.1f);
        for (const char* name : {"Login", "Terms", "Nickname", "Notice", "Permission", "PermissionInfo", "Patch"})
            for (const auto& [width, height] : {std::pair{1280, 720}, {960, 720}, {1600, 720}}) {
                title.app.SetSize(width, height);
                // Leaves one of the seven panels visible, so texts of different panels cannot be
                // reported as overlapping. With three widths that makes 21 layouts for each
                // language.
                for (const char* other :
                     {"Login", "Terms", "Nickname", "Notice", "Permission", "PermissionInfo", "Patch"})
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
