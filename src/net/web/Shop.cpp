// Items, champions and the shop.

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/CraftManager.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/QuestManager.h"
#include "account/ServerClock.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "account/states/SocialStates.h"
#include "data/GameInfo.h"
#include "data/ItemInfo.h"
#include "data/ServerValues.h"
#include "data/TutorialStep.h"
#include "engine/base/Text.h"
#include "net/web/Answers.h"
#include "tutorial/TutorialManager.h"
#include "ui/UILobbyInfoMsg.h"

using engine::Json;
using engine::ToText;

using Members = Json::Entries;

/// Lessons say which one they are.
static Members WithLesson(Members members, int lesson) {
    // Outside the tutorial the members go back as they came, so requests then carry no tutorial
    // member at all.
    if (TutorialManager::isPlayTutorial()) members.push_back({"tutorial", lesson});
    return members;
}

// The lesson is one more than the player's tutorial value: with 4 there, the request says 5. Drawn
// reads pcode back from this request to tell which book was opened.
WebServerRequest::GainsAnswer WebServerRequest::ItemGachar(int pcode) {
    return Ask(item_gachar, WithLesson({{"pcode", ToText(pcode)}}, MyInfo::Singleton()->tutorial + 1));
}

WebServerRequest::Answer WebServerRequest::ItemEquip(uint32_t champid, uint32_t slot, uint32_t item) {
    Members members{{"champid", ToText(champid)}, {"slot", ToText(slot)}};
    // With item 0 the relic member is left out altogether instead of being sent as "0".
    if (item) members.push_back({"relic", ToText(item)});
    return Ask(item_relic_equip, WithLesson(std::move(members), TutorialStep::Equipment));
}
WebServerRequest::Answer WebServerRequest::ItemSell(const std::string& relic, int cnt) {
    return Ask(item_relic_sell, {{"relic", relic}, {"cnt", ToText(cnt)}});
}
// The level sent as lv is the one to reach, not a number of steps. Enchanted subtracts the item's
// present level from it to count the steps.
WebServerRequest::Answer WebServerRequest::ItemUpgrade(uint32_t item, uint32_t stone, int lastLevel) {
    return Ask(item_relic_enchant, {{"relic", ToText(item)}, {"enchantid", ToText(stone)}, {"lv", ToText(lastLevel)}});
}
WebServerRequest::GainsAnswer WebServerRequest::RequestGrantMagic(uint32_t item, int slot) {
    return Ask(item_relic_grantmagic, {{"itemid", ToText(item)}, {"slot", ToText(slot)}});
}
// This sends the undo command, whatever the Do in its name suggests. MagicGranted leaves a number
// of this kind in Gains().number.
WebServerRequest::Answer WebServerRequest::RequestGrantMagicDo(int gmid) {
    return Ask(item_relic_grantmagic_undo, {{"gmid", ToText(gmid)}});
}

WebServerRequest::Answer WebServerRequest::UpgradeChamp(uint32_t champ) {
    return Ask(item_champ_upgrade, {{"champid", ToText(champ)}});
}
WebServerRequest::Answer WebServerRequest::LevelUpChamp(uint32_t champ) {
    return Ask(item_champ_lvup, WithLesson({{"champid", ToText(champ)}}, TutorialStep::Level));
}
WebServerRequest::Answer WebServerRequest::LevelUpMaxChamp(uint32_t champ) {
    return Ask(item_champ_lvup_max, WithLesson({{"champid", ToText(champ)}}, TutorialStep::Level));
}
WebServerRequest::Answer WebServerRequest::ShopChampList() {
    return Ask(item_champ_shop);
}

WebServerRequest::Answer WebServerRequest::Exchange(int type) {
    static constexpr const char* letters[] = {"E", "C", "CL"};
    // 0, 1 and 2 become E, C and CL; another number sends an empty type instead of reading beyond
    // the array. Exchanged compares the same letters, so a change here needs one there.
    return Ask(item_exchange, {{"type", type >= 0 && type <= 2 ? letters[type] : ""}});
}
WebServerRequest::GainsAnswer WebServerRequest::ItemBuy(uint32_t pcode) {
    return Ask(item_buy, {{"pcode", ToText(pcode)}});
}

// Only the exact text G asks for the goblin's shop. An empty or unknown kind falls back to N.
static const char* Kind(const std::string& shopkind) {
    return shopkind == "G" ? "G" : "N";
}

