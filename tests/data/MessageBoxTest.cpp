/*
 * Plays the message box as a user would, with taps, keys and passing time on a headless screen,
 * and notes the answers that reach the caller. One box is current at a time, and a new Create,
 * Offer or Lock takes it over; most tests are about what then becomes of the former use and its
 * delegate. A running search for opponents is the exception that returns after a notice. Others
 * cover countdowns, the counter for selling items, prices, and the short notices of the lobby.
 */
#include "engine/interface/Controls.h"
#include "engine/interface/Widgets.h"
#include "ui/MessageBox.h"

#include <gtest/gtest.h>

#include <optional>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/ZKLocalization.h"
#include "engine/scene/Scene.h"
#include "engine/system/Input.h"
#include "lobby/LobbyManager.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "support/Screen.h"
#include "ui/UILobbyInfoMsg.h"

namespace {

struct MessageBoxTest : testing::Test {
    Screen screen;
    std::vector<int> answers;

    MessageBoxTest() {
        RegisterRooms();
        ZKLocalization::SetLanguage(ZKLocalization::English);
    }

    // The delegate writes into the fixture, so the order and number of answers can be compared
    // afterwards.
    MessageBox::MessageBoxDelegate Note() {
        return [this](int answer) { answers.push_back(answer); };
    }
    void Offer(MessageBox::ButtonMode mode, int amount = 0) {
        MessageBox::Create("Notice", "Buy it?", "", 2, amount, 60, false, mode, Note());
    }
    /// A finger on that part of the open box, as the player would use it.
    void Tap(std::string_view part) {
        screen.Frame(0.3f);  // he has read it
        // The part's position is in world space, while Tap of the screen takes units of the
        // interface root, hence the conversion.
        const engine::Vector3 place = MessageBox::Current()->object->Find(part)->Position();
        const engine::Vector3 units = screen.root->object->ToLocalPoint(place);
        screen.Tap({units.x, units.y});
    }
    // These two helpers need an open box that has the part; they don't check for either.
    static bool Shows(std::string_view part) { return MessageBox::Current()->object->Find(part)->Shown(); }
    static std::string TextOf(std::string_view part) {
        return MessageBox::Current()->object->Find(part)->Get<engine::Label>()->text;
    }
};

}  // namespace

TEST_F(MessageBoxTest, AnswersWithTheButtonThatWasPressed) {
    // The left button answers 0, the right one 1 and Close -1. An offer answers 1 from its single
    // button, and the two coin packs answer 1 and 2.
    const struct {
        MessageBox::ButtonMode mode;
        const char* button;
        int answer;
    } cases[] = {
        {MessageBox::MB_OK, "Button2", 1},          {MessageBox::MB_OK, "Close", -1},
        {MessageBox::MB_YESNO, "Button1", 0},       {MessageBox::MB_YESNO, "Button2", 1},
        {MessageBox::MB_YESNO_COUNT, "Button2", 1}, {MessageBox::MB_WAITING, "Close", -1},
        {MessageBox::MB_BUY, "Button3", 1},         {MessageBox::MB_COIN_BUY, "BtnOne", 1},
        {MessageBox::MB_COIN_BUY, "BtnLarge", 2},
    };
    for (const auto& each : cases) {
        const bool isOffer = each.mode == MessageBox::MB_BUY || each.mode == MessageBox::MB_COIN_BUY;
        isOffer ? Offer(each.mode) : MessageBox::Create("Notice", "msg8", "", each.mode, Note());
        Tap(each.button);
        // Comparing the whole list also proves that the answer came once only.
        EXPECT_EQ(answers, std::vector{each.answer}) << each.mode << each.button;
        EXPECT_EQ(MessageBox::Current(), nullptr);
        answers.clear();
    }
}

