// Purchases with real money.

#include "data/ZKBuildOptionDefine.h"
#include "data/ZKInAppPurchaseEvent.h"
#include "engine/base/Text.h"
#include "net/web/Answers.h"

using engine::ToText;

static const char* Market() {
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

std::span<const AnswerRow> PurchaseAnswers() {
    return {};
}
