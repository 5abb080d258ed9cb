/*
 * Plays the shop, the gacha, the equipment and the workshop against a scripted server and checks
 * both the request that goes out and what the answer changes. A command returns an object at once,
 * which is filled when server.Answer reads the reply; answers go to open commands in the order in
 * which they were asked. Most tests then look at two places: that object, which holds what a
 * screen shows, and the account or ShopState, which holds what the player keeps. These need not
 * agree, as a pull keeps more than it shows.
 */
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "account/states/SocialStates.h"
#include "data/GameInfo.h"
#include "engine/base/Clock.h"
#include "support/CommandsTest.h"

using engine::Date;
using engine::Json;

using ShopCommandsTest = CommandsTest;

// The text has to be valid JSON, since the result is used unchecked.
static Json Parse(const char* text) {
    return *Json::Parse(text);
}

TEST_F(ShopCommandsTest, APullShowsItemsThenSoulStonesThenChampions) {
    // Has to listen before the answer comes, as the broadcasts are sent while it is read.
    Hearer news(ChattingState::Singleton()->SendBroadcast);
    me.getChamp(5)->grade = 1;
    me.getChamp(6)->grade = 5;
    const auto drawn = web.ItemGachar(705);
    // Codes may come as numbers or as text. 4021 is also among the relics, so its card gets key 50
    // and level 1; 4022 is not, so its card keeps 0 for both.
    server.Answer(Ok({{"garchar", Parse("[1, 4021, \"4022\"]")},
                      {"relic", Json::List({ItemObject(50, 4021)})},
                      {"piece", Parse(R"(["12:5"])")},
                      {"champ", Parse(R"(["5:3", "6:6", "7:1"])")}}));
    // The cards follow the kinds, not the order of the answer's members. Champion 6 comes with
    // grade 6 while he already has 5: card and account stay at 5, and equiped marks him as the
    // only such card.
    const struct {
        uint32_t code;
        ItemInfo::Type type;
        int count, level;
        uint32_t key;
        bool wasOwned;
    } cards[] = {{1, ItemInfo::Equipment, 50, 0, 0, false},   {4021, ItemInfo::Equipment, 1, 1, 50, false},
                 {4022, ItemInfo::Equipment, 1, 0, 0, false}, {12, ItemInfo::Stone, 5, 0, 0, false},
                 {5, ItemInfo::Champ, 1, 3, 0, false},        {6, ItemInfo::Champ, 1, 5, 0, true},
                 {7, ItemInfo::Champ, 1, 1, 0, false}};
    ASSERT_EQ(drawn->items.size(), std::size(cards));
    for (size_t i = 0; i < std::size(cards); ++i) {
        const ItemInfo& card = *drawn->items[i];
        EXPECT_EQ(card.code, cards[i].code) << i;
        EXPECT_EQ(card.type, cards[i].type) << i;
        EXPECT_EQ(card.count, cards[i].count) << i;
        EXPECT_EQ(card.level, cards[i].level) << i;
        EXPECT_EQ(card.key, cards[i].key) << i;
        EXPECT_EQ(card.equiped, cards[i].wasOwned) << i;
    }
    EXPECT_EQ(me.getChamp(5)->grade, 3);
    EXPECT_EQ(me.getChamp(6)->grade, 5);
    // Champion 7 came with grade 1 and is not announced.
    EXPECT_EQ(news.told, (std::vector<std::tuple<uint32_t, int>>{{5, 3}, {6, 5}}));
}

TEST_F(ShopCommandsTest, APullKeepsMoreThanItShows) {
    Json codes = Json::List(), items = Json::List();
    // Makes 13 relics but names 11 of them, so that what is kept (13), named (11) and shown (10)
    // can be told apart.
    for (uint32_t key = 1; key <= 13; ++key) {
        if (key <= 11) codes.Add(4000 + key);
        items.Add(ItemObject(key, 4000 + key));
    }
    const auto drawn = web.ItemGachar(701);
    EXPECT_EQ(server.Answer(Ok({{"garchar", codes}, {"relic", items}, {"piece", Json::List()}})), 200);
    EXPECT_EQ(me.Inven->items.size(), 13u);
    ASSERT_EQ(drawn->items.size(), 10u);
    // The tenth card is the tenth code, so the end of the list is cut off and not its beginning.
    EXPECT_EQ(drawn->items[9]->code, 4010u);

    const auto damaged = web.ItemGachar(701);
    // Without "garchar" the answer is an error, but its relic is stored all the same. The reader
    // has to put relics away before it looks at the lists.
    EXPECT_EQ(server.Answer(Ok({{"relic", Json::List({ItemObject(99, 301)})}})), WebServerRequest::Result::Error);
    EXPECT_TRUE(me.Inven->GetItem(99)) << "paid for";
    EXPECT_TRUE(damaged->items.empty());
}