WebServerRequest::Answer WebServerRequest::ShopInfo(const std::string& shopkind, const std::string& trigger) {
    // The trigger is normalised in the same way: only the exact text 1 counts, everything else is
    // sent as 0.
    return Ask(item_shop_info, {{"shopkind", Kind(shopkind)}, {"trigger", trigger == "1" ? "1" : "0"}});
}
// ShopListed takes this answer as well as that of ShopInfo, so a refresh has to bring the complete
// list, not just what has changed.
WebServerRequest::Answer WebServerRequest::ShopRefresh(const std::string& shopkind) {
    return Ask(item_shop_refresh, {{"shopkind", Kind(shopkind)}});
}
WebServerRequest::Answer WebServerRequest::ShopBuy(const std::string& slot, const std::string& shopkind) {
    return Ask(item_shop_buy, {{"slot", slot}, {"shopkind", Kind(shopkind)}});
}

WebServerRequest::GainsAnswer WebServerRequest::ItemExtract(
    const std::vector<std::shared_ptr<ItemInfo>>& selectedItems) {
    // The first key gets no comma in front: 7, 9 and 12 become "7,9,12", and no selection gives an
    // empty text. Extracted splits this text again to remove the items, so both have to agree on
    // the separator.
    std::string keys;
    for (const auto& item : selectedItems)
        keys += (keys.empty() ? "" : ",") + ToText(item->key);
    return Ask(item_extract, {{"item", keys}});
}
WebServerRequest::GainsAnswer WebServerRequest::ItemCraft(uint32_t targetId, const std::vector<uint32_t>& recipeIds) {
    // Here the keys travel as a JSON list of texts, not as one joined text as in ItemExtract.
    // UseMaterials goes through the elements of this list when the answer arrives.
    Json materials = Json::List();
    for (const uint32_t key : recipeIds)
        materials.Add(ToText(key));
    return Ask(item_craft, {{"recipe", ToText(targetId)}, {"materials", std::move(materials)}});
}

/// Everybody hears of champions with three stars and more.
static void Announce(const ChampInfo& champ) {
    if (champ.grade > 2) ChattingState::Singleton()->SendBroadcast(champ.id, champ.grade);
}

// Gacha ---------------------------------------------------------------------------------------------------------------

using Cards = std::vector<std::shared_ptr<ItemInfo>>;

// Merges two lists that have to be in the same order: codes names everything drawn, items holds
// the full records of those that don't stack. For a stackable code, A and B, with the items A and
// B, the cards are a new one for the stack, then A, then B.
static void ShowStacksAndItems(const Json& codes, const Cards& items, Cards& cards) {
    const uint32_t product = GetUintValue(Asked(), "pcode");
    // The answer doesn't say which book was opened, so the product is looked up in the request.
    // Both ways of buying the first book, one card or ten, count as the coin book.
    const bool isCoinBook = product == Prices::books[0].one || product == Prices::books[0].ten;
    auto next = items.begin();
    for (const Json& drawn : codes.Elements()) {
        const uint32_t code = UintOf(drawn);
        if (code > ItemInfo::LastStackable && next != items.end()) {
            cards.push_back(*next++);
            continue;
        }
        // Reached by stackable codes, and by others once the items have run out. Those get a card
        // with nothing but the code, so there is one card for each code.
        ItemInfo& card = *cards.emplace_back(std::make_shared<ItemInfo>());
        card.code = code;
        // One drawn enchant stone stands for 50 pieces, except from the coin book, where the count
        // keeps its default.
        if (code == ItemInfo::EnchantStone && !isCoinBook) card.count = 50;
    }
}

/// Cards of "12:5": a champion, and how many soul stones of his or which grade.
static Cards ReadChampions(const Json& texts, ItemInfo::Type type) {
    Cards cards;
    for (const Json& text : texts.Elements()) {
        const std::vector<std::string> parts = engine::Split(text.Text(), ':');
        ItemInfo& card = *cards.emplace_back(std::make_shared<ItemInfo>());
        card.type = type;
        // The number after the colon goes to a different field for each type. "12:5" is champion
        // 12 with level 5, which stands for the grade here, or 5 soul stones for champion 12.
        int& amount = type == ItemInfo::Champ ? card.level : card.count;
        // Texts such as "12" or "12:5:1" reject the answer. The size is tested first because
        // parts[1] exists only when there are two parts.
        if (parts.size() != 2 || !engine::ReadInt(parts[0], card.code) || !engine::ReadInt(parts[1], amount))
            throw BadAnswer("champion: " + text.ToText());
    }
    return cards;
}

