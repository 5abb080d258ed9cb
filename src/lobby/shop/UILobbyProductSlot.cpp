/*
 * Draws one product of the shop and carries a tap on it through to the purchase. Init keeps a
 * pointer to a ProductData that belongs to the caller, hides what an earlier product or offer left
 * behind, and then fills in picture, price and amount. UpdateEvent writes an offer over that plain
 * drawing, so it has to come after Init. A tap goes one of two ways: goods paid with money open
 * the pack popup of the shop window, while goods for rubies or coins are bought here in BuyGoods,
 * which waits for the player's answer and then for the server.
 */
#include "lobby/shop/UILobbyProductSlot.h"

#include <algorithm>

#include "account/MyInfo.h"
#include "account/VipGifts.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/shop/UILobbyShopPopup.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

using engine::Label;
using engine::ToText;

// Null when the layout could not be made, so a caller has to test the result before Init.
UILobbyProductSlot* UILobbyProductSlot::GetInstance(engine::Object* parent) {
    engine::Object* made = engine::Instantiate("Lobby/ProductSlot", parent);
    return made ? made->Get<UILobbyProductSlot>() : nullptr;
}

void UILobbyProductSlot::Loaded() {
    nameLabel = FindPart<Label>(object, "Name");
    aTypeLabel = FindPart<Label>(object, "Rest");
    iconSprite = FindPart<engine::Sprite>(object, "Icon");
    itemSlot = FindPart<UILobbyItemSlot>(object, "Slot_Item");
    // Found before its label, which is looked up below this part and not below the whole slot.
    amount = FindPart(object, "Amount");
    amountLabel = FindPart<Label>(amount, "Label");
    amountDaily = FindPart(object, "AmountDaily");
    amountEvent = FindPart(object, "AmountEvent");
    eventMark = FindPart(object, "Event");
    bonusMark = FindPart(object, "Bonus");
}

// What it is ---------------------------------------------------------------------------------------------------------

void UILobbyProductSlot::Init(const ProductData* p) {
    // Stored before the test, so a null product also clears the old one. Frame, UpdateEvent and
    // OnClick then do nothing, though the former picture stays on screen.
    product = p;
    if (!p) return Web().ErrorLog("product(ProductData) is null", "UILobbyProductSlot.Init()", nullptr);
    // A slot is filled again for other goods and after offers end, so the marks go off first.
    // ShowDaily and UpdateEvent bring back those that apply.
    for (engine::Object* part : {eventMark.Get(), bonusMark.Get(), amountDaily.Get(), amountEvent.Get()})
        ShowPart(part, false);
    if (aTypeLabel) aTypeLabel->object->SetVisible(false);
    ShowPart(amount, true);
    ShowThing();
    ShowPrice();
    ShowAmount();
}

// Items and champion stones are drawn by the inner item slot, the rest by a plain sprite. Both are
// switched on each call, so a slot that changes its kind of goods doesn't show the two at once.
void UILobbyProductSlot::ShowThing() {
    const bool isItem = product->type == ProductData::ChampionStone || product->type == ProductData::Item;
    if (itemSlot) itemSlot->object->SetVisible(isItem);
    if (iconSprite) iconSprite->object->SetVisible(!isItem);
    ShowPart(FindPart(object, "noads"), product->HidesAdverts());
    ShowPart(FindPart(object, "stone"), product->HasStones());
    if (isItem) {
        auto item = std::make_shared<ItemInfo>();
        item->code = product->code;
        if (product->type == ProductData::ChampionStone) item->type = ItemInfo::Stone;
        SetText(nameLabel, item->ToString(0));
        // The name is read before this step, because the move leaves the item pointer empty.
        if (itemSlot) itemSlot->InitWithItemInfo(std::move(item));
    } else if (product->type == ProductData::Ruby) {
        SetText(nameLabel, ZKLocalization::getString(product->name));
        if (iconSprite) iconSprite->sprite = "Ui_icon_product" + ToText(product->id);
    } else {
        SetText(nameLabel, product->name);
        if (iconSprite) iconSprite->sprite = "";
    }
}

