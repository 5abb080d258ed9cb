// Books, purchases and the shops that change.

#include <algorithm>
#include <map>

#include "account/CampaignRules.h"
#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/InvenInfo.h"
#include "account/Limits.h"
#include "account/PostData.h"
#include "account/Prices.h"
#include "account/ProductManager.h"
#include "account/PurchaseManager.h"
#include "account/ServerClock.h"
#include "account/VipGifts.h"
#include "account/Wheel.h"
#include "data/ItemManager.h"
#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "engine/system/Services.h"
#include "server/Diary.h"
#include "server/Events.h"
#include "server/Goods.h"
#include "server/Mail.h"
#include "server/Purchases.h"

using engine::Date;
using engine::Json;
using engine::TimeSpan;
using engine::ToText;

// Champion ids run from 1 to maxChamp, and Draw takes in both ends.
static uint32_t AnyChampion() {
    return static_cast<uint32_t>(Draw(1, ZKGlobalData::Singleton()->maxChamp));
}

// Books --------------------------------------------------------------------------------------------------------------

namespace {

/// How often a card of a book is no item, in percent.
struct Chances {
    // What these two leave of the hundred goes to items.
    int champion, stones;
    int most;  // soul stones
};

}  // namespace

/// The best pieces of a book come out of one card in ten.
static uint32_t DrawItem(const std::vector<uint32_t>& drops) {
    const auto gradeOf = [](uint32_t code) {
        const ItemData* row = ItemManager::Singleton()->item(code);
        return row ? int{row->grade} : 0;
    };
    // The best grade is measured in this book's own list; a code without a row counts as grade 0.
    int best = 0;
    for (const uint32_t code : drops)
        best = std::max(best, gradeOf(code));
    // Draws until a card is kept: a lower grade at once, the best grade in one try of ten. With
    // one best code among four, a try ends on a lower code in 75 of 100 cases and on the best in
    // 2.5, and is repeated in the other 22.5. If all codes share one grade, the loop just runs
    // longer.
    for (;;) {
        const uint32_t code = DrawOne(drops);
        if (gradeOf(code) < best || IsDrawn(10)) return code;
    }
}

/// A player's first card of the first two books brings a champion: the lesson that the command belongs to says so. 0:
/// it is a card like others, or he has one of them.
static uint32_t ChampionOfLesson(const Command& command, size_t book) {
    // The lesson steps of the books must follow each other from CoinBook on, in the order of the
    // books.
    const int lesson = TutorialStep::CoinBook + static_cast<int>(book),
              told = engine::IntOr(command.message["tutorial"].ToText());
    // The client's word and the account's own step must both name this book's lesson. The size is
    // tested first, as the later books have no list of champions.
    if (book >= std::size(Prices::ChampionsOfLessons) || told != lesson || command.account.tutorial != lesson) return 0;
    const auto& champions = Prices::ChampionsOfLessons[book];
    // Owning any champion of the list ends the promise, so the lesson cannot give two.
    for (const uint32_t id : champions)
        if (command.database.Find<Champion>(command.account.usn, id).value_or(Champion()).grade > 0) return 0;
    return DrawOne(champions);
}

