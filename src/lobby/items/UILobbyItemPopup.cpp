/*
 * Fills one popup class that serves as a champion's item view, the bag's panel and the tooltip of
 * a held slot, and sends the raising, wearing and selling that start from it. Open sets item, menu
 * and champ, and Redraw draws from these. Raising is the exception: taps change a copy,
 * tempItemInfo, until Raise has told the server the level reached, and while that copy exists
 * IsAutoUpgrading holds the other actions back. Whatever replaces or clears item has to call
 * FinishUpgrade first, so that pending taps are still sent.
 */
#include "lobby/items/UILobbyItemPopup.h"

#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/UILobbySystemOpen.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/champions/UILobbyChampState.h"
#include "lobby/items/ItemWords.h"
#include "lobby/items/UILobbyInven.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyItemMagicPopup.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/UILobbyInfoMsg.h"
#include "ui/ZKSoundContainer.h"

using engine::Format;
using engine::ToText;
using ItemPopup = UILobbyItemPopup;

static std::string Word(const std::string& key) {
    return ZKLocalization::getString(key);
}
// The price of a single step: an item at level 4 is asked about from 4 to 5.
static int StonesForNext(const ItemInfo& item) {
    return ItemRules::StonesForLevels(item.code, item.level, item.level + 1);
}
static void Toast(const char* text) {
    UILobbyInfoMsg::Popup(text, 0);
}

// The tooltip and the bag's panel don't listen; otherwise one event would open or refresh several
// instances at once.
void ItemPopup::Loaded() {
    if (isToolTip || isInventPanel) return;  // the bag refreshes its own
    ItemState& state = *ItemState::Singleton();
    state.Open.Listen(this, &ItemPopup::OpenFor);
    state.Refresh.Listen(this, &ItemPopup::Refresh);
    state.ShowToolTip.Listen(this, &ItemPopup::OnHold);
}

// FinishUpgrade comes before the new item is stored, as the pending taps belong to the old one. A
// champion is looked up for ChampionEquip alone, and champ is null in the other modes. That null
// is what later makes OnClickEquip sell instead of equip. item, menu and champ are set before the
// base class opens the popup, so that a drawing finds all three in step.
void ItemPopup::Open(std::shared_ptr<ItemInfo> next, Menu mode) {
    FinishUpgrade();
    item = std::move(next);
    menu = mode;
    const UILobbyChampPopup* shown = mode == ChampionEquip ? LobbyManager::GetChampPanel() : nullptr;
    champ = shown ? shown->champ : nullptr;
    ShowPart(closeButton, mode == UserInven && !isInventPanel);
    UILobbyPopup::Open();
    if (auto* values = shown ? LobbyManager::GetChampStatePopup() : nullptr) values->Open();
}

// Raise goes on with tempItemInfo and its key, so item can be emptied here while an answer is
// still due.
void ItemPopup::OnClickClose() {
    FinishUpgrade();
    champ = nullptr;
    item = nullptr;
    auto* list = isInventPanel || isToolTip ? nullptr : LobbyManager::GetItemListPopup();
    if (list) list->ClearSelectedSlot();
    UILobbyPopup::OnClickClose();
}

// While taps are pending the press is used up without closing anything; true tells the caller that
// it was dealt with.
bool ItemPopup::OnClickBack() {
    if (!IsOpen()) return false;
    if (!IsAutoUpgrading()) OnClickClose();
    return true;
}

// Drawing ------------------------------------------------------------------------------------------------------------

void ItemPopup::Redraw() {
    // Drawing from item now would show the level from before the taps. Once FinishUpgrade has set
    // the lock, drawing goes ahead, because the popup may already hold another item by then.
    if (IsAutoUpgrading() && !lock) return SendUpgrade();  // the answer draws it anew
    if (isToolTip && !item) return;
    ShowPart(upgradeBtnBlind, false);
    ShowItem();
    ShowTexts();
    ShowActions();
    if (auto* values = isToolTip ? nullptr : LobbyManager::GetChampStatePopup()) values->Refresh();
}

void ItemPopup::ShowItem() {
    SetText(nameLabel, item ? ItemTitle(*item) : "");
    SetText(partLabel, item ? ItemPart(*item) : "");
    if (slot) {
        slot->InitWithItemInfo(item);
        slot->object->SetVisible(item != nullptr);
    }
    ShowBoundChampion(bindChamp, item ? item->bind : 0);
    ShowPart(equipObj, item && item->equiped);
}

