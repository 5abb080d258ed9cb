/*
 * Taps through the champion screen and checks that the client and the server agree afterwards. The
 * fixture saves one champion who has stones but isn't summoned and one who is, enters the lobby
 * and opens the panel. A test then taps a button, answers the box that follows, lets frames run
 * and compares the database with what is shown. Refused and lost answers are arranged through
 * fields of the base fixture, and its count of commands shows whether a tap reached the server at
 * all.
 */
#include "LobbyVisit.h"
#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/champions/UILobbyChamp.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/champions/UILobbyChampSlot.h"
#include "lobby/champions/UILobbyChampState.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "server/Goods.h"
#include "server/Purchases.h"

namespace {

struct ChampionScreen : LobbyVisit {
    ChampionScreen() {
        account.level = 10;
        account.coin = 200'000;
        account.ruby = 6000;
        // Champion 3 is left without a grade and has just the stones for a summons; champion 5
        // stands three levels below the player's 10.
        Champion far{.usn = account.usn, .id = 3, .stones = 10},
            own{.usn = account.usn, .id = 5, .grade = 1, .level = 7};
        server.database.Save(far);
        server.database.Save(own);
        Enter().LeftMenuChampClick();
        Run(0.3f);
        panel = LobbyManager::GetChampPanel();
    }
    void Open(uint32_t id) {
        LobbyManager::GetChampListPanel()->GetChampCardObject(id)->Get<UILobbyChampSlot>()->OnClick();
        Run(0.2f);
    }
    Champion HeldChampion(uint32_t id) { return *server.database.Find<Champion>(account.usn, id); }
    /// What a button asks for; the number without its commas.
    int Price(const std::string& button) const {
        return static_cast<int>(engine::IntOr(
            engine::Replace(panel->object->Find(button + "/Label")->Get<engine::Label>()->text, ",", "")));
    }
    /// The box is answered by a finger that taps twice.
    void Answer(void (MessageBox::*button)()) {
        // The first tap can take the box away, so it is held by a reference that is tested again.
        // The second tap goes to this same box, not to one that has opened in the meantime.
        const engine::Ref<MessageBox> box = MessageBox::Current();
        // A failure here leaves this helper but not the test that called it, which runs on.
        ASSERT_TRUE(box);
        ((*box).*button)();
        if (box) ((*box).*button)();
        app.Frame(0);
    }
    // Compares both purses on the server with the client's, and makes sure that no locked box is
    // left standing. Call it after enough frames for the answer to have arrived.
    void ExpectAgreement() {
        EXPECT_EQ(Held().coin, me.coin);
        EXPECT_EQ(Held().ruby, me.ruby);
        EXPECT_FALSE(MessageBox::IsLock());
    }

    UILobbyChampPopup* panel = nullptr;
    MyInfo& me = *MyInfo::Singleton();
};

}  // namespace

TEST_F(ChampionScreen, LevelsAreOfferedUpToThePlayersOwn) {
    Open(5);
    // The price is taken from the button's label before the tap, so the test also proves that the
    // player pays what he was shown.
    const int coins = me.coin, price = Price("Side/LevelUp");
    EXPECT_TRUE(Tap(panel, "Side/LevelUp"));
    EXPECT_EQ(LayoutFaults(MessageBox::Current()->object), "");
    Answer(&MessageBox::OnClickCoinOne);
    Run(0.2f);
    EXPECT_EQ(HeldChampion(5).level, 8);
    EXPECT_EQ(coins - me.coin, price);
    ExpectAgreement();
    Keep("Champion offered the next level");

    // From level 8 to 10 in one go, which is as far as the player's own level allows; that is why
    // no further box follows.
    const int rest = ChampInfo::CoinsForLevels(8, 10);
    Answer(&MessageBox::OnClickCoinLarge);  // the next one is offered by itself
    Run(0.2f);
    EXPECT_FALSE(MessageBox::Current());
    EXPECT_EQ(HeldChampion(5).level, 10);
    EXPECT_EQ(coins - me.coin, price + rest);
    ExpectAgreement();

    EXPECT_TRUE(Tap(panel, "Side/LevelUp"));
    Answer(&MessageBox::OnClickButton2);  // he has to wait for the player
    Run(0.2f);
    EXPECT_EQ(HeldChampion(5).level, 10);
    ExpectAgreement();
}

TEST_F(ChampionScreen, StonesAndCoinsSummonAChampionOnce) {
    auto& card = *LobbyManager::GetChampListPanel()->GetChampCardObject(3)->Get<UILobbyChampSlot>();
    const int coins = me.coin;
    EXPECT_TRUE(Tap(&card, "GradeUp"));
    Answer(&MessageBox::OnClickButton2);
    LobbyManager::Singleton()->OnClickHome();  // before the answer
    Run(3);
    EXPECT_EQ(HeldChampion(3).grade, 1);
    // The two taps of the answer count as one: 10 stones are gone and the grade is 1, though the
    // player left the screen in between.
    EXPECT_EQ(HeldChampion(3).stones, 0);
    EXPECT_EQ(coins - me.coin, ChampInfo::CoinsForGrade(0));
    ExpectAgreement();

    const auto* welcome = LobbyManager::GetChampEffectPopup();
    // The welcome takes its tap when `isNext` is set, so the test waits for that before it touches
    // the shade.
    ASSERT_TRUE(Until([welcome] { return welcome->isNext; }));
    EXPECT_TRUE(Tap(welcome, "Shade"));
    ASSERT_TRUE(Until([] { return MessageBox::Current() != nullptr; }));
    MessageBox::Close();
    LobbyManager::Singleton()->LeftMenuChampClick();
    Run(0.3f);
    EXPECT_TRUE(card.SlotActivate());
    Open(3);
    // With the stones spent, the box is answered without a command to the server, which the
    // unchanged count shows below.
    const int count = commands;
    EXPECT_TRUE(Tap(panel, "Side/GradeUp"));
    ASSERT_TRUE(MessageBox::Current()) << "stones are missing";
    Answer(&MessageBox::OnClickButton2);
    Run(0.2f);
    EXPECT_EQ(commands, count);
    ExpectAgreement();
}

