/*
 * Runs a store purchase as a coroutine: it hands the product id to the platform, waits frame by
 * frame until PurchaseProductReceive raises a flag, and then judges the answer. The receipt of a
 * successful answer is written to the device's settings before the waiting purchase goes on.
 * SendReceipts sends the current account's stored receipts again, and Credited removes the
 * answered one and has the store consume the product. The state of a purchase lives in the one
 * shared instance, so one must end before the next begins.
 */
#include "account/PurchaseManager.h"

#include <algorithm>
#include <utility>

#include "account/AppToPlatform.h"
#include "account/MyInfo.h"
#include "data/ServerValues.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "net/WSRequest.h"
#include "net/Web.h"

using engine::Json;
using engine::Log;

static constexpr const char* ObjectName = "PurchaseManager";  // the phone finds it by this
static constexpr const char* ReceiptsKey = "Receipts";

static bool IsMarket(ZKInAppPurchaseEvent::Market market) {
    return ZKBuildOptionDefine::market == market;
}

PurchaseManager* PurchaseManager::Singleton() {
    static engine::Single<engine::Ref<PurchaseManager>> manager;
    if (!*manager) {
        engine::Object* object = engine::Object::Make(ObjectName);
        engine::Survive(object);
        *manager = object->Add<PurchaseManager>();
    }
    return *manager;
}

std::map<uint32_t, std::string> PurchaseManager::StoreProducts() {
    return {{400, "vrw.item.daily.divine"}, {402, "vrw.item.ruby.1000"},  {403, "vrw.item.ruby.5000"},
            {404, "vrw.item.ruby.10000"},   {405, "vrw.item.ruby.30000"}, {406, "vrw.item.ruby.100000"}};
}

PurchaseManager::PurchaseManager() : productList(StoreProducts()) {}

void PurchaseManager::Init() {
    // The exchange returns the old value, so the platform is initialized by the first call only.
    if (!std::exchange(initialized, true)) AppToPlatform::Singleton()->IAPInit();
}

bool PurchaseManager::IsSold(uint32_t code) const {
    // A test build sells every code, listed or not, just as PurchaseProduct succeeds there without
    // a store.
    return IsMarket(ZKInAppPurchaseEvent::Test) || productList.contains(code);
}

// One purchase --------------------------------------------------------------------------------------------------------

engine::Task PurchaseManager::PurchaseProduct(uint32_t code, std::string) {
    result = Success;
    if (IsMarket(ZKInAppPurchaseEvent::Test)) co_return;  // there is no store
    const auto product = productList.find(code);
    if (product == productList.end()) {
        Log::Debug("Invalid Product Code {0}", code);
        result = Failed;
        co_return;
    }
    co_await PurchaseProduct(product->second);
}

engine::Task PurchaseManager::PurchaseProduct(std::string product) {
    productID = product;
    result = Success;
    if (IsMarket(ZKInAppPurchaseEvent::Test)) co_return;
    // The flag and the old answer are cleared before the platform is called; clearing them
    // afterwards could wipe out a quick answer and leave the loop below waiting.
    isRespondedFromPlatform = false;
    responseMessage = responseData = responseData2 = "";
    // Failed stands until CheckPlatformResponse decides otherwise, so leaving early without a host
    // reports a failure.
    result = Failed;
    if (!engine::Host::Present()) co_return;  // nobody would answer
    Log::Debug("Purchase of {0}", productID);
    AppToPlatform::Singleton()->PurchaseProduct(productID, payload);
    // Nothing but the flag ends this wait, which is why PurchaseProductReceive raises it for every
    // kind of answer.
    while (!isRespondedFromPlatform)
        co_await engine::NextFrame{};
    CheckPlatformResponse();
}

void PurchaseManager::PurchaseProductReceive(const std::string& answer) {
    // Text that can't be parsed becomes an empty Json, which counts as no success but still ends
    // the wait.
    const Json message = Json::Parse(answer).value_or(Json());
    if (message["result"].Text() == "success") {
        const bool isApple = IsMarket(ZKInAppPurchaseEvent::Apple);
        responseData = GetStringValue(message, isApple ? "receipt-data" : "purchase");
        responseData2 = isApple ? "" : GetStringValue(message, "signature");
        if (responseData.empty()) Log::Debug("This key is nothing : the receipt");
        // This comes before the flag, so the receipt is on the device by the time the purchase
        // resumes.
        KeepReceipt();
    }
    responseMessage = answer;
    isRespondedFromPlatform = true;
}

