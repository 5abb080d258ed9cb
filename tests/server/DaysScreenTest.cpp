/*
 * Tests what the lobby offers day by day: the monthly calendar, the first seven days, the lucky
 * wheel and the explorer, and how these and other daily counts change at five in the morning. Each
 * test prepares the account, signs in with Become and enters the lobby, then taps the panels and
 * compares MyInfo and MonthlyState with what is shown. The clock is set by hand, often to a few
 * seconds before a limit, and Run gives panels and answers time to follow. Some tests write
 * straight into the client's state to see the display alone.
 */
#include "LobbyGuest.h"
#include "account/AdmobManager.h"
#include "account/ArenaInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/QuestManager.h"
#include "account/states/EventStates.h"
#include "data/ItemManager.h"
#include "engine/base/Clock.h"
#include "engine/system/Services.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/days/UILobbyExpedition.h"
#include "lobby/days/UILobbyLuckyPopup.h"
#include "lobby/days/UILobbyMonthlyEvent.h"
#include "lobby/days/UILobbyMonthlySlot.h"
#include "lobby/days/UILobbySevenDaysPopup.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "match/DungeonManager.h"
#include "server/games/CampaignRecord.h"
#include "ui/MessageBox.h"

using engine::Date;
using engine::TimeSpan;
using DayState = UILobbyMonthlySlot::CheckState;

namespace {

struct DaysScreen : LobbyGuest {
    DaysScreen() {
        account.level = 20;
        account.spin = 1;  // the wheel opens by itself while it is new
        // The half hour before the next advert turn starts from here.
        account.spintime = Date::Now();
    }
    static MyInfo& Me() { return *MyInfo::Singleton(); }
    static MonthlyState& Month() { return *MonthlyState::Singleton(); }
    static void SetClock(Date time) { engine::Clock::SetNow(time.ticks); }

    /// Puts away whatever shows what has been given; false when nothing does.
    bool TakeGift() {
        Run(2.3f);  // a scroll takes its time
        UILobbyCommonRewardPopup* gift = LobbyManager::GetCommonRewardPopup();
        if (!gift->IsOpen()) return false;
        // Closing it also lets the next call tell a new gift from this one.
        gift->OnClickClose();
        Run(0.2f);
        return true;
    }
    static UILobbyMonthlySlot* Day(int day) {
        // Days count from zero, so Day(28) is the 29th. A place that is hidden, as in a short
        // month, gives nullptr just like one that doesn't exist.
        engine::Object* place = LobbyManager::GetMonthlyPopup()->object->Find("Board/Table")->Child(day);
        return place && place->Visible() ? place->Get<UILobbyMonthlySlot>() : nullptr;
    }
    static int StateOf(int day) {
        // The day must be on the board, as the slot isn't checked here. A slot without any mark
        // counts as open, which holds for days still to come as well; among marked ones the tick
        // tells a taken day from one whose VIP share is left.
        const UILobbyMonthlySlot* slot = Day(day);
        if (!slot->state->object->Visible()) return DayState::Open;
        return slot->checked->Visible() ? DayState::Taken : DayState::VipOpen;
    }
    /// What the client asks for when that day is tapped: the letter of the check-in, or nothing.
    std::string Tap(int day) {
        // The request is recognised by the longer list and taken out again before it is sent. So a
        // tap changes nothing on the server, and several taps can be tried one after another.
        const size_t before = client.web.requestList.size();
        Day(day)->ItemSlot()->OnClick();
        const bool hasAsked = client.web.requestList.size() > before;
        const std::string letter = hasAsked ? client.Sent()["type"].Text() : "";
        if (hasAsked) client.web.requestList.pop_back();
        // The answer that would lift the lock won't come, as its request was removed.
        MessageBox::Unlock();
        return letter;
    }
};

}  // namespace

// The month ----------------------------------------------------------------------------------------------------------