TEST_F(ChampionScreen, ALookIsPaidOnceAndWornAtOnce) {
    const auto buy = [&] {
        EXPECT_TRUE(Tap(panel, "Skin/BuySkin/BuyButtonRuby"));
        Answer(&MessageBox::OnClickButton2);
        Run(0.4f);
    };
    const auto isOwned = [&] { return server.database.Find<OwnedSkin>(account.usn, 5u, 1).has_value(); };
    Open(5);
    EXPECT_TRUE(Tap(panel, "Skin/SkinButton1"));
    // Isn't set back before the second purchase, which relies on the refusal having served for one
    // answer.
    refusal = 500;
    buy();
    ASSERT_TRUE(MessageBox::Current()) << "the refusal is told";
    Keep("Champion refused a look");
    MessageBox::Close();
    EXPECT_FALSE(isOwned());
    EXPECT_TRUE(panel->object->Find("Skin/BuySkin")->Shown()) << "it can be tried again";
    ExpectAgreement();

    lostAnswers = 1;  // the server has sold it, and is asked again
    const int rubies = me.ruby;
    buy();
    // Asking again takes longer than the frames run in `buy`, so the test waits for a box that is
    // no longer locked.
    EXPECT_TRUE(Until([] { return MessageBox::Current() && !MessageBox::IsLock(); }));
    MessageBox::Close();
    EXPECT_TRUE(isOwned());
    // Rubies were counted after the refused attempt; one price is missing although the server
    // heard the request twice.
    EXPECT_EQ(rubies - me.ruby, Prices::Skin);
    EXPECT_EQ(ChampSkinManager::Singleton()->GetSelectedSkin(5), 1);
    EXPECT_FALSE(panel->object->Find("Skin/BuySkin")->Shown());
    ExpectAgreement();

    // The fixture's copy of the account is older than the purchase. It is read back first, so that
    // emptying the purses changes nothing else.
    account = Held();
    account.coin = account.ruby = 0;
    Become();
    panel->clickPrev();
    Run(0.2f);
    EXPECT_FALSE(panel->object->Find("Skin/BuySkin")->Shown());
    EXPECT_TRUE(Tap(panel, "Skin/SkinButton1"));
    const int count = commands;
    EXPECT_TRUE(Tap(panel, "Skin/BuySkin/BuyButtonRuby"));
    ASSERT_TRUE(MessageBox::Current()) << "too dear, or not his yet";
    MessageBox::Close();
    panel->clickNext();
    Run(0.2f);
    EXPECT_TRUE(Tap(panel, "Side/LevelUp"));
    Answer(&MessageBox::OnClickCoinOne);
    ASSERT_TRUE(MessageBox::Current()) << "coins are offered";
    MessageBox::Close();
    // Neither the look nor the level was asked of the server: the client looks into the purse
    // first.
    EXPECT_EQ(commands, count);
}

/// From the champion's empty place to the worn sword and back, by taps alone.
TEST_F(ChampionScreen, WhatIsWornStandsInItsPlace) {
    Item sword{.usn = account.usn, .code = 1101, .count = 1};
    server.database.Save(sword);
    Become();
    Open(5);
    // Reads the slot anew at each call, because its item changes as the sword is put on and taken
    // off.
    const auto shown = [&] { return panel->equipSlot[0]->item; };
    EXPECT_FALSE(shown());
    EXPECT_TRUE(Tap(panel, "Side/Equip/Slot0"));
    Run(0.2f);
    const LobbyManager& lobby = *LobbyManager::Singleton();
    ASSERT_TRUE(lobby.itemListPopup->IsOpen());
    lobby.itemListPopup->itemTable->object->Child(0)->Get<UILobbyItemInfoSlot>()->OnClick();
    Run(0.2f);
    EXPECT_TRUE(lobby.champStatePopup->IsOpen());
    Keep("Champion would wear a sword");
    EXPECT_TRUE(Tap(lobby.itemPopup.Get(), "Button"));
    Answer(&MessageBox::OnClickButton2);  // it will be his alone
    Run(0.2f);
    EXPECT_EQ(HeldChampion(5).slots[0], sword.id);
    ASSERT_TRUE(shown());
    EXPECT_EQ(shown()->key, sword.id);
    ExpectAgreement();

    panel->equipSlot[0]->OnClick();
    Run(0.2f);
    // The same button takes the sword off again, this time with no box to answer; an empty slot is
    // 0 in the database.
    EXPECT_TRUE(Tap(lobby.itemPopup.Get(), "Button"));
    Run(0.2f);
    EXPECT_EQ(HeldChampion(5).slots[0], 0u);
    EXPECT_FALSE(shown());
    ExpectAgreement();
}
