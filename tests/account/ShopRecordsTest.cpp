/*
 * Checks how records from the server turn into products, mail and events, and how many times a
 * ruby pack is given. Texts and JSON go in through Update or a constructor, and the tests read the
 * fields that come out. Times are shifted by the web server's deltaTime, which is reached through
 * a singleton, so the tests that compare dates set it first.
 */
#include <gtest/gtest.h>

#include "account/PostData.h"
#include "account/ProductManager.h"
#include "data/ItemInfo.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"

using engine::Date;
using engine::Json;

// Products, mail and events, as the server writes them.
struct ShopRecordsTest : testing::Test {
    engine::App app{{.headless = true}};
};

TEST_F(ShopRecordsTest, ProductTexts) {
    ProductData product;
    EXPECT_TRUE(product.Update("C:12:5:R:300"));
    EXPECT_EQ(product.type, ProductData::ChampionStone);
    EXPECT_EQ(product.code, 12u);
    EXPECT_EQ(product.pType, ProductData::PriceType::Ruby);
    EXPECT_TRUE(product.Update("I:3001:1:X:500"));
    EXPECT_EQ(product.type, ProductData::Item);
    EXPECT_EQ(product.pType, ProductData::PriceType::Coin);
    // In turn: empty text, a missing price, a code that is no number, a negative price and a sixth
    // field. The last begins with code 1, so finding 3001 afterwards shows that no field is stored
    // before the whole text has proved good.
    for (const char* wrong : {"", "I:3001:1:R", "I:x:1:R:5", "I:1:1:R:-5", "I:1:1:R:5:6"})
        EXPECT_FALSE(product.Update(wrong)) << wrong;
    EXPECT_EQ(product.code, 3001u) << "what makes no sense changes nothing";
}

TEST_F(ShopRecordsTest, RubyPacksAreDoubledByOneOfferAtMost) {
    const struct {
        uint32_t code;
        bool hasScrolls, isOnePlusOne;
        // Code 403 alone is given twice. The bit 0b10 takes that away and isOnePlusOne brings it
        // back, but both offers together still give 2, not 4. With scrolls it stays at 1.
        int promotion, times;
    } cases[] = {{403, false, false, 0, 2}, {403, false, false, 0b10, 1}, {403, false, true, 0b10, 2},
                 {403, false, true, 0, 2},  {403, true, true, 0, 1},      {400, false, false, 0, 1}};
    // Going by reference makes &each - cases the index of the row, which is printed on failure.
    for (const auto& each : cases) {
        ProductData pack;
        pack.code = each.code;
        EXPECT_EQ(pack.TimesGiven(each.hasScrolls, each.isOnePlusOne, each.promotion), each.times) << &each - cases;
    }
}

TEST_F(ShopRecordsTest, Mail) {
    NetworkManager::Singleton()->webServer->deltaTime = engine::TimeSpan::Of(0, 1, 0, 0);
    Json post = *Json::Parse(R"({"idx": 7, "title": "Hi", "msg": "Here", "sender": "GM",
                                 "reward": "S:1:1,x,C:0:50,R:0:1,E:0:1,I:1:9", "starttime": "2020-01-01 10:00:00"})");
    const PostData mail(post, PostData::Mail);
    EXPECT_EQ(mail.date, Date(2020, 1, 1, 11));
    EXPECT_TRUE(mail.IsSummonPost());
    EXPECT_FALSE(mail.items[1]) << "no reward";
    EXPECT_EQ(mail.items[4]->code, 10050u) << "the sixth one has no place";
    // S with code 1 or 5 makes a summon post, while 0 and 6 lie just outside. The count may be
    // missing.
    const std::pair<const char*, bool> firsts[] = {
        {"S:0", false}, {"S:1", true}, {"S:5", true}, {"S:6", false}, {"", false}};
    for (const auto& [reward, isSummon] : firsts) {
        post["reward"] = reward;
        EXPECT_EQ(PostData(post, PostData::Mail).IsSummonPost(), isSummon) << reward;
    }
}

TEST_F(ShopRecordsTest, Events) {
    NetworkManager::Singleton()->webServer->deltaTime = engine::TimeSpan::Of(0, 9, 0, 0);
    const EventData event(*Json::Parse(R"({"id": 4, "title": "Spend", "data": 120, "starttime": "2020-01-01 00:00:00",
        "endtime": "2020-02-01", "reward": [{"goal": 100, "rubycost": 0, "reward": "0", "item": "I:1:5,R:0:10"},
                                            {"goal": 500, "rubycost": 9, "reward": "1", "item": ""}, {"goal": 900}]})"));
    ASSERT_EQ(event.rewardList.size(), 3u);
    // A date without a time means midnight, so nine hours of deltaTime make it 9:00.
    EXPECT_EQ(event.endTime, Date(2020, 2, 1, 9)) << "on the device's clock";
    EXPECT_EQ(event.rewardList[0].items[1]->count, 10);
    EXPECT_FALSE(event.rewardList[0].reward);
    EXPECT_TRUE(event.rewardList[1].reward);
    EXPECT_TRUE(event.rewardList[2].reward) << "what the server doesn't offer cannot be taken";
}

TEST_F(ShopRecordsTest, TheCatalogueHoldsWhatTheShopNames) {
    const ProductManager& shop = *ProductManager::Singleton();
    EXPECT_EQ(shop.getProductList().size(), shop.productDic.size());
    for (uint32_t code = 400; code <= 407; ++code) {
        const ProductData* product = shop.getProduct(code);
        ASSERT_TRUE(product) << code;
        EXPECT_EQ(product->type, ProductData::Ruby);
        EXPECT_EQ(product->pType, ProductData::PriceType::Cash);
        EXPECT_TRUE(product->price > 0 && product->dollar > 0) << code;
        const bool isDaily = product->aType == ProductData::AmountType::Daily;
        // Daily packs give through dailyBonus and the others through amount, so each is checked by
        // its own field.
        EXPECT_EQ(isDaily ? product->dailyBonus[0] > 0 : product->amount > 0, true) << code;
    }
    EXPECT_FALSE(shop.getProduct(1));
}
