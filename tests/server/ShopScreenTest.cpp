/*
 * Plays the shop windows of the lobby the way a player does: opens them, taps buttons, answers
 * message boxes and lets time run until the replies are in. What the player sees is then compared
 * with the account on the server, and the commands counter shows whether a tap sent anything at
 * all. Tests stage trouble with refusal, lostAnswers and the outcome of the store, which have to
 * be set just before the step they are meant for. The chosen market is global, so a test that
 * changes it puts Market::Test back at its end.
 */
#include "account/ServerClock.h"
#include "data/GameInfo.h"
#include "lobby/shop/UILobbyShopPopup.h"

#include "LobbyVisit.h"
#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/ShopStates.h"
#include "account/states/SocialStates.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/system/Services.h"
#include "lobby/days/UILobbyEventPopup.h"
#include "lobby/days/UILobbyLuckyPopup.h"
#include "lobby/days/UILobbyMonthlyEvent.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "lobby/shop/UILobbyLimitEventPopup.h"
#include "lobby/shop/UILobbyProductSlot.h"
#include "lobby/shop/UILobbyShopChampPopup.h"
#include "lobby/shop/UILobbyVIPPopup.h"
#include "lobby/social/UILobbyUserInfoPopup.h"
#include "server/Diary.h"
#include "support/Pupil.h"

using Market = ZKInAppPurchaseEvent;

namespace {

// The account is filled before Enter(), and the popup is fetched only once the lobby exists. lobby
// and shop are plain pointers into the current scene, so after a scene change both must be fetched
// again.
struct ShopScreen : LobbyVisit {
    ShopScreen() {
        account.ruby = 50'000;
        account.coin = 1'000'000;
        account.inven = 200;
        account.level = 20;
        lobby = &Enter();
        shop = LobbyManager::GetShopPopup();
    }
    // Gives an empty text for a label that is missing as well as for one that is hidden, so a
    // comparison with "" means that the player sees nothing there.
    static std::string Text(const engine::Component* screen, const std::string& path) {
        const auto* label = FindPart<engine::Label>(screen, path);
        return label && label->object->Shown() ? label->text : "";
    }
    /// What the open box says; then it is answered with its main button.
    std::string Confirm() {
        MessageBox* box = MessageBox::Current();
        // A lock counts as no box: it offers nothing to answer, and the empty text makes a test
        // fail that expected a question.
        if (!box || MessageBox::IsLock()) return "";
        // The text is copied before the click, which may close the box or put another in its
        // place.
        const std::string text = box->descLabel->text;
        box->OnClickButton2();
        app.Frame(0);
        return text;
    }
    UILobbyProductSlot* Row(int i) const {
        return shop->object->Find("Board/Changing/Items/" + std::to_string(i))->Get<UILobbyProductSlot>();
    }
    // Gives null for a code that isn't on the ruby page. Its callers use the result at once, so
    // the page must be open and must list the code.
    UILobbyProductSlot* Pack(uint32_t code) const {
        for (engine::Object* slot : shop->object->Find("Board/Scroll View/Scroll/Rubies")->Children())
            if (auto* pack = slot->Get<UILobbyProductSlot>(); pack->product->code == code) return pack;
        return nullptr;
    }
    /// The pack, then the button below what it holds; false when something keeps the player from it.
    bool Buy(uint32_t pack) {
        // The pack is clicked directly, whatever lies over it, while the button is really tapped.
        // A lock or a box in the way therefore shows in the result.
        Pack(pack)->OnClick();
        return Tap(shop, "BuyPopup/Board/Sum/BuyButton");
    }
    // To be called once a purchase is over, whether it worked or not: both sides must hold the
    // same money, and no lock may be left.
    void ExpectAgreement(const std::string& what) {
        EXPECT_EQ(Held().ruby, me.ruby) << what;
        EXPECT_EQ(Held().coin, me.coin) << what;
        EXPECT_FALSE(MessageBox::IsLock()) << what;
    }

