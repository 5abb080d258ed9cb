/*
 * Tests the frame around the lobby's screens: the back key, home, the top bar, locks and messages
 * around server answers, features that open with the level, and the offer to return to a match. No
 * real server is involved: requests wait in the web client's requestList, a test writes a response
 * and a state into the first one, and the next frame lets the lobby handle it. Requests from the
 * lobby's start wait there too, so most tests about answers call AnswerAll first.
 */
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "data/ZKGlobalData.h"
#include "engine/interface/Controls.h"
#include "engine/system/Input.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyStand.h"
#include "lobby/UILobbySystemOpen.h"
#include "lobby/WayBack.h"
#include "lobby/days/UILobbyLuckyPopup.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "net/Web.h"
#include "support/LayoutFaults.h"
#include "support/Press.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

using Event = NetworkManager::GS_Event;
using Feature = UILobbySystemOpen::OpenSystem;

namespace {

// Stands in for a panel with popups of its own, which are a mere number here. ClosePanel returns
// true as long as it had something to close: with popups at 2 it gives true, true and then false,
// and the count stays at 0. With all set it drops the popups at once and returns false, so the
// panel itself may go.
struct PanelWithPopups : UILobbyPanel {
    void Open() override { ++opened; }
    bool ClosePanel(bool all) override {
        if (all) return popups = 0, false;
        return popups > 0 && popups-- > 0;
    }
    int popups = 0, opened = 0;
};

// The order of the members matters: the server stands before the lobby, which asks for things as
// soon as it is entered, and the panel is hung below the lobby's object.
struct LobbyFrame : testing::Test {
    LobbyStand stand;
    WebServerStand server;
    LobbyManager& lobby = stand.Enter();
    PanelWithPopups* panel = MakePanel();

    PanelWithPopups* MakePanel() {
        engine::Object* made = engine::Object::Make("Map", lobby.object);
        made->SetVisible(false);
        return made->Add<PanelWithPopups>();
    }
    // The key is held for one frame and then released, so that a second call is a new press and
    // not a key held down. The four frames after it let a closing screen get out of the way.
    void PressBack() {
        engine::Input::FeedKey(engine::Key::Escape, true);
        stand.app.Frame(0.05f);
        engine::Input::FeedKey(engine::Key::Escape, false);
        stand.Run(0.2f);
    }
    /// The answers to what the lobby asks for at its start.
    void AnswerAll() {
        // Answers may lead to new requests, so this goes on until none is left. It relies on the
        // frame to take the answered request off the list; otherwise the loop wouldn't end.
        while (!server.web.requestList.empty()) {
            server.web.requestList.front()->response = *engine::Json::Parse(R"({"code":200})");
            server.web.requestList.front()->state = 1;
            stand.app.Frame(0.02f);
        }
        MessageBox::Close();
    }
    // Needs a waiting request, because front() of an empty list is undefined. The frame is part of
    // the call, so the outcome can be checked right after it.
    void AnswerNext(int code) {
        server.web.requestList.front()->response = engine::Json::Object({{"code", code}});
        server.web.requestList.front()->state = 1;
        stand.app.Frame(0.02f);
    }
};

}  // namespace

TEST_F(LobbyFrame, TheBackKeyClosesOneThingAtATime) {
    lobby.OpenPanel(panel);
    stand.Run(0.2f);
    EXPECT_EQ(panel->opened, 1);
    EXPECT_FALSE(lobby.mainPanel->object->Shown());
    EXPECT_FALSE(lobby.leftMenu->Shown());
    EXPECT_TRUE(lobby.backButton->Shown());

    panel->popups = 2;
    MessageBox::Create("Notice", "msg8", "", MessageBox::MB_OK);
    // The first press closes the message box and leaves both popups, the next two take one popup
    // each. Only the fourth press, below, leaves the panel.
    for (const int left : {2, 1, 0}) {
        PressBack();
        EXPECT_EQ(panel->popups, left);
        EXPECT_EQ(lobby.curPanel.Get(), panel);
    }
    PressBack();
    EXPECT_EQ(lobby.curPanel.Get(), lobby.mainPanel.Get());
    EXPECT_TRUE(lobby.leftMenu->Shown());
    EXPECT_FALSE(panel->object->Shown());
    EXPECT_FALSE(lobby.backButton->Shown());

    // On the main panel there is nothing left to close, so the key brings up the question whether
    // to leave, and a second press takes it away.
    for (const bool asksToLeave : {true, false}) {
        PressBack();
        EXPECT_EQ(Entrance::IsThere(lobby.exitPopup), asksToLeave);
    }
    // A lock swallows the key: it neither ends nor lets the exit popup through.
    MessageBox::Lock();
    PressBack();
    EXPECT_TRUE(MessageBox::IsLock());
    EXPECT_FALSE(Entrance::IsThere(lobby.exitPopup));
}