// Finds what the looked-at champion wears in the same place, for the comparison in ShowTexts. It
// is null without an item or a champion, for a piece that is already worn, and for parts from
// SlotMax upwards, which have no place on a champion.
std::shared_ptr<ItemInfo> ItemPopup::Worn() const {
    const bool isWearable = item && champ && !item->equiped && item->parts() < ChampInfo::SlotMax;
    return isWearable ? champ->getEquip(item->parts()) : nullptr;
}

void ItemPopup::ShowOptions(const ItemInfo* shown) {
    const engine::Ref<engine::Label> options[] = {option1, option2, option3};
    for (int i = 0; i < 3; ++i)
        SetText(options[i], shown ? shown->getOptionDetail(i) : "");
}

/// What isn't worn says what it is good for, and where one gets it.
void ItemPopup::ShowTexts() {
    const bool isMaterial = item && item->parts() == ItemInfo::Material;
    const std::string code = item ? ToText(item->code) : "";
    ShowOptions(isMaterial ? nullptr : item.get());
    // This has to follow ShowOptions, which has just emptied all three option labels for a
    // material.
    if (isMaterial && !isToolTip) SetText(option1, Word("ItemUse" + code));
    SetText(descLabel, isMaterial ? Word("ItemDesc" + code) : "");
    const std::shared_ptr<ItemInfo> worn = Worn();
    // Worn() gives null when there is no item, so *item is reached only with one. An empty effect
    // also blanks its heading, subject2, below.
    const std::string effect = isMaterial ? Word("ItemGet" + code) : worn ? ItemDifferences(*item, *worn) : "";
    SetText(effectLabel, effect);
    SetText(subject1, item ? Word(isMaterial ? "ItemUse" : "ItemStatus") : "");
    SetText(subject2, effect.empty() ? "" : Word(isMaterial ? "ItemGet" : "UniqueActive"));
}

void ItemPopup::ShowActions() {
    if (isToolTip) return;
    const bool canGrow = CanGrow();
    for (const auto& button : {upgradeBtn, magicBtn})
        if (button) button->object->SetVisible(canGrow);
    if (actionBtn) actionBtn->object->SetVisible(item != nullptr);
    // Done before the return for a missing item, so that an emptied popup loses its locks as well.
    if (!canGrow) ShowLocks(false);
    if (!item) return;

    const int stones = MyInfo::Singleton()->Inven->GetCount(ItemInfo::EnchantStone);
    // CanGrow has checked both buttons for null, which is why they are used here without another
    // test.
    if (canGrow) {
        ShowStones(*item, stones);
        // The light asks for more than a tap does: the item must also be below the player's own
        // level, which OnClickUpgrade doesn't check.
        const bool isBelow = item->level < MyInfo::Singleton()->user->level;
        ShowPart(upgradeBtn->object->Find("Light"),
                 isBelow && CheckRaise(*item) == ItemRules::Raise::Allowed && stones >= StonesForNext(*item));
        ShowPart(magicBtn->object->Find("Light"), item->grade() > ItemInfo::Normal);
        // Comes after the lights are set, because ShowLock puts out the light of a button that is
        // locked.
        ShowLocks(true);
    }
    SetText(buttonLabel, Word(menu == UserInven ? "Sell" : item->equiped ? "Unequip" : "Equip"));
    SetText(priceLabel, ItemRules::IsForSale(item->code) ? ToText(item->price(), "N0") : "0");
}

