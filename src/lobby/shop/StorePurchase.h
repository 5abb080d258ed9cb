#pragma once

#include <cstdint>

#include "net/WebServerRequest.h"

/// Buys something with real money: the store takes the money, then the server, which is sent the receipt, says what the
/// player gets. One lock lasts from the tap to the server's answer. It goes on when the screen that began it has gone.
class StorePurchase {
public:
    /// What the store says in place of the server, which then hears nothing.
    static constexpr int Cancelled = -101, Failed = -102;

    /// `const int result = co_await StorePurchase::Buy(code);` One at a time: ask for no second one while it is locked.
    static WebServerRequest::Answer Buy(uint32_t product);
};

/// Whether a purchase has come through. Tells the player why not.
bool PurchaseSucceeded(int result);