TEST_F(LobbyFrame, TheBackKeyClosesTheScreenOnTop) {
    const std::pair<const char*, const char*> cases[] = {
        {"Inven", "ItemMagic"},  {"Coupon", "CommonReward"}, {"Setting", "Coupon"}, {"Post", "Shop"},
        {"Ranking", "UserInfo"}, {"UserInfo", "UserIcon"},   {"Shop", "VIP"},       {"ItemList", "ChampState"}};
    for (const auto& [below, above] : cases) {
        const engine::Object *lower = lobby.object->Find(below), *upper = lobby.object->Find(above);
        // The upper screen is shown first and the lower one after it. It still has to close first,
        // so what counts is which lies on top, not which was opened last.
        for (const char* each : {above, below})  // whichever came first
            Entrance::Show(lobby.object->Find(each), true);
        PressBack();
        EXPECT_FALSE(Entrance::IsThere(upper)) << above;
        EXPECT_TRUE(Entrance::IsThere(lower)) << below;
        PressBack();
        EXPECT_FALSE(Entrance::IsThere(lower)) << below;
    }
    // Sixteen presses for eight pairs: had one of them found nothing to close, the exit popup
    // would be there.
    EXPECT_FALSE(Entrance::IsThere(lobby.exitPopup));
}

TEST_F(LobbyFrame, AScreenThatGoesTakesNoMoreTouches) {
    stand.Run(0.4f);
    const engine::Object* panel = lobby.leftMenu->Find("TabButton4");
    const engine::Vector2 pixel = PixelOf(panel);
    ASSERT_EQ(engine::Touches::ObjectUnder(pixel), panel);
    // No frame runs between this and the next two checks. The old screen is still drawn, but its
    // buttons must be dead at once, or a quick second tap would open something on a screen that is
    // leaving.
    lobby.OpenPanel(lobby.quickMatchPanel);
    EXPECT_TRUE(panel->Shown()) << "it is still seen";
    EXPECT_NE(engine::Touches::ObjectUnder(pixel), panel);
    stand.Run(0.3f);
    lobby.OnClickHome();
    stand.Run(0.3f);
    EXPECT_EQ(engine::Touches::ObjectUnder(pixel), panel);
}

TEST_F(LobbyFrame, WhatTheTopBarOpensLiesOverWhatLeavesItFree) {
    AnswerAll();
    // This popup would otherwise lie over the buttons that are pressed below.
    lobby.luckyPopup->OnClickClose();
    for (const char* below : {"ItemList", "ChampState"})
        for (const auto& [button, above] : {std::pair{"OptionButton", "Setting"}, {"PostButton", "Post"}}) {
            stand.Run(0.4f);
            ASSERT_TRUE(lobby.OpenScreen(below));
            stand.Run(0.4f);
            EXPECT_TRUE(PressPart(lobby.topMenu->Find(button))) << button;
            stand.Run(0.4f);
            EXPECT_TRUE(PressPart(lobby.object->Find(above)->Find("Board/Close"))) << above << " under " << below;
            stand.Run(0.4f);
            EXPECT_TRUE(Entrance::IsThere(lobby.object->Find(below)));
            // Hidden by hand, so that the next round doesn't begin with this screen still open.
            Entrance::Show(lobby.object->Find(below), false);
        }
}

TEST_F(LobbyFrame, NewMailIsSeenOnEveryPanel) {
    AnswerAll();
    lobby.OpenPanel(lobby.quickMatchPanel);
    // With adPost at this value the icon goes dark for a postCount of 0, so postCount alone
    // decides what is seen here.
    MyInfo::Singleton()->adPost = Prices::AdvertMails;
    for (const int unread : {1, 0, 1}) {
        PostState::Singleton()->postCount = unread;
        stand.Run(0.1f);
        EXPECT_EQ(lobby.IconPostbox->Visible(), unread == 1);
    }
}

/// ./test content builds the layouts, but doesn't know the lobby.
TEST_F(LobbyFrame, ButtonsNameScreensThatAreThere) {
    // For buttons that call LobbyManager.OpenScreen the text holds the name of the screen to open.
    // A misspelt name in a layout would do nothing when pressed, and this finds it; buttons with
    // another clickName pass.
    for (const auto* button : lobby.object->GetAllBelow<engine::Button>()) {
        const bool isThere = button->clickName != "LobbyManager.OpenScreen" || lobby.object->Find(button->text);
        EXPECT_TRUE(isThere) << button->text;
    }
}