/// The lock of a feature moves to whichever of the lobby's item screens was drawn last. It stands where the cost would.
static void ShowLock(const engine::Button& button, UILobbySystemOpen::OpenSystem feature, bool hasCost) {
    constexpr float small = 0.75f, lower = 18;
    engine::Object* place = button.object;
    const LockIcon* lock = UILobbySystemOpen::Singletone()->CheckLockIcon(place, feature);
    ShowPart(place->Find("Cost"), hasCost && !lock);
    if (auto* label = FindPart<engine::Label>(place, "Label")) label->bottom.offset = hasCost || lock ? 32 : 8;
    if (!lock) return;
    ShowPart(place->Find("Light"), false);
    lock->object->SetLocalScale({small, small, 1});
    lock->object->SetLocalPosition(lock->object->LocalPosition() - engine::Vector3{0, lower, 0});
    if (auto* touch = lock->Get<engine::TouchTarget>()) {  // still all of the button
        // The touch area shrinks and sinks with the icon, so both are undone. With a centre of 0
        // the new one is (0 + 18) / 0.75 = 24, which the scale of 0.75 turns back into 18 upwards,
        // just what the icon was lowered by. The size grows by 1 / 0.75 in the same way.
        touch->area = touch->area * (1 / small);
        touch->areaCenter = (touch->areaCenter + engine::Vector2{0, lower}) * (1 / small);
    }
}

// Switching on needs an item and both buttons, which ShowActions ensures through CanGrow.
// Switching off needs neither.
void ItemPopup::ShowLocks(bool on) const {
    using Feature = UILobbySystemOpen::OpenSystem;
    if (on) {
        ShowLock(*upgradeBtn, Feature::ItemUpgrade, true);
        ShowLock(*magicBtn, Feature::ItemMagic, item->grade() > ItemInfo::Normal);
        return SetText(FindPart<engine::Label>(magicBtn->object, "Cost/Price"), ToText(item->magicPrice(), "N0"));
    }
    for (const Feature feature : {Feature::ItemUpgrade, Feature::ItemMagic})
        UILobbySystemOpen::Singletone()->RemoveLockIcon(feature);
}

// Takes the item and the stones as arguments, so that it can show the copy that is being tapped as
// well as the real item. With 12 stones and a price of 5 it reads "12/5"; at the highest level no
// next price is asked for.
void ItemPopup::ShowStones(const ItemInfo& grown, int stones) {
    const bool isHighest = grown.level >= ItemRules::HighestLevel;
    SetText(estoneLabel, isHighest ? "MAX" : ToText(stones) + "/" + ToText(StonesForNext(grown)));
}

// Raising ------------------------------------------------------------------------------------------------------------

bool ItemPopup::CanGrow() const {
    return item && upgradeBtn && magicBtn && ItemRules::IsEquipment(item->code);
}

/// The item may rise by a level if its wearer, or the champion who is looked at, can wear it afterwards.
ItemRules::Raise ItemPopup::CheckRaise(const ItemInfo& now) const {
    // A champion who is looked at counts before the wearer; an unworn item without one has no
    // wearer, and 0 is passed as the level. The level asked about is the one after the tap, so an
    // item at 9 is checked for 10.
    const auto wearer = champ || !item->equiped ? champ : MyInfo::Singleton()->getChamp(item->bind);
    return ItemRules::CheckRaise(now.level + 1, wearer ? wearer->level : 0);
}

void ItemPopup::OnClickUpgrade() {
    if (!CanGrow() || MessageBox::IsLock()) return;
    // The first tap starts from the item and the bag, each later one from what the taps before
    // have left. The limits are thus checked against the level and the stones shown, though the
    // server may not have answered yet.
    const ItemInfo& now = tempItemInfo ? *tempItemInfo : *item;
    const InvenInfo& bag = *MyInfo::Singleton()->Inven;
    const int stones = tempItemInfo ? tempStoneCount : bag.GetCount(ItemInfo::EnchantStone);
    const ItemRules::Raise raise = CheckRaise(now);
    if (raise == ItemRules::Raise::IsHighest) return Toast("msg45");
    if (raise == ItemRules::Raise::AboveWearer) return Toast("msg46");
    if (stones < StonesForNext(now)) return Toast("msg47");

    constexpr float calm = 0.5f;  // seconds without a tap
    // Each accepted tap starts the wait again, so quick taps end up in one command.
    checkUpTime = calm;
    if (!tempItemInfo) {
        tempItemInfo = std::make_shared<ItemInfo>(*item);
        ShowPart(upgradeBtnBlind, true);
    }
    // The price is taken before the level goes up, as it belongs to the step from the old level.
    // With 10 stones and prices of 3 and then 4, two taps leave 7 and then 3.
    tempStoneCount = stones - StonesForNext(*tempItemInfo);
    ++tempItemInfo->level;
    ZKSoundContainer::PlaySound("UI_buy");
    SetText(nameLabel, ItemTitle(*tempItemInfo));
    ShowOptions(tempItemInfo.get());
    ShowStones(*tempItemInfo, tempStoneCount);
}

