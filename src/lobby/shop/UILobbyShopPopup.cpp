/*
 * Runs one shop window with three faces, chosen by type: ruby packs, the changing goods, and those
 * of the goblin. The ruby slots are made once in Loaded, while the other two faces share a grid
 * that Redraw fills from ShopState's ItemProduct after AskForGoods has sent for them. Frame shows
 * the time left, closes the goblin's shop when he is gone and asks for goods again when the day is
 * over. A ruby pack goes through a popup of its own: OpenBuyRubyPopup fills it, and OnClickBuyRuby
 * closes it and starts BuyRuby.
 */
#include "lobby/shop/UILobbyShopPopup.h"

#include <algorithm>

#include "account/CampaignRules.h"
#include "account/Limits.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/PurchaseManager.h"
#include "account/states/ShopStates.h"
#include "data/GameInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/shop/StorePurchase.h"
#include "lobby/shop/UILobbyProductSlot.h"
#include "lobby/shop/UILobbyVIPPopup.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

using engine::Label;
using engine::ToText;

static std::string Local(const std::string& key) {
    return ZKLocalization::getString(key);
}
static ShopState& Goods() {
    return *ShopState::Singleton();
}

void UILobbyShopPopup::Loaded() {
    const engine::Object* board = FindPart(object, "Board");
    rubyGrid = FindPart(board, "Scroll View/Scroll/Rubies");
    changing = FindPart(board, "Changing");
    itemsGrid = FindPart(changing, "Items");
    resetLabel = FindPart<Label>(changing, "Reset");
    closeLabel = FindPart<Label>(changing, "Closing");
    timeLabel = FindPart<Label>(changing, "Time");
    RefreshButton = FindPart(changing, "Refresh");
    VIPButton = FindPart(board, "VIP");
    VIPLabel = FindPart<Label>(VIPButton, "Label");
    buyRubyPopup = FindPart(object, "BuyPopup");

    const PurchaseManager& store = *PurchaseManager::Singleton();
    for (const ProductData* product : ProductManager::Singleton()->getProductList()) {
        // Daily packs are of type Ruby as well and land in the same grid; a pack that the store
        // doesn't sell gets no slot.
        if (product->type != ProductData::Ruby || !store.IsSold(product->code)) continue;
        if (auto* slot = UILobbyProductSlot::GetInstance(rubyGrid)) slot->Init(product);
    }
    if (auto* grid = rubyGrid ? rubyGrid->Get<engine::Grid>() : nullptr)
        grid->columns = std::max(5, (rubyGrid->ChildCount() + 1) / 2);
    // A day ahead and with requests off, so that ShowTime doesn't take an unset time for a day
    // that has ended.
    Goods().resetTime = engine::Date::Now() + engine::TimeSpan::Of(1, 0, 0, 0);
    Goods().CanRequestShop = false;
    Goods().Open.Listen(this, &UILobbyShopPopup::OpenFace);
    Goods().Refresh.Listen(this, &UILobbyShopPopup::Refresh);
}

// Opening ------------------------------------------------------------------------------------------------------------

void UILobbyShopPopup::Open(TYPE face) {
    static constexpr const char* titles[] = {"shop_rubies", "shop_items", "shop37"};
    // Set before the window opens, as Frame and Redraw choose their work by it. It is also the
    // index into titles, whose order must follow TYPE.
    type = face;
    UILobbyPopup::Open();
    // The window may have been left with a pack popup open, which must not cover the new face.
    OnClickCloseBuyRuby();
    SetText(FindPart<Label>(object, "Board/Title"), Local(titles[type]));
    const bool isChanging = type != Ruby;
    ShowPart(changing, isChanging);
    ShowPart(FindPart(object, "Board/Scroll View"), !isChanging);  // even empty it would take the touches
    ShowPart(VIPButton, !isChanging);
    ShowPart(FindPart(changing, "Keeper"), type == Item);
    ShowPart(FindPart(changing, "Goblin"), type == Event);
    // Ruby packs need no request; drawing them again is enough to bring their offers up to date.
    if (!isChanging) return UpdateRubyEvent();
    Goods().ItemProduct = {};  // those of the other shop are not for sale here
    AskForGoods();
}

// Three requests are possible: the normal shop sends N and 1, a goblin who is already there G and
// 0, one who is due to come G and 1. On the goblin's face with neither, nothing is sent and the
// goods stay empty.
void UILobbyShopPopup::AskForGoods() {
    const MyInfo& me = *MyInfo::Singleton();
    const bool isThere = me.goblin == 1;
    const bool isComing =
        !isThere && CampaignRules::IsGoblinDue(me.user->level, GameInfo::Singleton()->campainCompleteCount);
    if (type == Event && !isThere && !isComing) return;
    const bool isGoblin = type == Event;
    Locked(Web().ShopInfo(isGoblin ? "G" : "N", !isGoblin || isComing ? "1" : "0"));
}

