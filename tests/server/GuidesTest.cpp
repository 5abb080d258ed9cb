/*
 * Plays through the lobby as a player whose level opens one feature after another, and checks
 * where he is led, which features count as told and whether he is free afterwards. The fixture
 * prepares the account and enters the lobby; its pupil then does what the guides ask until they
 * fall silent. What has been told is read from the settings, the open screen from the lobby's
 * children. The account is filled in before the lobby is entered, while later rises in level are
 * written to the user in memory.
 */
#include "LobbyVisit.h"
#include "account/MyInfo.h"
#include "account/states/EventStates.h"
#include "data/GameInfo.h"
#include "engine/system/Input.h"
#include "engine/system/Settings.h"
#include "lobby/UILobbySystemOpen.h"
#include "server/Diary.h"
#include "support/Pupil.h"

using Feature = UILobbySystemOpen::OpenSystem;

namespace {

/// Somebody past his lessons, whose level opens one thing after the other.
struct RisingPlayer : LobbyVisit {
    // With a turn left, the screen "Lucky" would open after the guides and upset the expected
    // screens; the tests of the wheel set this back to 0.
    RisingPlayer() { account.spin = 1; }  // no free turn
    LobbyManager& Begin(int level) {
        account.tutorial = TutorialStep::Done;
        account.level = level;
        return Enter();
    }
    /// Back to the main screen, through all that is open.
    static void GoHome() {
        // Stops as soon as no screen is left, because one more step back on the main screen brings
        // up the exit popup. The limit of five lets a screen that won't close fail the caller's
        // check instead of hanging the test.
        for (int steps = 0; steps < 5 && !Screen().empty(); ++steps) {
            LobbyManager::Singleton()->OnClickBack();
            Pupil::Wait(0.2f);
        }
    }
    /// Does what he is asked to, until nobody has spoken to him for a second.
    void Follow() {
        // Quiet time grows by one frame a turn and starts again from 0 whenever the pupil had
        // something to do or a guide is still open. The effect of opening is kept at its 9th,
        // 19th, 29th frame and so on, not at each one.
        for (float rest = 0; rest < 1; rest += Pupil::FrameTime) {
            if (pupil.Follow() || UITutorialPopup::IsSystemOpen()) rest = 0;
            if (UITutorialPopup* popup = UITutorialPopup::Instance(); popup && popup->openSystemEffect->Shown())
                if (++effects % 10 == 9) pupil.Keep("-opens");
        }
    }
    // Gives up after 300 turns; asking once more at the end tells success from running out of
    // them.
    bool UntilShown() {
        for (int frames = 0; frames < 300 && !Pupil::IsShown(); ++frames)
            pupil.Follow();
        return Pupil::IsShown();
    }
    /// The screen that is open over the main one, by its name.
    static std::string Screen() {
        const LobbyManager& lobby = *LobbyManager::Singleton();
        // The main screen lies beneath the others and the chat doesn't count, so an empty name
        // means that nothing covers the main screen.
        for (const engine::Object* each : lobby.object->Children()) {
            const auto* screen = each->Get<LobbyScreen>();
            if (screen && screen->IsOpen() && each->name != "Main" && each->name != "Chatting") return each->name;
        }
        return "";
    }
    static bool IsTold(Feature feature) { return engine::Settings::Int(UILobbySystemOpen::NameOf(feature)) == 1; }

    Pupil pupil;
    int effects = 0;
};

}  // namespace

