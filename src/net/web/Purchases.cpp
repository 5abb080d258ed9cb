// Purchases with real money.

#include "account/PurchaseManager.h"
#include "account/states/ShopStates.h"
#include "data/ServerValues.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKInAppPurchaseEvent.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "net/web/Answers.h"

using engine::Json;
using engine::ToText;

// Sends purchases with real money to the server and takes the goods from its answers.
// ItemBuyGenKey fetches an id that KeyReceived keeps as PurchaseManager's payload. The three
// RubyBuy methods differ in the proof they send but share one code, so PackBought handles them
// all: it reports the purchase to PurchaseManager, then takes the goods and asks for the mail.
// Market also serves requests in other files.
const char* Market() {
    return ZKInAppPurchaseEvent::MarketToWebName(ZKBuildOptionDefine::market);
}

WebServerRequest::Answer WebServerRequest::ItemBuyGenKey() {
    return Ask(item_buy_genkey, {{"event", "N"}, {"market", Market()}});
}
WebServerRequest::Answer WebServerRequest::RubyBuy(uint32_t pcode) {
    return Ask(item_ruby_buy, {{"pcode", ToText(pcode)}});
}
WebServerRequest::Answer WebServerRequest::RubyBuyAppStore(uint32_t pcode, const std::string& receipt) {
    return Ask(item_ruby_buy, {{"market", Market()}, {"pcode", ToText(pcode)}, {"receipt", receipt}});
}
WebServerRequest::Answer WebServerRequest::RubyBuyPlayStore(uint32_t pcode, const std::string& purchase,
                                                            const std::string& signature) {
    return Ask(item_ruby_buy,
               {{"market", Market()}, {"pcode", ToText(pcode)}, {"purchase", purchase}, {"signature", signature}});
}

static int KeyReceived(const Json& answer, int code) {
    // On failure the earlier payload stays.
    if (code == WebServerRequest::Success) PurchaseManager::Singleton()->payload = GetStringValue(answer, "tid");
    return code;
}

static int PackBought(const Json& answer, int code) {
    using Result = WebServerRequest::Result;
    // Purchased counts as credited too, so PurchaseManager hears of it, but only Ok goes on to
    // take goods below.
    const bool isCredited = code == Result::Ok || code == Result::Purchased;
    // Credited gets the members of the request, not the answer, so it needs a request that had
    // some.
    if (isCredited && !Asked().IsNone()) PurchaseManager::Singleton()->Credited(Asked());
    if (code != Result::Ok) {
        engine::Log::Debug("The purchase was answered with {0}", code);
        return code;
    }
    TakeUser(answer);
    TakePurchasesOfToday(answer["daily"]);
    TakeStones(answer);
    TakeChamp(answer["champ"]);
    for (const Json& champ : GetObjectCollectionArrayValue(answer, "champList"))
        TakeChamp(champ);
    TakeItems(answer["relic"]);
    TakeSkin(answer["skin"]);
    // Follows all the takes above, so that it works on the complete collection.
    RefreshCollection();
    ShopChampState::Singleton()->Refresh();  // more can be paid now
    Web().PostboxList();                     // some goods come as mail
    return code;
}

std::span<const AnswerRow> PurchaseAnswers() {
    // Static, because the span returned refers to these rows after the call.
    static constexpr AnswerRow rows[] = {
        {WebServerRequest::item_buy_genkey, KeyReceived},
        {WebServerRequest::item_ruby_buy, PackBought},
    };
    return rows;
}
