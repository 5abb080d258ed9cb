/*
 * Tests the event popup: which tabs it shows, which goals can be claimed, and what stays as it was
 * when the morning comes. Goals depend on what the server has stored for the account, so tests
 * save a Diary or buy something before they claim. To try tabs alone, Begin puts events into the
 * client's own list. A claim is marked as taken only when the server's answer has come, so a Run
 * separates each press from its result.
 */
#include "LobbyGuest.h"
#include "account/MyInfo.h"
#include "account/ServerClock.h"
#include "account/states/EventStates.h"
#include "engine/base/Clock.h"
#include "engine/interface/ScrollList.h"
#include "lobby/days/UILobbyEventPopup.h"
#include "lobby/days/UILobbyEventSlot.h"
#include "server/Diary.h"
#include "ui/MessageBox.h"

namespace {

struct EventScreen : LobbyGuest {
    EventScreen() { account.level = 20; }
    UILobbyEventPopup& Open() {
        Enter().RightMenuEvent();
        Run(0.5f);
        return *LobbyManager::GetEventPopup();
    }
    // The tabs are named by the ids of their events, so an EventData value can be passed as it is.
    void Choose(int tab) { Press("Event/Board/Tabs/Table/" + engine::ToText(tab)); }
    void Press(const std::string& path) {
        engine::Object* part = LobbyManager::Singleton()->object->Find(path);
        // This leaves only Press when it fails; the test that called it is marked as failed but
        // goes on.
        ASSERT_TRUE(part && part->Visible()) << path;
        part->Get<engine::Toggle>()->OnClick({});
        Run(0.2f);
    }
    static std::string Tabs() {
        std::string shown;
        // The names of the visible tabs in the order of the table, with a space between them.
        for (const engine::Object* tab : LobbyManager::Singleton()->object->Find("Event/Board/Tabs/Table")->Children())
            if (tab->Visible()) shown += (shown.empty() ? "" : " ") + tab->name;
        return shown;
    }
    static UILobbyEventSlot* Row(int goal) {
        // Rows are told apart by their goal, and hidden ones are passed over, as they may belong
        // to another tab.
        for (auto* row : LobbyManager::Singleton()->object->GetAllBelow<UILobbyEventSlot>())
            if (row->rewardData.goal == goal && row->object->Visible()) return row;
        return nullptr;
    }
    /// As the server would tell of one that runs for an hour.
    static void Begin(int id) {
        // Only the client hears of this event; nothing is stored on the server. UpdateData must
        // follow the new entry to bring the tabs up to date.
        auto event = std::make_shared<EventData>();
        event->id = id;
        event->startTime = engine::Date::Now();
        event->endTime = event->startTime + engine::TimeSpan::Of(0, 1, 0, 0);
        EventState::Singleton()->EventList.push_back(event);
        EventState::Singleton()->UpdateData();
    }
};

}  // namespace

TEST_F(EventScreen, GoalsAreClaimedOnceTheServerAgrees) {
    account.vip = 4;
    account.ruby = 1000;
    // With 600 rubies spent the goals of 100 and 500 are reached, and the one of 1,500 isn't.
    Diary diary{.usn = account.usn, .day = ServerClock::Morning(engine::Date::Now()), .rubiesSpent = 600};
    server.database.Save(diary);
    Become();
    Enter();
    EXPECT_TRUE(LobbyManager::Singleton()->IconEvent->Visible()) << "something waits";
    UILobbyEventPopup& popup = Open();
    EXPECT_EQ(popup.curTab, int{EventData::UseRuby});
    EXPECT_EQ(Tabs(), "0 1 3 4 5 6");
    Look("EventGoals");

    // Looks for the row anew each time, so it also works after the list has been filled again.
    const auto isTaken = [](int goal) { return Row(goal)->rewardData.reward; };
    refusal = 500;
    Row(500)->ClickReward();
    // The lock holds until the answer. A refused claim mustn't mark the row, or it couldn't be
    // tried again.
    EXPECT_TRUE(MessageBox::IsLock());
    Run(0.3f);
    EXPECT_FALSE(isTaken(500));
    MessageBox::Close();
    refusal = 0;
    Row(500)->ClickReward();
    EventState::Singleton()->UpdateData();  // another event may end before the answer
    Run(0.3f);
    EXPECT_TRUE(isTaken(500));
    EXPECT_FALSE(isTaken(100));
    MessageBox::Close();
    Row(1500)->OnClick();
    // A box without a lock means that he was told so without asking the server.
    EXPECT_TRUE(MessageBox::Current() && !MessageBox::IsLock()) << "he is told that it is too early";
    MessageBox::Close();
    Run(0.3f);
    Look("EventClaimed");

    Choose(EventData::VipSet);
    Look("EventVip");
    // VIP level 4 is enough for the set of level 3, which costs 100 of his 1,000 rubies.
    Row(3)->ClickReward();
    Run(0.3f);
    EXPECT_TRUE(isTaken(3));
    EXPECT_EQ(MyInfo::Singleton()->ruby, 900);
    MessageBox::Close();
    Choose(EventData::FirstPay);
    // Nothing has been bought yet, so the row offers the payment.
    EXPECT_TRUE(Row(1)->PaymentBtn->Visible());
    Look("EventFirst");
}