// Turns each card into one of three things: a champion, soul stones or an item. Goods receives
// what he gets, while three lists tell the client what the cards showed.
static void DrawCards(Command& command, Goods& goods, size_t book, int count) {
    // One row for each entry of Prices::books, in the same order. In the second row a luck of 1 to
    // 6 is a champion, 7 to 30 are 1 to 8 soul stones, and 31 to 100 is an item.
    static constexpr Chances chances[] = {{0, 8, 2}, {6, 24, 8}, {0, 10, 5}, {0, 10, 5}};
    // The drop table counts books from 1, the index here from 0.
    const auto& drops = ItemManager::Singleton()->dropTable.at(book + 1);
    Json codes = Json::List(), pieces = Json::List(), champions = Json::List();
    std::map<uint32_t, int> stacks;
    // The promise holds for a single card only, never for ten.
    const uint32_t promised = count == 1 ? ChampionOfLesson(command, book) : 0;
    // The account keeps the champions of the latest book, as "id:grade," for each; opening another
    // book clears them.
    std::string& news = command.account.news = "";
    while (count-- > 0) {
        // A promised card has luck 0, which passes the champion test even in a book whose chance
        // is 0. Real draws start at 1 and can never pass it there.
        const int luck = promised ? 0 : Draw(1, 100);
        if (luck <= chances[book].champion) {
            const uint32_t champion = promised ? promised : AnyChampion();
            // Grade 1 comes in 80 of 100 cases. Of the other 20, 85 percent are grade 2, which
            // makes 17, and 3 are left for grade 3. A promised champion has grade 1.
            const int grade = promised || IsDrawn(80) ? 1 : IsDrawn(85) ? 2 : 3;
            goods.GiveChampion(champion, grade);
            champions.Add(engine::Format("{0}:{1}", champion, grade));
            news += engine::Format("{0}:{1},", champion, grade);
        } else if (luck <= chances[book].champion + chances[book].stones) {
            const uint32_t champion = AnyChampion();
            const int stones = Draw(1, chances[book].most);
            goods.GiveStones(champion, stones);
            pieces.Add(engine::Format("{0}:{1}", champion, stones));
        } else {
            const uint32_t code = DrawItem(drops);
            codes.Add(code);
            // Codes up to LastStackable are gathered and given as one amount; anything above is a
            // piece of its own. A card of enchant stones counts 50 in every book but the first,
            // where it is 1, yet its code is told once.
            if (code <= ItemInfo::LastStackable)
                stacks[code] += code == ItemInfo::EnchantStone && book > 0 ? 50 : 1;
            else
                goods.GiveItem(code);
        }
    }
    for (const auto& [code, amount] : stacks)  // after the pieces, which are told in the order of their cards
        goods.GiveItem(code, amount);
    goods.Tell();
    command.answer["garchar"] = std::move(codes);
    command.answer["piece"] = std::move(pieces);
    command.answer["champ"] = std::move(champions);
}

// Opens a book for one card or ten. A single card costs no money but waits for its timer; ten
// cards are paid for and leave the timer alone.
static void OpenBook(Command& command) {
    const auto code = static_cast<uint32_t>(command.Int("pcode"));
    // Each book has two product codes, one for a single card and one for ten.
    const auto* book = std::find_if(std::begin(Prices::books), std::end(Prices::books),
                                    [code](const Prices::Book& one) { return one.one == code || one.ten == code; });
    if (book == std::end(Prices::books)) throw Refusal{};
    // The position in Prices::books selects the timer, the chances and the drop table, so a new
    // order there must be followed in all of them.
    const auto number = static_cast<size_t>(book - std::begin(Prices::books));
    Account& account = command.account;
    Goods goods(command);
    // A full inventory refuses before anything is paid or a timer is set.
    if (goods.Held() >= account.inven) throw Refusal{};
    const int cards = code == book->one ? 1 : 10;
    if (cards == 1) {
        // A reference into the account: assigning to it is what stores the next free time.
        Date& ready = account.FreeCard(number);
        if (ready > command.now) throw Refusal{};
        ready = command.now + TimeSpan::Of(0, book->hours, 0, 0);
    } else if (book->isRuby) {
        goods.PayRubies(book->price);
    } else {
        goods.PayCoins(book->price);
    }
    // The account counts cards, but the quest counts openings: ten cards are ten here and one step
    // there.
    account.gachar += cards;
    CountQuest(command, QuestData::Gachar);
    DrawCards(command, goods, number, cards);
}

// Rubies for something else -------------------------------------------------------------------------------------------