TEST_F(DaysScreen, OneDayOfTheMonthIsOpen) {
    account.vip = 1;
    Become();
    Enter().RightMenuCheckIn30();
    Run(0.5f);
    UILobbyMonthlyEvent& board = *LobbyManager::GetMonthlyPopup();
    // Writes the state into the client and redraws the board, so any mixture can be shown without
    // living through the days. The count is the number of days taken and thereby the index of the
    // next one.
    const auto show = [&](int count, bool isCheck, bool isVIPCheck) {
        Month().maxCnt = 28;
        Month().curCnt = count;
        Month().isCheck = isCheck;
        Month().isVIPCheck = isVIPCheck;
        board.Refresh();
        Run(0.1f);
    };
    // Five days are taken and today's isn't: index 4 is the last one taken and index 5 is today.
    show(5, false, false);
    EXPECT_FALSE(Day(28)) << "a short month";
    EXPECT_EQ(StateOf(4), DayState::Taken);
    EXPECT_EQ(StateOf(5), DayState::Open);
    EXPECT_TRUE(Day(5)->HighLight->Visible());
    // A day that is past and one that is still to come ask for nothing, so only today's letter is
    // left in the sum.
    EXPECT_EQ(Tap(4) + Tap(6) + Tap(5), "D");
    Look("MonthlyOpen");

    show(3, true, false);  // the third day pays twice from VIP level 2 on
    // Three days are taken with today's among them, so today is index 2. His VIP level is 1, which
    // leaves the second share of this gift open.
    EXPECT_EQ(StateOf(2), DayState::VipOpen);
    EXPECT_FALSE(Day(3)->HighLight->Visible());
    EXPECT_EQ(Tap(3) + Tap(2), "");
    ASSERT_TRUE(MessageBox::Current()) << "he is told of the level that he lacks";
    Look("MonthlyVip");
    MessageBox::Close();
    // Only the client's level is raised, and the same tap now asks for the VIP share instead of
    // explaining.
    Me().vip = 2;
    EXPECT_EQ(Tap(2), "V");
    show(3, true, true);
    EXPECT_EQ(StateOf(2), DayState::Taken);
    EXPECT_EQ(Tap(2), "");
    show(4, true, false);  // nothing is doubled on this day
    EXPECT_EQ(StateOf(3), DayState::Taken);
    EXPECT_EQ(Tap(3), "");

    board.OnClickHelpOpen();
    Run(0.2f);
    Look("MonthlyHelp");
    // Each step back closes one layer: first the rules, then the board. The third finds nothing
    // open and says so by returning false.
    EXPECT_TRUE(board.OnClickBack());
    EXPECT_TRUE(board.IsOpen()) << "the rules alone have gone";
    Run(0.2f);
    EXPECT_TRUE(board.OnClickBack());
    EXPECT_FALSE(board.IsOpen());
    EXPECT_FALSE(board.OnClickBack());
}