TEST_F(EventScreen, GiftsForTheDaysPurchasesComeBackEveryMorning) {
    constexpr int pack = 402, goal = 1000;
    // Goes straight to the server, past the popup, to show that the server itself keeps the rule
    // of once a day.
    const auto claim = [&] { return guest.CodeOf("user_event_reward", {{"id", EventData::DailyPay}, {"goal", goal}}); };
    Become();
    for (const int day : {1, 2}) {
        // On the second day this also proves that yesterday's purchase no longer counts.
        EXPECT_EQ(claim(), Refusal::Failed) << "nothing has been bought on day " << day;
        EXPECT_EQ(guest.CodeOf("item_ruby_buy", {{"pcode", pack}}), 200);
        Open();
        Choose(EventData::DailyPay);
        Look("EventDaily" + engine::ToText(day));
        ASSERT_TRUE(Row(goal));
        Row(goal)->ClickReward();
        Run(0.3f);
        EXPECT_TRUE(Row(goal)->rewardData.reward) << day;
        MessageBox::Close();
        EXPECT_EQ(claim(), Refusal::Failed) << "once a day";
        // A full day crosses five o'clock exactly once, whatever the hour was.
        engine::Clock::SetNow((engine::Date::Now() + engine::TimeSpan::Of(1, 0, 0, 0)).ticks);
    }
}

TEST_F(EventScreen, TheMorningLeavesThePlayerOnHisTab) {
    const engine::Date morning = ServerClock::Next(engine::Date::Now(), ServerClock::NewDay);
    engine::Clock::SetNow((morning - engine::TimeSpan::Of(0, 0, 0, 10)).ticks);
    Become();
    UILobbyEventPopup& popup = Open();
    EXPECT_EQ(popup.curTab, int{EventData::UseRuby});
    Choose(EventData::VipSet);
    auto* goals = Row(1)->object->GetAbove<engine::ScrollList>();
    // Moves the list away from where it starts, since a list at its start would look the same
    // after a reset. The second that follows lets it come to rest.
    goals->Drag({0, 60});
    goals->EndDrag();
    Run(1);
    const float place = goals->object->LocalPosition().y;
    engine::Clock::SetNow((morning + engine::TimeSpan::Of(0, 0, 0, 1)).ticks);
    Run(0.3f);
    EXPECT_EQ(popup.curTab, int{EventData::VipSet});
    // Compared exactly: the morning may renew the rows but mustn't move them at all.
    EXPECT_EQ(goals->object->LocalPosition().y, place) << "his finger is on its way to one of them";
    Choose(EventData::UseRuby);
    // Choosing another tab does move the list, unlike the morning.
    EXPECT_NE(goals->object->LocalPosition().y, place);
    popup.OnClickClose();
    // Opened anew, the popup forgets the chosen tab and starts with its usual one.
    popup.Open();
    Run(0.3f);
    EXPECT_EQ(popup.curTab, int{EventData::UseRuby});
}

TEST_F(EventScreen, TabsFollowWhatRuns) {
    Become();
    UILobbyEventPopup& popup = Open();
    EventState& events = *EventState::Singleton();
    events.EventList.clear();
    events.UpdateData();
    // These two tabs stay without any entry in the list.
    EXPECT_EQ(Tabs(), "0 6");
    EXPECT_EQ(popup.curTab, 0);
    Begin(EventData::SummonTicket);
    EXPECT_EQ(Tabs(), "0 12");
    // The summoning event runs already, so it is left out lest it be listed twice.
    for (int id = EventData::FirstPay; id < EventData::Max; ++id)
        if (id != EventData::SummonTicket && id != EventData::OnePlueOne) Begin(id);
    for (const int tab : {0, 7, 8, 9, 11, 12, 13}) {
        Choose(tab);
        EXPECT_EQ(popup.curTab, tab);
        Look("Event" + engine::ToText(tab));
    }
    // Each event was given one hour, so two hours later all have ended.
    engine::Clock::SetNow((engine::Date::Now() + engine::TimeSpan::Of(0, 2, 0, 0)).ticks);
    Run(0.2f);
    EXPECT_EQ(Tabs(), "0 6") << "all are over";
    // His tab was 13, which has gone, so the popup falls back to the first.
    EXPECT_EQ(popup.curTab, 0);
    EXPECT_TRUE(events.EventList.empty());
}

TEST_F(EventScreen, ThePackageIsBoughtOnce) {
    Become();
    UILobbyEventPopup& popup = Open();
    Begin(EventData::PowerPackage);
    Choose(EventData::PowerPackage);
    popup.OnClickGoShop();
    ASSERT_TRUE(MessageBox::Current());
    MessageBox::Current()->OnClickButton3();
    Run(1);
    // The purchase is remembered as a bit of promotion, so it is tested with a mask and other bits
    // don't matter.
    EXPECT_TRUE(MyInfo::Singleton()->promotion & 128);
    EXPECT_FALSE(MessageBox::IsLock());
    MessageBox::Close();
    Run(0.2f);
    // Pressed again after the purchase, the button must leave the popup open.
    popup.OnClickGoShop();
    EXPECT_TRUE(popup.IsOpen());
}