static void Exchange(Command& command) {
    struct Offer {
        std::string_view type;
        Prices::Pack pack;
        // Points to the counter in the account that this offer raises.
        int Account::*used;
    };
    // Energy has to stay first, because isEnergy is decided by the position.
    static constexpr Offer offers[] = {{"E", Prices::EnergyPack, &Account::energyBought},
                                       {"C", Prices::CoinPack, &Account::coinsBought},
                                       {"CL", Prices::LargeCoinPack, &Account::manyCoinsBought}};
    const std::string type = command.Text("type");
    const auto* offer =
        std::find_if(std::begin(offers), std::end(offers), [&](const Offer& one) { return one.type == type; });
    if (offer == std::end(offers)) throw Refusal{};
    Account& account = command.account;
    const bool isEnergy = offer == offers;
    // Asked before the purchase to refuse and after it to tell what is left, so it must read the
    // counters anew. Both coin packs share one limit: two small and one large use up three.
    const auto rest = [&] {
        return isEnergy ? Limits::LeftToday(Limits::Energy, account.vip, account.energyBought)
                        : Limits::LeftToday(Limits::Coin, account.vip, account.coinsBought + account.manyCoinsBought);
    };
    if (rest() == 0) throw Refusal{};
    Goods goods(command);
    goods.PayRubies(offer->pack.rubies);
    ++(account.*offer->used);
    (isEnergy ? account.energy : account.coin) += offer->pack.amount;
    // Buying energy counts for no quest here.
    if (!isEnergy) CountQuest(command, QuestData::CoinCharge);
    command.answer["data"] = offer->pack.amount;
    command.answer["rest"] = rest();
    goods.TellAccount();
}

// Lengthens a boost by half an hour; until refers to the field in the account.
static void Boost(Command& command, Date& until) {
    if (!Limits::CanBoost(until - command.now)) throw Refusal{};
    // Time that is left is kept: with 10 minutes to go it becomes 40, while a boost that has run
    // out starts from now and gets the full 30.
    until = std::max(until, command.now) + TimeSpan::Of(0, 0, 30, 0);
}

static void Spin(Command& command, Goods& goods) {
    Account& account = command.account;
    std::vector<int> left;
    // Each bit of spin marks a spot already won. A spin of 5 has bits 0 and 2 set, so spots 1, 3
    // and higher are left. The spots end at the first one without an item.
    for (int spot = 0; ItemManager::Singleton()->GetSpinItem(spot); ++spot)
        if (!(account.spin & (1 << spot))) left.push_back(spot);
    const int spot = DrawOne(left);
    // A copy, as the code may be replaced below and the manager's own row must stay as it is.
    ItemInfo prize = *ItemManager::Singleton()->GetSpinItem(spot);
    // A stone prize names no champion of its own; one is drawn, given and told to the client.
    if (prize.type == ItemInfo::Stone) command.answer["cpid"] = prize.code = AnyChampion();
    goods.Give(prize);
    account.spin |= 1 << spot;
    account.spintime = command.now;
    // Spots count from 0 here and from 1 at the client.
    command.answer["spot"] = spot + 1;
}

// Handles three products: a free spin, a spin for rubies, and a reset that makes all spots
// winnable again. The wheel's rules are asked before any rubies are taken.
static void UseWheel(Command& command, Goods& goods, uint32_t product) {
    Account& account = command.account;
    if (!Wheel{account.spin, account.spintime}.Allows(product, command.now)) throw Refusal{};
    if (product == Prices::RubySpin) goods.PayRubies(Prices::Spin);
    if (product != Prices::SpinReset) return Spin(command, goods);
    goods.PayRubies(Prices::ResetOfSpins);
    // Only the won spots are cleared; the time of the last spin stays.
    account.spin = 0;
}

namespace {

struct BoughtChampion {
    // All three fields form the key, so a player can buy a champion once in each grade.
    static constexpr const char* Table = "boughtchampions";
    static constexpr int Keys = 3;
    void Fields(Columns& row) {
        row("usn", usn);
        row("champion", champion);
        row("grade", grade);
    }

    uint32_t usn = 0, champion = 0;
    int grade = 0;
};

}  // namespace

/// The champion comes by mail.
static void BuyChampion(Command& command, Goods& goods, uint32_t champion, int grade) {
    BoughtChampion bought{.usn = command.account.usn, .champion = champion, .grade = grade};
    if (command.database.Find<BoughtChampion>(bought.usn, champion, grade)) throw Refusal{};
    goods.PayRubies(Prices::Champion(grade));
    command.database.Save(bought);
    // What is bought arrives as soul stones of that champion, enough for the grade by ForStars,
    // together with coins.
    const auto [stones, coins] = Prices::ForStars(grade);
    Mail::Send(command, "champion", engine::Format("CS:{0}:{1},C:0:{2}", champion, stones, coins));
}