    LobbyManager* lobby = nullptr;
    UILobbyShopPopup* shop = nullptr;
    MyInfo& me = *MyInfo::Singleton();
};

}  // namespace

TEST_F(ShopScreen, TheGoodsOfTheDayAreSoldOnceAtTheirPrice) {
    lobby->LeftMenuShopClick();
    Run(0.4f);
    Keep("Shop items");
    EXPECT_EQ(LayoutFaults(shop->object), "");
    for (int i = 1; i <= 6; ++i) {
        // A copy, so that name and price stay those of the goods that were asked for, whatever the
        // purchase does to the row.
        const ProductData product = *Row(i)->product;
        const int price = static_cast<int>(product.price), rubies = me.ruby, coins = me.coin;
        const bool isRuby = product.pType == ProductData::PriceType::Ruby;
        EXPECT_TRUE(PressPart(Row(i)->object)) << i << " is covered";
        if (i == 1) Keep("Shop question");
        Confirm();
        // Counted after the answer, so the purchase itself is already included and any further
        // command would come from the second tap.
        const int count = commands;
        Row(i)->OnClick();
        EXPECT_EQ(commands, count) << "the lock keeps a second tap away";
        Run(0.2f);
        EXPECT_EQ(Confirm(), "It is yours now.");
        // Just one of the two balances may fall, by the full price; the other must stay as it was.
        EXPECT_EQ(rubies - me.ruby, isRuby ? price : 0);
        EXPECT_EQ(coins - me.coin, isRuby ? 0 : price);
        ExpectAgreement(product.name);
        Run(0.2f);
        EXPECT_TRUE(FindPart(Row(i)->object, "SoldOut")->Shown());
        Row(i)->OnClick();
        EXPECT_FALSE(MessageBox::Current());
    }
    Keep("Shop sold out");

    const int rubies = me.ruby;
    EXPECT_TRUE(Tap(shop, "Board/Changing/Refresh"));
    Confirm();
    Run(0.4f);
    EXPECT_EQ(rubies - me.ruby, Prices::ShopRefresh(false, 0));
    ExpectAgreement("other goods");
    EXPECT_FALSE(FindPart(Row(1)->object, "SoldOut")->Shown());
    // With the one above this makes three refreshes. The fourth still asks, but its answer sends
    // no command and leads to the VIP window.
    for (int used = 1; used < 3; ++used) {
        EXPECT_TRUE(Tap(shop, "Board/Changing/Refresh"));
        Confirm();
        Run(0.4f);
    }
    EXPECT_TRUE(Tap(shop, "Board/Changing/Refresh"));
    Keep("Shop enough");
    const int count = commands;
    Confirm();
    Run(0.3f);
    EXPECT_EQ(commands, count);
    EXPECT_TRUE(LobbyManager::GetVipPopup()->IsOpen()) << "more with a higher level";

    lobby->OnClickBack();
    // Only the client's balances are emptied. That is enough, because the row must see by itself
    // that the money is short and offer help instead of sending a command.
    me.ruby = me.coin = 0;
    Row(1)->OnClick();
    ASSERT_TRUE(MessageBox::Current()) << "an offer helps";
    EXPECT_EQ(commands, count);
}

TEST_F(ShopScreen, NothingElseIsSoldThanWhatHeWasAskedAbout) {
    lobby->LeftMenuShopClick();
    Run(0.3f);
    Row(1)->OnClick();
    // Changed while the question is still open. The answer was meant for the old amount, so
    // nothing may be bought with it.
    ++ShopState::Singleton()->ItemProduct[0].amount;  // the morning offers the same thing in another pack
    const int rubies = me.ruby, coins = me.coin;
    Confirm();
    Run(0.3f);
    EXPECT_EQ(std::pair(me.ruby, me.coin), std::pair(rubies, coins));
}