void ItemPopup::Frame() {
    UILobbyPopup::Frame();
    // The time runs on below zero while a command is under way; SendUpgrade then does nothing, as
    // isSending is set.
    if (IsAutoUpgrading() && (checkUpTime -= engine::Clock::FrameTime()) <= 0) SendUpgrade();
}

void ItemPopup::SendUpgrade() {
    // One Raise runs at a time. Its loop picks up later taps, so a second one would send the same
    // levels again.
    if (IsAutoUpgrading() && !std::exchange(isSending, true)) LobbyManager::Run(Raise());
}

void ItemPopup::FinishUpgrade() {
    // The lock is taken before sending because Raise lets go of it at its end; taken afterwards,
    // it could outlast the answer. If a Raise is already under way, the lock just stops further
    // taps until that one is done.
    if (IsAutoUpgrading() && !lock) lock = std::make_shared<const MessageBox::Hold>();
    SendUpgrade();
}

/// The button stays in reach, and what is tapped before the answer is there follows.
engine::Task ItemPopup::Raise() {
    int sent = 0, result = WebServerRequest::Success;
    // Sends the level to reach, not the number of taps. Taps from 5 to 8 send 8; if two more come
    // during the wait, the level is 10 and the loop sends once more. It ends when the level sent
    // is the level shown, or at the first refusal. The stones are looked up anew for each command,
    // since the one before may have changed the bag.
    while (result == WebServerRequest::Success && sent != tempItemInfo->level) {
        const auto stones = MyInfo::Singleton()->Inven->FindItem(ItemInfo::EnchantStone);
        sent = tempItemInfo->level;
        result = co_await Web().ItemUpgrade(tempItemInfo->key, stones ? stones->key : 0, sent);
    }
    // Cleared before the refresh: a Redraw that still found tempItemInfo and no lock would call
    // SendUpgrade again instead of drawing.
    tempItemInfo = nullptr;
    isSending = false;
    lock = nullptr;
    RefreshEquipment();  // after a refusal, too: the taps have drawn what isn't so
    if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->UpgradeItemResult();
}

void ItemPopup::OnClickMagic() {
    if (!CanGrow() || IsAutoUpgrading()) return;
    if (item->grade() == ItemInfo::Normal) return Toast("msg49");
    if (auto* magic = LobbyManager::GetItemMagicPopup()) magic->Open(item);
}

// Wearing and selling ------------------------------------------------------------------------------------------------

void ItemPopup::OnClickEquip() {
    if (!item || IsAutoUpgrading() || MessageBox::IsLock()) return;
    // A worn piece is taken off whichever menu is open; only after that does the champion decide
    // between equipping and selling.
    if (item->equiped) return Unequip();
    champ ? Equip() : Sell();
}

void ItemPopup::Unequip() {
    const auto owner = MyInfo::Singleton()->getChamp(item->bind);
    const auto wearer = owner ? owner : champ;  // who is looked at may be another one
    if (!wearer) return;
    // Run comes before OnClickClose, which empties item and champ: Wear reads item->parts() before
    // it waits. The wearer is passed by value and so outlives the closing.
    LobbyManager::Run(Wear(wearer, false));
    OnClickClose();
}

engine::Task ItemPopup::Wear(std::shared_ptr<ChampInfo> wearer, bool on) {
    // Key 0 in a place takes off what is worn there. The refresh follows whatever the answer is.
    co_await Locked(Web().ItemEquip(wearer->id, item->parts(), on ? item->key : 0));
    RefreshEquipment();
    if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->EquipItem();
}

/// Wearing a piece binds it, so the first time is asked about.
void ItemPopup::Equip() {
    if (item->parts() >= ChampInfo::SlotMax) return;
    const auto wear = ItemRules::CheckWear(item->code, item->bind, item->level, champ->id, champ->level);
    if (wear == ItemRules::Wear::LevelTooLow) return Toast("msg24");
    if (wear == ItemRules::Wear::NotHis) return Toast("msg48");
    // A piece that is already bound has passed the check for its owner above, so there is nothing
    // left to ask.
    LobbyManager::Run(item->bind != 0 ? Wear(champ, true) : Bind());
}

