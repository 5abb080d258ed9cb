// The phone and its services, as they answer on a desktop.

#include "engine/base/Post.h"
#include "engine/system/Services.h"

#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Task.h"
#include "engine/scene/App.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "support/Screen.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

// Runs the services in a headless app on a temporary data folder. Callbacks write into `heard`,
// and logged text gathers in `log`, where the notification test looks for its titles.
class ServicesTest : public testing::Test {
protected:
    ServicesTest() {
        Log::SetDebugLines(true);
        Log::SetHook([this](const LogEntry& entry) { log += entry.text + "\n"; });
    }
    ~ServicesTest() override { Log::SetDebugLines(false); }

    /// What the next frame adds to `heard`.
    std::string Next(float seconds = 0.02f) {
        // Clearing first means the result holds what this frame brought; anything heard between
        // two calls is dropped.
        heard.clear();
        app.Run(1, seconds);
        return heard;
    }
    std::function<void()> Hear(const std::string& what) {
        return [this, what] { heard += what + " "; };
    }

    // The order counts: `app` is built from `folder.path`, and it is destroyed before the folder
    // is.
    TemporaryFolder folder;
    App app{{.headless = true, .dataFolder = folder.path}};
    std::string heard, log;
};

}  // namespace

TEST_F(ServicesTest, PostedWorkRunsInOrderAndWhenItIsDue) {
    // Frames last 0.02 seconds, so 0.05 is passed at 0.06, in the third frame.
    PostAfter(0.05f, Hear("late"));
    // Posted before "a" but heard after "c": work with a delay of zero still runs in this frame,
    // behind the plain posts.
    PostAfter(0, Hear("soon"));
    Post(Hear("a"));
    // What is posted from inside a call waits for the next frame, and the exception does not keep
    // "c" from running.
    Post([this] {
        heard += "b ";
        Post(Hear("next"));
        throw std::runtime_error("ends this call only");
    });
    Post(Hear("c"));
    EXPECT_EQ(Next(), "a b c soon ");
    EXPECT_EQ(Next(), "next ");
    EXPECT_EQ(Next(), "late ");
    EXPECT_EQ(Next(), "");
}

TEST_F(ServicesTest, HostAnswersFromTheEnvironment) {
    const struct {
        // The part after a dot or an @ is dropped. A value without a country, such as "C.UTF-8" or
        // nothing, falls back to KR and KO.
        const char *environment, *country, *locale;
    } cases[] = {
        {"zh_TW.UTF-8", "TW", "zh_TW"}, {"de_DE@euro", "DE", "de_DE"}, {"C.UTF-8", "KR", "KO"}, {"", "KR", "KO"}};
    // In POSIX both of these outrank LANG, so a value set on the machine could hide the cases
    // below.
    unsetenv("LC_ALL");
    unsetenv("LC_MESSAGES");
    for (const auto& [environment, country, locale] : cases) {
        setenv("LANG", environment, 1);
        EXPECT_EQ(Host::Country(), country) << environment;
        EXPECT_EQ(Host::Locale(), locale) << environment;
    }
    // A locale set by hand goes before the environment, where LANG is still empty from the last
    // case.
    Host::Set().locale = "ko_KR";
    EXPECT_EQ(Host::Locale(), "ko_KR");
}

TEST_F(ServicesTest, PermissionIsAnsweredNextFrame) {
    Host::Set().permissionGranted = false;
    Host::RequestPermission([this](const std::string& answer) { heard = answer; });
    // Asking changes nothing yet: the grant and the answer, as text, both arrive with the next
    // frame.
    EXPECT_FALSE(Host::PermissionGranted());
    EXPECT_EQ(Next(), "true");
    EXPECT_TRUE(Host::PermissionGranted());
}

TEST_F(ServicesTest, OnlyWebAddressesOpen) {
    // The scheme may be in capitals. Refused below are other schemes, addresses without a host,
    // one with a space, and text without a scheme.
    EXPECT_TRUE(OpenUrl("HTTPS://example.com/a?b=1#c"));
    for (const char* url :
         {"file:///etc/passwd", "javascript:alert(1)", "http://", "http:///x", "https://a b", "x", ""})
        EXPECT_FALSE(OpenUrl(url)) << url;
}

TEST_F(ServicesTest, DeviceIdStays) {
    EXPECT_FALSE(Settings::Has("DeviceId"));  // the settings are read
    const std::string other = R"({"DeviceId": "of a copy of the game that was started at the same time"})";
    ASSERT_TRUE(Files::Write("Settings.json", other));
    // The settings were read before this file was written, so the id can only come from a second
    // look at the file.
    EXPECT_TRUE(other.find(Device::Id()) != other.npos) << "one player, one account";
    // With the id deleted a new one of 32 characters is made, and asking again gives the same one.
    Settings::Delete("DeviceId");
    const std::string id = Device::Id();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Device::Id(), id);
    app.SetSize(800, 600);
    // The safe area follows the window's size until one is set by hand.
    EXPECT_EQ(Device::SafeArea().width, 800);
    Device::SetSafeArea(Rect{40, 0, 720, 600});
    EXPECT_EQ(Device::SafeArea().x, 40);
}

