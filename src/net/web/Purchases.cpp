// Purchases with real money.

#include "account/PurchaseManager.h"
#include "data/ServerValues.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKInAppPurchaseEvent.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "net/WSRequest.h"
#include "net/web/Answers.h"

using engine::Json;
using engine::ToText;

const char* Market() {
    return ZKInAppPurchaseEvent::MarketToWebName(ZKBuildOptionDefine::market);
}

void WebServerRequest::ItemBuyGenKey() {
    Ask(item_buy_genkey, {{"event", "N"}, {"market", Market()}});
}
void WebServerRequest::RubyBuy(uint32_t pcode) {
    Ask(item_ruby_buy, {{"pcode", ToText(pcode)}});
}
void WebServerRequest::RubyBuyAppStore(uint32_t pcode, const std::string& receipt) {
    Ask(item_ruby_buy, {{"market", Market()}, {"pcode", ToText(pcode)}, {"receipt", receipt}});
}
void WebServerRequest::RubyBuyPlayStore(uint32_t pcode, const std::string& purchase, const std::string& signature) {
    Ask(item_ruby_buy,
        {{"market", Market()}, {"pcode", ToText(pcode)}, {"purchase", purchase}, {"signature", signature}});
}

static int KeyReceived(const Json& answer, int code) {
    if (code == WebServerRequest::Success) PurchaseManager::Singleton()->payload = GetStringValue(answer, "tid");
    return code;
}

static int PackBought(const Json& answer, int code) {
    using Result = WebServerRequest::Result;
    const bool isCredited = code == Result::Ok || code == Result::Purchased;
    if (const auto& sent = Web().requestList; isCredited && !sent.empty())
        PurchaseManager::Singleton()->Credited(sent.front()->request);  // the oldest command is the one that is answered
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
    Web().PostboxList();  // some goods come as mail
    return code;
}

std::span<const AnswerRow> PurchaseAnswers() {
    static constexpr AnswerRow rows[] = {
        {WebServerRequest::item_buy_genkey, KeyReceived},
        {WebServerRequest::item_ruby_buy, PackBought},
    };
    return rows;
}