TEST_F(DaysScreen, MissedDaysAreMadeUpForWithRubies) {
    // On the fourth of the month with no day attended, three days remain to be made up for once
    // today's gift is taken.
    SetClock(Date(2027, 3, 4, 12));
    account.vip = 2;
    // Enough for the first two days at 50 and 100. The 10 that are left can't pay the third at
    // 150.
    account.ruby = 160;
    Become();
    Enter().RightMenuCheckIn30();
    Run(0.5f);
    const engine::Object* makeUp = LobbyManager::GetMonthlyPopup()->object->Find("Board/MakeUp");
    EXPECT_FALSE(makeUp->Visible()) << "today comes first";
    Day(0)->ItemSlot()->OnClick();
    Run(0.5f);
    EXPECT_TRUE(Month().DoubleCheckin);
    Look("MonthlyDouble");
    // The result has to be closed before the button for missed days is pressed.
    LobbyManager::GetMonthlyPopup()->CloseCheckInResult();
    Run(0.2f);
    Look("MonthlyMissed");
    // Each further day costs 50 more. The first round makes up for the second day's enchant
    // stones, the second for the third day's 3,000 coins, which VIP level 2 doubles.
    for (const int price : {50, 100}) {
        const int rubies = Me().ruby, coins = Me().coin;
        Click("Monthly/Board/MakeUp");
        ASSERT_TRUE(MessageBox::Current());
        MessageBox::Current()->OnClickButton3();
        Run(0.3f);
        EXPECT_EQ(Me().ruby, rubies - price);
        EXPECT_EQ(Me().coin - coins, price == 100 ? 2 * 3000 : 0) << "enchant stones, then coins twice";
        LobbyManager::GetMonthlyPopup()->CloseCheckInResult();
        Run(0.2f);
    }
    EXPECT_EQ(Month().curCnt, 3);
    EXPECT_TRUE(Month().isVIPCheck) << "what was paid twice isn't paid a third time";
    // The price is now 150, so the purchase must fail and leave the count at three.
    Click("Monthly/Board/MakeUp");
    MessageBox::Current()->OnClickButton3();
    Run(0.3f);
    EXPECT_EQ(Month().curCnt, 3) << "150 rubies are more than he has";
}

TEST_F(DaysScreen, TheMorningComesBeforeDaysThatWereMissed) {
    // Ten seconds before five, the server's day is still that of the third of March.
    const Date evening(2027, 3, 4, 4, 59, 50);
    SetClock(evening);
    account.ruby = 160;
    Become();
    Enter().RightMenuCheckIn30();
    Run(0.5f);
    Day(0)->ItemSlot()->OnClick();
    Run(0.5f);
    LobbyManager::GetMonthlyPopup()->CloseCheckInResult();
    Run(0.2f);
    // The box is opened on the old day and left open while the morning comes.
    Click("Monthly/Board/MakeUp");
    ASSERT_TRUE(MessageBox::Current());
    SetClock(evening + TimeSpan::Of(0, 0, 0, 20));
    Run(0.3f);
    // He agrees only after five. Now a free gift waits for today, so nothing may be paid: the
    // rubies stay and the second day is lit up.
    MessageBox::Current()->OnClickButton3();
    Run(0.3f);
    EXPECT_FALSE(MessageBox::Current()) << "nothing is refused";
    EXPECT_EQ(Me().ruby, 160);
    EXPECT_TRUE(Day(1)->HighLight->Visible());
}

// The first seven days -----------------------------------------------------------------------------------------------

TEST_F(DaysScreen, TheSevenDaysTakeTodaysGiftByThemselves) {
    // Four days are taken, so today's gift is the fifth, at index 4.
    account.checkin7 = 4;
    Become();
    Enter();
    EXPECT_TRUE(LobbyManager::Singleton()->IconSevenDays->Visible());
    UILobbySevenDaysPopup& board = *LobbyManager::GetSevenDaysPopup();
    refusal = 500;
    // Opening the board is enough to ask for the gift. When that is refused, the day must stay lit
    // and unticked, so that the next opening asks again.
    board.Open();
    Run(0.3f);
    EXPECT_TRUE(board.highLight[4]->Visible()) << "still to be taken";
    EXPECT_FALSE(board.checkedIn[4]->Visible());
    MessageBox::Close();
    board.OnClickBack();
    refusal = 0;
    Run(0.2f);
    const size_t items = Me().Inven->getItems().size();
    board.Open();
    Run(0.3f);
    EXPECT_TRUE(board.checkedIn[4]->Visible());
    // Tomorrow's gift mustn't light up as soon as today's is taken.
    EXPECT_FALSE(board.highLight[4]->Visible() || board.highLight[5]->Visible());
    EXPECT_EQ(Me().Inven->getItems().size(), items + 1) << "a scroll has called a piece of armour";
    Run(2.2f);
    // The popup has to show the very piece that lies in the bag, so it is looked up by its key.
    EXPECT_TRUE(Me().Inven->GetItem(LobbyManager::GetCommonRewardPopup()->resultItemInfo->key));
    EXPECT_TRUE(TakeGift());
    Look("SevenDays");
    board.Open();
    // A request would lock the screen at once, so no lock means that none was made.
    EXPECT_FALSE(MessageBox::IsLock()) << "nothing is asked for twice a day";
    EXPECT_FALSE(TakeGift());
    // All seven are taken while today's check-in is still open, which alone mustn't make the board
    // ask.
    Me().checkin7 = 7;
    Me().ischeckin = 0;
    board.Open();
    EXPECT_FALSE(MessageBox::IsLock()) << "nor after the seventh day";
    Run(0.2f);
    Look("SevenDaysOver");
}

