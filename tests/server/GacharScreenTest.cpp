/*
 * Walks through the shop where cards are drawn from books, by tapping a running lobby, and checks
 * that each purchase is paid once. The fixture fills the account, enters the lobby and opens the
 * panel. A visit goes from SelectBook to SelectCount, with OpenBook, and on to Result, with Watch.
 * Balances are compared between MyInfo, which the client shows, and the account that Held returns.
 * Time passes in Run and Until, so the tests decide at which moment of the drawing something
 * happens.
 */
#include <algorithm>
#include <array>

#include "LobbyVisit.h"
#include "account/AdmobManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/ShopStates.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/system/Input.h"
#include "engine/system/Services.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/items/ItemWords.h"
#include "lobby/shop/UILobbyGachar.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "support/Pupil.h"

namespace {

struct GacharScreen : LobbyVisit {
    GacharScreen() {
        // The account is filled before Enter, so that the lobby starts with these riches and there
        // is room for all the cards.
        account.ruby = 20'000;
        account.coin = 1'000'000;
        account.inven = 200;
        Enter().LeftMenuGacharClick();
        Run(0.3f);
        panel = LobbyManager::GetGacharPanel();
    }
    // Find is followed without a check, so the part has to exist in the panel, shown or hidden.
    bool IsThere(const char* part) const { return panel->object->Find(part)->Shown(); }
    // Books count from 0 but their containers from 1: OpenBook(1) taps Container2.
    void OpenBook(int book) {
        EXPECT_TRUE(Tap(panel, "SelectBook/Container" + std::to_string(book + 1)));
        EXPECT_TRUE(Until([&] { return IsThere("SelectCount"); }, 3));
    }
    /// Watches until the last card, and greets every champion.
    void Watch(const std::string& pictures = "") {
        // At most 600 steps of 0.1, which is 60 seconds of play, so a drawing that hangs fails the
        // test instead of stopping it.
        for (int i = 0; i < 600 && !IsThere("Result/AcceptButton"); ++i) {
            // Takes a picture in one step of seven: 3, 10, 17 and so on. Adding 100 gives all the
            // numbers three digits, so the files sort in the order of time.
            if (i % 7 == 3 && !pictures.empty()) Keep(pictures + std::to_string(100 + i));
            Run(0.1f);
            LobbyManager::GetChampEffectPopup()->OnClickBack();
        }
        EXPECT_TRUE(IsThere("Result/AcceptButton"));
        Run(0.5f);
    }

    UILobbyGachar* panel = nullptr;
    MyInfo& me = *MyInfo::Singleton();
};

}  // namespace

TEST_F(GacharScreen, TenCardsArePaidOnceAndAllOfThemAreKept) {
    Keep("Gachar 0 books");
    app.SetSize(960, 720);
    // The panel needs a few frames to arrange itself in the new size before its layout is judged.
    Run(0.2f);
    EXPECT_EQ(LayoutFaults(panel->object), "");
    Keep("Gachar 0 books narrow", 960, 720);
    app.SetSize(1280, 720);
    for (int book = 0; book < 4; ++book) {
        // Each book is opened in another language, so that the layout is tried with all four kinds
        // of text.
        ZKLocalization::SetLanguage(std::array{ZKLocalization::Korean, ZKLocalization::English, ZKLocalization::Chinese,
                                               ZKLocalization::Japanease}[static_cast<size_t>(book)]);
        OpenBook(book);
        if (book == 1) Keep("Gachar 1 count");
        EXPECT_EQ(LayoutFaults(panel->object), "");
        const Prices::Book& prices = Prices::books[book];
        const int rubies = me.ruby, coins = me.coin;
        EXPECT_TRUE(Tap(panel, "SelectCount/TenButton"));
        // Calls the handler directly, right after the tap has started the purchase. The balances
        // below have to show a single price.
        panel->OnClickTenButton();  // a second finger
        Watch(book == 1 ? "Gachar 2 cards " : "");
        EXPECT_EQ(LayoutFaults(panel->object), "");
        Keep("Gachar 3 ten of book " + std::to_string(book));
        // A book costs either rubies or coins, and the other balance must not move.
        EXPECT_EQ(rubies - me.ruby, prices.isRuby ? prices.price : 0) << book;
        EXPECT_EQ(coins - me.coin, prices.isRuby ? 0 : prices.price) << book;
        EXPECT_EQ(Held().ruby, me.ruby);
        EXPECT_EQ(Held().coin, me.coin);
        EXPECT_TRUE(Tap(panel, "Result/AcceptButton"));
        Run(0.2f);
    }
}