TEST_F(MessageBoxTest, ReturnPressesTheMainButtonButNotInTheFrameThatOpenedIt) {
    const auto press = [this] {
        // Pressing and releasing take a frame each, so one press spans two frames.
        for (const bool isDown : {true, false}) {
            engine::Input::FeedKey(engine::Key::Enter, isDown);
            screen.Frame();
        }
    };
    for (const auto mode : {MessageBox::MB_OK, MessageBox::MB_BUY, MessageBox::MB_COIN_BUY}) {
        mode == MessageBox::MB_OK ? MessageBox::Create("Notice", "msg8", "", mode, Note()) : Offer(mode);
        // This press reaches the box in the frame it opened and has to be ignored. Otherwise the
        // key that caused the box would also answer it.
        press();
        EXPECT_TRUE(answers.empty()) << mode;
        press();
        EXPECT_EQ(answers.size(), mode == MessageBox::MB_COIN_BUY ? 0u : 1u) << mode << ": a choice is the player's";
        // The box with the coin packs is still open here, so it is closed and its traces are
        // cleared before the next mode.
        MessageBox::Close();
        answers.clear();
    }

    auto* line = engine::Object::Make("Chat", screen.root->object)->Add<engine::InputField>();
    screen.Frame();
    line->Select(true);
    Offer(MessageBox::MB_BUY);
    // With this frame the box is no longer new, so the press below is ignored because of the
    // selected line and for no other reason.
    screen.Frame();
    press();
    EXPECT_TRUE(answers.empty()) << "Return ends the line that was being typed";
    press();
    EXPECT_EQ(answers.size(), 1u);
}

TEST(MessageBox, CanBeClosedAtTheRightOfEveryWindow) {
    for (const int width : {960, 1280, 1680}) {
        // Every width needs an application of its own, which is why this test does without the
        // fixture.
        engine::App app({.headless = true, .width = width});
        Screen screen(app);
        RegisterRooms();
        // The shift is static and not part of a box. It is set before the box is made and taken
        // back at the end, or it would carry over to the next width.
        MessageBox::ShiftRight(true);
        MessageBox::Create("Search", "Searching for game...", "", MessageBox::MB_WAITING);
        const engine::Object* close = MessageBox::Current()->object->Find("Close");
        // This point lies 24 units to the right of the button's centre and must still be within
        // half the root's width.
        const float corner = screen.root->object->ToLocalPoint(close->Position()).x + 24;
        EXPECT_LE(corner, screen.root->Width() / 2) << width;
        EXPECT_GT(corner, 312) << width << ": still to the right";
        MessageBox::ShiftRight(false);
        MessageBox::Close();
    }
}

TEST_F(MessageBoxTest, KeepsTouchesFromTheScreenBelow) {
    int clicks = 0;
    // The button lies exactly where the taps go, so the count shows whether a touch got through.
    screen.Box("Below", {500, 300})->Add<engine::Button>()->click.Add([&](auto*) { ++clicks; });
    // Even a lock that shows nothing has to catch the touch.
    MessageBox::LockHidden();
    screen.Tap({500, 300});
    EXPECT_EQ(clicks, 0);
    MessageBox::Unlock();
    screen.Frame(0.3f);
    screen.Tap({500, 300});
    EXPECT_EQ(clicks, 1);
}

TEST_F(MessageBoxTest, OneUnlockEndsLocksAndNothingElse) {
    EXPECT_FALSE(MessageBox::Close());
    MessageBox::Lock();
    MessageBox::Lock();
    // Close reports that something is open, but it doesn't end a lock; only Unlock does. The two
    // locks above need just one Unlock, since they are not counted.
    EXPECT_TRUE(MessageBox::Close());
    EXPECT_TRUE(MessageBox::IsLock());
    MessageBox::Unlock();
    EXPECT_EQ(MessageBox::Current(), nullptr);

    MessageBox::Lock();
    MessageBox::Create("Notice", "msg8", "", MessageBox::MB_OK, Note());
    // The notice has taken over from the lock, so this Unlock has nothing to end and must leave
    // the notice open.
    MessageBox::Unlock();
    ASSERT_TRUE(MessageBox::Current());
    EXPECT_TRUE(Shows("Title"));
    EXPECT_EQ(TextOf("Title"), "Notice");
    // The other way round, a lock replaces the notice. Its caller gets -1, as if the box had been
    // closed, and the Unlock below doesn't bring it back.
    MessageBox::Lock();
    EXPECT_FALSE(Shows("Title"));
    MessageBox::Unlock();
    EXPECT_EQ(answers, std::vector{-1});
}

TEST_F(MessageBoxTest, AnAnswerMayOpenTheNextBox) {
    // The second box is opened from within the first one's answer. Closing the first must
    // therefore not take the second with it or lose its delegate.
    MessageBox::Create("Notice", "First", "", MessageBox::MB_YESNO,
                       [this](int) { MessageBox::Create("Notice", "Second", "", MessageBox::MB_OK, "Go", Note()); });
    Tap("Button2");
    ASSERT_TRUE(MessageBox::Current());
    EXPECT_EQ(TextOf("Description"), "Second");
    EXPECT_EQ(TextOf("Button2/Label"), "Go");
    Tap("Button2");
    EXPECT_EQ(answers, std::vector{1});
}