TEST_F(ShopScreen, RefusedGoodsLeaveNothingLocked) {
    // A refusal meets one command and is then used up, so the list fails the first time and
    // arrives when the shop is opened again.
    refusal = 500;
    lobby->LeftMenuShopClick();
    Run(0.3f);
    EXPECT_EQ(Confirm(), "code : 500");
    Run(0.1f);
    EXPECT_TRUE(shop->object->Find("Board/Changing/Empty")->Shown());
    lobby->OnClickBack();
    lobby->LeftMenuShopClick();
    Run(0.3f);
    EXPECT_FALSE(shop->object->Find("Board/Changing/Empty")->Shown());

    UILobbyProductSlot& row = *Row(1);
    const int rubies = me.ruby, coins = me.coin;
    row.OnClick();
    // Set only after the click, so that it meets the purchase and nothing before it.
    refusal = 500;
    Confirm();
    Run(0.2f);
    EXPECT_EQ(Confirm(), "code : 500");
    ExpectAgreement("a refused purchase");
    row.OnClick();
    // The purchase is repeated until an answer gets through. The server must see that it is the
    // same one and take the money once.
    lostAnswers = 2;
    Confirm();
    EXPECT_TRUE(Until([] { return !MessageBox::IsLock(); }));
    EXPECT_EQ(Confirm(), "It is yours now.");
    const int price = static_cast<int>(row.product->price);
    // The price is in one currency and the other difference is 0, so the sum is the price
    // whichever it was.
    EXPECT_EQ(rubies - me.ruby + coins - me.coin, price) << "once";
    ExpectAgreement("a lost line");
}

TEST_F(ShopScreen, APackIsPaidOnceAndGivesWhatItSaid) {
    // 405 comes twice because the first purchase may be doubled and the second may not; the second
    // takes no pictures. 400 and 401 give no rubies at once but show what is left on the pack.
    for (const auto& [code, pictures] : {std::pair{405u, true}, {405u, false}, {400u, true}, {401u, true}}) {
        lobby->OnClickShopRuby();
        Run(0.4f);
        if (pictures) Keep("Shop rubies " + std::to_string(code));
        EXPECT_EQ(LayoutFaults(shop->object), "");
        const int rubies = me.ruby, stones = me.getChamp(9)->stone, points = me.vexp;
        UILobbyProductSlot* pack = Pack(code);
        // Has to be read before the purchase, which ends the state of a first buy.
        const bool isDoubled = pack->IsFirstBuy();
        pack->OnClick();
        Run(0.3f);
        if (pictures) Keep("Shop pack " + std::to_string(code));
        EXPECT_EQ(LayoutFaults(shop->object), "");
        const std::string total = Text(shop, "BuyPopup/Board/Sum/Line5/Value");
        EXPECT_TRUE(Tap(shop, "BuyPopup/Board/Sum/BuyButton"));
        EXPECT_FALSE(Tap(shop, "BuyPopup/Board/Sum/BuyButton")) << "a second tap finds the lock over it";
        Run(0.3f);
        EXPECT_EQ(Confirm(), "Thank you! Your purchase has arrived.");
        ExpectAgreement(std::to_string(code));
        EXPECT_NE(me.vip * 1'000'000 + me.vexp, points);
        if (code != 405) {
            EXPECT_EQ(me.ruby, rubies);
            EXPECT_FALSE(Text(pack, "Rest").empty());
            continue;
        }
        // The sum promised before the purchase must contain the rubies that really came, written
        // with thousands separators as in "5,250".
        EXPECT_NE(total.find(engine::ToText(me.ruby - rubies, "N0")), std::string::npos) << total;
        EXPECT_EQ(me.getChamp(9)->stone - stones, isDoubled ? 20 : 10);
        EXPECT_EQ(me.ad, 2) << "no adverts any more";
    }
    // The loop has already bought 400 once, so this is its second purchase. The 30 days must be
    // added to the end already paid for and not to today.
    const engine::Date last = Held().dailyRuby2;
    EXPECT_TRUE(Buy(400));
    Run(0.3f);
    EXPECT_EQ((Held().dailyRuby2 - last).Days(), 30) << "no day that was paid is lost";
}

