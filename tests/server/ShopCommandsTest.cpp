/*
 * Plays the shop, equipment and arena commands from the client's side and checks both the reply
 * code and what the reply changed in the player's data. A test issues one or more requests through
 * web, lets Talk() carry them out, and then reads MyInfo or the shop, post and arena state. Values
 * that a command should change are therefore noted before Talk() and compared after it. The last
 * test leaves out the fixture and sends commands by name through a Guest, with nothing loaded but
 * the rules.
 */
#include <functional>

#include "LobbyGuest.h"
#include "account/ArenaInfo.h"
#include "account/ChampInfo.h"
#include "account/FriendInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "engine/system/Services.h"
#include "server/Goods.h"
#include "server/Purchases.h"

struct ShopCommands : LobbyGuest {
    ShopCommands() {
        // The balances must outlast the whole price table: even if every second order costs as
        // much as the first, it spends 21,500 of these rubies. Become() comes last, once the
        // account is filled.
        account.coin = 10'000'000;
        account.ruby = 100'000;
        account.level = 30;
        account.inven = 150;
        Become();
    }
    /// A piece of equipment or a stack, on both sides.
    uint32_t Own(uint32_t code, int count = 1) {
        Item item{.usn = account.usn, .code = code, .count = count};
        // Equipment gets one drawn option per grade, in slots 0 to grade - 1. Materials are plain
        // stacks and get none.
        if (item.Parts() != ItemInfo::Material)
            for (int slot = 0; slot < item.Grade(); ++slot)
                item.DrawOption(slot);
        // The item goes straight into the database, so the client learns of it only through the
        // UserInfo() that follows. The id is read after the save because the item is built without
        // one.
        server.database.Save(item);
        client.web.UserInfo();
        Talk();
        return item.id;
    }

    WebServerRequest& web = client.web;
    MyInfo& me = *MyInfo::Singleton();
};