TEST_F(MessageBoxTest, OnlyTheSearchForOpponentsComesBack) {
    const auto search = [this] { MessageBox::Create("Search", "", "", MessageBox::MB_WAITING, Note()); };
    const auto isSearching = [] {
        return MessageBox::Current() && MessageBox::Current()->buttonMode == MessageBox::MB_WAITING;
    };
    search();
    screen.Frame(20);
    // The second notice replaces the first, and the search behind them must survive both.
    for (const char* notice : {"First", "Second"}) {
        MessageBox::Create("Notice", notice, "", MessageBox::MB_OK, [](int) {});
        screen.Frame(1);
        EXPECT_FALSE(isSearching());
    }
    Tap("Button2");
    ASSERT_TRUE(isSearching());
    screen.Frame(1);
    EXPECT_TRUE(Shows("WaitTime"));
    // The clock ran on behind the notices: 20 seconds, 1 for each notice, 0.3 in Tap and 1 more
    // make 23.3.
    EXPECT_EQ(TextOf("WaitTime"), "If others are online: 00:30\nWaiting for 00:23") << "it has gone on";
    // A lock that comes and goes must not be taken for the player giving up.
    MessageBox::Lock();
    MessageBox::Unlock();
    EXPECT_TRUE(answers.empty()) << "nobody has called it off";
    Tap("Close");
    // The exchange also empties the list, so the last check of the test sees later answers only.
    EXPECT_EQ(std::exchange(answers, {}), std::vector{-1});

    // A search waiting behind a notice must not return once a game was found or EndSearch was
    // called. After the top box is closed nothing may be left.
    for (const bool isFound : {true, false}) {  // its end, whatever is read at that moment
        search();
        MessageBox::Create("Notice", "Try again?", "", MessageBox::MB_OK);
        if (isFound)
            MessageBox::Create("Game found.", "", "", MessageBox::MB_YESNO_COUNT, nullptr);
        else
            MessageBox::EndSearch();
        EXPECT_TRUE(MessageBox::Close());
        EXPECT_FALSE(MessageBox::Current()) << isFound;
    }
    search();
    // Here the search itself is on show. It closes at once, and its delegate is not called.
    MessageBox::EndSearch();
    EXPECT_FALSE(MessageBox::Current());
    EXPECT_TRUE(answers.empty());
}

// The coroutine rests at each question until the box is answered. The list is passed as a pointer
// and has to outlive the task. If the task is cut while waiting, the lines after co_await don't
// run.
static engine::Task AskTwice(std::vector<int>* answers) {
    for (const char* question : {"First?", "Second?"}) {
        const int answer = co_await MessageBox::Ask("Notice", question, "", MessageBox::MB_YESNO);
        answers->push_back(answer);
    }
}

TEST_F(MessageBoxTest, WhoAwaitsAQuestionGoesOnWithItsAnswerAlone) {
    const auto asking = engine::Start(screen.root, AskTwice(&answers));
    Tap("Button2");
    EXPECT_EQ(answers, std::vector{1});
    EXPECT_EQ(TextOf("Description"), "Second?");
    Offer(MessageBox::MB_BUY);  // takes the box over
    // A frame passes before the task is asked whether it was cut.
    screen.Frame();
    EXPECT_TRUE(asking.WasCut()) << "nobody will answer that one";
    Tap("Button3");
    // The second 1 comes from the offer's delegate. The task added only the first, because its
    // second question was never answered.
    EXPECT_EQ(answers, (std::vector{1, 1}));
}

TEST_F(MessageBoxTest, ANewUseShowsNothingOfTheFormerOne) {
    // Starting from a lock shows that the offer also clears what the lock displayed.
    MessageBox::Lock();
    Offer(MessageBox::MB_COIN_BUY);
    EXPECT_TRUE(Shows("Title") && Shows("Description") && Shows("BtnOne") && Shows("CoinLarge"));
    EXPECT_FALSE(Shows("Waiting"));
    MessageBox::Create("Notice", "Shop closed", "", MessageBox::MB_OK);
    EXPECT_FALSE(Shows("BtnOne") || Shows("BtnLarge") || Shows("CoinOne") || Shows("CoinLarge"));
    Tap("Button2");
    // The notice has no delegate of its own. The purchase's delegate must be gone by now, or
    // pressing OK would count as buying.
    EXPECT_EQ(answers, std::vector<int>{}) << "a notice answered a purchase";
}