static void TakeDrawnChampion(ItemInfo& card) {
    const auto champ = MyInfo::Singleton()->getChamp(card.code);
    if (!champ) throw BadAnswer("champ: " + ToText(card.code));
    // The card's level is a grade at this point. Capping it first keeps a larger number from the
    // answer out of the champion, the comparison and the broadcast.
    card.level = std::min(card.level, ChampInfo::HighestGrade);
    // On these cards equiped means that the draw brought no better grade. With a champion of grade
    // 3, a drawn 2 or 3 sets it and leaves the champion alone, while a 4 raises him and has his
    // status computed anew.
    card.equiped = champ->grade >= card.level;
    if (!card.equiped) {
        champ->grade = card.level;
        champ->SetOriginalStatus();
    }
    // This tells the drawn grade even when the champion already has a higher one. Announce would
    // tell the grade that he has.
    if (card.level > 2) ChattingState::Singleton()->SendBroadcast(champ->id, card.level);
}

/// All of it is kept, the first ten cards are shown.
static void Drawn(const Json& answer) {
    constexpr size_t shown = 10;
    TakeStones(answer);
    const Cards items = TakeItems(answer["relic"]);
    if (!answer["garchar"].IsList() || !answer["piece"].IsList()) throw BadAnswer("garchar, piece");

    Cards cards;
    // The cards are lined up as stacks and items, then soul stones, then champions. The cut below
    // therefore drops champions first.
    ShowStacksAndItems(answer["garchar"], items, cards);
    std::ranges::copy(ReadChampions(answer["piece"], ItemInfo::Stone), std::back_inserter(cards));
    const Cards champions = ReadChampions(answer["champ"], ItemInfo::Champ);
    for (const auto& card : champions)
        TakeDrawnChampion(*card);
    std::ranges::copy(champions, std::back_inserter(cards));
    // The champions have all been taken by now, so the cut only loses cards: of twelve, the last
    // two aren't shown. The minimum matters for short lists, which resize would otherwise fill up
    // with null pointers.
    cards.resize(std::min(cards.size(), shown));
    Gains().items = std::move(cards);
    TakeUser(answer);
    QuestManager::Singleton()->Update(QuestData::Gachar);
}

// Items ---------------------------------------------------------------------------------------------------------------

static void TakeEquipment(const Json& record) {
    // Either record may be absent, for example oldChamp when the item wasn't taken from another
    // champion.
    if (!record.IsObject()) return;
    const auto champ = MyInfo::Singleton()->getChamp(GetUintValue(record, "champid"));
    // The text starts as champid so that the error names the right member when the champion isn't
    // known. setCube gets the same string for its own complaints.
    std::string fault = "champid";
    if (!champ || !champ->setCube(record, &fault)) throw BadAnswer("equipment: " + fault);
}

static void Equipped(const Json& answer) {
    TakeEquipment(answer["champ"]);
    TakeEquipment(answer["oldChamp"]);
    TakeItems(answer["relic"]);
}

static void Sold(const Json& answer) {
    TakeUser(answer);
    // Which item goes, and how many of it, stands in the request and not in the answer.
    MyInfo::Singleton()->Inven->UseItem(GetUintValue(Asked(), "relic"), GetCountValue(Asked(), "cnt"));
}

static void Enchanted(const Json& answer) {
    InvenInfo& bag = *MyInfo::Singleton()->Inven;
    const auto item = bag.GetItem(GetUintValue(Asked(), "relic"));
    // This has to be counted before the answer is taken, since the item in the bag may have its
    // new level afterwards. With lv 7 in the request and an item at level 4 it gives 3; an item
    // that isn't in the bag gives 0.
    const int levels = item ? GetIntValue(Asked(), "lv") - item->level : 0;
    TakeUser(answer);
    // Stones are used up only when the answer brought the item, and a negative count is treated as
    // none.
    if (TakeItem(answer["relic"])) bag.UseItemByCode(ItemInfo::EnchantStone, std::max(GetCountValue(answer, "es"), 0));
    QuestManager::Singleton()->Update(QuestData::ItemLevelUp, levels);
}

// Handles the undo by itself and is the first step of MagicGranted, which adds the gmid and the
// quest.
static void OptionsChanged(const Json& answer) {
    TakeUser(answer);
    TakeItem(answer["relic"]);
}

static void MagicGranted(const Json& answer) {
    OptionsChanged(answer);
    Gains().number = GetIntValue(answer, "gmid");
    QuestManager::Singleton()->Update(QuestData::ItemMagic);
}