TEST_F(ShopScreen, TheStoreDecidesWhatIsPaid) {
    // Each row pairs what the store says with what happens to the receipt afterwards. Only a sale
    // that the server has accepted gives rubies, and lost answers merely delay it.
    const struct {
        Market::Market market;
        const char* outcome;
        int lost, refusal;
        const char* text;
        bool isGiven;
    } cases[] = {{Market::Google, "cancel", 0, 0, "You have cancelled the purchase. Nothing was paid.", false},
                 {Market::Google, "failed", 0, 0, "The store could not complete the purchase.", false},
                 {Market::Google, "success", 0, 500, "This did not work. Please try again. (500)", false},
                 {Market::Google, "success", 2, 0, "Thank you! Your purchase has arrived.", true},
                 {Market::Apple, "success", 0, 0, "Thank you! Your purchase has arrived.", true}};
    for (const auto& each : cases) {
        ZKBuildOptionDefine::market = each.market;
        engine::Store::Set().purchase = each.outcome;
        lobby->OnClickShopRuby();
        Run(0.3f);
        const int rubies = me.ruby;
        Pack(402)->OnClick();
        // Set after the pack has been opened, so that both wait for the purchase.
        refusal = each.refusal;
        lostAnswers = each.lost;
        EXPECT_TRUE(Tap(shop, "BuyPopup/Board/Sum/BuyButton"));
        EXPECT_TRUE(MessageBox::IsLock());
        EXPECT_TRUE(Until([] { return !MessageBox::IsLock(); })) << each.text;
        EXPECT_EQ(Confirm(), each.text);
        EXPECT_EQ(me.ruby > rubies, each.isGiven) << each.text;
        ExpectAgreement(each.text);
    }
    ZKBuildOptionDefine::market = Market::Test;
}

TEST_F(ShopScreen, APurchaseStaysLockedWhileALineIsLost) {
    ZKBuildOptionDefine::market = Market::Google;
    engine::Store::Set().purchase = "success";
    // More losses than the client tries by itself, so it has to give up and ask the player.
    constexpr int forGood = 1000;
    for (const bool isOther : {true, false}) {
        lobby->OnClickShopRuby();
        Run(0.3f);
        const int rubies = me.ruby, gift = Pack(403)->IsFirstBuy() ? 10'500 : 5250;
        Pack(403)->OnClick();
        lostAnswers = forGood;
        // In the first round this command is lost before the purchase begins, so the question
        // about the line may belong to it. The purchase must come through all the same.
        if (isOther) client.web.PostboxList();  // another command's line
        EXPECT_TRUE(Tap(shop, "BuyPopup/Board/Sum/BuyButton"));
        ASSERT_TRUE(Until([] { return MessageBox::Current() && !MessageBox::IsLock(); }));
        Run(3);  // the store has sold it meanwhile
        // The line works again before the question is answered, so the next try succeeds.
        lostAnswers = 0;
        EXPECT_NE(MessageBox::Current()->descLabel->text.find("Try again?"), std::string::npos);
        MessageBox::Current()->OnClickButton2();
        EXPECT_TRUE(MessageBox::IsLock()) << "the lock comes back";
        // With the lock back over the window the button can't be reached, and no second purchase
        // can start.
        EXPECT_FALSE(Buy(403));
        ASSERT_TRUE(Until([] { return !MessageBox::IsLock(); }));
        EXPECT_EQ(Confirm(), "Thank you! Your purchase has arrived.");
        EXPECT_GE(me.ruby - rubies, gift);
        // The bound leaves room for the VIP share but not for counting twice. With a gift of 5250
        // it lies at 7875, well below the 10,500 of two. A first buy of 10,500 followed by a plain
        // 5250 would make 15,750, which just fails too.
        EXPECT_LT(me.ruby - rubies, gift * 3 / 2) << "once, with what the VIP level adds";
        ExpectAgreement("a lost line");
    }
    ZKBuildOptionDefine::market = Market::Test;
}

