#pragma once

#include <cstdint>
#include <functional>

#include "account/PurchaseManager.h"

/// Buys something with real money: the store takes the money, then the server, which is sent the receipt, says what the
/// player gets. One lock lasts from the tap to the server's answer, whatever other boxes come between. It goes on when
/// the screen that began it has gone.
class StorePurchase {
public:
    using Ended = std::function<void(PurchaseManager::Result)>;

    /// `ended` hears how the store's part went, once the lock is open again or, after a success, the receipt is on its
    /// way. One at a time: nothing happens while the screen is locked.
    static void Buy(uint32_t product, Ended ended = nullptr);
    static bool IsRunning();
};