static void TellBoughtChampions(Command& command) {
    for (int grade = 1; grade <= 3; ++grade) {
        std::string list;
        for (const BoughtChampion& bought :
             command.database.All<BoughtChampion>("WHERE usn = ? AND grade = ?", command.account.usn, grade))
            list += (list.empty() ? "" : ",") + ToText(bought.champion);
        // A grade without purchases is told too, as an empty text.
        command.answer["grade" + ToText(grade)] = list;
    }
}

// Looks for the skin by working out the product code of each one, as no table leads from a code
// back to a skin.
static void BuySkin(Command& command, Goods& goods, uint32_t code) {
    for (const auto& [champion, skins] : ChampSkinManager::Singleton()->skinDic)
        for (size_t i = 1; i < skins.size(); ++i) {
            // The sign is tested before the cast, since a negative code would turn into a huge
            // unsigned one.
            if (skins[i]->pCode <= 0 || Prices::SkinForRubies + static_cast<uint32_t>(skins[i]->pCode) != code)
                continue;
            OwnedSkin skin{.usn = command.account.usn, .champion = champion, .skin = static_cast<int>(i)};
            // Asked before paying, so that owning the skin costs nothing.
            if (command.database.Find<OwnedSkin>(skin.usn, champion, skin.skin)) throw Refusal{};
            goods.PayRubies(Prices::Skin);
            command.database.Save(skin);
            command.answer["skin"] = Json::Object({{"champid", champion}, {"skinid", ToText(i)}});
            return;
        }
    // Buy sends every code here that it does not know itself, so this is also the refusal for
    // unknown products.
    throw Refusal{};
}

static void MakeRoom(Command& command, Goods& goods) {
    int& places = command.account.inven;
    if (places >= InvenInfo::LargestSize) throw Refusal{};
    // The price depends on the present size and must be taken before the places are added.
    goods.PayRubies(InvenInfo::GetExpandPrice(places));
    places += 10;
}

// Sends a product code to its handler. One Goods goes through all of them, so the answer at the
// end covers whatever was paid and given.
static void Buy(Command& command) {
    const auto code = static_cast<uint32_t>(command.Int("pcode"));
    Goods goods(command);
    Account& account = command.account;
    // Filled in by IsChampion when the code is a champion's.
    uint32_t champion = 0;
    int grade = 0;
    if (code == Prices::ExpBoost) {
        Boost(command, account.exptime);
    } else if (code == Prices::CoinBoost) {
        Boost(command, account.cointime);
    } else if (code == Prices::FreeSpin || code == Prices::RubySpin || code == Prices::SpinReset) {
        UseWheel(command, goods, code);
    } else if (code == Prices::MoreRoom) {
        MakeRoom(command, goods);
    } else if (Prices::IsChampion(code, champion, grade)) {
        BuyChampion(command, goods, champion, grade);
    } else {
        BuySkin(command, goods, code);
    }
    goods.Tell();
}

// Real money ---------------------------------------------------------------------------------------------------------

namespace {

struct Receipt {
    static constexpr const char* Table = "receipts";
    // The text alone is the key, so a receipt that one player has used is found for any other
    // player too.
    static constexpr int Keys = 1;
    void Fields(Columns& row) {
        row("text", text);
        row("usn", usn);
        row("product", product);
        row("time", time);
    }

    std::string text{};
    uint32_t usn = 0, product = 0;
    Date time{};
};

}  // namespace

// Gives a pack of rubies with its extras: scrolls by mail during their event, stones for packs
// that have them, and the VIP bonus.
static void GiveRubies(Command& command, Goods& goods, const ProductData& pack) {
    Account& account = command.account;
    const bool hasScrolls = IsEventOn(command, EventData::SummonTicket);
    // Must come before BoughtBit is set below, or this purchase would already look like an earlier
    // one.
    const int times = pack.TimesGiven(hasScrolls, IsEventOn(command, EventData::OnePlueOne), account.promotion);
    if (hasScrolls)
        for (const Prices::Scrolls& scrolls : Prices::ScrollsOf(pack.id))
            Mail::Send(command, "package", engine::Format("S:{0}:{1}", scrolls.code - ItemInfo::Coin, scrolls.count));
    // The multiple covers the bonus as well: 100 and 10 given twice are 220.
    const int rubies = static_cast<int>(pack.amount + pack.bouns) * times;
    account.promotion |= pack.BoughtBit();
    if (pack.HasStones())
        for (int champion = 1; champion <= ZKGlobalData::Singleton()->maxChamp; ++champion)
            goods.GiveStones(static_cast<uint32_t>(champion), 10 * times);
    // The VIP bonus is worked out from the multiplied sum. It goes to the account only; the diary
    // counts rubies without it.
    account.ruby += rubies + Prices::VipRubies(rubies, account.vip);
    Diary diary = Diary::Today(command);
    diary.rubiesBought += rubies;
    command.database.Save(diary);
}

