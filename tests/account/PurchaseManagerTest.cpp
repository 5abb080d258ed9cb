/*
 * Takes purchases from the store's answer through the receipt kept on the device to the server's
 * reply. The receipt is the thread between them: it is kept under the player who bought, sent
 * again until the server settles it, and only then consumed in the store. Store, host, market and
 * settings are global, so each test sets what it relies on. The last test covers the sign-in to
 * the game service.
 */
#include "account/PurchaseManager.h"

#include "account/GPGManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/system/Phone.h"
#include "engine/system/Services.h"
#include "engine/system/Settings.h"
#include "support/CommandsTest.h"

using engine::Store;
using Market = ZKInAppPurchaseEvent::Market;

struct PurchaseManagerTest : CommandsTest {
    PurchaseManager& purchases = *PurchaseManager::Singleton();
    // Read before the constructor's body changes it; the destructor puts it back, because the
    // market is static and outlives the test.
    const Market marketBefore = ZKBuildOptionDefine::market;

    PurchaseManagerTest() {
        ZKBuildOptionDefine::market = Market::Google;
        // Settings outlast a test, and a receipt left there would spoil the counts.
        engine::Settings::Delete("Receipts");
        // Receipts belong to a player, so there must be one with a number.
        me.user->usn = 7;
    }
    ~PurchaseManagerTest() override { ZKBuildOptionDefine::market = marketBefore; }

    PurchaseManager::Result Buy(uint32_t code) {
        engine::Start(&purchases, purchases.PurchaseProduct(code, ""));
        // The purchase is a coroutine; the result is read only after three frames have let it
        // finish.
        app.Run(3, 0.02f);
        return purchases.result;
    }
    static size_t Kept() {
        // Missing or broken text counts as no receipts.
        return engine::Json::Parse(engine::Settings::Text("Receipts")).value_or(engine::Json()).Size();
    }
};

// A result of success without a purchase fails. The words are looked for in the result alone:
// "cancel" as the purchase changes neither an error nor a success, while a result of "user
// cancelled" does count as a cancel.
TEST_F(PurchaseManagerTest, OnlyAReceiptIsASuccess) {
    const struct {
        const char* answer;
        PurchaseManager::Result result;
    } cases[] = {{"success", PurchaseManager::Success},
                 {"cancel", PurchaseManager::Cancel},
                 {"failed", PurchaseManager::Failed},
                 {R"({"result":"user cancelled"})", PurchaseManager::Cancel},
                 {R"({"result":"success"})", PurchaseManager::Failed},
                 {R"({"result":"error","purchase":"cancel"})", PurchaseManager::Failed},
                 {R"({"result":"success","purchase":"cancel","signature":"failed"})", PurchaseManager::Success},
                 {"{", PurchaseManager::Failed}};
    for (const auto& [answer, result] : cases) {
        Store::Set().purchase = answer;
        EXPECT_EQ(Buy(402), result) << answer;
        // The receipt is there only after a success, so one from an earlier purchase can't be sent
        // by mistake.
        EXPECT_EQ(purchases.responseData.empty(), result != PurchaseManager::Success) << answer;
    }
    EXPECT_EQ(Buy(401), PurchaseManager::Failed) << "no store sells that";
    EXPECT_FALSE(purchases.IsSold(401));
    engine::Host::Set().present = false;
    EXPECT_EQ(Buy(402), PurchaseManager::Failed) << "nobody would answer";
    // In the test market 401 can be bought too, even though the host is still absent.
    ZKBuildOptionDefine::market = Market::Test;
    EXPECT_EQ(Buy(401), PurchaseManager::Success) << "there is no store";
    EXPECT_TRUE(purchases.IsSold(401));
}