bool UILobbyShopPopup::OnClickBack() {
    // The pack popup lies on top, so going back closes it first and leaves the shop open. True
    // reports the key as used.
    if (IsOpen() && buyRubyPopup && Entrance::IsThere(buyRubyPopup)) return OnClickCloseBuyRuby(), true;
    return UILobbyPopup::OnClickBack();
}

void UILobbyShopPopup::CloseShopPopup() {
    // Back to the first pack, so that the next opening doesn't begin in the middle of the list.
    if (auto* scroll = FindPart<engine::ScrollList>(object, "Board/Scroll View/Scroll")) scroll->ToStart();
    UILobbyPopup::OnClickClose();
}

// Each frame ---------------------------------------------------------------------------------------------------------

void UILobbyShopPopup::Frame() {
    UILobbyPopup::Frame();
    if (type == Ruby) {
        SetText(VIPLabel, ToText(MyInfo::Singleton()->vip));
        UILobbyVIPPopup::ShowProgress(FindPart<Label>(VIPButton, "LvLabel"),
                                      FindPart<engine::Sprite>(VIPButton, "LvGage"));
        return;
    }
    // Waits while a message box is up, so the shop doesn't vanish behind a question. BuyGoods and
    // ShopRefresh therefore ask check() themselves after the answer.
    if (type == Event && !MessageBox::Current() && !Goods().check()) return CloseShopPopup();  // he has left
    // A place without goods has code 0. Open empties them all before its request, so the note also
    // waits for the lock to end; otherwise it would flash up while goods are on their way.
    const bool isEmpty =
        std::ranges::all_of(Goods().ItemProduct, [](const auto& product) { return product.code == 0; });
    ShowPart(FindPart(changing, "Empty"), isEmpty && !MessageBox::IsLock());
    ShowTime();
}

void UILobbyShopPopup::ShowTime() {
    const bool isGoblin = type == Event;
    const engine::Date end = isGoblin ? MyInfo::Singleton()->goblinCloseTime : Goods().resetTime;
    const engine::TimeSpan left = end - engine::Date::Now();
    if (resetLabel) resetLabel->object->SetVisible(!isGoblin);
    if (closeLabel) closeLabel->object->SetVisible(isGoblin);
    // Held at zero, so that the clock shows 00:00:00 and no negative time between the end and the
    // new goods.
    const engine::TimeSpan rest = std::max(left, engine::TimeSpan{});
    SetText(timeLabel, engine::Format("{0:00}:{1:00}:{2:00}", rest.Hours(), rest.Minutes(), rest.Seconds()));
    // The order matters: exchange runs only for the normal shop and after its time is up. It
    // lowers the flag as it reads it, so one request goes out and not one per frame;
    // CanRequestShop must be raised again before the next.
    if (isGoblin || left >= engine::TimeSpan{} || !std::exchange(Goods().CanRequestShop, false)) return;
    AskForGoods();  // a new day
}

void UILobbyShopPopup::Redraw() {
    if (!itemsGrid || type == Ruby) return;
    auto& products = Goods().ItemProduct;
    for (int i = 0; i < static_cast<int>(products.size()); ++i) {
        engine::Object* place = itemsGrid->Child(i);
        const ProductData& product = products[static_cast<size_t>(i)];
        ShowPart(place, product.code != 0);
        // The grid may have fewer places than there are products, and an empty product has nothing
        // to draw.
        if (!place || product.code == 0) continue;
        // Hands over the address inside ItemProduct and not a copy, because BuyGoods finds its
        // place in the shop by that address.
        place->Get<UILobbyProductSlot>()->Init(&product);
        // One bit for each place, the lowest for the first: sold = 5 is binary 101 and marks
        // places 0 and 2.
        ShowPart(FindPart(place, "SoldOut"), Goods().sold & (1 << i));
    }
    SetPrice(RefreshButton, ItemInfo::Ruby, Prices::ShopRefresh(type == Event, Goods().RefreshCount));
}

// Other goods --------------------------------------------------------------------------------------------------------

void UILobbyShopPopup::ShopRefreshClick() {
    if (type != Ruby && !MessageBox::IsLock()) LobbyManager::Run(ShopRefresh());
}