// The wheel ----------------------------------------------------------------------------------------------------------

TEST_F(DaysScreen, TheWheelGivesEachGiftOnce) {
    account.spin = 0;
    // The first turn is free; these rubies have to last for the paid ones up to the last spot.
    account.ruby = 1150;
    Become();
    // The scene is loaded and nothing is pressed, since the wheel must open by itself here.
    engine::LoadScene("Lobby2020");
    Run(0.5f);
    UILobbyLuckyPopup& board = *LobbyManager::GetLuckyPopup();
    ASSERT_TRUE(board.IsOpen()) << "a free turn waits";
    Look("Lucky");
    // While a free turn waits, neither rubies can be spent nor the wheel be reset.
    EXPECT_FALSE(board.spinByRubyButton->usable || board.resetButton->usable);
    Run(1);
    board.OnClickSpin();
    // Counted after the first tap, so the second one must leave the number as it is.
    const size_t asked = client.web.requestList.size();
    board.OnClickSpin();
    EXPECT_EQ(client.web.requestList.size(), asked) << "a second tap asks for nothing";
    Run(1);
    // Closing is ignored while the wheel turns, so the gift can't be missed.
    board.OnClickClose();
    EXPECT_TRUE(board.IsOpen() && board.isLock) << "it is turning";
    Look("LuckyTurning");
    Run(7);
    EXPECT_FALSE(board.isLock);
    EXPECT_TRUE(TakeGift());
    // One turn for each spot, the free one included. The wheel can be at AllWon afterwards only if
    // no gift came twice.
    for (int turn = 2; turn <= UILobbyLuckyPopup::Spots; ++turn) {
        board.OnClickSpinByRuby();
        Run(0.1f);
        // Stops the long turning early, so that 2.5 seconds are enough instead of seven.
        board.OnClickHurry();
        Run(2.5f);
        EXPECT_TRUE(TakeGift()) << turn;
        if (turn == 5) Look("LuckyHalf");
    }
    EXPECT_EQ(Me().spin, UILobbyLuckyPopup::AllWon);
    EXPECT_EQ(board.timeLabel->text, "");
    EXPECT_FALSE(board.spinByADButton->usable || board.spinByRubyButton->usable);
    EXPECT_TRUE(board.resetButton->usable);
    Look("LuckyAllWon");
    // The reset is asked about first. Afterwards the round starts anew, with nothing won and the
    // free button back.
    board.OnClickReset();
    MessageBox::Current()->OnClickButton2();
    Run(0.3f);
    EXPECT_EQ(Me().spin, 0);
    EXPECT_FALSE(board.isLock);
    EXPECT_TRUE(board.spinButton->object->Visible());
}

