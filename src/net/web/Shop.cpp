// Items, champions and the shop.

#include "account/MyInfo.h"
#include "data/ItemInfo.h"
#include "engine/base/Text.h"
#include "net/web/Answers.h"
#include "tutorial/TutorialManager.h"

using engine::Json;
using engine::ToText;

using Members = std::vector<Json::Member>;

/// Lessons say which one they are.
static Members WithLesson(Members members, int lesson) {
    if (TutorialManager::isPlayTutorial()) members.push_back({"tutorial", lesson});
    return members;
}

void WebServerRequest::ItemGachar(int pcode) {
    Ask(item_gachar, WithLesson({{"pcode", ToText(pcode)}}, MyInfo::Singleton()->tutorial + 1));
}

void WebServerRequest::ItemEquip(uint32_t champid, uint32_t slot, uint32_t item) {
    Members members{{"champid", ToText(champid)}, {"slot", ToText(slot)}};
    if (item) members.push_back({"relic", ToText(item)});
    Ask(item_relic_equip, WithLesson(std::move(members), 7));
}
void WebServerRequest::ItemSell(const std::string& relic, int cnt) {
    Ask(item_relic_sell, {{"relic", relic}, {"cnt", ToText(cnt)}});
}
void WebServerRequest::ItemUpgrade(uint32_t item, uint32_t stone, int lastLevel) {
    Ask(item_relic_enchant, {{"relic", ToText(item)}, {"enchantid", ToText(stone)}, {"lv", ToText(lastLevel)}});
}
void WebServerRequest::RequestGrantMagic(uint32_t item, int slot) {
    Ask(item_relic_grantmagic, {{"itemid", ToText(item)}, {"slot", ToText(slot)}});
}
void WebServerRequest::RequestGrantMagicDo(int gmid) {
    Ask(item_relic_grantmagic_undo, {{"gmid", ToText(gmid)}});
}

void WebServerRequest::UpgradeChamp(uint32_t champ) {
    Ask(item_champ_upgrade, {{"champid", ToText(champ)}});
}
void WebServerRequest::LevelUpChamp(uint32_t champ) {
    Ask(item_champ_lvup, WithLesson({{"champid", ToText(champ)}}, 8));
}
void WebServerRequest::LevelUpMaxChamp(uint32_t champ) {
    Ask(item_champ_lvup_max, WithLesson({{"champid", ToText(champ)}}, 8));
}
void WebServerRequest::ShopChampList() {
    Ask(item_champ_shop);
}

void WebServerRequest::Exchange(int type) {
    static constexpr const char* letters[] = {"E", "C", "CL"};
    Ask(item_exchange, {{"type", type >= 0 && type <= 2 ? letters[type] : ""}});
}
void WebServerRequest::ItemBuy(uint32_t pcode) {
    Ask(item_buy, {{"pcode", ToText(pcode)}});
}

static const char* Kind(const std::string& shopkind) {
    return shopkind == "G" ? "G" : "N";
}

void WebServerRequest::ShopInfo(const std::string& shopkind, const std::string& trigger) {
    Ask(item_shop_info, {{"shopkind", Kind(shopkind)}, {"trigger", trigger == "1" ? "1" : "0"}});
}
void WebServerRequest::ShopRefresh(const std::string& shopkind) {
    Ask(item_shop_refresh, {{"shopkind", Kind(shopkind)}});
}
void WebServerRequest::ShopBuy(const std::string& slot, const std::string& shopkind) {
    Ask(item_shop_buy, {{"slot", slot}, {"shopkind", Kind(shopkind)}});
}

void WebServerRequest::ItemExtract(const std::vector<std::shared_ptr<ItemInfo>>& selectedItems) {
    std::string keys;
    for (const auto& item : selectedItems)
        keys += (keys.empty() ? "" : ",") + ToText(item->key);
    Ask(item_extract, {{"item", keys}});
}
void WebServerRequest::ItemCraft(uint32_t targetId, const std::vector<uint32_t>& recipeIds) {
    Json materials = Json::List();
    for (const uint32_t key : recipeIds)
        materials.Add(ToText(key));
    Ask(item_craft, {{"recipe", ToText(targetId)}, {"materials", std::move(materials)}});
}

std::span<const AnswerRow> ShopAnswers() {
    return {};
}
