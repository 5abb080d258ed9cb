#include "lobby/shop/StorePurchase.h"

#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "ui/MessageBox.h"

static void SendReceipt(uint32_t product) {
    using enum ZKInAppPurchaseEvent::Market;
    const PurchaseManager& store = *PurchaseManager::Singleton();
    WebServerRequest& web = *NetworkManager::Singleton()->webServer;
    switch (ZKBuildOptionDefine::market) {
        case Apple:
            return web.RubyBuyAppStore(product, store.responseData);
        case Google:
        case TStore:
        case Naver:
            return web.RubyBuyPlayStore(product, store.responseData, store.responseData2);
        default:
            return web.RubyBuy(product);
    }
}

/// A box that has taken the lock's place, such as that of a lost line, gives it back when it is answered.
static bool IsOnlyLocked() {
    return !MessageBox::Current() || MessageBox::IsLock();
}

static engine::Task Run(uint32_t product, StorePurchase::Ended ended) {
    PurchaseManager& store = *PurchaseManager::Singleton();
    co_await store.PurchaseProduct(product, "");
    const PurchaseManager::Result result = store.result;
    const engine::WaitUntil free(IsOnlyLocked);
    co_await free;
    if (result == PurchaseManager::Success) {
        if (MessageBox::IsLock()) MessageBox::Lock();  // from here on it is the command's
        SendReceipt(product);
    } else {
        MessageBox::Unlock();
    }
    if (ended) ended(result);
}

static engine::Single<engine::TaskHandle> running;

bool StorePurchase::IsRunning() {
    return running->Running();
}

void StorePurchase::Buy(uint32_t product, Ended ended) {
    if (IsRunning() || MessageBox::IsLock()) return;
    MessageBox::Lock();
    *running = engine::Start(PurchaseManager::Singleton(), Run(product, std::move(ended)));
}