TEST_F(DaysScreen, TheWheelStopsAtWhatWasWon) {
    Become();
    Enter().OnClickSpinEvent();
    Run(0.3f);
    UILobbyLuckyPopup& board = *LobbyManager::GetLuckyPopup();
    // The order makes the wheel go to a lower and then to a higher number, so it can't rely on
    // starting from the top.
    for (const int spot : {5, 1, 9}) {
        board.Result(spot, 3);
        Run(0.1f);
        board.OnClickHurry();
        Run(3);
        // Spots count from one, the children of the wheel from zero.
        const engine::Object* won = board.spin->Child(spot - 1);
        // The y of a child's upward direction is the cosine of its tilt, so 0.999 allows about two
        // and a half degrees.
        EXPECT_GT(won->Up().y, 0.999f) << spot << " isn't under the pointer";
        TakeGift();
    }
    refusal = 500;
    // The wheel locks as soon as it asks, before any answer, and a refusal must undo that.
    board.OnClickSpinByRuby();
    EXPECT_TRUE(board.isLock);
    Run(0.3f);
    EXPECT_FALSE(board.isLock) << "a refusal leaves the wheel free";
    MessageBox::Close();
    refusal = 0;
    board.OnClickClose();
    // A result that comes while the popup is closed mustn't start the wheel.
    board.Result(4, 0);
    EXPECT_FALSE(board.isLock) << "somebody else's purchase";
}

TEST_F(DaysScreen, AnAdvertTurnsTheWheelEachHalfHour) {
    const Date now = Date::Now();
    SetClock(now);
    account.spintime = now - TimeSpan::Of(0, 0, 29, 58);
    Become();
    Enter().OnClickSpinEvent();
    AdmobManager::Singleton()->Request();
    UILobbyLuckyPopup& board = *LobbyManager::GetLuckyPopup();
    // Counted from the time that the client itself holds, so it doesn't matter how long entering
    // the lobby took.
    SetClock(Me().spinTime + TimeSpan::Of(0, 0, 29, 58));
    Run(0.1f);
    EXPECT_EQ(board.timeLabel->text, "0:02");
    // Two seconds too early, the button asks for nothing.
    board.OnClickSpinByAD();
    EXPECT_FALSE(MessageBox::IsLock());
    // Two seconds past the half hour the label stays at zero instead of counting on below it.
    SetClock(Me().spinTime + TimeSpan::Of(0, 0, 30, 2));
    Run(0.1f);
    EXPECT_EQ(board.timeLabel->text, "0:00");
    const int won = Me().spin;
    board.OnClickSpinByAD();
    Run(0.5f);
    EXPECT_TRUE(board.isLock);
    // What was won is known while the wheel still turns; the gift is shown only after it has
    // stopped.
    EXPECT_NE(Me().spin, won);
    Run(8);
    EXPECT_TRUE(TakeGift());
}

// The explorer -------------------------------------------------------------------------------------------------------