// The language picks the currency and with it the field: price for Korean, dollar otherwise. The
// dollar pattern drops zeros at the end, so 5.00 becomes $5.
std::string UILobbyProductSlot::MoneyText(const ProductData& product) {
    if (ZKLocalization::CurrentLocale() == ZKLocalization::Korean)
        return "₩" + ToText(static_cast<int>(product.price), "N0");
    return "$" + engine::Format("{0:0.##}", product.dollar);
}

// Money and game currency have separate labels, and one of them is hidden. If either is missing,
// no price is written.
void UILobbyProductSlot::ShowPrice() {
    engine::Object* button = FindPart(object, "Price");
    const bool isMoney = product->pType == ProductData::PriceType::Cash;
    ShowPart(FindPart(button, "Icon"), !isMoney);
    auto* money = FindPart<Label>(button, "Money");
    auto* label = FindPart<Label>(button, "Label");
    if (!money || !label) return;
    money->object->SetVisible(isMoney);
    label->object->SetVisible(!isMoney);
    if (isMoney) return SetText(money, MoneyText(*product));
    // Whatever is neither Cash nor Ruby counts as coins; BuyGoods makes the same split when it
    // checks what the player has.
    SetPrice(button, product->pType == ProductData::PriceType::Ruby ? ItemInfo::Ruby : ItemInfo::Coin,
             static_cast<int>(product->price));
}

static std::string CountText(uint32_t count) {
    return engine::Format(ZKLocalization::getString("CountSymbol"), ToText(count, "N0"));
}

// Empties the label first, as some branches write nothing: champions have no count and a single
// piece shows none. An amount of 100 with bouns 10 reads as "100 + 10", each number set in the
// CountSymbol pattern of the language.
void UILobbyProductSlot::ShowAmount() {
    SetText(amountLabel, "");
    if (product->type == ProductData::Champ) return;
    if (IsDaily()) return ShowDaily();
    if (product->bouns > 0)
        SetText(amountLabel, CountText(product->amount) + " + " + CountText(product->bouns));
    else if (product->amount > 1)
        SetText(amountLabel, CountText(product->amount));
}

/// What comes every day.
void UILobbyProductSlot::ShowDaily() {
    ShowPart(amountDaily, true);
    ShowPart(amount, false);
    const auto& daily = product->dailyBonus;
    // The second number decides the layout. With {100, 0, 0, 0} there is one RubyOnly line; with
    // {100, 5, 10, 1000} that line is hidden and Ruby, Stone, Energy and Gold show the four
    // numbers in this order.
    const bool isRubyOnly = daily[1] < 1;
    const struct {
        const char* part;
        std::string text;
        bool isShown;
    } lines[] = {
        {"RubyOnly",
         "[b][F39C11]" + CountText(static_cast<uint32_t>(daily[0])) + " " + ZKLocalization::getString("Monthly"),
         isRubyOnly},
        {"Ruby", "[b][FF7A7A]" + ToText(daily[0], "N0"), !isRubyOnly},
        {"Stone", "[b][4FD8B8]" + ToText(daily[1], "N0"), !isRubyOnly},
        {"Energy", "[b][F2C40F]" + ToText(daily[2], "N0"), !isRubyOnly},
        {"Gold", "[b][F39C11]" + ToText(daily[3], "N0"), !isRubyOnly},
    };
    // Hidden lines are set too, so nothing remains from a product shown here before.
    for (const auto& line : lines)
        if (auto* label = FindPart<Label>(amountDaily, line.part)) {
            label->text = line.text;
            label->object->SetVisible(line.isShown);
        }
}

