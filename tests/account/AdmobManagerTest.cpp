/*
 * Checks when full-screen and reward adverts appear, what the caller's completion hears and what
 * the server is told. Wait moves the engine's clock for the pause between adverts, while Heard
 * runs frames and hands over the answers gathered so far. Since Heard also empties them, each
 * expectation covers only what came after the previous call.
 */
#include "account/AdmobManager.h"

#include "engine/base/Clock.h"
#include "engine/system/Services.h"
#include "support/CommandsTest.h"
#include "support/Screen.h"
#include "ui/MessageBox.h"

using engine::Ad;

struct AdmobManagerTest : CommandsTest {
    AdmobManager& adverts = *AdmobManager::Singleton();
    std::string heard;

    AdmobManagerTest() {
        engine::Clock::SetNow(engine::Date(2026, 3, 4, 12).ticks);
        Ad::Set().hasFullScreen = true;
        adverts.Init();
    }
    AdmobManager::Completion Hear() {
        return [this](bool value) { heard += value ? "yes " : "no "; };
    }
    void Wait(int seconds) {
        engine::Clock::SetNow((engine::Date::Now() + engine::TimeSpan::Of(0, 0, 0, seconds)).ticks);
    }
    /// What is heard until the next frames are over.
    std::string Heard(int frames = 0) {
        // Without frames this shows what was answered during the call itself, which tells an
        // immediate answer from one that comes when the advert closes.
        if (frames > 0) app.Run(frames, 0.02f);
        return std::exchange(heard, "");
    }
    /// Type and number of the advert that the server was told of last.
    std::string Reported() const { return web.requestList.empty() ? "" : Asked(); }
};

TEST_F(AdmobManagerTest, FullScreenOnesKeepTheirDistance) {
    adverts.ShowFull("early", Hear());
    EXPECT_EQ(Heard(), "no ") << "nothing is loaded yet: the way goes on at once";
    adverts.Request();
    Heard(2);
    adverts.ShowFull("Arena", Hear());
    EXPECT_EQ(Heard(), "") << "it is on the screen";
    EXPECT_EQ(Reported(), R"({"type":0,"code":0,"at":"Arena"})");
    EXPECT_EQ(Heard(2), "yes ");
    // The pause is 180 seconds: after 179 the caller hears yes at once and no request goes out,
    // and one second more lets the second advert through.
    Wait(179);
    adverts.ShowFull("Quick", Hear());
    EXPECT_EQ(Heard(), "yes ") << "none is due";
    EXPECT_EQ(web.requestList.size(), 1u);
    Wait(1);
    adverts.ShowFull("Quick", Hear());
    EXPECT_EQ(Reported(), R"({"type":0,"code":1,"at":"Quick"})") << "the other one of the two";
    Heard(3);
    Wait(3600);
    me.ad = 2;
    adverts.ShowFull("Quick", Hear());
    EXPECT_EQ(Heard(), "yes ") << "the account has none any more";
    EXPECT_EQ(web.requestList.size(), 2u);
}

TEST_F(AdmobManagerTest, ARewardIsForThoseWhoWatch) {
    me.ad = 2;  // holds for the others only
    adverts.Request();
    Heard(2);
    adverts.ShowReward("Spin", Hear());
    EXPECT_EQ(Reported(), R"({"type":1,"code":0,"at":"Spin"})");
    EXPECT_EQ(Heard(2), "yes ");
    Ad::Set().rewards = false;  // closed early
    adverts.ShowReward("Spin", Hear());
    EXPECT_EQ(Reported(), R"({"type":1,"code":1,"at":"Spin"})");
    EXPECT_EQ(Heard(2), "no ");
    // With ad back at 0 the account no longer holds full-screen adverts back, so this immediate
    // yes comes from the pause, which reward adverts start too.
    me.ad = 0;
    adverts.ShowFull("Arena", Hear());
    EXPECT_EQ(Heard(), "yes ") << "too soon after the others";

    Ad::Set() = {};
    adverts.ShowReward("first", Hear());
    // Refused at once while the first is still showing, which is why its no is heard before the
    // yes of the first.
    adverts.ShowReward("second", Hear());  // there is one on the screen
    EXPECT_EQ(Heard(3), "no yes ");
    // Nothing new is loaded from here on, so the stock runs out. The answers in between are thrown
    // away; the last call must hear no.
    Ad::Set().loads = false;
    adverts.ShowReward("Post", Hear());  // the last one that was loaded
    Heard(3);
    adverts.ShowReward("Post", Hear());
    Heard(3);
    adverts.ShowReward("Post", Hear());
    EXPECT_EQ(Heard(3), "no ");
}

TEST_F(AdmobManagerTest, TheyCanBeClosedWhileTheGameWaits) {
    Screen screen(app);
    // The advert now stays until a tap at its closing point, and that tap must get through
    // although MessageBox::Lock is in force.
    Ad::Set().isSeen = true;
    adverts.Request();
    Heard(2);
    MessageBox::Lock();
    Heard(10);
    adverts.ShowFull("R_Arena", Hear());
    Heard(2);
    screen.Tap({328, 168});
    EXPECT_EQ(Heard(2), "yes ");
    MessageBox::Unlock();

    adverts.ShowReward("Spin", Hear());
    // 170 frames of 0.02 seconds are 3.4 seconds, long enough to earn the reward; the answer still
    // waits for the tap.
    EXPECT_EQ(Heard(170), "") << "it is earned, but what it brings would be shown behind the advert";
    screen.Tap({328, 168});
    EXPECT_EQ(Heard(2), "yes ");
}