TEST_F(DaysScreen, TheExplorerBringsTreasureHome) {
    const Date start(2027, 3, 4, 12);
    SetClock(start);
    account.vip = 2;
    Become();
    Enter().LeftMenuExpeditionClick();
    Run(0.4f);
    Look("Expedition");
    const engine::Object* panel = LobbyManager::GetExpendition()->object;
    // Paths here begin at the explorer's panel, while those for Click begin one level higher, with
    // its name.
    const auto text = [panel](const char* path) { return panel->Find(path)->Get<engine::Label>()->text; };
    Click("Expedition/Area2/Start");
    // The box asks before he leaves, and only this button sends him off.
    MessageBox::Current()->OnClickButton2();
    Run(0.2f);
    EXPECT_EQ(Me().expedition, 2);
    // The clock is moved rather than his return. An hour, five minutes and nine seconds remain,
    // and the short Run uses up part of the last second, so the label already shows 08.
    SetClock(Me().expeditionTime - TimeSpan::Of(0, 1, 5, 9));
    Me().expeditionADTime = Date::Now() + TimeSpan::Of(0, 0, 4, 30);
    Run(0.05f);
    EXPECT_EQ(text("Area2/State"), "01:05:08");
    EXPECT_EQ(text("Area2/Advert/Label"), "Advert in 00:04:29");
    // One explorer serves all areas, so while he is out the others can't be started.
    EXPECT_FALSE(panel->Find("Area1/Start")->Visible() || panel->Find("Area3/Start")->Visible());
    Look("ExpeditionOut");
    LobbyManager::GetExpendition()->OnClickAD2();
    EXPECT_FALSE(MessageBox::IsLock()) << "not yet";

    // Two seconds after his return, by the time that the server gave.
    SetClock(Me().expeditionTime + TimeSpan::Of(0, 0, 0, 2));
    Run(1);
    EXPECT_EQ(text("Area2/RewardInfo/Gold"), "30,000");
    // 30,000 and a fifth of it, 6,000, make 36,000, the same sum that the claim must add below.
    EXPECT_EQ(text("Area2/Complete/Coin"), "36,000") << "with a fifth for VIP level 2";
    Look("ExpeditionHome");
    const int coins = Me().coin, rubies = Me().ruby;
    Click("Expedition/Area2/Complete");
    EXPECT_EQ(Me().coin, coins + 36000);
    EXPECT_EQ(Me().ruby, rubies + 2);
    Look("ExpeditionTreasure");
    EXPECT_TRUE(TakeGift());
    EXPECT_TRUE(panel->Find("Area3/Start")->Visible());

    // An advert is requested in advance, so that one is there when the button is pressed.
    AdmobManager::Singleton()->Request();
    Click("Expedition/Area3/Start");
    MessageBox::Current()->OnClickButton2();
    Run(0.2f);
    LobbyManager::GetExpendition()->OnClickAD3();
    Run(0.5f);
    EXPECT_EQ(Me().expedition, 0) << "an advert brings him home at once";
    EXPECT_TRUE(TakeGift());
    LobbyManager::GetExpendition()->OnClickHelp();
    Run(0.2f);
    Look("ExpeditionHelp");
    LobbyManager::Singleton()->OnClickBack();
    Run(0.2f);
    EXPECT_TRUE(LobbyManager::GetExpendition()->IsOpen()) << "the back key closes the rules alone";
}

TEST_F(DaysScreen, TimesAreRightAgainWhenTheClockWasSet) {
    // Sent without opening the panel, as only the time of his return matters here.
    client.web.ExpeditionStart(1);
    EXPECT_EQ(Talk(), 200);
    Enter();
    const Date home = Me().expeditionTime;
    // Nine hours forward and then nine back, so both directions are tried and the second round
    // ends near the real time again.
    for (const int hours : {9, -9}) {
        Me().expeditionTime = home - TimeSpan::Of(0, 2, 0, 0);  // as it was by another clock
        Run(1);
        // The wrong time must survive a second in which the clock runs evenly; only a jump makes
        // the client ask the server again.
        EXPECT_LT(Me().expeditionTime, home - TimeSpan::Of(0, 1, 0, 0)) << "nobody asks without a reason";
        SetClock(Date::Now() + TimeSpan::Of(0, hours, 0, 0));
        Run(1);
        EXPECT_LT(home - Me().expeditionTime, TimeSpan::Of(0, 0, 0, 5));
    }
}

// A week -------------------------------------------------------------------------------------------------------------

namespace {

/// What an account may still do today, as the client knows it.
std::string Today() {
    // All counts go into one text, so two moments can be compared at once and a failure shows both
    // in full.
    const MyInfo& me = *MyInfo::Singleton();
    const MonthlyState& month = *MonthlyState::Singleton();
    std::string text = engine::Format("seven {0}/{1} month {2} {3} {4} adverts {5}", me.checkin7, me.ischeckin,
                                      month.curCnt, month.isCheck, month.isVIPCheck, me.adPost);
    text += engine::Format(" arena {0} challenges {1} {2} keys {3} {4} bought {5} {6}", me.arena->count, me.gloryCount,
                           me.crytalCaveCount, me.mkey, me.mkrewad, me.coinCounter, me.energyCounter);
    text += " quests";
    for (const QuestData& quest : QuestManager::Singleton()->dailyQuest)
        text += " " + engine::ToText(quest.current);
    return text;
}

}  // namespace