// Keeps the remaining days of a daily ruby pack up to date and hides them once its end has passed.
// The null test must stand before IsDaily, which reads through product.
void UILobbyProductSlot::Frame() {
    if (!product || !aTypeLabel || product->type != ProductData::Ruby || !IsDaily()) return;
    const engine::TimeSpan left = VipGifts::Own().ends[VipGifts::PackageOf(product->code)] - engine::Date::Now();
    aTypeLabel->object->SetVisible(left > engine::TimeSpan{});
    if (left > engine::TimeSpan{})
        aTypeLabel->text = engine::Format(ZKLocalization::getString("rubyShopDays"), left.Days());
}

// Offers -------------------------------------------------------------------------------------------------------------

static bool IsRunning(EventData::EventId event) {
    return EventState::Singleton()->getEvent(event) != nullptr;
}

// First in rank among the offers: IsOnePlueOne gives way to it. The three questions read through
// product, so it must not be null.
bool UILobbyProductSlot::IsSummonEvent() const {
    return !IsDaily() && IsRunning(EventData::SummonTicket);
}
// Doesn't sort out daily packs itself. UpdateEvent returns early for them and the pack popup lists
// them by LinesOfDays, so neither asks this about one.
bool UILobbyProductSlot::IsOnePlueOne() const {
    return !IsSummonEvent() && IsRunning(EventData::OnePlueOne);
}
// Asked after one plus one is ruled out, hence the fixed false. A result of 2 from TimesGiven
// means that the pack counts double for this player.
bool UILobbyProductSlot::IsFirstBuy() const {
    return !IsDaily() && !IsOnePlueOne() &&
           product->TimesGiven(IsSummonEvent(), false, MyInfo::Singleton()->promotion) == 2;
}

// Replaces the "100 + 10" of ShowAmount by the sum. For amount 100 and bouns 10 a plain pack shows
// 110; a doubled one hides that part and shows 110 struck through next to 220. One plus one and
// the first buy look the same but for the words on the ribbon.
void UILobbyProductSlot::UpdateEvent() {
    if (!product || IsDaily()) return;
    const uint32_t total = product->amount + product->bouns;
    const bool isOneMore = IsOnePlueOne(), isDoubled = isOneMore || IsFirstBuy(), isSummon = IsSummonEvent();
    ShowPart(amount, !isDoubled);
    ShowPart(amountEvent, isDoubled);
    ShowPart(eventMark, isDoubled);
    SetText(amountLabel, "[b][F39C11]" + CountText(total));
    if (nameLabel) nameLabel->object->SetVisible(!isDoubled);  // the ribbon lies there, and the amount says it
    if (isDoubled) {
        auto* before = FindPart<Label>(amountEvent, "DCLabel0");
        SetText(before, CountText(total));
        // The line through the old amount is measured from the text just set, plus 8 units, so it
        // has to follow SetText.
        if (auto* strike = FindPart<engine::Sprite>(before, "Strike"))
            strike->size.x = engine::MeasureText(before->text, before->font).x + 8;
        SetText(FindPart<Label>(amountEvent, "DCLabel1"), CountText(2 * total));
        SetText(FindPart<Label>(eventMark, "Label"), isOneMore ? "1 + 1" : ZKLocalization::getString("shop_first"));
    }
    // Written in both cases, so that the icon moves back to 0 when a slot is drawn again after the
    // event.
    if (iconSprite)
        iconSprite->object->SetLocalPosition({isSummon ? -20.0f : 0.0f, iconSprite->object->LocalPosition().y, 0});
    ShowPart(bonusMark, isSummon);
    auto* info = FindPart<Label>(amount, "Info");
    if (info) info->object->SetVisible(isSummon);
    // Besides choosing the packs with a mark, this range keeps the index into the table below
    // between 0 and 5.
    if (!isSummon || product->id < 3 || product->id > 8) return;
    static constexpr int marks[] = {3, 4, 4, 6, 7, 8};
    if (auto* mark = bonusMark ? bonusMark->Get<engine::Sprite>() : nullptr) {
        // The table maps ids 3 to 8 to pictures: id 5 gives index 2 and so picture 4, which it
        // shares with id 4. The text below is numbered from 0 instead, so id 5 takes EventSummon2.
        mark->sprite = "Ui_icon_bonus_product" + ToText(marks[product->id - 3]);
        mark->TakeNaturalSize();
    }
    SetText(info, ZKLocalization::getString("EventSummon" + ToText(product->id - 3)));
}