static void Extracted(const Json& answer) {
    TakeUser(answer);
    // The keys come from the request as ItemExtract joined them, and a part that isn't a number is
    // skipped. The old items leave the bag before the new ones of the answer enter it.
    for (const std::string& key : engine::Split(Asked()["item"].Text(), ','))
        if (uint32_t item = 0; engine::ReadInt(key, item)) MyInfo::Singleton()->Inven->RemoveItem(item);
    TakeItems(answer["relics"]);
    uint32_t code = 0;
    for (const char* stack : {"es", "ses", "mp", "smp"}) {
        // The code advances before the count is tested, so the four names keep the codes 1 to 4
        // even when some brought nothing. With only mp at 6 there is one card, with code 3 and
        // count 6.
        ++code;
        const int count = GetIntValue(answer, stack);
        if (count <= 0) continue;
        ItemInfo& gained = *Gains().items.emplace_back(std::make_shared<ItemInfo>());
        gained.code = code;
        gained.count = count;
    }
    QuestManager::Singleton()->Update(QuestData::ItemExtract, GetCountValue(answer, "extractcnt"));
}

static void UseMaterials() {
    InvenInfo& bag = *MyInfo::Singleton()->Inven;
    // The recipe tells how many pieces of a stack are used, while a single item goes whole. If the
    // recipe isn't known nothing is used up, and a key that the bag doesn't have is passed over.
    const RecipeInfo* recipe = CraftManager::Singleton()->GetRecipe(GetUintValue(Asked(), "recipe"));
    for (const Json& key : Asked()["materials"].Elements())
        if (const auto used = bag.GetItem(UintOf(key)); used && recipe)
            used->IsStack() ? bag.UseItem(used->key, static_cast<int>(recipe->FindMaterialCount(used->code)))
                            : bag.RemoveItem(used->key);
}

static void Crafted(const Json& answer) {
    TakeUser(answer);
    UseMaterials();
    if (auto item = TakeItem(answer["relic"])) Gains().items = {std::move(item)};
}

// Champions -----------------------------------------------------------------------------------------------------------

static void GradeRaised(const Json& answer) {
    TakeUser(answer);
    const auto champ = TakeChamp(answer["champ"]);
    if (!champ) return;
    // The answer has champstone beside the champ object and not within it, so it is set
    // separately. Announce comes after TakeChamp because it judges by the champion's grade.
    champ->stone = GetIntValue(answer, "champstone");
    Announce(*champ);
}

static void LevelRaised(const Json& answer) {
    TakeUser(answer);
    TakeChamp(answer["champ"]);
    // The quest hears of one update for each answer and gets no number of levels, also after
    // LevelUpMaxChamp.
    QuestManager::Singleton()->Update(QuestData::ChampLevelUp);
}

static void BoughtChampionsListed(const Json& answer) {
    int grade = 0;
    // The entries of purchaseDic belong to grade1, grade2 and so on, in this order. The inner loop
    // evaluates its range once, so the number advances once for each entry and not for each
    // champion. try_emplace leaves the value of a champion that is already listed.
    for (auto& bought : MyInfo::Singleton()->purchaseDic)
        for (const std::string& text : engine::Split(GetStringValue(answer, "grade" + ToText(++grade)), ','))
            if (int champ = 0; engine::ReadInt(text, champ)) bought.try_emplace(champ, 0);
}

// Purchases -----------------------------------------------------------------------------------------------------------

static void Exchanged(const Json& answer) {
    MyInfo& me = *MyInfo::Singleton();
    const std::string type = Asked()["type"].Text();
    TakeUser(answer);
    // The letters are those that Exchange has sent. C and CL have a counter each, while E is only
    // told apart by the flag for setChargeCount.
    if (type == "C") ++me.coinCharge;
    if (type == "CL") ++me.lcoinCharge;
    UILobbyInfoMsg::Popup("[00ffff]+" + ToText(GetUintValue(answer, "data"), "N0"), 0);
    me.setChargeCount(GetIntValue(answer, "rest"), type == "E");
    ShopState::Singleton()->Refresh();  // more can be paid now
}

static void Bought(const Json& answer) {
    const InvenInfo& bag = *MyInfo::Singleton()->Inven;
    // The size is noted before TakeUser changes it. As bag is a reference, the comparison below
    // sees the new size, and the popup appears only when this purchase has made the bag larger.
    const int room = bag.maxSize;
    TakeUser(answer);
    if (bag.maxSize > room) UILobbyInfoMsg::Popup("Popup05", 0);
    TakeSkin(answer["skin"]);
    TakeStones(answer);
    Gains().items = TakeItems(answer["relic"]);
    Gains().number = GetIntValue(answer, "spot");
    // This has to follow the assignment of TakeItems, which replaces the whole list and would drop
    // the card. A cpid of 0 adds none.
    if (const uint32_t champion = GetUintValue(answer, "cpid")) {  // whose soul stones the wheel gives
        ItemInfo& stone = *Gains().items.emplace_back(std::make_shared<ItemInfo>());
        stone.type = ItemInfo::Stone;
        stone.code = champion;
    }
    InvenState::Singleton()->Refresh();
}