TEST_F(RisingPlayer, IsLedToWhatEachLevelOpens) {
    Begin(3);
    Follow();
    EXPECT_EQ(pupil.pictures, 0);
    const struct {
        int level;
        const char* screen;  // that he is led to
        std::vector<Feature> features;
    } cases[] = {{4, "Achieve", {Feature::Achievement}},
                 {6, "Expedition", {Feature::TreasureHunt}},
                 {7, "Monthly", {Feature::Attendance}},
                 {8, "SevenDays", {Feature::Attendance7}},
                 {9, "Workshop", {Feature::ItemExtract, Feature::ItemUpgrade}},
                 {11, "", {Feature::Ranking}},
                 {13, "", {Feature::Arena}},
                 {15, "", {Feature::Challenge}},
                 {16, "Workshop", {Feature::ItemCraft}},
                 {18, "", {Feature::ItemMagic}},
                 {40, "", {Feature::RankGame}}};
    // The first feature is checked where he was led, the last one only after he has gone home and
    // followed again. At level 9 that leaves room for a second guide: ItemExtract must be told by
    // the first check, ItemUpgrade by the second.
    for (const auto& each : cases) {
        MyInfo::Singleton()->user->level = each.level;
        Follow();
        EXPECT_EQ(Screen(), each.screen) << each.level;
        EXPECT_TRUE(IsTold(each.features.front())) << each.level;
        GoHome();
        Follow();
        EXPECT_EQ(Screen(), "") << each.level;
        EXPECT_TRUE(IsTold(each.features.back())) << each.level;
    }
}

TEST_F(RisingPlayer, IsLedAtHisFirstVisitToWhatNoLevelOpens) {
    LobbyManager& lobby = Begin(20);
    Follow();
    const struct {
        const char* button;
        std::vector<Feature> features;
    } cases[] = {{"Main/Menu1", {Feature::PracticeDivinearena, Feature::Practice_Normal}},
                 {"QuickMatch/Online", {Feature::PVP_DivineBridge, Feature::PVP_DivineArena}},
                 {"QuickMatch/More", {Feature::CustomRoom}}};
    for (const auto& each : cases) {
        // Level 20 alone has not told him this: it takes the tap on the button.
        EXPECT_FALSE(IsTold(each.features.front())) << each.button;
        Pupil::Tap(Pupil::PixelOf(lobby.object->Find(each.button)));
        Follow();
        for (const Feature feature : each.features)
            EXPECT_TRUE(IsTold(feature)) << UILobbySystemOpen::NameOf(feature);
        // Only "QuickMatch/Online" ends with PVP_DivineArena, so Arena is expected there and
        // Bridge for the cases before and after it.
        const bool isLed = each.features.back() == Feature::PVP_DivineArena;  // by the hand, to that battlefield
        EXPECT_EQ(GameInfo::Singleton()->map, isLed ? GameInfo::Arena : GameInfo::Bridge) << each.button;
    }
    const int done = pupil.done;
    GoHome();
    lobby.OnClickHome();
    lobby.OnClickQuickMatch();
    Follow();
    EXPECT_EQ(pupil.done, done) << "once";
}

TEST_F(RisingPlayer, StartsNoMatchWithTwoQuickTapsOnAGuide) {
    const LobbyManager& lobby = Begin(20);
    Follow();
    Pupil::Tap(Pupil::PixelOf(lobby.object->Find("Main/Menu1")));
    // Only waits and doesn't follow, so that the guide is still open when the two taps come.
    for (int frames = 0; frames < 100 && !UITutorialPopup::Instance()->touchIcon->Shown(); ++frames)
        Pupil::Wait();
    ASSERT_TRUE(Pupil::IsTold());
    const engine::Object* start = lobby.object->Find("QuickMatch/Start");
    // The first tap answers the guide, and the second must not reach the button behind it: the
    // energy stays at 60 and the lobby is still there a second later.
    for (int taps = 0; taps < 2; ++taps)
        Pupil::Tap(Pupil::PixelOf(start));
    EXPECT_FALSE(Pupil::IsTold());
    EXPECT_EQ(account.energy, 60);
    Pupil::Wait(1);
    ASSERT_TRUE(LobbyManager::Singleton()) << "he has left for a match";
    EXPECT_TRUE(UITutorialPopup::CanBeTouched(start));
}