// Buying -------------------------------------------------------------------------------------------------------------

std::string UILobbyProductSlot::Question() const {
    // Champions are asked for by name. Other goods reuse the words already in the slot's labels,
    // so Init must have filled them before.
    if (product->type == ProductData::Champ)
        return engine::Format(ZKLocalization::getString("MessageInfoTips1"), ZKHeroDataDefine::HeroName(product->id));
    const std::string thing = (nameLabel ? nameLabel->text : "") + " " + (amountLabel ? amountLabel->text : "");
    return "[b]" + thing + "\n\n" + ZKLocalization::getString("MessageInfoTips2");
}

// The visible SoldOut part is itself the record of a sold product here; the shop window sets it in
// Redraw.
void UILobbyProductSlot::OnClick() {
    const engine::Object* soldOut = FindPart(object, "SoldOut");
    if ((soldOut && soldOut->Shown()) || !product || !SlotActivate || MessageBox::IsLock()) return;
    // Goods for money aren't bought at once: the shop window first shows what the pack holds and
    // goes to the store from there.
    if (product->pType == ProductData::PriceType::Cash) {
        if (UILobbyShopPopup* shop = LobbyManager::GetShopPopup()) shop->OpenBuyRubyPopup(this);
        return;
    }
    LobbyManager::Run(BuyGoods());
}

/// What this place sells may change while the player thinks.
engine::Task UILobbyProductSlot::BuyGoods() {
    // Looks for the product by address and not by value, since two places may hold equal goods and
    // the server wants the place. A product that isn't one of the changing goods ends here.
    const auto& goods = ShopState::Singleton()->ItemProduct;
    const auto place = std::ranges::find_if(goods, [this](const ProductData& one) { return &one == product; });
    if (place == goods.end()) co_return;
    // A copy, because new goods can be written into the same place while the question is open.
    const ProductData wanted = *place;
    const int price = static_cast<int>(wanted.price);
    const bool isRuby = wanted.pType == ProductData::PriceType::Ruby;
    MyInfo& me = *MyInfo::Singleton();
    if (!(isRuby ? me.checkRuby(price) : me.checkCoin(price))) co_return;
    const std::string question = Question();
    const int yes = co_await MessageBox::AskToBuy("buyItem", question, price, isRuby);
    // Stops the purchase if the place now holds something other than what the player agreed to.
    if (yes != 1 || *place != wanted) co_return;

    const UILobbyShopPopup* shop = LobbyManager::GetShopPopup();
    const bool isGoblin = shop && shop->type == UILobbyShopPopup::Event;
    // Checked after the answer, as the goblin's time may run out while the box is open.
    if (isGoblin && !ShopState::Singleton()->check())
        co_return LobbyManager::Singleton()->OnClickMysteriousShop();  // which says that he has left
    // The server counts places from 1: the third product has index 2 and is sent as "3".
    const int result = co_await Locked(Web().ShopBuy(ToText(place - goods.begin() + 1), isGoblin ? "G" : "N"));
    if (result != WebServerRequest::Success) co_return;
    MessageBox::Create("Item Buy", "Purchase complete.", "", MessageBox::MB_OK);
    // Tells the listeners, the shop window among them, that the goods have changed.
    ShopState::Singleton()->Refresh();
    RefreshCollection();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyProductSlot() {
    engine::Describe<UILobbyProductSlot>("UILobbyProductSlot").Operations<&UILobbyProductSlot::OnClick>();
}