TEST_F(ShopScreen, AChampionIsSoldOnceAtEachGradeAndComesByMail) {
    lobby->OnClickShopChamp();
    Run(0.3f);
    UILobbyShopChampPopup* champions = LobbyManager::GetShopChampPopup();
    Keep("Shop grades");
    EXPECT_EQ(LayoutFaults(champions->object), "");
    EXPECT_TRUE(Tap(champions, "Board/Grades/2"));
    Run(0.2f);
    EXPECT_TRUE(Tap(champions, "Board/Champions/Table/7"));
    Run(0.1f);
    Keep("Shop champions");
    EXPECT_EQ(LayoutFaults(champions->object), "");
    const int rubies = me.ruby;
    EXPECT_TRUE(Tap(champions, "Board/Champions/Buy"));
    EXPECT_EQ(Held().ruby, rubies) << "it asks first";
    // The first tap has only opened the question, so this refusal meets the purchase that the
    // answer sends.
    refusal = 500;
    Confirm();
    Run(0.4f);
    EXPECT_EQ(Confirm(), "This did not work. Please try again. (500)");
    EXPECT_EQ(champions->champ, 7) << "the choice stays";
    const int count = commands;
    EXPECT_TRUE(Tap(champions, "Board/Champions/Buy"));
    Confirm();
    // Called directly, past the lock that would catch a tap. The window itself must see that a
    // purchase is under way and send nothing more.
    champions->OnClickBuy();
    EXPECT_EQ(commands, count + 1);
    Run(0.3f);
    Confirm();
    EXPECT_EQ(rubies - me.ruby, 5000);
    ExpectAgreement("champion");
    EXPECT_TRUE(Tap(champions, "Board/Grades/2"));
    Run(0.2f);
    Tap(champions, "Board/Champions/Table/7");
    // 0 means that no champion is chosen. At this grade he is sold, so the tap has no effect.
    EXPECT_EQ(champions->champ, 0);
    Keep("Shop champion bought");
    lobby->OnClickBack();
    EXPECT_TRUE(Tap(champions, "Board/Grades/1"));
    Tap(champions, "Board/Champions/Table/7");
    EXPECT_EQ(champions->champ, 7) << "with one star he is still for sale";
    // The first step leads from the champions back to the grades, the second closes the window.
    lobby->OnClickBack();
    lobby->OnClickBack();
    Run(0.2f);
    EXPECT_FALSE(champions->IsOpen());
}

TEST_F(ShopScreen, WhoBuysAChampionAgainIsToldWhatComesInstead) {
    // Takes any champion that the account already owns; front() needs at least one.
    const uint32_t owned = server.database.All<Champion>("WHERE usn = ? AND grade > 0", account.usn).front().id;
    UILobbyShopChampPopup* champions = LobbyManager::GetShopChampPopup();
    lobby->OnClickShopChamp();
    Run(0.3f);
    EXPECT_TRUE(Tap(champions, "Board/Grades/1"));
    Run(0.2f);
    const std::string place = "Board/Champions/Table/" + engine::ToText(owned);
    EXPECT_TRUE(champions->object->Find(place + "/Owned")->Shown());
    EXPECT_FALSE(champions->object->Find("Board/Champions/Table/7/Owned")->Shown());
    EXPECT_TRUE(Tap(champions, place));
    Run(0.1f);
    const std::string instead = Text(champions, "Board/Champions/Instead");
    EXPECT_NE(instead.find("10 soul stones and 30,000 coins"), std::string::npos) << instead;
    EXPECT_EQ(LayoutFaults(champions->object), "");
    Keep("Shop champion owned");
    EXPECT_TRUE(Tap(champions, "Board/Champions/Buy"));
    Run(0.2f);
    Keep("Shop champion question");
    // The question must open with the same words as the window, so that the player agrees to what
    // he has read.
    EXPECT_TRUE(MessageBox::Current()->descLabel->text.starts_with(instead));
}