void PurchaseManager::CheckPlatformResponse() {
    const std::string outcome = Json::Parse(responseMessage).value_or(Json())["result"].Text();
    // Any text containing "cancel" counts, so "cancelled" gives Cancel. A "success" without a
    // receipt gives Failed, as there is nothing to show the server.
    const bool isCancelled = outcome.find("cancel") != std::string::npos;
    result = outcome == "success" && !responseData.empty() ? Success : isCancelled ? Cancel : Failed;
}

// Receipts ------------------------------------------------------------------------------------------------------------

static std::vector<Json> ReadReceipts() {
    return Json::Parse(engine::Settings::Text(ReceiptsKey)).value_or(Json()).Elements();
}

/// The receipt itself, as the device keeps it and as the server is sent it.
static const std::string& ProofOf(const Json& purchase) {
    return purchase[purchase.Find("receipt") ? "receipt" : "purchase"].Text();
}

void PurchaseManager::KeepReceipt() const {
    // The map is searched by value, because the platform works with the store's id while the
    // server wants the code: "vrw.item.ruby.5000" leads back to 403. An id outside the list isn't
    // kept.
    const auto isBought = [this](const auto& product) { return product.second == productID; };
    const auto product = std::find_if(productList.begin(), productList.end(), isBought);
    if (responseData.empty() || product == productList.end()) return;
    const bool isApple = IsMarket(ZKInAppPurchaseEvent::Apple);
    std::vector<Json> receipts = ReadReceipts();
    // The usn is stored along with it so that SendReceipts can pass over receipts of other
    // accounts on the same device.
    receipts.push_back(Json::Object({{"usn", MyInfo::Singleton()->user->usn},
                                     {"pcode", product->first},
                                     {isApple ? "receipt" : "purchase", responseData},
                                     {"signature", responseData2}}));
    engine::Settings::SetText(ReceiptsKey, Json::List(std::move(receipts)).Write());
}

void PurchaseManager::SendReceipts() const {
    for (const Json& receipt : ReadReceipts()) {
        const std::string& proof = ProofOf(receipt);
        // A receipt whose request is still in the list isn't sent a second time.
        const auto isSame = [&](const auto& packet) { return ProofOf(packet->request) == proof; };
        const bool isOnItsWay = std::any_of(Web().requestList.begin(), Web().requestList.end(), isSame);
        if (isOnItsWay || GetUintValue(receipt, "usn") != MyInfo::Singleton()->user->usn) continue;
        const uint32_t code = GetUintValue(receipt, "pcode");
        // The stored field name picks the request: "receipt" goes to the App Store one, "purchase"
        // to the Play Store one.
        if (receipt.Find("receipt"))
            Quietly(Web().RubyBuyAppStore(code, proof));
        else
            Quietly(Web().RubyBuyPlayStore(code, proof, receipt["signature"].Text()));
    }
}

void PurchaseManager::Credited(const Json& purchase) {
    const std::string& proof = ProofOf(purchase);
    const uint32_t code = GetUintValue(purchase, "pcode");
    std::vector<Json> receipts = ReadReceipts();
    const auto isIt = [&](const Json& receipt) {
        // Matching by receipt spares other purchases of the same product. Without one, every
        // stored receipt with that code goes.
        return proof.empty() ? GetUintValue(receipt, "pcode") == code : ProofOf(receipt) == proof;
    };
    if (std::erase_if(receipts, isIt) > 0)
        engine::Settings::SetText(ReceiptsKey, Json::List(std::move(receipts)).Write());
    const auto product = productList.find(code);
    // This doesn't depend on a stored receipt having been found.
    if (product != productList.end() && !IsMarket(ZKInAppPurchaseEvent::Test))
        AppToPlatform::Singleton()->ConsumeProduct(product->second);
}

// ---------------------------------------------------------------------------------------------------------------------

void RegisterPurchaseManager() {
    engine::Describe<PurchaseManager>("PurchaseManager").Operations<&PurchaseManager::PurchaseProductReceive>();
}