TEST_F(MessageBoxTest, ANoticeNeverAnswersAQuestion) {
    // The question is replaced once directly and once with a lock in between; its delegate must
    // not survive either way.
    for (const bool isLocked : {false, true}) {
        MessageBox::Create("Notice", "Sell it?", "", MessageBox::MB_YESNO, Note());
        if (isLocked) MessageBox::Lock();
        MessageBox::Create("Notice", "Shop closed", "", MessageBox::MB_OK);
        Tap("Button2");
        EXPECT_EQ(answers, std::vector<int>{}) << isLocked;
    }
    // A notice differs from a question: it has a single outcome, so its delegate is kept when
    // another notice replaces it and runs when that one is confirmed.
    MessageBox::Create("Notice", "The line is lost", "", MessageBox::MB_OK, Note());
    MessageBox::Create("Notice", "Shop closed", "", MessageBox::MB_OK);
    Tap("Button2");
    EXPECT_EQ(answers, std::vector{1}) << "what a notice leads to still comes";
}

TEST_F(MessageBoxTest, PricesThatCannotBePaidAreRed) {
    // With 100 rubies the price of 50 can be paid and stays plain, while 4,500 can't and gets the
    // red colour tag.
    MyInfo::Singleton()->ruby = 100;
    MyInfo::Singleton()->CoinPrice = 50;
    MyInfo::Singleton()->lCoinPrice = 4500;
    Offer(MessageBox::MB_COIN_BUY);
    EXPECT_EQ(TextOf("BtnOne/Label"), "50");
    EXPECT_EQ(TextOf("BtnLarge/Label"), "[FF594D]4,500");
    EXPECT_EQ(TextOf("CoinLarge"), "150,000");
    Offer(MessageBox::MB_BUY);
    // An amount of 0 hides the line instead of showing a zero.
    EXPECT_FALSE(Shows("Target"));
    Offer(MessageBox::MB_BUY, 1200);
    EXPECT_EQ(TextOf("Target"), "1,200");
}

TEST_F(MessageBoxTest, TellsHowLongTheSearchTakes) {
    MessageBox::Create("Notice", "Search", "", MessageBox::MB_WAITING, Note());
    // The estimate starts at 30 seconds and grows by 20 when the wait comes within about 5 seconds
    // of it: still 00:30 at 24.5 seconds, 00:50 at 25.5 and 01:10 at 45.5.
    const std::pair<float, const char*> expected[] = {{24.5f, "If others are online: 00:30\nWaiting for 00:24"},
                                                      {25.5f, "If others are online: 00:50\nWaiting for 00:25"},
                                                      {45.5f, "If others are online: 01:10\nWaiting for 00:45"}};
    float now = 0;
    for (const auto& [time, text] : expected) {
        // The time runs on from row to row. Steps of a quarter second are exact in binary, so no
        // rounding error adds up over the 300 seconds.
        for (; now < time; now += 0.25f)
            screen.Frame(0.25f);
        EXPECT_EQ(TextOf("WaitTime"), text);
    }
    for (; now < 299.5f; now += 0.25f)
        screen.Frame(0.25f);
    EXPECT_TRUE(answers.empty());
    // Four steps lead from 299.5 to 300.5 seconds. The search gives up after five minutes, with 99
    // as its answer.
    screen.app.Run(4, 0.25f);
    EXPECT_EQ(answers, std::vector{99});
}

TEST_F(MessageBoxTest, ClosesItselfInTime) {
    MessageBox::Create("Notice", "Found", "", MessageBox::MB_YESNO_COUNT, Note());
    // Ten seconds use up half of the bar, so the whole countdown takes 20. The next 39 steps end
    // at 19.75 seconds, and two more pass the limit, which answers 0 like the left button.
    screen.app.Run(40, 0.25f);
    EXPECT_NEAR(MessageBox::Current()->counting->fill, 0.5f, 0.02f);
    screen.app.Run(39, 0.25f);
    EXPECT_TRUE(answers.empty());
    screen.app.Run(2, 0.25f);
    EXPECT_EQ(answers, std::vector{0});

    MessageBox::Create("Notice", "Saved", "", MessageBox::MB_CLOSE_COUNT, Note());
    screen.app.Run(4, 0.25f);
    EXPECT_TRUE(MessageBox::Current());
    // This box stays for a full second and closes in the frame after it, also with 0.
    screen.Frame();
    EXPECT_EQ(answers, (std::vector{0, 0}));
}

