/*
 * Plays the player's side of each offer: a method of the account opens a message box, Answer
 * presses one of its buttons, and the command left in the request list shows what would go to the
 * server. No server answers here, so a sent command leaves the box locked and the request in the
 * list. The tests unlock or clear by hand where the next step depends on it.
 */
#include <gtest/gtest.h>

#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "data/ZKLocalization.h"
#include "lobby/LobbyManager.h"
#include "net/NetworkManager.h"
#include "net/WSRequest.h"
#include "support/Screen.h"
#include "ui/MessageBox.h"

// What the account offers when something is missing, up to the command that the server gets.
struct OffersTest : testing::Test {
    // Comes first, so that the screen exists before the singletons below are reached.
    Screen screen;
    MyInfo& me = *MyInfo::Singleton();
    WebServerRequest& web = *NetworkManager::Singleton()->webServer;

    OffersTest() {
        RegisterRooms();
        ZKLocalization::SetLanguage(ZKLocalization::English);
        engine::Object::Make("Lobby")->Add<LobbyManager>();  // an empty one
    }

    // Without a box the text is empty, so a missing offer fails a search for text instead of
    // crashing.
    static std::string Shown() {
        const MessageBox* box = MessageBox::Current();
        return box ? box->descLabel->text : "";
    }
    /// Presses a button of the box.
    void Answer(void (MessageBox::*button)()) {
        (MessageBox::Current()->*button)();
        // One frame lets the press take effect before the test looks at the requests.
        screen.Frame();
    }
    /// The member of the newest command, or "none".
    std::string Sent(WebServerRequest::Code command, const char* member) const {
        // Only the newest command counts; another one on top of it gives "none" as well.
        if (web.requestList.empty() || web.requestList.back()->command != command) return "none";
        return web.requestList.back()->request[member].ToText();
    }
};

TEST_F(OffersTest, EnergyForRubies) {
    EXPECT_TRUE(me.checkEnergy(0));
    EXPECT_FALSE(MessageBox::Current());
    // One ruby short of the price of 100. The offer still appears, and the refusal comes only with
    // the press.
    me.ruby = 99;
    me.energyCounter = 2;
    EXPECT_FALSE(me.checkEnergy(1));
    // Three a day less two used leaves one.
    EXPECT_NE(Shown().find("1/3"), std::string::npos) << Shown();
    Answer(&MessageBox::OnClickButton3);
    EXPECT_EQ(Sent(WebServerRequest::item_exchange, "type"), "none") << "one ruby is missing";

    me.ruby = 100;
    me.EnergyCharge();
    Answer(&MessageBox::OnClickButton3);
    EXPECT_EQ(Sent(WebServerRequest::item_exchange, "type"), "E");
    EXPECT_TRUE(MessageBox::IsLock());
    // The answer that would lift the lock never comes.
    MessageBox::Unlock();

    me.energyCounter = 7;  // more than today allows
    // The command sent before would otherwise hide whether this press sends one.
    web.requestList.clear();
    me.EnergyCharge();
    // Three less seven is shown as 0, not as -4, and the button then sends nothing.
    EXPECT_NE(Shown().find("0/3"), std::string::npos) << Shown();
    Answer(&MessageBox::OnClickButton3);
    EXPECT_TRUE(web.requestList.empty());
}

TEST_F(OffersTest, CoinsForRubies) {
    // VIP level 1 allows five purchases a day, the 5 in the text below.
    me.vip = 1;
    me.ruby = 50;
    EXPECT_FALSE(me.checkCoin(1));
    Answer(&MessageBox::OnClickCoinLarge);
    EXPECT_TRUE(web.requestList.empty()) << "the large pack costs 100";
    me.CoinCharge();
    Answer(&MessageBox::OnClickCoinOne);
    EXPECT_EQ(Sent(WebServerRequest::item_exchange, "type"), "C");
    // The argument is what is left, while the counter holds what is used: 5 - 4 = 1.
    me.setChargeCount(4);  // left today
    EXPECT_EQ(me.coinCounter, 1);
    EXPECT_NE(Shown().find("4/5"), std::string::npos) << "the next one is offered: " << Shown();
    // Closed first, so that an empty text afterwards proves that no new box came.
    MessageBox::Close();
    me.setChargeCount(0);
    EXPECT_EQ(Shown(), "") << "whoever has just bought isn't refused";
}

TEST_F(OffersTest, LevelsAndStars) {
    me.champs.assign(2, nullptr);
    auto champ = std::make_shared<ChampInfo>(2);
    champ->level = 10;
    me.setChamp(champ);
    // Equal levels already stop the champion; raising the player to 12 makes room.
    me.user->level = 10;
    me.coin = 100'000;
    champ->checkLevelUp();
    Answer(&MessageBox::OnClickButton3);
    EXPECT_TRUE(web.requestList.empty()) << "no champion passes the player";
    me.user->level = 12;
    champ->checkLevelUp();
    // The large button stands for going up as far as possible and so sends another command than a
    // single level would.
    Answer(&MessageBox::OnClickCoinLarge);
    EXPECT_EQ(Sent(WebServerRequest::item_champ_lvup_max, "champid"), "2");
    MessageBox::Unlock();

    EXPECT_FALSE(champ->checkUpgrade()) << "without stones";
    MessageBox::Close();
    champ->stone = 10;
    EXPECT_TRUE(champ->checkUpgrade());
    // The price in coins is written with a comma between the thousands.
    EXPECT_NE(Shown().find("30,000"), std::string::npos) << Shown();
    Answer(&MessageBox::OnClickButton3);
    EXPECT_EQ(Sent(WebServerRequest::item_champ_upgrade, "champid"), "2");
}

TEST_F(OffersTest, RoomForMoreItems) {
    me.ruby = 30;
    for (const uint32_t key : {1, 2}) {
        auto item = std::make_shared<ItemInfo>();
        item->key = key;
        item->code = 2101;
        item->count = 1;
        item->equiped = key == 1;
        me.Inven->InsertItem(item);
    }
    // Two items are held but one is worn, so 1 / 1 is full, not over full, and nothing turns red.
    me.Inven->maxSize = 1;
    me.Inven->Expand();
    EXPECT_NE(Shown().find("1 / 1"), std::string::npos) << Shown();
    EXPECT_EQ(Shown().find("[FF0000]"), std::string::npos) << "what is worn takes no room";
    MessageBox::Close();
    // At size 80 the price is 30 rubies, exactly what the player has, so the purchase goes
    // through.
    me.Inven->maxSize = 80;
    EXPECT_TRUE(me.isSpace());
    me.Inven->Expand();
    Answer(&MessageBox::OnClickButton3);
    EXPECT_EQ(Sent(WebServerRequest::item_buy, "pcode"), "601");
    MessageBox::Unlock();
    web.requestList.clear();
    // 200 is the largest size: no box opens at all.
    me.Inven->maxSize = 200;
    me.Inven->Expand();
    EXPECT_FALSE(MessageBox::Current());
    me.Inven->maxSize = 0;
    // One unworn item is more than a size of 0 can take.
    EXPECT_FALSE(me.isSpace());
}