TEST_F(ShopCommands, EverythingOnSaleIsPaidOnce) {
    const struct {
        const char* what;
        std::function<void()> ask;
        int coins, rubies;
        int again;  // what a second one is answered with
    } sales[] = {
        {"coin book, a free card", [&] { web.ItemGachar(700); }, 0, 0, 400},
        {"coin book", [&] { web.ItemGachar(701); }, 100'000, 0, 200},
        {"ruby book", [&] { web.ItemGachar(705); }, 0, 2700, 200},
        {"weapon book", [&] { web.ItemGachar(711); }, 0, 2700, 200},
        {"boost", [&] { web.ItemBuy(Prices::ExpBoost); }, 0, 0, 200},
        {"room", [&] { web.ItemBuy(Prices::MoreRoom); }, 0, 200, 200},
        {"skin", [&] { web.ItemBuy(Prices::SkinForRubies + 101); }, 0, 5000, 400},
        {"champion", [&] { web.ItemBuy(Prices::ChampionCode(7, 2)); }, 0, 5000, 400},
        {"what there isn't", [&] { web.ItemBuy(999'999); }, 0, 0, 400},
        {"level", [&] { web.LevelUpMaxChamp(2); }, ChampInfo::CoinsForLevels(1, 30), 0, 400},
        {"place in the arena", [&] { web.ArenaSlotBuy(1); }, 0, 300, 400},
    };
    for (const auto& sale : sales) {
        // Noted anew for each row, since all rows spend from the same account and a second order
        // may have been paid as well.
        const int coins = me.coin, rubies = me.ruby;
        sale.ask();
        const int code = Talk();
        // A refused row has no price to compare and no second order, so its reply code is all that
        // counts.
        if (std::string_view(sale.what) == "what there isn't") {
            EXPECT_EQ(code, 400);
            continue;
        }
        EXPECT_EQ(code, 200) << sale.what;
        EXPECT_EQ(coins - me.coin, sale.coins) << sale.what;
        EXPECT_EQ(rubies - me.ruby, sale.rubies) << sale.what;
        sale.ask();
        EXPECT_EQ(Talk(), sale.again) << sale.what;
    }
}

TEST_F(ShopCommands, AChampionFromTheShopComesByMail) {
    web.ItemBuy(Prices::ChampionCode(7, 2));
    web.PostboxList();
    Talk();
    const int coins = me.coin;
    // The loop runs over a copy of the list, so accepting a post can't disturb it. A post may have
    // nothing in its first place, hence the null check.
    for (const auto& post : std::vector(PostState::Singleton()->PostList))
        if (post->items[0] && post->items[0]->type == ItemInfo::Stone) web.PostboxAccept(post->id);
    Talk();
    EXPECT_GT(me.coin, coins);
    for (int grade = 1; grade <= 2; ++grade) {
        web.UpgradeChamp(7);
        EXPECT_EQ(Talk(), 200);
        EXPECT_EQ(me.getChamp(7)->grade, grade);
    }
    // The gift is exactly what two upgrades need: no stone is left, and the coins are back at the
    // amount noted before the post was accepted.
    EXPECT_EQ(me.getChamp(7)->stone, 0);
    EXPECT_EQ(me.coin, coins);
}

TEST_F(ShopCommands, AReceiptCountsOnceAndForItsProduct) {
    std::string receipt;
    engine::Store::Purchase("vrw.item.ruby.1000", "", [&](const std::string& answered) {
        receipt = engine::Json::Parse(answered)->operator[]("purchase").Text();
    });
    // The store answers through the callback, which writes into the local receipt, so time has to
    // pass before it can be used.
    app.Run(2, 0.1f);
    ASSERT_FALSE(receipt.empty());
    const int rubies = me.ruby;
    // The wrong product code is refused without using up the receipt; the same one still counts
    // for 402 just below.
    web.RubyBuyPlayStore(406, receipt, "desktop");
    EXPECT_EQ(Talk(), Refusal::Failed);
    web.RubyBuyPlayStore(402, receipt, "desktop");
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(me.ruby, rubies + 2000) << "twice as many the first time";
    EXPECT_EQ(me.vip, 1);
    web.RubyBuyPlayStore(402, receipt, "desktop");
    EXPECT_EQ(Talk(), 329);
}

TEST_F(ShopCommands, TheShopSellsEachRowOnce) {
    web.ShopInfo("N", "1");
    Talk();
    ShopState& shop = *ShopState::Singleton();
    EXPECT_NE(shop.ItemProduct[5].code, 0u);
    // The command counts rows from 1, the list and the sold bits from 0: row "6" is ItemProduct[5]
    // and sets bit 5, so sold becomes 32.
    web.ShopBuy("6", "N");
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(shop.sold, 1 << 5);
    web.ShopBuy("6", "N");
    EXPECT_EQ(Talk(), Refusal::Failed);
    web.ShopRefresh("N");
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(shop.sold, 0);
    ShopPage page = *server.database.Find<ShopPage>(account.usn, int{ShopPage::Items});
    // Only the server's page is moved back a day. The client still shows the old goods and asks
    // for one of them.
    page.day = page.day - engine::TimeSpan::Of(1, 0, 0, 0);
    server.database.Save(page);
    const int coins = me.coin, rubies = me.ruby;
    web.ShopBuy("1", "N");
    EXPECT_EQ(Talk(), Refusal::Failed) << "there are other goods since this morning";
    // Fetches the balances from the server, so the comparison doesn't rest on what the client
    // still remembers.
    web.UserInfo();
    Talk();
    EXPECT_EQ(me.coin + me.ruby, coins + rubies);
    web.ShopInfo("G", "1");
    EXPECT_EQ(Talk(), Refusal::Failed) << "the goblin is away";
}

TEST_F(ShopCommands, EquipmentIsWornRaisedDrawnAnewAndTakenApart) {
    const uint32_t stones = Own(ItemInfo::EnchantStone, 500), sword = Own(1301), armour = Own(2101);
    web.ItemEquip(1, 0, armour);
    EXPECT_EQ(Talk(), Refusal::Failed) << "in the wrong place";
    web.ItemUpgrade(sword, stones, 11);
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(me.Inven->GetItem(sword)->level, 11);
    // Eight steps at 5 stones and two at 15 lead to level 11: 500 - 40 - 30 leaves 430.
    EXPECT_EQ(me.Inven->GetCount(ItemInfo::EnchantStone), 500 - 8 * 5 - 2 * 15);
    web.ItemEquip(1, 0, sword);
    EXPECT_EQ(Talk(), Refusal::Failed) << "too mighty for him";
    web.LevelUpMaxChamp(1);
    web.ItemEquip(1, 0, sword);
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(me.getChamp(1)->items[0], sword);
    web.ItemSell(std::to_string(sword), 1);
    EXPECT_EQ(Talk(), Refusal::Failed) << "he wears it";

    const auto option = me.Inven->GetItem(sword)->value[2];
    web.RequestGrantMagic(sword, 2);
    EXPECT_EQ(Talk(), 200);
    // The id stands in the reply to the request before, so it can be read only after that Talk().
    web.RequestGrantMagicDo(static_cast<int>(answer["gmid"].Integer()));
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(me.Inven->GetItem(sword)->value[2], option);
    // Item 0 empties the place. The sword has to come off before it is taken apart.
    web.ItemEquip(1, 0, 0);
    EXPECT_EQ(Talk(), 200);
    const auto gained = web.ItemExtract({me.Inven->GetItem(sword), me.Inven->GetItem(armour)});
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(gained->items.front()->code, 1u);

    std::vector<uint32_t> materials{Own(7103), Own(7103), Own(7104), Own(3, 5), stones};
    // Both rounds offer the same ids. The first uses the materials up, so the second is refused
    // and makes nothing.
    for (const int code : {200, 400}) {
        const auto made = web.ItemCraft(1101, materials);
        EXPECT_EQ(Talk(), code);
        EXPECT_EQ(made->items.size(), code == 200 ? 1u : 0u);
    }
}

TEST_F(ShopCommands, WhoWinsInTheArenaTakesTheOthersPlace) {
    ArenaInfo& arena = *me.arena;
    web.ArenaMyInfo();
    EXPECT_EQ(Talk(), 200);
    const int rank = arena.rank;
    EXPECT_GT(rank, 1);
    for (int row = 0; row < 3; ++row) {
        // getOpponent() goes by index, so this walks through the three opponents on offer.
        arena.index = row;
        EXPECT_NE(arena.getOpponent().usn, 0u);
    }
    arena.index = 0;
    const int other = arena.getOpponent().rank, count = arena.count;
    // A smaller number is the better place, and only an opponent further up has a place worth
    // taking.
    ASSERT_LT(other, rank);
    web.ArenaInfo();
    EXPECT_EQ(Talk(), 200);
    EXPECT_GT(arena.getOpponent().power, 0);
    web.ArenaStart();
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(arena.count, count - 1);
    web.ArenaFinish(1, 60, "1,1,0", "0,0,0");
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(arena.rank, other);
    // One start allows one finish; a repeated result is refused.
    web.ArenaFinish(1, 60, "1,1,0", "0,0,0");
    EXPECT_EQ(Talk(), Refusal::Failed);
    web.ArenaHistory();
    web.ArenaRanking();
    Talk();
    // The history keeps the places gained, not the new rank: from 900 to 850 it would say 50.
    EXPECT_EQ(arena.historyList.at(0).rank, rank - other);
    EXPECT_EQ(me.Friends->rankList3.size(), 50u);
}

/// The program itself has no application object and only the tables that it loads.
TEST(ServerRules, StandWithoutAGame) {
    LoadRules();
    TestServer server;
    Guest guest(server);
    // The login key comes with the first answer and is set before any of the other commands are
    // sent.
    guest.loginKey = guest.Ask("user_info_get")["loginkey"].Text();
    for (const char* command : {"user_postbox_list", "user_event_list", "user_quest_list", "user_checkin_info",
                                "colosseum_myinfo", "colosseum_rank", "item_champ_shop", "game_chmode_info"})
        EXPECT_EQ(guest.CodeOf(command), 200) << command;
    EXPECT_EQ(guest.CodeOf("item_gachar", {{"pcode", "700"}}), 200);
    EXPECT_EQ(guest.CodeOf("item_shop_info", {{"shopkind", "N"}}), 200);
    EXPECT_EQ(guest.CodeOf("item_buy", {{"pcode", "1101"}}), 400);
    EXPECT_EQ(guest.CodeOf("game_campaign_start",
                           {{"stgid", "1"}, {"mode", "N"}, {"slot1", "1"}, {"slot2", "0"}, {"slot3", "0"}}),
              200);
}