TEST_F(GacharScreen, AFreeCardComesAfterAWholeAdvertAndOnlyOnce) {
    AdmobManager::Singleton()->Init();
    AdmobManager::Singleton()->Request();
    Run(1);
    OpenBook(1);
    // The advert ends without a reward: no card is drawn, no message appears, and the choice of
    // the count stays open.
    engine::Ad::Set().rewards = false;
    EXPECT_TRUE(Tap(panel, "SelectCount/OneButton"));
    Run(0.5f);
    EXPECT_FALSE(MessageBox::Current());
    EXPECT_TRUE(IsThere("SelectCount"));

    engine::Ad::Set().rewards = true;
    Run(1);
    const int rubies = me.ruby;
    EXPECT_TRUE(Tap(panel, "SelectCount/OneButton"));
    Watch();
    Keep("Gachar 3 one");
    // The free card is used up, so one more is not offered.
    EXPECT_FALSE(IsThere("Result/OneMoreButton"));
    EXPECT_EQ(Held().gachar, 1);
    EXPECT_EQ(me.ruby, rubies);
    EXPECT_TRUE(Tap(panel, "Result/AcceptButton"));
    EXPECT_FALSE(IsThere("SelectBook/Container2/Plate/Badge"));
    OpenBook(1);
    Keep("Gachar 4 wait");
    // Tap reports failure here, for the button cannot be pressed while the next free card is
    // awaited.
    EXPECT_FALSE(Tap(panel, "SelectCount/OneButton"));
    EXPECT_EQ(LayoutFaults(panel->object), "");
}

TEST_F(GacharScreen, NothingIsLockedOrPaidTwiceWhateverHappens) {
    OpenBook(1);
    const int rubies = me.ruby, price = Prices::books[1].price;

    // Holds for one command: the purchase further down succeeds without its being cleared.
    refusal = 500;
    EXPECT_TRUE(Tap(panel, "SelectCount/TenButton"));
    Run(0.4f);
    ASSERT_TRUE(MessageBox::Current()) << "the refusal is told";
    EXPECT_FALSE(MessageBox::IsLock());
    MessageBox::Close();
    EXPECT_TRUE(IsThere("SelectCount"));
    EXPECT_EQ(me.ruby, rubies);

    lostAnswers = 2;  // the server has sold them, and is asked again
    EXPECT_TRUE(Tap(panel, "SelectCount/TenButton"));
    Watch();
    EXPECT_EQ(rubies - me.ruby, price);
    EXPECT_EQ(Held().ruby, me.ruby);

    refusal = 500;
    EXPECT_TRUE(Tap(panel, "Result/OneMoreButton"));
    Run(0.4f);
    MessageBox::Close();
    EXPECT_TRUE(IsThere("SelectCount")) << "the book is still open";

    EXPECT_TRUE(Tap(panel, "SelectCount/TenButton"));
    Run(0.5f);
    LobbyManager& lobby = *LobbyManager::Singleton();
    // While cards are being shown the back key must not close the panel. The home button does
    // leave, and the purchase still counts in full.
    lobby.OnClickBack();
    EXPECT_TRUE(panel->IsOpen()) << "the pages are turning";
    Run(1.5f);
    lobby.OnClickHome();  // away from the cards
    Run(0.5f);
    EXPECT_FALSE(MessageBox::Current());
    // Two of the four attempts were refused, so two prices are due.
    EXPECT_EQ(rubies - me.ruby, 2 * price);
    EXPECT_EQ(Held().ruby, me.ruby);
    lobby.LeftMenuGacharClick();
    Run(0.3f);
    EXPECT_TRUE(IsThere("SelectBook"));
    OpenBook(0);
    lobby.OnClickBack();
    EXPECT_TRUE(Until([&] { return IsThere("SelectBook"); }, 2)) << "the key closes the book first";
    lobby.OnClickBack();
    Run(0.3f);
    EXPECT_FALSE(panel->IsOpen());
}

