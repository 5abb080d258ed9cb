/*
 * Sells champions for rubies in two steps, first the grade and then the champion. Both choices
 * live in grade and champ, where 0 means none, and Redraw paints the window from them. ChooseGrade
 * switches from eventView to champView, OnClickChamp marks a champion, and Buy asks, pays and
 * notes the purchase before Reset leads back to the grades. The notes in MyInfo's purchaseDic,
 * kept by grade, are what bars a champion from being chosen twice at the same grade.
 */
#include "lobby/shop/UILobbyShopChampPopup.h"

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/ShopStates.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/shop/StorePurchase.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

using engine::Object;
using engine::ToText;

void UILobbyShopChampPopup::Loaded() {
    eventView = FindPart(object, "Board/Grades");
    champView = FindPart(object, "Board/Champions");
    champTable = FindPart(champView, "Table");
    buttonBuy = FindPart(champView, "Buy");
    eventHelp = FindPart<engine::Label>(champView, "Help");
    for (int stars = 1; stars <= 3; ++stars)
        SetText(FindPart<engine::Label>(eventView, ToText(stars) + "/Price/Label"),
                ToText(Prices::Champion(stars), "N0"));
    ShopChampState::Singleton()->Refresh.Listen(this, &UILobbyPopup::Refresh);
}

void UILobbyShopChampPopup::Reset() {
    // Cleared before Refresh, so that a redraw stops at the grades and leaves the champion table
    // alone.
    grade = champ = 0;
    ShowPart(eventView, true);
    ShowPart(champView, false);
    Refresh();
}

void UILobbyShopChampPopup::OnClickClose() {
    // From the champions one step back to the grades; from the grades the window closes.
    champView && champView->Visible() ? Reset() : UILobbyPopup::OnClickClose();
}

bool UILobbyShopChampPopup::OnClickBack() {
    // False tells the caller that the window was closed and the key did nothing here.
    if (!IsOpen()) return false;
    OnClickClose();
    return true;
}

static bool IsOwned(int id) {
    const auto champion = MyInfo::Singleton()->getChamp(static_cast<uint32_t>(id));
    // An entry with grade 0 doesn't count as owned.
    return champion && champion->grade > 0;
}

bool UILobbyShopChampPopup::IsBought(int id) const {
    // Speaks of the chosen grade alone: grade 3 looks into table 2. The test for 0 must come
    // first, or the index would be -1 turned into a huge size_t.
    return grade > 0 && MyInfo::Singleton()->purchaseDic[static_cast<size_t>(grade - 1)].contains(id);
}

void UILobbyShopChampPopup::Redraw() {
    for (int stars = 1; stars <= 3; ++stars)
        SetPrice(FindPart(eventView, ToText(stars) + "/Price"), ItemInfo::Ruby, Prices::Champion(stars));
    // Without a grade there is no price and no record to compare with, so the champion side is
    // left as it was.
    if (grade == 0) return;
    FillRows(champTable, "Lobby/ShopChamp", ZKGlobalData::Singleton()->GetChampSort(),
             [this](Object* place, uint32_t id) {
                 const int number = static_cast<int>(id);
                 const bool isBought = IsBought(number);
                 // OnClickChamp reads the id back from the name of the tapped object, so it must
                 // be the bare number.
                 place->name = ToText(id);
                 if (auto* portrait = FindPart<engine::Picture>(place, "Portrait")) {
                     portrait->texture = ZKHeroDataDefine::HeroPortrait(id);
                     portrait->grey = isBought;
                 }
                 ShowPart(FindPart(place, "Sold"), isBought);
                 // Sold outranks Owned and New: a champion who is both owned and bought at this
                 // grade shows Sold alone.
                 ShowPart(FindPart(place, "Owned"), IsOwned(number) && !isBought);
                 ShowPart(FindPart(place, "check"), number == champ);
                 ShowPart(FindPart(place, "New"), number == ZKGlobalData::Singleton()->maxChamp && !isBought);
             });
    if (eventHelp) eventHelp->object->SetVisible(champ == 0);
    SetText(FindPart<engine::Label>(champView, "Instead"), WhatComesInstead());
    ShowPart(buttonBuy, champ != 0);
    SetPrice(buttonBuy, ItemInfo::Ruby, Prices::Champion(grade));
    SetText(FindPart<engine::Label>(buttonBuy, "Name"), ChosenName());
}

void UILobbyShopChampPopup::ChooseGrade(int next) {
    // Too few rubies leave the grades in view. Buy checks again, since rubies can be spent in
    // between.
    if (!MyInfo::Singleton()->checkRuby(Prices::Champion(next))) return;
    grade = next;
    // A champion chosen at another grade may already be bought at this one.
    champ = 0;
    ShowPart(eventView, false);
    ShowPart(champView, true);
    Redraw();
}

void UILobbyShopChampPopup::OnClickChamp(engine::Button* button) {
    int id = 0;
    if (!button || !engine::ReadInt(button->object->name, id) || IsBought(id)) return;
    champ = id;
    Redraw();
}

/// What comes for the chosen champion when the player has him already.
std::string UILobbyShopChampPopup::WhatComesInstead() const {
    // An empty text means that the champion himself comes; Buy relies on this. Stones and coins
    // follow the grade being bought, not the one the player's champion has.
    if (!IsOwned(champ)) return "";
    const auto [stones, coins] = Prices::ForStars(grade);
    return engine::Format(ZKLocalization::getString("champshop_owned"), ChosenName(), stones, ToText(coins, "N0"));
}

std::string UILobbyShopChampPopup::ChosenName() const {
    return champ ? ZKHeroDataDefine::HeroName(static_cast<uint32_t>(champ)) : "";
}

void UILobbyShopChampPopup::OnClickBuy() {
    if (grade != 0 && champ != 0 && !MessageBox::IsLock()) LobbyManager::Run(Buy());
}

engine::Task UILobbyShopChampPopup::Buy() {
    // Copies for the time after the waits, when grade and champ may have changed. ChosenName and
    // WhatComesInstead still read the members, so they are called before the first wait.
    const int stars = grade, chosen = champ, price = Prices::Champion(stars);
    if (!MyInfo::Singleton()->checkRuby(price)) co_return;
    std::string question = engine::Format(ZKLocalization::getString("MessageInfoTips1"), ChosenName());
    if (const std::string instead = WhatComesInstead(); !instead.empty()) question = instead + "\n\n" + question;
    const int yes = co_await MessageBox::AskToBuy("buyItem", question, price);
    if (yes != 1) co_return;
    const int result = co_await Locked(Web().ItemBuy(Prices::ChampionCode(static_cast<uint32_t>(chosen), stars)));
    if (!PurchaseSucceeded(result)) co_return;
    // Noted here at once, so that the next redraw shows Sold. Grade 1 goes to table 0, and
    // try_emplace leaves an entry that is already there untouched.
    MyInfo::Singleton()->purchaseDic[static_cast<size_t>(stars - 1)].try_emplace(chosen, 0);
    Reset();
    MessageBox::Create("Notice", "EventHelp3", "", MessageBox::MB_OK);
    // The champion comes by mail, so the list of letters is asked for again.
    Web().PostboxList();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyShopChampPopup() {
    using S = UILobbyShopChampPopup;
    engine::Describe<S>("UILobbyShopChampPopup")
        .Base<UILobbyPopup>()
        .Operations<&S::OnClickGrade1, &S::OnClickGrade2, &S::OnClickGrade3, &S::OnClickChamp, &S::OnClickBuy>();
}
