/*
 * Leads a purchase through the store and then, if the store succeeded, through the server, and
 * boils both down to one number. Buy returns at once with an answer that Run fills in at its very
 * end. PurchaseSucceeded turns the number into yes or no and shows a message for each no.
 */
#include "lobby/shop/StorePurchase.h"

#include "account/PurchaseManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

static WebServerRequest::Answer SendReceipt(uint32_t product) {
    using enum ZKInAppPurchaseEvent::Market;
    const PurchaseManager& store = *PurchaseManager::Singleton();
    // The market decides what goes along with the product: one piece of the store's response for
    // Apple, two for the next three, and nothing for any other.
    switch (ZKBuildOptionDefine::market) {
        case Apple:
            return Web().RubyBuyAppStore(product, store.responseData);
        case Google:
        case TStore:
        case Naver:
            return Web().RubyBuyPlayStore(product, store.responseData, store.responseData2);
        default:
            return Web().RubyBuy(product);
    }
}

static engine::Task Run(uint32_t product, WebServerRequest::Answer outcome) {
    // Lives as long as the task, so it covers both waits below.
    const MessageBox::Hold lock;
    PurchaseManager& store = *PurchaseManager::Singleton();
    co_await store.PurchaseProduct(product, "");
    // Starts as the store's refusal and is overwritten only when the store reports success, so an
    // unpaid purchase never reaches the server.
    int result = store.result == PurchaseManager::Cancel ? StorePurchase::Cancelled : StorePurchase::Failed;
    if (store.result == PurchaseManager::Success) result = co_await Quietly(SendReceipt(product));
    outcome->Give(result);
}

WebServerRequest::Answer StorePurchase::Buy(uint32_t product) {
    // Shared by the task and the caller, so it stays valid whichever of them ends first.
    auto outcome = std::make_shared<engine::Reply<int>>();
    engine::Start(PurchaseManager::Singleton(), Run(product, outcome));
    return outcome;
}

bool PurchaseSucceeded(int result) {
    // Returns false so that a case can show its message and give the result in one statement.
    const auto tell = [](const char* title, const std::string& word) {
        MessageBox::Create(title, word, "", MessageBox::MB_OK);
        return false;
    };
    switch (result) {
        case WebServerRequest::Success:
            return true;
        case StorePurchase::Cancelled:
            return tell("Item Buy", "purchase canceled.");
        case StorePurchase::Failed:
            return tell("Item Buy", "purchase failed.");
        default:
            // Any other number came from the server and is put into the text.
            return tell("Notice", engine::Format(ZKLocalization::getString("EventHelp4"), result));
    }
}