TEST_F(ShopScreen, TheGoblinComesAfterTenStagesAndLeaves) {
    const int count = commands;
    // Neither the lobby's button nor opening the page directly may ask the server for goods while
    // the goblin is away.
    lobby->OnClickMysteriousShop();
    MessageBox::Close();
    shop->Open(UILobbyShopPopup::Event);
    EXPECT_EQ(commands, count) << "he isn't there";
    shop->CloseShopPopup();

    // The ten stages are entered on both sides: in the server's diary, under the day that began
    // this morning, and in the client's own count.
    Diary diary{.usn = account.usn, .day = ServerClock::Morning(engine::Date::Now())};
    diary.stages = 10;
    server.database.Save(diary);
    GameInfo::Singleton()->campainCompleteCount = 10;
    lobby->RightMenuShopClick();
    Run(0.4f);
    EXPECT_EQ(me.goblin, 1);
    Keep("Shop goblin");
    EXPECT_EQ(LayoutFaults(shop->object), "");
    Row(1)->OnClick();
    // The time runs out while the question is open. The answer must then bring the farewell
    // instead of a command, and the shop closes.
    me.goblinCloseTime = engine::Date::Now() - engine::TimeSpan::Of(0, 0, 0, 1);
    Run(0.3f);
    const int asked = commands;
    EXPECT_NE(Confirm(), "");
    Run(0.1f);
    EXPECT_EQ(Confirm(), ZKLocalization::getString("shop40")) << "who has thought too long hears that he has left";
    EXPECT_EQ(commands, asked);
    Run(0.3f);
    EXPECT_FALSE(shop->IsOpen());
    EXPECT_EQ(me.goblin, 0);
}

TEST_F(ShopScreen, AnOfferComesOnceAndWelcomesItsChampion) {
    auto* offers = lobby->limitEventPopup.Get();
    LimitEventState& state = *LimitEventState::Singleton();
    const struct {
        int level, promotion, entry;
        bool isShown;
    } cases[] = {{2, 0, 1, false}, {31, 0, 1, false}, {20, 64, 1, false}, {20, 0, 2, false}, {20, 0, 1, true}};
    for (const auto& each : cases) {
        me.user->level = each.level;
        me.promotion = each.promotion;
        // One less than the entry meant, because Init() comes next and counts the visit.
        state.firstLobby = each.entry - 1;
        offers->Init();
        offers->Open(UILobbyLimitEventPopup::BuyMiho);
        EXPECT_EQ(offers->eventPopup != nullptr, each.isShown) << each.level;
    }
    offers->OnClickBack();
    TutorialManager::isPlayTutorial() = true;
    offers->Open(UILobbyLimitEventPopup::BuyMiho);
    TutorialManager::isPlayTutorial() = false;
    EXPECT_FALSE(offers->eventPopup) << "not in a lesson";
    offers->Open(UILobbyLimitEventPopup::DoubleRuby);
    EXPECT_FALSE(offers->eventPopup);

    // Without the champion the offer brings him at grade 2 and shows his details. With grade 1 or
    // 3 he keeps his grade, even the lower one, and stones come instead.
    for (const int grade : {0, 1, 3}) {  // before
        Champion champion{.usn = account.usn, .id = 17, .grade = grade};
        server.database.Save(champion);
        Become();
        offers->Open(UILobbyLimitEventPopup::BuyMiho);
        Run(0.2f);
        const int count = commands;
        offers->OnClickBuy();
        // The second click follows before any answer is in, and it must not send another command.
        offers->OnClickBuy();
        EXPECT_EQ(commands, count + 1);
        Run(0.3f);
        EXPECT_FALSE(offers->eventPopup);
        auto* welcome = LobbyManager::GetChampEffectPopup();
        EXPECT_TRUE(welcome->IsOpen());
        // The details and the stones can be told apart only when the effect has got that far.
        EXPECT_TRUE(Until([&] { return welcome->isNext; }));
        EXPECT_EQ(welcome->object->Find("ChampDetail")->Shown(), grade == 0);
        EXPECT_EQ(welcome->object->Find("ChangeStone")->Shown(), grade > 0);
        EXPECT_EQ(me.getChamp(17)->grade, grade ? grade : 2);
        EXPECT_EQ(me.getChamp(17)->stone, grade ? ChampInfo::StonesForOwned(2) : 0);
        EXPECT_EQ(me.promotion & 64, 64);
        ExpectAgreement("offer");
        lobby->OnClickBack();
        Run(0.3f);
    }
}