// Offers new goods for rubies, within a daily number that depends on the VIP level. With none left
// it leads to the VIP window instead and nothing is spent.
engine::Task UILobbyShopPopup::ShopRefresh() {
    // Kept for the time after the question, when the window may show another face.
    const bool isGoblin = type == Event;
    const auto limit = isGoblin ? MyInfo::EventShop : MyInfo::Shop;
    const int vip = MyInfo::Singleton()->vip, allowed = MyInfo::getVipBenefit(vip, limit);
    // The two shops count their refreshes apart, each against its own limit.
    const int left = Limits::LeftToday(limit, vip, isGoblin ? Goods().refreshGoblin : Goods().refreshNormal);
    const int price = Prices::ShopRefresh(isGoblin, Goods().RefreshCount);
    const std::string rest = engine::Format("\n\n[FD7800]({0} {1}/{2})", Local("RefreshCount"), left, allowed);
    if (left == 0) {
        const std::string text = engine::Format(Local("RefreshOverMsg"), price) + rest;
        const int more = co_await MessageBox::Ask("RefreshOverTitle", text, "", MessageBox::MB_OK, "shop32");
        UILobbyVIPPopup* levels = LobbyManager::GetVipPopup();
        if (more == 1 && levels) levels->Open();
        co_return;
    }
    const std::string text = engine::Format(Local("refreshShopConfirm"), price) + rest;
    const int yes = co_await MessageBox::AskToBuy("refreshShop", text, price);
    if (yes != 1) co_return;
    // The goblin may have left while the player was reading; then nothing is asked of the server.
    if (isGoblin && !Goods().check()) co_return LobbyManager::Singleton()->OnClickMysteriousShop();
    // Rubies are checked after the answer, against the price named in the question.
    if (MyInfo::Singleton()->checkRuby(price)) Locked(Web().ShopRefresh(isGoblin ? "G" : "N"));
}

// Runs when the ruby face opens and after a purchase, which may have used up a first-buy offer.
// Init has to precede UpdateEvent, as it hides the marks that UpdateEvent sets.
void UILobbyShopPopup::UpdateRubyEvent() {
    if (!rubyGrid) return;
    for (engine::Object* place : rubyGrid->Children()) {
        auto* slot = place->Get<UILobbyProductSlot>();
        slot->Init(slot->product);  // the language may be another one by now
        slot->UpdateEvent();
    }
}

// A pack before it is paid -------------------------------------------------------------------------------------------

static std::string Amount(const char* color, uint32_t count) {
    return color + engine::Format(Local("CountSymbol"), ToText(count, "N0"));
}

// The numbers come in the order rubies, stones, energy, coins, and no stones means rubies alone,
// as in the slot's ShowDaily. Four amounts and the advert line make five, which is all that
// ShowLines has room for.
std::vector<UILobbyShopPopup::Line> UILobbyShopPopup::LinesOfDays() const {
    const ProductData& pack = *buyRubyPopupProduct->product;
    const auto daily = [&pack](int i) { return static_cast<uint32_t>(pack.dailyBonus[static_cast<size_t>(i)]); };
    std::vector<Line> lines{{Local("DailyRubyTitle"), Amount("[b][FF7A7A]", daily(0))}};
    if (daily(1) > 0) {
        lines.push_back({Local("DailyStoneTitle"), Amount("[b][4FD8B8]", daily(1))});
        lines.push_back({Local("DailyEnergyTitle"), Amount("[b][F2C40F]", daily(2))});
        lines.push_back({Local("DailyCoinTitle"), Amount("[b][F39C11]", daily(3))});
    }
    if (pack.HidesAdverts()) lines.push_back({Local("NO ADS"), ""});
    return lines;
}

// Lists what a pack gives and writes the sum into total. With amount 100, bouns 10 and a doubling
// offer, base is 110 and event another 110; the VIP bonus is reckoned on these 220 and added on
// top.
std::vector<UILobbyShopPopup::Line> UILobbyShopPopup::LinesOfPack(std::string& total) const {
    const UILobbyProductSlot& slot = *buyRubyPopupProduct;
    const ProductData& pack = *slot.product;
    const uint32_t base = pack.amount + pack.bouns;
    const bool isDoubled = slot.IsFirstBuy() || slot.IsOnePlueOne();
    const uint32_t event = isDoubled ? base : 0;
    const auto bonus =
        static_cast<uint32_t>(Prices::VipRubies(static_cast<int>(base + event), MyInfo::Singleton()->vip));
    total = Amount("[b][FF7A7A]", base + event + bonus);
    std::vector<Line> lines{{Local("RubyDefaultValue"), Amount("[b][FFFFFF]", base)}};
    if (isDoubled) lines.push_back({Local("RubyEventValue"), Amount("[b][4FD8B8]", event)});
    lines.push_back({Local("RubyVipBonusValue"), Amount("[b][F39C11]", bonus)});
    if (slot.IsSummonEvent()) {
        // Scrolls fill up to four lines: two kinds fit beside base and bonus, but one when the
        // pack is doubled. The lines for stones and adverts are left out then.
        constexpr size_t most = 4;
        for (const Prices::Scrolls& scrolls : Prices::ScrollsOf(pack.id))
            if (lines.size() < most)
                lines.push_back({Local("item" + ToText(scrolls.code)), "[b][4FD8B8]" + ToText(scrolls.count)});
        return lines;
    }
    // With the event line, stones and adverts this comes to five lines, the most that ShowLines
    // can place.
    if (pack.HasStones()) lines.push_back({Local("All Champion SoulStone"), isDoubled ? "x20" : "x10"});
    lines.push_back({Local("NO ADS"), ""});
    return lines;
}