TEST_F(ServicesTest, StoreSellsUnlessToldOtherwise) {
    // The answer comes a frame later. `Next` clears `heard`, runs that frame and returns what the
    // callback put there.
    const auto buy = [this] {
        Store::Purchase("ruby", "", [this](const std::string& answer) { heard = answer; });
        return *Json::Parse(Next());
    };
    const Json first = buy(), second = buy();
    EXPECT_EQ(first["result"].Text(), "success");
    EXPECT_EQ(Store::ProductOf(first["purchase"].Text()), "ruby");
    EXPECT_EQ(first["purchase"], first["receipt-data"]);
    EXPECT_NE(first["purchase"], second["purchase"]) << "each purchase has its own receipt";
    // Refused are texts with a part missing, one with another prefix, and one ending in seventeen
    // digits where the entry before has sixteen.
    for (const char* other :
         {"", "ruby", "desktop:", "desktop", "else:ruby:0123456789abcdef", "desktop:ruby:0123456789abcdef0"})
        EXPECT_EQ(Store::ProductOf(other), "") << other;
    Host::Set().configuration = "[Services]\nPurchase = cancel";
    EXPECT_EQ(buy().Write(), R"({"result":"cancel"})");
    // An answer set directly goes before the configuration, which still says cancel.
    Store::Set().purchase = R"({"result":"odd"})";
    EXPECT_EQ(buy().Write(), R"({"result":"odd"})");
}

TEST_F(ServicesTest, AdsAreLoadedShownAndClosed) {
    const auto make = [this](Ad::Kind kind) {
        auto ad = std::make_unique<Ad>(kind, "unit");
        ad->loaded = Hear("loaded");
        ad->failed = Hear("failed");
        ad->earned = Hear("earned");
        ad->closed = Hear("closed");
        return ad;
    };
    auto full = make(Ad::Kind::FullScreen), reward = make(Ad::Kind::Rewarded);
    // Showing an ad that was not loaded calls nothing back, not even `failed`.
    full->Show();
    EXPECT_EQ(Next(), "");  // it was not loaded
    full->Load();
    EXPECT_EQ(Next(), "failed ") << "a desktop has none without a reward";
    Ad::Set().hasFullScreen = true;
    full->Load();
    reward->Load();
    EXPECT_FALSE(full->IsLoaded());
    EXPECT_EQ(Next(), "loaded loaded ");
    full->Show();
    reward->Show();
    // Showing uses up the ad: it must be loaded again before the next `Show`. The first "closed"
    // below belongs to the full screen ad; the rewarded one tells `earned` before `closed`.
    EXPECT_FALSE(full->IsLoaded());
    EXPECT_EQ(Next(), "closed earned closed ");

    Ad::Set() = {.loads = false, .rewards = false};
    full->Load();
    EXPECT_EQ(Next(), "failed ");
    EXPECT_FALSE(full->IsLoaded());

    Ad::Set().loads = true;
    reward->Load();
    Next();
    reward->closed = [&reward] { reward.reset(); };  // whoever is told may drop the ad
    // `rewards` is still false, so `earned` stays silent, and `closed` now destroys the ad that is
    // calling it.
    reward->Show();
    EXPECT_EQ(Next(), "");
    EXPECT_EQ(reward, nullptr);
    // An ad destroyed between `Load` and the next frame must not call back, although its answer
    // was already on the way.
    full->Load();
    full.reset();
    EXPECT_EQ(Next(), "");
}

TEST_F(ServicesTest, AdsCanBeClosedByTheirCornerAlone) {
    Ad::Set().isSeen = true;
    Screen screen(app);
    const Vector2 corner{328, 168};
    // The patient player waits 13 × 0.25 = 3.25 seconds and has the reward before closing; the
    // other closes at once and gets none. A tap in the middle closes neither, and 7.5 more seconds
    // bring no second report.
    for (const bool isPatient : {false, true}) {
        Ad ad(Ad::Kind::Rewarded, "unit");
        ad.earned = Hear("earned");
        ad.closed = Hear("closed");
        ad.Load();
        Next();
        ad.Show();
        if (isPatient) app.Run(13, 0.25f);
        screen.Tap({});
        EXPECT_EQ(heard, isPatient ? "earned " : "");
        screen.Tap(corner);
        EXPECT_EQ(heard, isPatient ? "earned closed " : "closed ");
        app.Run(30, 0.25f);
        EXPECT_EQ(heard, isPatient ? "earned closed " : "closed ") << "once";
    }
}

TEST_F(ServicesTest, GameServiceSignsIn) {
    EXPECT_EQ(GameService::PlayerId(), "");
    GameService::SignIn([this](bool done) { heard = done ? "in" : "out"; });
    EXPECT_FALSE(GameService::SignedIn());
    EXPECT_EQ(Next(), "in");
    // The desktop's player id contains the device id, and it is empty again after signing out.
    EXPECT_NE(GameService::PlayerId().find(Device::Id()), std::string::npos);
    GameService::SignOut();
    EXPECT_EQ(GameService::PlayerId(), "");
    GameService::Set().signsIn = false;
    GameService::SignIn([this](bool done) { heard = done ? "in" : "out"; });
    EXPECT_EQ(Next(), "out");
}

TEST_F(ServicesTest, AnalyticsIsAvailableAndANewNotificationReplacesTheOld) {
    Analytics::Check([this](const std::string& status) { heard = status; });
    EXPECT_EQ(Next(), "available");
    Schedule({.id = 1, .seconds = 1, .title = "first", .text = ""});
    Schedule({.id = 1, .seconds = 2, .title = "second", .text = ""});
    Schedule({.id = 2, .seconds = -5, .title = "overdue", .text = ""});
    // Nine frames of 0.25 make 2.25 seconds, enough for the one due at 2. "first" would have been
    // due at 1, but the same id replaced it. A negative delay is still told, not dropped.
    for (int i = 0; i < 9; ++i)
        Next(0.25f);
    EXPECT_EQ(log.find("first"), std::string::npos);
    EXPECT_NE(log.find("second"), std::string::npos);
    EXPECT_NE(log.find("overdue"), std::string::npos);
}