TEST_F(LobbyFrame, HomeLeavesAPanelWithAllThatIsOpenInIt) {
    lobby.OpenPanel(panel);
    panel->popups = 2;
    // Unlike the back key, which takes one popup at a time, home asks the panel to close
    // everything, so both popups go in one step.
    lobby.OnClickHome();
    stand.Run(0.2f);
    EXPECT_TRUE(lobby.mainPanel->object->Shown());
    EXPECT_FALSE(panel->object->Shown());
    EXPECT_EQ(panel->popups, 0);
}

TEST_F(LobbyFrame, TheWayHomeIsOpenToWhoIsFarFromIt) {
    AnswerAll();
    lobby.luckyPopup->OnClickClose();
    // The button can be pressed on ChampPopup but not on Champ, and the one press that works must
    // end on the main panel.
    for (const auto& [page, isFar] : {std::pair{"Champ", false}, {"ChampPopup", true}}) {
        lobby.OpenScreen(page);
        stand.Run(0.4f);
        EXPECT_EQ(PressPart(lobby.homeButton), isFar) << page;
    }
    EXPECT_EQ(lobby.curPanel.Get(), lobby.mainPanel.Get());
}

TEST_F(LobbyFrame, AnAnswerEndsOnlyTheLockOfItsOwnCommand) {
    AnswerAll();
    // Three requests now wait in this order: the mail, which locks nothing, the purchase, which
    // does, and the quiet list of friends. The first 200 goes to the mail and must leave the lock
    // alone; the second goes to the purchase and ends it.
    server.web.PostboxList();
    stand.app.Frame(0.02f);
    Locked(server.web.ItemBuy(206));
    Quietly(server.web.FriendList());
    AnswerNext(200);
    EXPECT_TRUE(MessageBox::IsLock()) << "the mail has come, the purchase hasn't";
    AnswerNext(200);
    EXPECT_FALSE(MessageBox::IsLock());

    // The friend list, still waiting, gets the first 417 and stays silent because it was sent with
    // Quietly. The exchange isn't quiet, so its 417 brings up a box.
    for (const bool isPoll : {true, false}) {
        if (!isPoll) server.web.Exchange(0);
        AnswerNext(417);
        EXPECT_EQ(MessageBox::Current() != nullptr, !isPoll) << "a refusal is told, but for polls";
    }
}

// Both parameters are taken by value, since the task goes on after the call that made it has
// returned. The shared number can be read by the test even when the task is over.
static engine::Task Buy(std::shared_ptr<int> heard, std::string words) {
    *heard = co_await Locked(Web().ItemBuy(206));
    if (!words.empty()) MessageBox::Create("Notice", words, "", MessageBox::MB_OK);
}

TEST_F(LobbyFrame, WhoAsksHearsTheAnswerAndHisLockEnds) {
    AnswerAll();
    // An asker with words of its own replaces the general message, one without leaves "code : 417"
    // standing. After 600 the task ends without hearing anything: heard stays 0 and "Sold out"
    // isn't said, because the sign-in message takes its place.
    const struct {
        int answer, heard;
        const char *words, *shown;
    } cases[] = {{200, 200, "", ""},
                 {417, 417, "", "code : 417"},
                 {417, 417, "Sold out", "Sold out"},
                 {600, 0, "Sold out", "Your sign-in has expired.\nPlease sign in again."}};
    for (const auto& each : cases) {
        MessageBox::Close();
        const auto heard = std::make_shared<int>();
        const engine::TaskHandle task = engine::Start(&lobby, Buy(heard, each.words));
        EXPECT_TRUE(MessageBox::IsLock());
        // Another box takes the place of the lock for a while. Closing it must bring the lock
        // back, as the purchase is still unanswered.
        MessageBox::Create("Notice", "msg8", "", MessageBox::MB_OK);
        MessageBox::Close();
        EXPECT_TRUE(MessageBox::IsLock()) << "it comes back after what had to be read";
        AnswerNext(each.answer);
        EXPECT_EQ(*heard, each.heard);
        EXPECT_FALSE(task.Running() || MessageBox::IsLock());
        EXPECT_EQ(MessageBox::Current() ? MessageBox::Current()->descLabel->text : "", each.shown);
    }
}

TEST_F(LobbyFrame, ARefusalIsToldWhenNobodyWaitsForItAnyMore) {
    AnswerAll();
    // Stopping the task doesn't call back the request. The lock therefore stays until the answer
    // is there, and since no task can tell of the refusal any more, the general message has to.
    engine::Start(&lobby, Buy(std::make_shared<int>(), "")).Stop();
    EXPECT_TRUE(MessageBox::IsLock()) << "nobody buys twice";
    AnswerNext(417);
    EXPECT_TRUE(MessageBox::Current() && !MessageBox::IsLock());
}

TEST_F(LobbyFrame, ANewDayIsAskedFor) {
    AnswerAll();
    // The reset time is reached now, so the very next frame has to ask for the account again.
    MyInfo::Singleton()->resetTime = engine::Date::Now();
    stand.app.Frame(0.02f);
    ASSERT_FALSE(server.web.requestList.empty());
    EXPECT_EQ(server.web.requestList.front()->command, WebServerRequest::user_info_get);
}