TEST_F(ShopScreen, AnEventBringsWhatThePackSays) {
    account.created = engine::Date::Now() + engine::TimeSpan::Of(1, 0, 0, 0);  // all events run
    Become();
    client.web.UserEventList();
    Run(0.1f);
    lobby->OnClickShopRuby();
    Run(0.3f);
    Pack(402)->OnClick();
    Run(0.1f);
    EXPECT_EQ(Text(shop, "BuyPopup/Board/Lines/Line3/Label"), "Rare Armor Scroll");
    EXPECT_EQ(Text(shop, "BuyPopup/Board/Lines/Line4/Label"), "");
    lobby->OnClickBack();
    Pack(403)->OnClick();
    Run(0.1f);
    const std::string total = Text(shop, "BuyPopup/Board/Sum/Line5/Value");
    const int rubies = me.ruby;
    EXPECT_TRUE(Tap(shop, "BuyPopup/Board/Sum/BuyButton"));
    Run(0.3f);
    Confirm();
    // A first buy of this pack would bring 10,500, but while the event runs it stays at 5250 and
    // the scrolls come on top. The window must announce the same sum.
    EXPECT_EQ(me.ruby - rubies, 5250) << "no doubling beside the scrolls";
    EXPECT_NE(total.find("5,250"), std::string::npos) << total;
    const auto& mails = PostState::Singleton()->PostList;
    // Pack 402 was only looked at, so both scrolls come from the single purchase of 403.
    EXPECT_EQ(std::ranges::count_if(mails,
                                    [](const auto& mail) {
                                        return mail->sender == "Team Battle" && mail->title == "A gift of the store" &&
                                               mail->IsSummonPost();
                                    }),
              2);
    ExpectAgreement("event");
}

TEST_F(ShopScreen, APurchaseShowsThatItsGiftWaits) {
    account.created = engine::Date::Now();
    Become();
    client.web.UserEventList();
    Run(0.1f);
    // The icon must be hidden at first, or its appearance after the purchase would prove nothing.
    EXPECT_FALSE(lobby->IconEvent->Visible());
    lobby->OnClickShopRuby();
    Run(0.3f);
    EXPECT_TRUE(Buy(402));
    Run(0.3f);
    Confirm();
    LobbyManager::GetShopPopup()->OnClickClose();
    Run(0.5f);
    EXPECT_TRUE(lobby->IconEvent->Visible());
}

TEST_F(ShopScreen, ALobbyThatIsLeftInTheMiddleLosesNothing) {
    // Loading the scene replaces the lobby and its windows, so the pointers are fetched again
    // before anything else uses them.
    const auto leave = [this] {
        engine::LoadScene("Lobby2020");
        app.Frame(0);
        Run(0.5f);
        lobby = &Greeted();
        shop = LobbyManager::GetShopPopup();
    };
    lobby->OnClickShopChamp();
    LobbyManager::GetShopChampPopup()->OnClickGrade1();
    LobbyManager::GetShopChampPopup()->champ = 7;
    LobbyManager::GetShopChampPopup()->OnClickBuy();
    Confirm();
    // No time passes between the order and leaving, so the answer finds a new lobby. It has to be
    // entered in MyInfo without the window that asked.
    leave();
    // Grades count from 1 and this list from 0, so grade 1 stands at index 0.
    EXPECT_TRUE(me.purchaseDic[0].contains(7));
    ExpectAgreement("a champion");
    MessageBox::Close();

    ZKBuildOptionDefine::market = Market::Google;
    engine::Store::Set().purchase = "success";
    const int rubies = me.ruby;
    lobby->OnClickShopRuby();
    EXPECT_TRUE(Buy(402));
    EXPECT_TRUE(MessageBox::IsLock());
    leave();
    EXPECT_TRUE(Until([&] { return me.ruby > rubies; }, 5));
    Run(0.2f);
    ExpectAgreement("a pack");
    ZKBuildOptionDefine::market = Market::Test;
}