TEST_F(PurchaseManagerTest, AReceiptStaysUntilTheServerHasAnswered) {
    // Both replies settle the receipt, while the 500 in between doesn't.
    for (const int code : {200, 329}) {
        ASSERT_EQ(Buy(403), PurchaseManager::Success);
        const std::string receipt = purchases.responseData;
        EXPECT_EQ(Store::ProductOf(receipt), "vrw.item.ruby.5000");
        web.RubyBuyPlayStore(403, receipt, purchases.responseData2);
        EXPECT_EQ(server.Answer(R"({"code": 500})"), 500);
        // After the failed reply the receipt is kept and the product not consumed, so it can be
        // sent again.
        EXPECT_EQ(Kept(), 1u);
        EXPECT_TRUE(Store::Set().consumed.empty());

        me.user->usn = 8;  // somebody else signs in on this device
        // Receipts of player 7 mustn't be sent in the name of player 8; they wait until 7 is back.
        purchases.SendReceipts();
        EXPECT_TRUE(web.requestList.empty());
        me.user->usn = 7;
        purchases.SendReceipts();
        // The second call must not send the same receipt twice.
        purchases.SendReceipts();
        ASSERT_EQ(web.requestList.size(), 1u) << "it is on its way already";
        EXPECT_EQ(server.Sent()["purchase"], receipt);
        EXPECT_EQ(server.Sent()["pcode"], "403");
        EXPECT_EQ(server.Answer("{\"code\": " + std::to_string(code) + "}"), code);
        EXPECT_EQ(Kept(), 0u);
        // Reads the list and empties it in one step, so that the next round again expects exactly
        // one product.
        EXPECT_EQ(std::exchange(Store::Set().consumed, {}), std::vector<std::string>{"vrw.item.ruby.5000"});
        web.requestList.clear();
    }
}

TEST_F(PurchaseManagerTest, APackBringsWhatItHolds) {
    ZKBuildOptionDefine::market = Market::Test;
    web.RubyBuy(415);
    EXPECT_EQ(Asked(), R"({"pcode":"415"})");
    // One answer carries the account, the daily counters, champions and items, and each part must
    // reach its own place.
    engine::Json user = UserObject();
    user["ruby"] = 9000;
    EXPECT_EQ(server.Answer(Ok({{"user", user},
                                {"daily", *engine::Json::Parse(R"({"energy": 1, "coin": 2, "lcoin": 3})")},
                                {"champList", engine::Json::List({ChampObject(4, 2), ChampObject(5, 3)})},
                                {"relic", engine::Json::List({ItemObject(70, 1, 30)})}})),
              200);
    EXPECT_EQ(me.ruby, 9000);
    // Small and large coin packs share one counter: 2 + 3.
    EXPECT_EQ(me.coinCounter, 5);
    EXPECT_EQ(me.getChamp(5)->grade, 3);
    EXPECT_EQ(me.Inven->GetCount(1), 30);
    ASSERT_EQ(web.requestList.size(), 1u);
    // The answer itself sets off this request for the postbox.
    EXPECT_EQ(web.requestList.front()->command, WebServerRequest::user_postbox_list);
    web.requestList.clear();
    web.ItemBuyGenKey();
    server.Answer(R"({"code": 200, "tid": "k1"})");
    // The key from the server is kept as the payload.
    EXPECT_EQ(purchases.payload, "k1");
}

// The game service ----------------------------------------------------------------------------------------------------

struct GPGManagerTest : CommandsTest {};

TEST_F(GPGManagerTest, TheNewestWaitsForTheSignIn) {
    GPGManager& service = *GPGManager::Singleton();
    std::string heard;
    // Each callback writes its letter and the id, or a dash for a failed sign-in, so one string
    // shows who was called and in which order.
    const auto hear = [&heard](const char* who) {
        return [&heard, who](const std::string& id) { heard += who + (id.empty() ? std::string("-") : id) + " "; };
    };
    engine::GameService::Set() = {.signsIn = false, .playerId = "p1"};
    service.Login(hear("a:"));
    app.Run(2, 0.02f);
    EXPECT_EQ(heard, "a:- ");
    engine::GameService::Set().signsIn = true;
    service.Login(hear("b:"));
    // Comes before the service has answered, so c takes the place of b, and b is never called.
    service.Login(hear("c:"));
    app.Run(2, 0.02f);
    // Already signed in, so the callback runs within the call; no frame follows before the check.
    service.Login(hear("d:"));  // at once
    EXPECT_EQ(heard, "a:- c:p1 d:p1 ");
    service.Logout();
    EXPECT_EQ(service.GetID(), "");
}