// The shop that changes -----------------------------------------------------------------------------------------------

/// A row whose text makes no sense stays empty, so that nobody buys what isn't there.
static void TakeProducts(const Json& texts) {
    // The rows are counted from 1, so the first product reads item1. Each product is emptied
    // before its row is read, otherwise an unreadable row would go on showing the product of the
    // previous list.
    int number = 0;
    for (ProductData& product : ShopState::Singleton()->ItemProduct) {
        product = {};
        product.Update(GetStringValue(texts, "item" + ToText(++number)));
    }
}

static void OpenItemShop(const Json& answer, ShopState& shop) {
    const int hour = GetIntValue(answer, "time");
    // The time is an hour of the day, with midnight as 0; 24 is refused.
    if (hour < 0 || hour > 23) throw BadAnswer("time");
    // The hour is looked up on the server's clock and then converted for the device. At 14:00
    // there, a time of 9 means 09:00 tomorrow.
    shop.resetTime = ServerClock::ToDevice(ServerClock::Next(ServerClock::Now(), hour));
    shop.CanRequestShop = true;
    shop.refreshNormal = GetIntValue(answer, "refresh");
}

/// The goblin counts the stages anew from when he opens.
static void OpenGoblinShop(const Json& answer, ShopState& shop) {
    MyInfo& me = *MyInfo::Singleton();
    me.goblinCloseTime = RequireTime(answer["shop"], "showtime");
    // exchange sets goblin to 1 and returns what it was, so the count starts anew only on the
    // change from 0. Listing the shop again while he is there leaves it alone.
    if (std::exchange(me.goblin, 1) == 0) GameInfo::Singleton()->campainCompleteCount = 0;
    shop.goblinTimeCheck = true;
    shop.refreshGoblin = GetIntValue(answer, "refresh");
}

static void ShopListed(const Json& answer) {
    ShopState& shop = *ShopState::Singleton();
    // Both kinds of shop share this one list of products, and a new listing replaces the other's.
    // RefreshCount likewise follows the shop listed last, while refreshNormal and refreshGoblin
    // keep a number for each kind.
    TakeProducts(answer["shop"]);
    const std::string kind = GetStringValue(answer, "shopkind");
    if (kind == "N") OpenItemShop(answer, shop);
    if (kind == "G") OpenGoblinShop(answer, shop);
    shop.sold = GetIntValue(answer["shop"], "buy");
    shop.RefreshCount = GetIntValue(answer, "refresh");
    TakeUser(answer);
    shop.Refresh();
}

static void BoughtInShop(const Json& answer) {
    TakeUser(answer);
    if (TakeItem(answer["relic"])) InvenState::Singleton()->Refresh();
    TakeStones(answer);
    // The list of products stays as it is after a purchase; only the record of what has been
    // bought is replaced.
    ShopState::Singleton()->sold = GetIntValue(answer["shop"], "buy");
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const AnswerRow> ShopAnswers() {
    using enum WebServerRequest::Code;
    // A new command needs a row here to have its answer handled. The table is static because the
    // returned span only points to it and must remain valid after the call.
    static constexpr AnswerRow rows[] = {
        {item_gachar, OnSuccess<Drawn>},
        {item_relic_equip, OnSuccess<Equipped>},
        {item_relic_sell, OnSuccess<Sold>},
        {item_relic_enchant, OnSuccess<Enchanted>},
        {item_relic_grantmagic, OnSuccess<MagicGranted>},
        {item_relic_grantmagic_undo, OnSuccess<OptionsChanged>},
        {item_champ_upgrade, OnSuccess<GradeRaised>},
        {item_champ_lvup, OnSuccess<LevelRaised>},
        {item_champ_lvup_max, OnSuccess<LevelRaised>},
        {item_champ_shop, OnSuccess<BoughtChampionsListed>},
        {item_exchange, OnSuccess<Exchanged>},
        {item_buy, OnSuccess<Bought>},
        {item_shop_info, OnSuccess<ShopListed>},
        {item_shop_refresh, OnSuccess<ShopListed>},
        {item_shop_buy, OnSuccess<BoughtInShop>},
        {item_extract, OnSuccess<Extracted>},
        {item_craft, OnSuccess<Crafted>},
    };
    return rows;
}