TEST_F(MessageBoxTest, CountsWhatIsSold) {
    // The box reads the limit and the item from this shared sale and writes the chosen count back
    // to it.
    UILobbyItemPopup::Sale& sale = *UILobbyItemPopup::sale;
    sale.curMaxCnt = 3;
    sale.curItem = std::make_shared<ItemInfo>();
    sale.curItem->code = 1;  // 200 coins each
    MessageBox::Create("Notice", "msg26", "", MessageBox::MB_OK_CNT);
    // The count goes round: back from 1 leads to the limit of 3, and forward from there to 1
    // again. Three pieces at 200 coins make the 600 in the text.
    Tap("Count/Previous");
    EXPECT_EQ(TextOf("Count/Number"), "3");
    EXPECT_EQ(sale.curSellCnt, 3);
    EXPECT_NE(TextOf("Description").find("600"), std::string::npos);
    Tap("Count/Next");
    EXPECT_EQ(sale.curSellCnt, 1);

    sale.curMaxCnt = 100;  // the longer a button is held, the quicker it counts
    MessageBox::Create("Notice", "msg26", "", MessageBox::MB_OK_CNT);
    // The handler is called directly and starts a hold that lasts until OnReleaseNext, while the
    // frames below let the time pass.
    MessageBox::Current()->OnClickNext();
    // Least counts after so many seconds. From 1.3 to 2.0 seconds the count has to climb from 6 to
    // 50, so the steps must quicken.
    const std::pair<float, int> held[] = {{0.4f, 2}, {0.6f, 3}, {1.3f, 6}, {2.0f, 50}};
    float now = 0;
    for (const auto& [time, least] : held) {
        for (; now < time; now += 0.01f)
            screen.Frame(0.01f);
        EXPECT_GE(sale.curSellCnt, least) << time;
    }
    MessageBox::Current()->OnReleaseNext();
    // Once the button is released, the count must stay the same for the whole second that follows.
    screen.Frame(0.3f);
    const int last = sale.curSellCnt;
    screen.app.Run(4, 0.25f);
    EXPECT_EQ(sale.curSellCnt, last);

    sale.curMaxCnt = 2;
    MessageBox::Create("Notice", "msg26", "", MessageBox::MB_OK_CNT);
    // The last box counted to 50 or more, but only 2 pieces may be sold now, so the new box must
    // neither show nor store a higher count.
    EXPECT_EQ(TextOf("Count/Number"), "2");
    EXPECT_EQ(sale.curSellCnt, 2);
}

TEST_F(MessageBoxTest, NeedsAnInterface) {
    screen.root->object->Destroy();
    // The frame completes the removal of the root. After that Create has nowhere to put a box and
    // must return without one.
    screen.Frame();
    MessageBox::Create("Notice", "msg8", "", MessageBox::MB_OK, Note());
    EXPECT_EQ(MessageBox::Current(), nullptr);
    EXPECT_FALSE(MessageBox::Close());
}

TEST_F(MessageBoxTest, ShortNoticesFadeAndGiveWayToNewerOnes) {
    UILobbyInfoMsg::Popup("Notice", 0);  // outside the lobby
    auto* lobby = engine::Object::Make("LobbyManager")->Add<LobbyManager>();
    engine::Object* notice = engine::Instantiate("Lobby/InfoMessage", screen.root->object);
    lobby->infoMsg = notice->Get<UILobbyInfoMsg>();
    // Measures how long a notice stays fully opaque, in steps of 0.1 seconds and for at most 100
    // frames. It checks first that a new text restores full opacity, even while the former one is
    // fading.
    const auto secondsSeen = [&](const std::string& text) {
        UILobbyInfoMsg::Popup(text, 0);
        EXPECT_EQ(engine::GetAlpha(notice), 1);
        EXPECT_EQ(lobby->infoMsg->msg->text, text);
        int frames = 0;
        while (engine::GetAlpha(notice) == 1 && ++frames < 100)
            screen.Frame(0.1f);
        return static_cast<float>(frames) / 10;
    };
    EXPECT_GT(secondsSeen("Not yet"), 1);
    // The longer text has to stay longer, more than 2.5 seconds compared with more than 1.
    EXPECT_GT(secondsSeen("Win the first area of the campaign, then the elite stages open."), 2.5f) << "it is read";
    // The fade had already begun when the measuring stopped; 0.8 seconds later the text must be
    // hidden and not merely transparent.
    screen.app.Run(8, 0.1f);
    EXPECT_FALSE(lobby->infoMsg->msg->object->Shown());
}
