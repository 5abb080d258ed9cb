/*
 * Finds the reader for a command and reads the parts that many answers share into the account. A
 * reader gets its request through Asked and the record for its screen through Gains; both point at
 * the oldest request in the list, so that one has to stay in front until the reader is done. The
 * Take functions change the account, the Read functions only build values, and a damaged value
 * throws BadAnswer instead of being skipped.
 */
#include "net/web/Answers.h"

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/ServerClock.h"
#include "data/ItemInfo.h"
#include "data/ServerValues.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "net/WSRequest.h"

using engine::Json;

AnswerReader FindAnswerReader(WebServerRequest::Code command) {
    for (const auto group :
         {AccountAnswers, SocialAnswers, ArenaAnswers, ProgressAnswers, GameAnswers, ShopAnswers, PurchaseAnswers})
        for (const AnswerRow& row : group())
            if (row.command == command) return row.read;
    return nullptr;
}

const Json& Asked() {
    static const Json nothing;
    const auto& sent = Web().requestList;
    return sent.empty() ? nothing : sent.front()->request;  // the oldest one is answered
}

WebServerRequest::Gains& Gains() {
    // Used when no request is waiting, so a reader can write its gains without a check; it belongs
    // to no request.
    static engine::Single<WebServerRequest::Gains> nobodys;
    const auto& sent = Web().requestList;
    return sent.empty() ? *nobodys : *sent.front();
}

void TakeUser(const Json& answer) {
    std::string fault;
    if (!MyInfo::Singleton()->UpdateInfo(answer["user"], &fault)) throw BadAnswer("user: " + fault);
}

void TakePurchasesOfToday(const Json& daily) {
    if (!daily.IsObject()) return;
    MyInfo& me = *MyInfo::Singleton();
    me.energyCounter = GetCountValue(daily, "energy");
    me.coinCharge = GetCountValue(daily, "coin");
    me.lcoinCharge = GetCountValue(daily, "lcoin");
    // The sum of both kinds: 2 and 1 give 3.
    me.coinCounter = me.coinCharge + me.lcoinCharge;
}

void TakeStones(const Json& answer) {
    const Json& stones = answer["champstone"];
    if (!stones.IsObject()) return;
    // Ids run from 1 to maxChamp, both included, and champion 7 is read from "cp7". Ids that the
    // account doesn't know are skipped.
    for (int id = 1; id <= ZKGlobalData::Singleton()->maxChamp; ++id)
        if (const auto champ = MyInfo::Singleton()->getChamp(static_cast<uint32_t>(id)))
            champ->stone = GetIntValue(stones, "cp" + engine::ToText(id));
}

std::shared_ptr<ChampInfo> TakeChamp(const Json& record) {
    if (!record.IsObject()) return nullptr;
    auto champ = MyInfo::Singleton()->getChamp(GetUintValue(record, "champid"));
    if (!champ) throw BadAnswer("champ: champid");
    std::string fault;
    if (!champ->updateInfo(record, &fault)) throw BadAnswer("champ: " + fault);
    return champ;
}

void TakeSkin(const Json& record) {
    std::string fault;
    if (record.IsObject() && !ChampSkinManager::Singleton()->SetSkin(record, &fault)) throw BadAnswer("skin: " + fault);
}

std::shared_ptr<ItemInfo> ReadItem(const Json& record) {
    auto item = std::make_shared<ItemInfo>();
    std::string fault;
    if (!item->update(record, &fault)) throw BadAnswer("relic: " + fault);
    return item;
}

std::shared_ptr<ItemInfo> TakeItem(const Json& record) {
    if (!record.IsObject()) return nullptr;
    // Read in full before it goes in, so a damaged record doesn't reach the inventory. When
    // TakeItems meets one, though, the records before it are already there.
    auto item = ReadItem(record);
    MyInfo::Singleton()->Inven->InsertItem(item);
    return item;
}

std::vector<std::shared_ptr<ItemInfo>> TakeItems(const Json& list) {
    std::vector<std::shared_ptr<ItemInfo>> items;
    for (const Json& record : list.Elements())
        if (auto item = TakeItem(record)) items.push_back(std::move(item));
    return items;
}

std::vector<std::shared_ptr<ItemInfo>> ReadRewards(const std::string& text) {
    std::vector<std::shared_ptr<ItemInfo>> items;
    if (text.empty()) return items;
    // "I:301:1,R:0:20" gives two items. One bad part throws, and the whole list is lost.
    for (const std::string& reward : engine::Split(text, ',')) {
        items.push_back(std::make_shared<ItemInfo>());
        if (!items.back()->update(reward)) throw BadAnswer("reward: " + reward);
    }
    return items;
}

std::optional<engine::Date> ReadTime(const Json& answer, std::string_view name) {
    const std::string text = GetStringValue(answer, name);
    // Absent and damaged differ: no text gives nothing, for the caller to judge as RequireTime
    // does, while text that isn't a time throws here.
    if (text.empty()) return std::nullopt;
    const auto time = engine::Date::ReadAny(text);
    if (!time) throw BadAnswer(std::string(name) + ": " + text);
    return ServerClock::ToDevice(*time);
}

engine::Date RequireTime(const Json& answer, std::string_view name) {
    const auto time = ReadTime(answer, name);
    if (!time) throw BadAnswer(std::string(name));
    return *time;
}