// Hands over what was paid for, by kind. The test for daily packages comes first, so such a
// product never reaches the branch for rubies.
static void GiveProduct(Command& command, Goods& goods, const ProductData& product) {
    constexpr int noAdverts = 2;
    Account& account = command.account;
    if (product.HidesAdverts()) account.ad = noAdverts;
    if (product.aType == ProductData::AmountType::Daily) {
        constexpr int days = 30;
        // The order must agree with the index that PackageOf gives.
        Date* const packages[] = {&account.dailyRuby, &account.dailyRuby2, &account.dailyRuby3};
        Date& last = *packages[VipGifts::PackageOf(product.code)];
        const Date yesterday = ServerClock::Morning(command.now).Midnight() - TimeSpan::Of(1, 0, 0, 0);
        // A package that has run out is counted from yesterday, so that today is its first day:
        // bought on day 10 it ends on day 39, which makes thirty days. One that still runs gets
        // thirty more at its end.
        last = std::max(last, yesterday) + TimeSpan::Of(days, 0, 0, 0);
    } else if (product.type == ProductData::Ruby) {
        GiveRubies(command, goods, product);
    } else if (product.type == ProductData::Champ) {
        constexpr int grade = ProductData::GradeOfPackage;
        // The bit is noted but not tested, so this package can be bought again. It then gives soul
        // stones in place of the champion.
        account.promotion |= product.BoughtBit();
        // The row alone is not enough: with grade 0 he does not own the champion yet.
        const auto owned = command.database.Find<Champion>(account.usn, product.id);
        if (owned && owned->grade > 0)
            goods.GiveStones(product.id, ChampInfo::StonesForOwned(grade));
        else
            goods.GiveChampion(product.id, grade);
    } else {
        // This package is sold once for each account.
        if (account.promotion & product.BoughtBit()) throw Refusal{};
        account.promotion |= product.BoughtBit();
        Mail::Send(command, "package", "S:3:2");
        Mail::Send(command, "package", "S:4:2");
        Mail::Send(command, "package", "I:1:300");
    }
}

/// What the higher levels welcome the player with comes by mail.
static void RaiseVip(Command& command) {
    Account& account = command.account;
    // Reads the level at each call, so the same question gives the next level's answer once vip
    // has gone up.
    const auto benefit = [&](Limits::Vip type) { return Limits::OfVip(account.vip, type); };
    // A level's Exp is what it takes to leave it; 0 ends the climb. With 250 points and levels
    // that take 100 and then 200, he rises once and keeps 150.
    for (int next; (next = benefit(Limits::Exp)) > 0 && account.vipexp >= next;) {
        account.vipexp -= next;
        ++account.vip;
        std::string reward;
        // From here the benefits are those of the level just reached. A purchase that lifts him by
        // several levels sends a mail for each one that has a gift.
        if (benefit(Limits::Soul) > 0)
            reward = engine::Format("CS:{0}:{1}", benefit(Limits::Soul), benefit(Limits::SoulCount));
        if (benefit(Limits::Stone) > 0)
            reward += (reward.empty() ? "" : ",") + engine::Format("I:1:{0}", benefit(Limits::Stone));
        if (!reward.empty()) Mail::Send(command, "vip", reward);
    }
}

