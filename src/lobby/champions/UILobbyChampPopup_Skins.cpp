// What a champion can look like, and how a look is bought.

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/shop/StorePurchase.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

using engine::ToText;

static constexpr engine::Color Affordable{0.957f, 0.937f, 0.894f, 1}, TooDear{1, 0.35f, 0.3f, 1};
// InitSkin() adds the look's number to this, and OnClickSkin() reads it back from the name; both
// have to change together.
static constexpr std::string_view ButtonName = "SkinButton";

/// As much of the illustration as the picture's shape takes, with the champion in it.
void UILobbyChampPopup::FitIllustration(engine::Picture* picture) const {
    constexpr float halfCard = 0.105f;  // of the illustration; it is twice as wide as high
    // Look 0 gives the place whichever look is shown.
    const auto look = picture && champ ? ChampSkinManager::Singleton()->GetSkinData(champ->id, 0) : nullptr;
    if (!look || picture->size.y <= 0) return;
    // The picture's shape against the illustration's, which is 2:1. A square picture gives 0.5 and
    // takes half the width at full height; one of 800 by 200 gives 2 and takes the full width at
    // half the height.
    const float shape = picture->size.x / picture->size.y / 2;
    const float width = std::min(shape, 1.0f), height = std::min(1 / shape, 1.0f);
    // Puts the champion in the middle without leaving the illustration: for a square picture and
    // illustPos3.x of 0.4, left is 0.4 + 0.105 - 0.25 = 0.255, and it can't exceed 0.5.
    const float left = std::clamp(look->illustPos3.x + halfCard - width / 2, 0.0f, 1 - width);
    picture->part = {left, (1 - height) / 2, width, height};
}

// The row of looks ---------------------------------------------------------------------------------------------------

void UILobbyChampPopup::InitSkin() {
    const ChampSkinManager& skins = *ChampSkinManager::Singleton();
    const auto* skinList = champ ? skins.GetSkinList(champ->id) : nullptr;
    engine::Object* row = FindPart(object, "Skin");
    if (!skinList || !row) return;
    for (size_t i = 0; i < skinList->size(); ++i) {
        // Buttons are kept from one champion to the next. New ones are made just when this
        // champion has more looks than there are buttons, and those left over are hidden below.
        if (i == skinButtonList.size()) {
            engine::Object* made = engine::Instantiate("Lobby/SkinButton", row);
            if (!made) return;
            made->name = std::string(ButtonName) + ToText(i);
            // The third button stands at -103 + 140 = 37. Names count from 0 like the looks,
            // labels from 1.
            made->SetLocalPosition({-103 + 70 * static_cast<float>(i), -154, 0});
            SetText(FindPart<engine::Label>(made, "Label"), ToText(i + 1));
            skinButtonList.emplace_back(made);
        }
        ShowPart(skinButtonList[i], true);
    }
    for (size_t i = skinList->size(); i < skinButtonList.size(); ++i)
        ShowPart(skinButtonList[i], false);
    SelectSkinButton(skins.GetSelectedSkin(champ->id));
}

void UILobbyChampPopup::SelectSkinButton(int selSkinID) {
    constexpr float besideButtons = -91, overOffer = -12;
    if (!champ) return;
    ChampSkinManager& skins = *ChampSkinManager::Singleton();
    const auto own = MyInfo::Singleton()->getChamp(champ->id);
    const auto* flags = skins.GetEnabledSkinList(champ->id);
    // A negative number turns into a huge index, which fails the check against the list's size and
    // marks no button.
    const auto index = static_cast<size_t>(selSkinID);
    // An enabled look counts as owned only together with its champion.
    const bool isOwned = own && own->grade != 0 && flags && index < flags->size() && (*flags)[index];
    // Look 0 is not for sale, even while the champion himself isn't owned.
    const bool isOffered = !isOwned && selSkinID > 0;
    selectedSkinID = selSkinID;

    // Hidden at first in each case; OpenBuySkin() shows it again for a look on offer.
    ShowPart(FindPart(object, "Skin/BuySkin"), false);
    if (auto* name = FindPart<engine::Label>(object, "Skin/SkinName")) {
        name->text = ZKLocalization::getString("SkinName" + ToText(champ->id) + "_" + ToText(selSkinID));
        name->object->SetLocalPosition({-140, isOffered ? overOffer : besideButtons, 0});
    }
    for (size_t i = 0; i < skinButtonList.size(); ++i) {
        engine::Object* button = skinButtonList[i];
        // InitSkin() keeps the visible buttons at the front, so the first hidden one ends the row.
        if (!button || !button->Visible()) break;
        const bool isChosen = i == index;
        if (auto* sprite = button->Get<engine::Sprite>())
            sprite->sprite = !isChosen ? "Ui_button_skin0_0" : isOwned ? "Ui_button_skin1_0" : "Ui_button_skin0_1";
        ShowPart(FindPart(button, "Check"), isChosen && isOwned);
    }
    // Stored before the refresh, because that can lead back here through the cards,
    // ChampPopupState and Redraw(). The look then equals the stored one, and the circle ends.
    if (isOwned && skins.GetSelectedSkin(champ->id) != selSkinID) {
        skins.SetSelectedSkin(champ->id, selSkinID);
        ChampState::Singleton()->Refresh();
    }
    if (isOffered) OpenBuySkin();
    // Also set for a look that isn't owned: it is previewed without being stored as the selection.
    if (illustTex) illustTex->texture = ZKHeroDataDefine::HeroIllust(champ->id, selSkinID);
}