TEST_F(ShopCommandsTest, EquipmentGoesFromOneChampionToAnother) {
    // Champion 3 wears the item first. The answer brings both champions, and "oldChamp" is what
    // empties his slot; without it the item would be worn twice.
    me.getChamp(3)->items[0] = 70;
    web.ItemEquip(4, 0, 70);
    EXPECT_EQ(Asked(), R"({"champid":"4","slot":"0","relic":"70"})");
    server.Answer(Ok({{"champ", ChampObject(4, 1, 70)}, {"oldChamp", ChampObject(3, 1)}}));
    EXPECT_EQ(me.getChamp(3)->items[0], 0u);
    EXPECT_EQ(me.getChamp(4)->items[0], 70u);
    // Item 0 takes off what is worn, and the request then has no "relic" member at all.
    web.ItemEquip(4, 0, 0);
    EXPECT_EQ(Asked(), R"({"champid":"4","slot":"0"})");
}

TEST_F(ShopCommandsTest, RaisingAnItemTakesItsStones) {
    me.Inven->InsertItem(std::make_shared<ItemInfo>(ItemObject(1, ItemInfo::EnchantStone, 30)));
    // The rows share one stock of 30. "es" is the number of stones used, and it is taken only when
    // the raised item comes along: 30 stays 30, then 30 - 5 = 25, then nothing more without "es".
    const struct {
        Json::Entries members;
        int left;
    } cases[] = {
        {{{"es", 5}}, 30}, {{{"es", 5}, {"relic", ItemObject(9, 301)}}, 25}, {{{"relic", ItemObject(9, 301)}}, 25}};
    for (const auto& each : cases) {
        web.ItemUpgrade(9, 1, 4);
        server.Answer(Ok(each.members));
        EXPECT_EQ(me.Inven->GetCount(ItemInfo::EnchantStone), each.left);
    }
}

TEST_F(ShopCommandsTest, TheReRollHearsOfRefusalsToo) {
    // Four commands are open at once, and the answers below are handed out in this order.
    const auto drawn = web.RequestGrantMagic(9, 1), refused = web.RequestGrantMagic(9, 1);
    const auto undone = web.RequestGrantMagicDo(44), late = web.RequestGrantMagicDo(44);
    server.Answer(Ok({{"gmid", 44}, {"relic", ItemObject(9, 301)}}));
    // A refusal must still finish the command, or whoever waits for the object would never see a
    // result.
    server.Answer(R"({"code": 400, "gmid": 45})");
    server.Answer(Ok());
    server.Answer(R"({"code": 401})");
    std::vector<int> results;
    for (const WebServerRequest::Answer& each : std::vector<WebServerRequest::Answer>{drawn, refused, undone, late})
        results.push_back(each->Result());
    EXPECT_EQ(results, (std::vector{200, 400, 200, 401}));
    // The number is the "gmid" of the answer, which RequestGrantMagicDo is called with.
    EXPECT_EQ(drawn->number, 44);
    EXPECT_TRUE(me.Inven->GetItem(9));
}

TEST_F(ShopCommandsTest, ARaisedChampionPaysWithHisSoulStones) {
    Hearer news(ChattingState::Singleton()->SendBroadcast);
    // "champstone" is the new stock and not the price: he has 20 after the first round and 30
    // after the second. Grade 2 is not broadcast, grade 3 is.
    for (const int grade : {2, 3}) {
        web.UpgradeChamp(8);
        server.Answer(Ok({{"champ", ChampObject(8, grade)}, {"champstone", 10 * grade}}));
        EXPECT_EQ(me.getChamp(8)->grade, grade);
        EXPECT_EQ(me.getChamp(8)->stone, 10 * grade);
    }
    EXPECT_EQ(news.told, (std::vector<std::tuple<uint32_t, int>>{{8, 3}}));
}