/// Builds without a store send no receipt, and on a desktop nothing is paid. Each receipt counts once.
static void BuyForMoney(Command& command) {
    // Tells the client that this receipt has been used already.
    constexpr int credited = 329;
    const auto code = static_cast<uint32_t>(command.Int("pcode"));
    const ProductData* product = ProductManager::Singleton()->getProduct(code);
    if (!product || product->pType != ProductData::PriceType::Cash) throw Refusal{};
    // The receipt comes under one of two names, and "receipt" goes before "purchase".
    const std::string& text = command.message[command.message.Find("receipt") ? "receipt" : "purchase"].Text();
    if (!text.empty()) {
        const auto products = PurchaseManager::StoreProducts();
        const auto sold = products.find(code);
        // The receipt must be for the store's product that belongs to this code, so a cheap
        // purchase cannot pay for a dearer pack.
        if (sold == products.end() || engine::Store::ProductOf(text) != sold->second) throw Refusal{};
        if (command.database.Find<Receipt>(text)) throw Refusal{credited};
        Receipt receipt{.text = text, .usn = command.account.usn, .product = code, .time = command.now};
        command.database.Save(receipt);
    }
    constexpr int fullBox = 1000;  // mails; some products come so
    command.database.Know<Mail>();
    if (command.database.Number("SELECT COUNT(*) FROM mails WHERE usn = ?", command.account.usn) >= fullBox)
        throw Refusal{};
    Goods goods(command);
    Account& account = command.account;
    // Before RaiseVip, so the bonus on rubies follows the level he had when he paid.
    GiveProduct(command, goods, *product);
    const int price = static_cast<int>(product->price);
    // Whole points only: if a point took 100, a price of 250 would give 2.
    account.vipexp += price / ProductData::MoneyForPoint;
    RaiseVip(command);
    // Fetched after GiveProduct, which may have saved a diary with the rubies bought. A copy taken
    // earlier would write the old sum back.
    Diary diary = Diary::Today(command);
    diary.moneySpent += price;
    command.database.Save(diary);
    goods.Tell();
}

static void TellPurchaseKey(Command& command) {
    command.answer["tid"] = NewSecret(16);
}

// Shops that change --------------------------------------------------------------------------------------------------

static std::vector<std::string> ReadProducts(const std::string& shop) {
    // Collects the products of one shop in the order of the data; kind says which shop a row
    // belongs to.
    std::vector<std::string> products;
    ReadJsonRows("ShopData", "shop", [&](RequiredValues& row) {
        const std::string product = row.Text("product");
        if (row.Text("kind") == shop) products.push_back(product);
    });
    return products;
}

// Puts new goods on a page and marks them all as unsold.
static void Fill(ShopPage& page) {
    // Read once, at the first use. The kind of a page is the index, so the lists must stand in the
    // order of ShopPage's kinds.
    static const std::vector<std::string> all[] = {ReadProducts("N"), ReadProducts("G")};
    // A copy, from which each drawn product is taken out, so one row of the data cannot fill two
    // slots.
    std::vector<std::string> left = all[page.kind];
    page.sold = 0;
    for (std::string& product : page.products) {
        if (left.empty()) break;
        // Draw includes both ends, hence the last index and not the size.
        const auto at = left.begin() + Draw(0, static_cast<int>(left.size()) - 1);
        product = *at;
        left.erase(at);
    }
}

static int KindOf(const Command& command) {
    // Anything but "G" means the ordinary shop.
    return command.Text("shopkind") == "G" ? ShopPage::Goblin : ShopPage::Items;
}

// Gives the player's page as it stands today. Changes are made on a copy, and nothing is stored
// until a caller saves it.
static ShopPage PageOf(Command& command, int kind) {
    const uint32_t usn = command.account.usn;
    ShopPage page = command.database.Find<ShopPage>(usn, kind).value_or(ShopPage{.usn = usn, .kind = kind});
    page.closes = page.End(command.now);
    const Date morning = ServerClock::Morning(command.now);
    // The rest happens at the first look on a new day.
    if (page.day == morning) return page;
    page.day = morning;
    page.renewed = 0;
    // The ordinary shop gets new goods each day. The goblin's change only when he comes or is
    // renewed, though his count of renewals starts again too.
    if (kind == ShopPage::Items) Fill(page);
    return page;
}

