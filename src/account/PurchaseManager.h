#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

namespace engine {
class Json;
}

/// Buys things with real money. The store answers with a receipt, which the buying screen sends to the web server; it
/// is kept on the device until the server has answered it.
class PurchaseManager : public engine::Component {
public:
    enum Result : int { Success, Failed, Cancel };

    static PurchaseManager* Singleton();
    PurchaseManager();

    void Init();  // once

    /// Runs one purchase; then `result` tells how it went and the receipt stands in `responseData`, `responseData2`.
    engine::Task PurchaseProduct(uint32_t code, std::string price);
    engine::Task PurchaseProduct(std::string product);  // by the store's own id
    void PurchaseProductReceive(const std::string& answer);
    bool IsSold(uint32_t code) const;  // in this build's store

    // Receipts that the server hasn't answered yet.
    void SendReceipts() const;                    // this account's, after its sign-in
    void Credited(const engine::Json& purchase);  // what was asked of the server

    static std::map<uint32_t, std::string> StoreProducts();  // the store's ids by product code
    std::map<uint32_t, std::string> productList;             // those of this game
    bool initialized = false;
    bool isRespondedFromPlatform = false;
    std::string responseMessage;  // the store's whole answer
    std::string responseData;     // receipt, or data of the purchase
    std::string responseData2;    // its signature
    std::string productID;
    std::string payload;  // key of the purchase, from the server
    Result result = Success;

private:
    void CheckPlatformResponse();
    void KeepReceipt() const;
};

void RegisterPurchaseManager();