/// He stays in the lobby from the end of one month into the next one. The server's day begins at 5 in the morning.
TEST_F(DaysScreen, AWeekPasses) {
    // The evening before the first morning of the loop, so that the client signs in on the old
    // day.
    SetClock(Date(2027, 2, 25, 20));
    account.vip = 1;
    Become();
    LobbyManager& lobby = Enter();
    // Day 0 is the 26th of February and day 3 the first of March, as February 2027 has 28 days.
    // The eighth round goes one beyond the seven gifts.
    for (int day = 0; day < 8; ++day) {
        SetClock(Date(2027, 2, 26, 4, 59, 59) + TimeSpan::Of(day, 0, 0, 0));
        Run(0.2f);
        // This stage has no plays left and one refill bought, so the morning has to restore the
        // plays and forget the refill.
        StageData& elite = DungeonManager::Singleton()->getDungeon(0)->stageList[2];
        elite.restCount = 0;
        elite.initCount = 1;
        // Taken one second before five; the Run below crosses the hour.
        const std::string evening = Today();
        Run(2);
        // On day 2 two February days have been attended, on day 3 none of March, and on day 7
        // four.
        const int attended = day < 3 ? day : day - 3;  // from the first of March on anew
        SCOPED_TRACE("day " + engine::ToText(day) + ", evening: " + evening + ", morning: " + Today());
        EXPECT_TRUE(lobby.IconCheckin->Visible());
        EXPECT_EQ(lobby.IconSevenDays->Visible(), day < 7);
        EXPECT_EQ(Month().curCnt, attended);
        EXPECT_EQ(Month().maxCnt, day < 3 ? 28 : 31);
        EXPECT_EQ(Me().adPost, 0);
        EXPECT_EQ(elite.restCount, Prices::ElitePlays) << "without paying for them";
        EXPECT_EQ(elite.initCount, 0);
        EXPECT_EQ(QuestManager::Singleton()->dailyQuest[QuestData::Expedition].current, 0);

        // Whoever signs in this morning finds the same as who has stayed.
        const std::string stayed = Today();
        // Asks the server for the whole account again. If the client had renewed its counts
        // differently from the server, the two texts would differ here.
        client.web.UserInfo();
        Run(0.2f);
        EXPECT_EQ(Today(), stayed);

        const int coins = Me().coin, rubies = Me().ruby;
        const ItemInfo& gift = *ItemManager::Singleton()->getMonthlyItem(attended);
        lobby.RightMenuCheckIn30();
        Run(0.4f);
        Day(attended)->ItemSlot()->OnClick();
        Run(0.3f);
        // The gift's level is the VIP level from which it pays twice, and this account has level
        // 1.
        const int times = gift.level == 1 ? 2 : 1;  // his VIP level
        // Coins and rubies are both checked on every day, so a gift of another kind must leave
        // both as they were.
        EXPECT_EQ(Me().coin - coins, gift.code == ItemInfo::Coin ? times * gift.count : 0);
        EXPECT_EQ(Me().ruby - rubies, gift.code == ItemInfo::Ruby ? times * gift.count : 0);
        EXPECT_EQ(Month().curCnt, attended + 1);
        LobbyManager::GetMonthlyPopup()->CloseCheckInResult();
        LobbyManager::GetMonthlyPopup()->OnClickClose();

        lobby.RightMenuSevenDays();
        EXPECT_EQ(TakeGift(), day < 7) << "the eighth day brings nothing";
        // Close tells whether there was a box, so this line also clears the screen for what
        // follows.
        EXPECT_EQ(MessageBox::Close(), day == 7) << "and a box says so";
        EXPECT_EQ(Me().checkin7, std::min(day + 1, 7));
        LobbyManager::GetSevenDaysPopup()->OnClickClose();

        lobby.LeftMenuExpeditionClick();
        Run(0.3f);
        Click("Expedition/Area1/Start");
        MessageBox::Current()->OnClickButton2();
        Run(0.2f);
        // Five seconds more than the hour that the first area takes.
        SetClock(Date::Now() + TimeSpan::Of(0, 1, 0, 5));
        Run(0.1f);
        Click("Expedition/Area1/Complete");
        EXPECT_TRUE(TakeGift());
        EXPECT_GT(QuestManager::Singleton()->dailyQuest[QuestData::Expedition].current, 0);
        lobby.OnClickHome();
        Run(0.3f);
        // Everything was taken this morning, so the icons that call for it have to be gone.
        EXPECT_FALSE(lobby.IconCheckin->Visible());
        EXPECT_FALSE(lobby.IconSevenDays->Visible());

        // In the afternoon nothing of it comes again.
        SetClock(Date(2027, 2, 26, 15) + TimeSpan::Of(day, 0, 0, 0));
        Run(0.2f);
        const std::string before = Today();
        // It is still the same server day, so opening both boards again mustn't take or count
        // anything.
        lobby.RightMenuCheckIn30();
        lobby.RightMenuSevenDays();
        Run(0.4f);
        EXPECT_EQ(Today(), before);
        LobbyManager::GetMonthlyPopup()->OnClickClose();
        LobbyManager::GetSevenDaysPopup()->OnClickClose();
        Run(0.2f);
    }
}