engine::Task ItemPopup::Bind() {
    const std::string text = Format(Word("msg23"), item->ToString(1), champ->name());
    const int yes = co_await MessageBox::Ask("msg22", text, "", MessageBox::MB_OK);
    // The popup may have been closed while the question stood, which empties both item and champ.
    if (yes == 1 && item && champ) co_await Wear(champ, true);
}

void ItemPopup::Sell() {
    *sale = {item, item->count, 1};
    if (!ItemRules::IsForSale(item->code)) return MessageBox::Create("msg25", "msg31", "", MessageBox::MB_OK);
    LobbyManager::Run(SellNow());
}

/// What is plain and single goes without a question.
engine::Task ItemPopup::SellNow() {
    if (item->count > 1 || item->IsPrecious()) {
        const std::string text = Format(Word("msg26"), item->ToString(1), ToText(item->price(), "N0"));
        const MessageBox::ButtonMode mode = item->count > 1 ? MessageBox::MB_OK_CNT : MessageBox::MB_OK;
        const int yes = co_await MessageBox::Ask("msg25", text, "", mode);
        if (yes != 1 || !sale->curItem) co_return;
    }
    // Taking the item out of the shared Sale before the wait keeps a second run from selling it
    // again, and the local pointer keeps it for ShowSold. The number is read only now, after the
    // question, so it is the one chosen there.
    const std::shared_ptr<ItemInfo> sold = std::exchange(sale->curItem, nullptr);
    const int result = co_await Locked(Web().ItemSell(ToText(sold->key), sale->curSellCnt));
    if (result != WebServerRequest::Success) co_return;
    if (auto* bag = LobbyManager::GetInvenPopup()) bag->ShowSold(*sold);
    if (!isInventPanel) OnClickClose();
}

// While a slot is held -----------------------------------------------------------------------------------------------

void ItemPopup::ShowToolTip(const UILobbyItemSlot* held, bool on) {
    static engine::Single<engine::Ref<ItemPopup>> shared;
    const auto* screen = held->object->GetAbove<engine::Root>();
    // One tooltip serves all slots. It is made at the first hold and again whenever the shared
    // reference is empty, under the root of the held slot's screen. A release never makes one.
    if (!*shared && on && screen)
        if (const engine::Object* made = engine::Instantiate("Lobby/ToolTip_Item", screen->object))
            *shared = made->Get<ItemPopup>();
    ItemPopup* tip = *shared;
    if (!tip) return;
    if (!on) return tip->OnClickClose();
    tip->Open(held->item, ToolTip);
    held->PlaceToolTip(tip->object);
    if (!screen) return;
    // The height is limited in the screen's own coordinates, where 0 is the middle, and then
    // turned back into world ones. On a screen 720 high, a tooltip with a half height of 100 has
    // room up to 260, so one placed at 300 moves to 260.
    engine::Vector3 place = screen->object->ToWorld().Inverse().Point(tip->object->Position());
    const float room = screen->Height() / 2 - engine::WidgetBounds(tip->object).extents.y;
    place.y = engine::Clamp(place.y, -room, room);
    tip->object->SetPosition(screen->object->ToWorldPoint(place));
}

void ItemPopup::Hidden() {
    if (isToolTip) object->SetVisible(false);  // its slot was closed while it was held
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyItemPopup() {
    using P = ItemPopup;
    // What isn't listed, such as menu, champ and the pending taps, is set at run time by Open and
    // OnClickUpgrade.
    engine::Describe<P>("UILobbyItemPopup")
        .Base<UILobbyPopup>()
        .Fields<&P::upgradeBtn, &P::magicBtn, &P::actionBtn, &P::slot, &P::nameLabel, &P::descLabel, &P::subject1,
                &P::option1, &P::option2, &P::option3, &P::subject2, &P::effectLabel, &P::estoneLabel, &P::buttonLabel,
                &P::priceLabel>()
        .Fields<&P::upgradeBtnBlind, &P::bindChamp, &P::equipObj, &P::closeButton, &P::partLabel, &P::isInventPanel,
                &P::isToolTip>()
        .Operations<&P::OnClickUpgrade, &P::OnClickMagic, &P::OnClickEquip>();
}