TEST_F(ShopCommandsTest, ExchangesCountByTheirKind) {
    const struct {
        int type;
        const char* asked;
        // Running totals, as the account is not reset between the rows. Kind 0 raises neither of
        // them.
        int coins, large;
    } cases[] = {{0, R"({"type":"E"})", 0, 0}, {1, R"({"type":"C"})", 1, 0}, {2, R"({"type":"CL"})", 1, 1}};
    for (const auto& each : cases) {
        web.Exchange(each.type);
        EXPECT_EQ(Asked(), each.asked);
        server.Answer(Ok({{"data", 15000}, {"rest", 1}}));
        EXPECT_EQ(me.coinCharge, each.coins);
        EXPECT_EQ(me.lcoinCharge, each.large);
    }
}

TEST_F(ShopCommandsTest, PurchasesTellTheWheelWhereItStops) {
    // Where the wheel stops is "spot", kept in number. Both relics go to the inventory, and the
    // last of them is at the end of the items.
    const auto called = web.ItemBuy(209);
    server.Answer(Ok({{"spot", 4}, {"relic", Json::List({ItemObject(1, 301), ItemObject(2, 302)})}}));
    EXPECT_EQ(called->number, 4);
    EXPECT_EQ(called->items.back()->code, 302u);
    EXPECT_EQ(me.Inven->items.size(), 2u);
    // Soul stones come as "cpid" and not as a relic, so a card of that type is made from the
    // champion's code.
    const auto stones = web.ItemBuy(209);
    server.Answer(Ok({{"spot", 5}, {"cpid", 12}}));
    EXPECT_EQ(stones->items.back()->type, ItemInfo::Stone);
    EXPECT_EQ(stones->items.back()->code, 12u);

    // "grade1" fills index 0 and "grade3" index 2. The second answer adds 8 to 3 and 7 and leaves
    // the grade it does not mention. In "9,x," the letter and the empty end are passed over.
    web.ShopChampList();
    server.Answer(Ok({{"grade1", "3,7"}, {"grade3", "9,x,"}}));
    web.ShopChampList();
    server.Answer(Ok({{"grade1", "8"}}));
    EXPECT_EQ(me.purchaseDic[0], (std::map<int, int>{{3, 0}, {7, 0}, {8, 0}}));
    EXPECT_EQ(me.purchaseDic[2], (std::map<int, int>{{9, 0}}));
}

struct ChangingShopTest : CommandsTest {
    ShopState& shop = *ShopState::Singleton();

    static Json Products() {
        // The last number is the price and "item1" becomes index 0, so "item6" gives
        // ItemProduct[5] its 700. "buy" ends up in sold.
        return Parse(R"({"buy": 5, "item1": "C:12:5:R:300", "item2": "I:301:1:C:500", "item3": "I:302:1:C:500",
                         "item4": "I:303:1:C:500", "item5": "I:304:1:C:500", "item6": "I:305:1:C:700"})");
    }
};