/// Whoever waits for the morning before a panel sees what it brings.
TEST_F(DaysScreen, TheMorningShowsOnTheOpenPanel) {
    // Twenty seconds are added to this below, which leads from ten seconds before the new day to
    // ten after it.
    const Date evening(2027, 3, 3, 4, 59, 50);
    SetClock(evening);
    account.morning = Date(2027, 3, 3, 5);
    account.arenaLeft = account.gloryLeft = 0;
    account.level = 25;
    // All three plays were used on the server's day that is still running, which began at five on
    // the second. The record counts stages from one, whereas SetStage below counts from zero.
    StageRecord boss{.usn = account.usn, .stage = 3, .elite = 3, .plays = 3, .day = Date(2027, 3, 2, 5)};
    server.database.Save(boss);
    const auto openStage = [](LobbyManager& lobby) {
        lobby.OnClickModeSelectCampaign();
        DungeonManager::Singleton()->SetDungeon(0);
        DungeonManager::Singleton()->SetStage(2);
        lobby.campaignPanel->level = 1;
        lobby.campaignPanel->OpenStageInfo();
    };
    // The function takes the lobby by reference, so a member function of LobbyManager fits in as
    // well as the lambda.
    const struct {
        std::function<void(LobbyManager&)> open;
        const char *label, *before, *after;
    } cases[] = {
        {&LobbyManager::OnClickModeSelectArena, "Arena/Count", "0 / 3", "3 / 3"},
        {&LobbyManager::OnClickModeSelectChallenge, "Challenge/SelectMode/Area1/Bottom/Info/Count", "0/5", "5/5"},
        {openStage, "CampaignMap/StageInfo/StageInfo/ChancesLeft/Label", "0/3", "3/3"}};
    for (const auto& each : cases) {
        // The case before has moved the clock past five, so each one goes back and signs in anew.
        SetClock(evening);
        Become();
        LobbyManager& lobby = Enter();
        each.open(lobby);
        Run(0.3f);
        // The label is found once and read again after the morning. The panel isn't reopened, so
        // it has to renew this text by itself.
        const auto* label = lobby.object->Find(each.label)->Get<engine::Label>();
        EXPECT_TRUE(label->text.ends_with(each.before)) << label->text;
        SetClock(evening + TimeSpan::Of(0, 0, 0, 20));
        Run(0.3f);
        EXPECT_TRUE(label->text.ends_with(each.after)) << label->text;
    }
}