TEST_F(LobbyFrame, AFoundMatchComesBeforeAnswers) {
    NetworkManager& network = *NetworkManager::Singleton();
    // AnswerAll is left out on purpose here, as a request must be waiting. In the one frame only
    // EnterRoom is taken; the second event and the answered request both stay for later, which the
    // unchanged size of the list shows.
    network.setEvent(Event::EnterRoom);
    network.setEvent(Event::Countdown);
    server.web.requestList.front()->state = 1;
    const size_t waiting = server.web.requestList.size();
    stand.app.Frame(0.02f);
    EXPECT_EQ(server.web.requestList.size(), waiting);
    EXPECT_FALSE(network.isEvent(Event::EnterRoom));
    EXPECT_TRUE(network.isEvent(Event::Countdown));
}

TEST_F(LobbyFrame, FeaturesOpenWithThePlayersLevel) {
    UILobbySystemOpen& features = *UILobbySystemOpen::Singletone();
    // A reference into the account, so assigning to it is what lets the player rise.
    int& level = MyInfo::Singleton()->user->level;
    const struct {
        int level;
        Feature due;
    } cases[] = {{3, Feature::None},        {4, Feature::Achievement}, {9, Feature::ItemExtract},
                 {9, Feature::ItemUpgrade}, {9, Feature::None},        {10, Feature::None}};
    for (const auto& each : cases) {
        level = each.level;
        // It is read below even when the call returns false, so CheckOpenSystem has to set it to
        // None then.
        Feature due;
        EXPECT_EQ(features.CheckOpenSystem(due), each.due != Feature::None);
        EXPECT_EQ(due, each.due) << each.level;
        // At level 9 two features are due, one per call. Without this the second call would name
        // ItemExtract again instead of ItemUpgrade.
        if (due != Feature::None) features.CompleteOpenSystem(due);
    }
    level = 12;
    // Entered twice, because coming back to the main panel must not put a second lock over the
    // first.
    for (int i = 0; i < 2; ++i)
        lobby.OnLobbyMain();
    EXPECT_FALSE(UILobbySystemOpen::IsOpen(Feature::Arena));
    EXPECT_TRUE(UILobbySystemOpen::IsOpen(Feature::PVP_DivineBridge));
    const engine::Object* arena = lobby.mainPanel->object->Find("Menu5");
    LockIcon* lock = features.dicLockIocn[Feature::Arena];
    ASSERT_TRUE(lock);
    EXPECT_EQ(features.dicLockIocn.size(), 2u) << "arena and challenge";
    EXPECT_EQ(lock->object->Position().x, arena->Position().x);
    stand.Run(0.3f);
    EXPECT_EQ(LayoutFaults(lobby.object), "");
    stand.Keep("Locked");
    ASSERT_TRUE(PressPart(lock->object));
    EXPECT_EQ(MessageBox::Current()->descLabel->text, "Opens at level 13.");
    // One level more opens the arena: its lock goes, and the one for challenge stays.
    level = 13;
    lobby.OnLobbyMain();
    EXPECT_EQ(features.dicLockIocn.size(), 1u);
}

TEST_F(LobbyFrame, TheWayBackIntoAMatchIsOfferedUntilThePlayerAnswers) {
    // A box alone isn't enough: only one with yes and no is the question, a plain notice isn't.
    // The two frames give the waiting task time to ask again.
    const auto isAsked = [this] {
        stand.Run(0.1f);
        return MessageBox::Current() && MessageBox::Current()->buttonMode == MessageBox::MB_YESNO;
    };
    AnswerAll();
    // This stored text is what makes the lobby believe that a match was left.
    engine::Settings::SetText(ZKGlobalData::PREFKEY_GAMEROOM, "a room");
    engine::Start(&lobby, LeadBackIntoMatch());
    EXPECT_FALSE(isAsked()) << "the server may know that it is over";
    AnswerNext(417);
    EXPECT_TRUE(isAsked());
    MessageBox::Create("Notice", "msg8", "", MessageBox::MB_OK, nullptr);  // takes the box over
    EXPECT_FALSE(isAsked());
    MessageBox::Close();
    EXPECT_TRUE(isAsked());
    // Close only removes the box without choosing a button, so the question has to come back.
    MessageBox::Close();
    EXPECT_TRUE(isAsked()) << "that was no answer";
    // A real answer, which ends the asking and removes the stored room.
    MessageBox::Current()->OnClickButton1();
    EXPECT_FALSE(isAsked());
    EXPECT_FALSE(engine::Settings::Has(ZKGlobalData::PREFKEY_GAMEROOM)) << "the next visit doesn't ask again";
}