TEST_F(ChangingShopTest, ItsGoodsChangeAtTheServersHour) {
    // The device is two hours ahead of the server. "time": 4 is an hour of the server, while
    // resetTime is in the device's time: at 3:30 the goods change at 4:00, which is 6:00 here.
    web.deltaTime = engine::TimeSpan::Of(0, 2, 0, 0);
    const struct {
        // At exactly 4:00 the change has already happened, so the next one is a day later.
        Date server, change;
    } cases[] = {{Date(2024, 5, 6, 3, 30), Date(2024, 5, 6, 4)},
                 {Date(2024, 5, 6, 4), Date(2024, 5, 7, 4)},
                 {Date(2024, 5, 6, 5, 10), Date(2024, 5, 7, 4)}};
    for (const auto& each : cases) {
        engine::Clock::SetNow((each.server + web.deltaTime).ticks);
        // Cleared in each round, so that it is the answer that sets it.
        shop.CanRequestShop = false;
        web.ShopInfo("N", "1");
        server.Answer(Ok({{"shopkind", "N"}, {"time", 4}, {"refresh", 2}, {"shop", Products()}}));
        EXPECT_EQ(shop.resetTime, each.change + web.deltaTime);
        EXPECT_TRUE(shop.CanRequestShop);
    }
    EXPECT_EQ(shop.refreshNormal, 2);
    EXPECT_EQ(shop.sold, 5);
    EXPECT_EQ(shop.ItemProduct[5].price, 700);

    Json damaged = Products();
    // A product that cannot be read empties its own place instead of leaving the old goods there,
    // and the products after it are still read.
    damaged["item1"] = "I:303";
    web.ShopRefresh("N");
    server.Answer(Ok({{"shopkind", "N"}, {"time", 4}, {"shop", damaged}}));
    EXPECT_EQ(shop.ItemProduct[0].code, 0u) << "nobody buys what isn't there";
    EXPECT_EQ(shop.ItemProduct[1].code, 301u);

    web.ShopBuy("1", "N");
    server.Answer(Ok({{"relic", ItemObject(4, 301)}}));
    // The purchase itself overwrites the 5 that came with the goods.
    EXPECT_EQ(shop.sold, -1);
    EXPECT_TRUE(me.Inven->GetItem(4));
}

TEST_F(ChangingShopTest, TheGoblinStartsToCountWhenHeOpens) {
    int& stages = GameInfo::Singleton()->campainCompleteCount;
    Json goods = Products();
    goods["showtime"] = "2024-05-06 12:00";
    // The first round opens the shop and drops the count from 12 to 0. The second sends the same
    // goods again and must leave the 3 alone; it relies on what the first round has stored.
    for (const int left : {0, 3}) {  // opened; seen again
        stages = left ? 3 : 12;
        web.ShopInfo("G", "1");
        server.Answer(Ok({{"shopkind", "G"}, {"refresh", 1}, {"shop", goods}}));
        EXPECT_EQ(stages, left);
        EXPECT_EQ(me.goblin, 1);
    }
    EXPECT_EQ(me.goblinCloseTime, Date(2024, 5, 6, 12));
    EXPECT_EQ(shop.refreshGoblin, 1);
    // Unlike the answer for the normal shop, this one does not set it.
    EXPECT_FALSE(shop.CanRequestShop);
}

TEST_F(ShopCommandsTest, TheWorkshopKeepsWhatItMade) {
    const auto item = [](uint32_t key) { return std::make_shared<ItemInfo>(ItemObject(key, 301)); };
    web.ItemExtract({item(31)});
    EXPECT_EQ(Asked(), R"({"item":"31"})");
    // The first extraction stays unanswered. Left in the queue, it would receive the answer meant
    // for the second one.
    web.requestList.clear();
    const auto gained = web.ItemExtract({item(31), item(7)});
    EXPECT_EQ(Asked(), R"({"item":"31,7"})");
    // "es", "mp" and "smp" become stacks of code 1, 3 and 4, and "ses" is left out because it is
    // 0. The stacks tell what was gained (4), while the inventory takes its total from "relics"
    // (50).
    server.Answer(Ok({{"es", 4}, {"mp", 3}, {"ses", 0}, {"smp", 1}, {"relics", Json::List({ItemObject(1, 1, 50)})}}));
    std::vector<std::pair<uint32_t, int>> stacks;
    for (const auto& each : gained->items)
        stacks.emplace_back(each->code, each->count);
    EXPECT_EQ(stacks, (std::vector<std::pair<uint32_t, int>>{{1, 4}, {3, 3}, {4, 1}}));
    EXPECT_EQ(me.Inven->GetCount(ItemInfo::EnchantStone), 50);
    const auto made = web.ItemCraft(4021, {5, 6});
    EXPECT_EQ(Asked(), R"({"recipe":"4021","materials":["5","6"]})");
    server.Answer(Ok({{"relic", ItemObject(90, 4021)}}));
    // Compares pointers: the result holds the very item that lies in the inventory, not a copy.
    EXPECT_EQ(made->items, std::vector{me.Inven->GetItem(90)});
}
