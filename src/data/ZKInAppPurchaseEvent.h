#pragma once

/// The stores where the game is sold.
struct ZKInAppPurchaseEvent {
    enum Market : int { Invalid = -1, Test, Demo, Apple, Google, TStore, KT, LGT, Naver };

    static const char* MarketToWebName(Market market);  // the web server's code for it
};