void UILobbyChampPopup::OnClickSkin(engine::Button* button) {
    int skin = 0;
    // "SkinButton2" gives 2. The name must be at least as long as the prefix, since substr()
    // throws when it starts beyond the end.
    if (button && engine::ReadInt(button->object->name.substr(ButtonName.size()), skin)) SelectSkinButton(skin);
}

// Buying -------------------------------------------------------------------------------------------------------------

bool UILobbyChampPopup::CheckSkinEvent() const {
    return EventState::Singleton()->getEvent(EventData::SkinNChamp) != nullptr;
}

void UILobbyChampPopup::OpenBuySkin() {
    engine::Object* offer = FindPart(object, "Skin/BuySkin");
    if (!offer) return;
    const bool isEvent = CheckSkinEvent();
    for (const char* unused : {"BuyButtonCash", "SaleIcon", "LabelLimited"})
        ShowPart(offer->Find(unused), false);
    engine::Object* button = FindPart(offer, "BuyButtonRuby");
    ShowPart(button, true);
    if (auto* price = FindPart<engine::Label>(button, "Price")) {
        price->text = ToText(Prices::Skin, "N0");
        price->color = MyInfo::Singleton()->ruby < Prices::Skin ? TooDear : Affordable;
        price->object->SetLocalPosition({isEvent ? 97.0f : 36.0f, 0, 0});
    }
    if (auto* old = FindPart<engine::Label>(button, "OldPrice")) {
        old->text = "";
        old->object->SetVisible(isEvent);
    }
    if (auto* date = FindPart<engine::Label>(offer, "SaleDate")) {
        date->text = "12.09 ~ 12.31";
        date->object->SetVisible(isEvent);
    }
    ShowPart(offer, true);
}

void UILobbyChampPopup::OnClickBuySkinRuby() {
    const auto look = champ ? ChampSkinManager::Singleton()->GetSkinData(champ->id, selectedSkinID) : nullptr;
    if (!look) return;
    // The product's number is a base plus the look's own code, so a pCode of 3 asks for
    // SkinForRubies + 3.
    LobbyManager::Run(BuySkin(Prices::SkinForRubies + static_cast<uint32_t>(look->pCode)));
}

engine::Task UILobbyChampPopup::BuySkin(uint32_t product) {
    // A look can't be bought before its champion; whoever agrees here is led to the champion shop
    // instead.
    if (champ->grade == 0) {
        const int wantsHim = co_await MessageBox::Ask("BuySkin5", "BuySkin2", "", MessageBox::MB_OK);
        if (wantsHim == 1) GoToChampShop();
        co_return;
    }
    // Comes before the question, so nobody is asked to confirm what he can't pay for.
    if (!MyInfo::Singleton()->checkRuby(Prices::Skin)) co_return;
    const int yes = co_await MessageBox::Ask("BuySkin5", "BuySkin1", "", MessageBox::MB_OK);
    if (yes != 1) co_return;
    const int result = co_await Locked(Web().ItemBuy(product));
    // After a failed purchase the selection and the views stay as they are.
    if (!PurchaseSucceeded(result)) co_return;
    // Reads the owned looks anew: if this one is among them now, it becomes the selected look and
    // its offer disappears.
    SelectSkinButton(selectedSkinID);
    MessageBox::Create("BuySkin5", "Purchase complete.", "", MessageBox::MB_OK);
    ChampState::Singleton()->Refresh();
    Refresh();
}