TEST_F(GacharScreen, TapsThatHurryTheCardsBuyNoMoreOfThem) {
    OpenBook(1);
    const int rubies = me.ruby;
    // Taken in advance, while the button is still hidden, so that the hurried taps fall where it
    // will appear.
    const engine::Vector2 place = PixelOf(panel->object->Find("Result/OneMoreButton"));
    EXPECT_TRUE(Tap(panel, "SelectCount/TenButton"));
    // 60 taps of 0.35 seconds each last 21 seconds, long enough to go on after the last card is
    // shown.
    for (int taps = 0; taps < 60; ++taps) {
        engine::Input::FeedTouchDown(0, place);
        Run(0.1f);
        engine::Input::FeedTouchUp(0);
        Run(0.25f);
    }
    EXPECT_TRUE(IsThere("Result/AcceptButton")) << "nobody has to stop before he may leave";
    EXPECT_EQ(rubies - me.ruby, Prices::books[1].price);
    // After a second without taps the same button sells again, so it was not disabled for good.
    Run(1);
    EXPECT_TRUE(Tap(panel, "Result/OneMoreButton"));
    Watch();
    EXPECT_EQ(rubies - me.ruby, 2 * Prices::books[1].price);
}

TEST_F(GacharScreen, WhoeverComesIsGreetedBeforeTheNextCard) {
    OpenBook(1);
    std::vector<std::shared_ptr<ItemInfo>> cards;
    constexpr std::array<uint32_t, 3> champions{7, 15, 3};
    for (const uint32_t champion : champions) {
        ItemInfo& card = *cards.emplace_back(std::make_shared<ItemInfo>());
        card.type = ItemInfo::Champ;
        card.code = champion;
        card.level = 2;
    }
    // Starts the show with cards made by hand. Nothing is bought, so which champions come, and in
    // which order, is known.
    panel->drawing = engine::Start(panel, panel->ShowResult(cards));
    const UILobbyGetChampEffectPopup* popup = LobbyManager::GetChampEffectPopup();
    LobbyManager& lobby = *LobbyManager::Singleton();
    for (const uint32_t id : champions) {
        const std::string name = ZKHeroDataDefine::HeroName(id);
        const auto isShown = [&] {
            // Pressing back before the greeting is ready must not skip it. Once isNext is set, the
            // press at the end of the loop goes on to the next card.
            if (!popup->isNext) lobby.OnClickBack();  // puts nobody off
            return popup->isNext;
        };
        EXPECT_TRUE(Until(isShown, 9)) << name;
        EXPECT_EQ(FindPart<engine::Label>(popup, "ChampDetail/Bottom/Name")->text, name);
        EXPECT_FALSE(IsThere("Result/AcceptButton"));
        lobby.OnClickBack();
    }
    EXPECT_TRUE(Until([&] { return IsThere("Result/AcceptButton"); }, 3));
    EXPECT_FALSE(IsThere("Result/TenRewards/4")) << "there were no more cards";
}

TEST_F(GacharScreen, AHeldCardTellsWhatItHolds) {
    OpenBook(2);
    EXPECT_TRUE(Tap(panel, "SelectCount/TenButton"));
    Watch();
    const auto slots = panel->object->Find("Result/TenRewards")->GetAllBelow<UILobbyItemSlot>();
    const auto piece = std::ranges::find_if(slots, [](const UILobbyItemSlot* slot) {
        return slot->item && slot->item->type == ItemInfo::Equipment && !slot->item->IsStack();
    });
    // The piece is dereferenced from here on, so the test stops if the ten cards hold no equipment
    // that is not a stack.
    ASSERT_NE(piece, slots.end());
    (*piece)->item->bind = 2;
    // The finger stays down, and holding it for 0.3 seconds brings up the tip. Lifting it hides
    // the tip again.
    engine::Input::FeedTouchDown(0, Pupil::PixelOf((*piece)->object));
    Run(0.3f);
    Keep("Gachar 5 held");
    const engine::Object* tip = engine::FindObject("ToolTip_Item");
    ASSERT_TRUE(tip && tip->Shown());
    EXPECT_EQ(tip->Find("Board/Part")->Get<engine::Label>()->text, ItemPart(*(*piece)->item));
    EXPECT_TRUE(tip->Find("Board/Champ")->Shown()) << "it is one champion's";
    engine::Input::FeedTouchUp(0, false);
    Run(0.1f);
    EXPECT_FALSE(tip->Shown());
}