// Saves the page before telling it, so the goods that the client sees are those that BuyInShop
// compares with.
static void TellPage(Command& command, ShopPage& page) {
    command.database.Save(page);
    // A mask of sold slots: 5 means that the first and the third are gone.
    Json shop = Json::Object({{"buy", page.sold}});
    for (size_t i = 0; i < page.products.size(); ++i)
        shop["item" + ToText(i + 1)] = page.products[i];
    if (page.kind == ShopPage::Goblin) shop["showtime"] = page.closes.ToText();
    command.answer["shop"] = std::move(shop);
    command.answer["shopkind"] = page.kind == ShopPage::Goblin ? "G" : "N";
    command.answer["time"] = ServerClock::NewDay;
    command.answer["refresh"] = page.renewed;
    Goods(command).TellAccount();
}

/// The goblin stays for an hour.
static void OpenShop(Command& command) {
    ShopPage page = PageOf(command, KindOf(command));
    // While he is still here, the page is shown again with the same goods. Otherwise a new visit
    // has to be due.
    if (page.kind == ShopPage::Goblin && page.closes <= command.now) {
        Diary diary = Diary::Today(command);
        if (!CampaignRules::IsGoblinDue(command.account.level, diary.stages)) throw Refusal{};
        // The stages are used up by this visit, so the next one must be earned anew.
        diary.stages = 0;
        command.database.Save(diary);
        page.closes = command.now + ShopPage::Visit;
        Fill(page);
    }
    TellPage(command, page);
}

static void RenewShop(Command& command) {
    ShopPage page = PageOf(command, KindOf(command));
    const bool isGoblin = page.kind == ShopPage::Goblin;
    // The two shops have limits of their own, and both rise with the count of renewals made today.
    const int left = Limits::LeftToday(isGoblin ? Limits::EventShop : Limits::Shop, command.account.vip, page.renewed);
    if (left == 0 || (isGoblin && page.closes <= command.now)) throw Refusal{};
    // The price goes by the renewals before this one, so the first is priced at 0; then the count
    // goes up, and TellPage saves it.
    Goods(command).PayRubies(Prices::ShopRefresh(isGoblin, page.renewed++));
    Fill(page);
    TellPage(command, page);
}

static void BuyInShop(Command& command) {
    ShopPage page = PageOf(command, KindOf(command));
    // PageOf may have put new goods on its copy, while the stored page still holds what he was
    // shown. When they differ, nothing is saved, and OpenShop has to show the new goods first.
    const auto seen = command.database.Find<ShopPage>(page.usn, page.kind);
    if (!seen || seen->products != page.products) throw Refusal{};  // he has chosen among yesterday's goods
    // The client counts slots from 1, as in the names item1 and so on.
    const int slot = command.Int("slot") - 1;
    const bool isOpen = page.kind == ShopPage::Items || page.closes > command.now;
    // The range is tested before the shift, which needs a valid slot. Slot 3 becomes 2 and is
    // looked up as bit 4.
    if (!isOpen || slot < 0 || slot >= static_cast<int>(page.products.size()) || (page.sold & (1 << slot)))
        throw Refusal{};
    ProductData product;
    // A slot holds its product as text; one that cannot be read is refused before any payment.
    if (!product.Update(page.products[static_cast<size_t>(slot)])) throw Refusal{};
    Goods goods(command);
    const int price = static_cast<int>(product.price);
    if (product.pType == ProductData::PriceType::Ruby)
        goods.PayRubies(price);
    else
        goods.PayCoins(price);
    if (product.type == ProductData::ChampionStone)
        goods.GiveStones(product.code, static_cast<int>(product.amount));
    else
        goods.GiveItem(product.code, static_cast<int>(product.amount));
    // Marked and saved, so the same slot is refused until the page is filled again.
    page.sold |= 1 << slot;
    command.database.Save(page);
    command.answer["shop"] = Json::Object({{"buy", page.sold}});
    goods.TellOne();
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const CommandRow> ShopCommands() {
    static constexpr CommandRow rows[] = {
        {WebServerRequest::item_gachar, OpenBook},
        {WebServerRequest::item_champ_shop, TellBoughtChampions},
        {WebServerRequest::item_exchange, Exchange},
        {WebServerRequest::item_buy, Buy},
        {WebServerRequest::item_buy_genkey, TellPurchaseKey},
        {WebServerRequest::item_ruby_buy, BuyForMoney},
        {WebServerRequest::item_shop_info, OpenShop},
        {WebServerRequest::item_shop_refresh, RenewShop},
        {WebServerRequest::item_shop_buy, BuyInShop},
    };
    return rows;
}