TEST_F(RisingPlayer, IsLedToABattlefieldThatHeHasChosenBefore) {
    const LobbyManager& lobby = Begin(20);
    Follow();
    for (const char* button : {"Main/Menu1", "QuickMatch/Arena", "QuickMatch/Online"}) {
        Pupil::Tap(Pupil::PixelOf(lobby.object->Find(button)));
        // Both this limit and the one in UntilShown() are needed for a guide that gets stuck to
        // fail the check below rather than run on.
        for (int asked = 0; asked < 20 && UITutorialPopup::IsSystemOpen() && UntilShown(); ++asked)
            pupil.Follow();
        Pupil::Wait(1);
        EXPECT_FALSE(UITutorialPopup::IsSystemOpen()) << button;
    }
    EXPECT_TRUE(IsTold(Feature::PVP_DivineArena));
    EXPECT_EQ(GameInfo::Singleton()->map, GameInfo::Arena);
}

TEST_F(RisingPlayer, IsNeitherHeldNorLostOnTheWay) {
    LobbyManager* lobby = &Begin(4);
    ASSERT_TRUE(UntilShown());
    // At level 4 he is being led to Achievement, so neither a tap on another feature's button nor
    // a step back may open anything, not even the exit popup.
    Pupil::Tap(Pupil::PixelOf(UILobbySystemOpen::ButtonOf(Feature::TreasureHunt)));
    lobby->OnClickBack();
    EXPECT_EQ(Screen(), "");
    EXPECT_FALSE(Entrance::IsThere(lobby->exitPopup));

    lobby = &Enter();  // called away in the middle
    EXPECT_FALSE(IsTold(Feature::Achievement));
    ASSERT_TRUE(UntilShown());
    // A guide whose button can't be used must still come to an end and count as told.
    UILobbySystemOpen::ButtonOf(Feature::Achievement)->Get<engine::Button>()->usable = false;
    Follow();
    EXPECT_TRUE(IsTold(Feature::Achievement)) << "he isn't told again";
    lobby->OnClickBack();
    EXPECT_TRUE(Entrance::IsThere(lobby->exitPopup)) << "and is free";
}

TEST_F(RisingPlayer, SeesTheWheelOnceHeHasBeenLed) {
    account.spin = 0;
    LobbyManager& lobby = Begin(4);
    Follow();
    EXPECT_EQ(Screen(), "Achieve");
    lobby.OnClickBack();
    Follow();
    EXPECT_EQ(Screen(), "Lucky");
    lobby.OnClickBack();
    Follow();
    EXPECT_EQ(Screen(), "") << "once";
}

TEST_F(RisingPlayer, SeesTheWheelAndThenTheEvents) {
    account.spin = 0;
    account.level = 3;
    account.tutorial = TutorialStep::Done;
    Become();
    engine::LoadScene("Lobby2020");
    for (const char* screen : {"Lucky", "Event", ""}) {
        Run(1);
        EXPECT_EQ(Screen(), screen);
        // The diary grows by 100 in each of the three rounds, after the screen has been checked.
        // The event shows 100 at the end because it was fetched after the first addition and
        // before the second.
        Diary diary = *server.database.Find<Diary>(account.usn);
        diary.rubiesSpent += 100;  // on the wheel
        server.database.Save(diary);
        if (*screen) LobbyManager::Singleton()->OnClickBack();
    }
    EXPECT_EQ(EventState::Singleton()->getEvent(EventData::UseRuby)->data, 100) << "the events know of the wheel";
    GameInfo::Singleton()->mode = GameInfo::Mode::Custom;  // he comes out of a friend's room
    engine::LoadScene("Lobby2020");
    for (int i = 0; i < 3; ++i) {
        Run(1);
        EXPECT_EQ(Screen(), "") << "he has seen all that";
    }
    // Forgetting a single event is enough to bring the screen back, without loading the lobby
    // again.
    MyInfo::Singleton()->seenEvents.erase(EventState::Singleton()->EventList.front()->id);
    Run(1);
    EXPECT_EQ(Screen(), "Event") << "but not this one";
}