TEST_F(ShopScreen, AnOldReceiptIsSettledWithoutAWord) {
    ZKBuildOptionDefine::market = Market::Google;
    engine::Store::Set().purchase = "success";
    // Ties the refusal to this one command. The sign-ins below pass, and the refusal waits for the
    // receipt.
    about = "item_ruby_buy";
    lobby->OnClickShopRuby();
    refusal = 500;
    EXPECT_TRUE(Buy(402));
    ASSERT_TRUE(Until([] { return !MessageBox::IsLock(); }));
    Confirm();
    shop->CloseShopPopup();
    // The order matters: 500 leaves the receipt open for the next sign-in, while 329 says that it
    // has been counted and ends the repeating.
    for (const int answer : {500, 329}) {
        refusal = answer;
        client.web.UserInfo();
        Run(0.5f);
        EXPECT_EQ(refusal, 0) << "it is sent again after each sign-in";
        EXPECT_FALSE(MessageBox::Current()) << answer;
    }
    refusal = 500;
    client.web.UserInfo();
    Run(0.5f);
    // A refusal that is met goes back to 0. That it still stands shows that the receipt wasn't
    // sent any more.
    EXPECT_EQ(refusal, 500) << "until it has been counted";
    ZKBuildOptionDefine::market = Market::Test;
}

/// Many screens send a player there who has too few rubies.
TEST_F(ShopScreen, RubiesAreSoldOverWhateverAsksForThem) {
    for (UILobbyPopup* asks : std::initializer_list<UILobbyPopup*>{lobby->eventPopup.Get(), lobby->monthlyPopup.Get(),
                                                                   lobby->luckyPopup.Get(), lobby->shopChampPopup.Get(),
                                                                   lobby->userInfoPopup.Get()}) {
        asks->Open();
        Run(0.3f);
        // Opening some of these windows may bring up a message box, which would lie in the way of
        // the taps.
        MessageBox::Close();
        lobby->OnClickShopRuby();
        Run(0.3f);
        // A tap at the place on the screen, not a direct click: it reaches the button only if the
        // shop really lies above the window that asked.
        Pupil::Tap(Pupil::PixelOf(shop->object->Find("Board/Close")));
        EXPECT_FALSE(shop->IsOpen()) << asks->object->name;
        EXPECT_TRUE(asks->IsOpen()) << asks->object->name;
        asks->object->SetVisible(false);
        shop->object->SetVisible(false);
    }
}

TEST_F(ShopScreen, VipLevelsAreExplained) {
    me.vip = 5;
    me.vexp = 1050;
    lobby->OnClickVip();
    Run(0.3f);
    UILobbyVIPPopup* vip = LobbyManager::GetVipPopup();
    EXPECT_EQ(FindPart<engine::Sprite>(vip, "Board/LvGage")->size.x, 95);
    // The window opens at the player's own level and each tap goes one down. The last tap, at
    // level 0, leads round to the highest, which the rows below are checked for.
    for (int level = 5; level >= 0; --level) {
        EXPECT_EQ(vip->level, level);
        EXPECT_EQ(LayoutFaults(vip->object), "");
        EXPECT_TRUE(Tap(vip, "Board/Left"));
    }
    Run(0.1f);
    const engine::Object* rows = vip->object->Find("Board/Benefits/Rows");
    // The line is looked for in all rows, so the test doesn't depend on their order.
    bool isThere = false;
    for (int i = 0; i < rows->ChildCount(); ++i)
        isThere |= FindPart<engine::Label>(rows->Child(i), "Value")->text == "26, 28, 30";
    EXPECT_TRUE(isThere) << "the days of the highest level";
    Keep("Shop vip");
    EXPECT_EQ(LayoutFaults(vip->object), "");
}