void UILobbyShopPopup::OpenBuyRubyPopup(UILobbyProductSlot* productSlot) {
    if (!productSlot || !productSlot->product || !buyRubyPopup) return;
    // Remembered for OnClickBuyRuby and read at once by LinesOfDays and LinesOfPack, so it must be
    // set before they are called.
    buyRubyPopupProduct = productSlot;
    const ProductData& pack = *productSlot->product;
    const bool isDaily = pack.aType == ProductData::AmountType::Daily;
    const engine::Object* board = FindPart(buyRubyPopup, "Board");
    const engine::Object* below = FindPart(board, "Sum");
    Entrance::Show(buyRubyPopup, true);
    SetText(FindPart<Label>(board, "Title"), Local(pack.name));
    // Copied from the slot, so that the button names the very price the player tapped.
    if (auto* price = FindPart<Label>(productSlot, "Price/Money"))
        SetText(FindPart<Label>(below, "BuyButton/Label"), price->text);
    // Reckoned from the field price, even where the button shows dollars.
    SetText(
        FindPart<Label>(below, "VIPPoint"),
        engine::Format(Local("VIPSymbol"), ToText(static_cast<int>(pack.price) / ProductData::MoneyForPoint, "N0")));

    // Stays empty for daily packs, whose sum line is hidden below in favour of LineDailyInfo.
    std::string total;
    const std::vector<Line> lines = isDaily ? LinesOfDays() : LinesOfPack(total);
    ShowLines(lines);
    engine::Object* sum = FindPart(below, "Line5");
    ShowPart(sum, !isDaily);
    SetText(FindPart<Label>(sum, "Value"), total);
    ShowPart(FindPart(below, "LineDailyInfo"), isDaily);
}

/// The board is as high as they ask for.
void UILobbyShopPopup::ShowLines(const std::vector<Line>& lines) {
    static constexpr const char* places[] = {"Line1", "Line2", "Line3", "Line4", "Line4_1"};
    constexpr float height = 520, rowHeight = 48;
    auto* board = FindPart<engine::Sprite>(buyRubyPopup, "Board");
    if (!board) return;
    engine::Object *rows = FindPart(board->object, "Lines"), *below = FindPart(board->object, "Sum");
    if (!rows || !below) return;
    // Goes through all five places and not just the lines given, so that those left over from a
    // longer pack are hidden.
    for (size_t i = 0; i < std::size(places); ++i) {
        engine::Object* line = rows->Find(places[i]);
        ShowPart(line, i < lines.size());
        if (i >= lines.size()) continue;
        SetText(FindPart<Label>(line, "Label"), lines[i].caption);
        SetText(FindPart<Label>(line, "Value"), lines[i].amount);
    }
    // Three lines leave two places free: less is 96, the board becomes 424 high, and rows and sum
    // each move 48 towards the other, as the board shrinks about its middle. There must be no more
    // than five lines, because the subtraction is unsigned and would wrap round.
    const float less = rowHeight * static_cast<float>(std::size(places) - lines.size());
    board->size.y = height - less;
    rows->SetLocalPosition({0, -less / 2, 0});
    below->SetLocalPosition({0, less / 2, 0});
}

void UILobbyShopPopup::OnClickBuyRuby() {
    if (!buyRubyPopup || !Entrance::IsThere(buyRubyPopup) || MessageBox::IsLock()) return;
    // Closing keeps buyRubyPopupProduct, which the next line still needs.
    OnClickCloseBuyRuby();
    // Passes the code by value, so the purchase doesn't lean on the slot while it waits for the
    // store.
    if (buyRubyPopupProduct) LobbyManager::Run(BuyRuby(buyRubyPopupProduct->product->code));
}

engine::Task UILobbyShopPopup::BuyRuby(uint32_t code) {
    const int result = co_await StorePurchase::Buy(code);
    // After a purchase that didn't succeed, the offers stay as they are drawn.
    if (!PurchaseSucceeded(result)) co_return;
    MessageBox::Create("Item Buy", "Ruby Purchase complete.", "", MessageBox::MB_OK);
    UpdateRubyEvent();
}

void UILobbyShopPopup::OnClickCloseBuyRuby() {
    Entrance::Show(buyRubyPopup, false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyShopPopup() {
    using S = UILobbyShopPopup;
    engine::Describe<S>("UILobbyShopPopup")
        .Base<UILobbyPopup>()
        .Operations<&S::ShopRefreshClick, &S::OnClickBuyRuby, &S::OnClickCloseBuyRuby>();
}
