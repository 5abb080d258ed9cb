/*
 * Turns a store into its code for the web server; a value outside the list is logged and becomes
 * "P", as for Google.
 */
#include "data/ZKInAppPurchaseEvent.h"

#include "engine/base/Log.h"

const char* ZKInAppPurchaseEvent::MarketToWebName(Market market) {
    static constexpr const char* Names[] = {"D", "DEMO", "A", "P", "T", "O", "U", "N"};
    if (market >= Test && market <= Naver) return Names[market];
    engine::Log::Error("InvalidMarketWebName");
    return "P";
}
