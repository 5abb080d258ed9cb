/*
 * Fills a slot's widgets from one item and sends taps and presses on to the screen that suits the
 * slot. The entry methods end up in Init, which clears old marks and then draws either the item or
 * an empty place. The slot's type steers both drawing and touches, so the entry methods that set
 * one do it before they call Init. Tooltips are separate: a flag of their own turns them on, and
 * the slot itself works out where the tip goes.
 */
#include "lobby/UILobbyItemSlot.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Text.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "ui/ScreenParts.h"
#include "ui/UILobbyInfoMsg.h"

using engine::ToText;

UILobbyItemSlot* UILobbyItemSlot::GetInstance(engine::Object* parent) {
    engine::Object* made = engine::Instantiate("Lobby/Slot_Item", parent);
    return made ? made->Get<UILobbyItemSlot>() : nullptr;
}

// Drawing ------------------------------------------------------------------------------------------------------------

static constexpr const char* RankFrame = "Ui_board_itemrank_";

// A slot can be filled again and again, so whatever the last item switched on is hidden first.
// DrawMarks only ever shows the level label, and nothing drawn for an item touches the lock;
// without this reset both would stay from the item before.
void UILobbyItemSlot::Init(Item next) {
    item = std::move(next);
    for (const auto& mark : {option, upgrade, newSprite})
        ShowPart(mark, false);
    if (infoLabel) infoLabel->object->SetVisible(false);
    if (nameLabel) nameLabel->object->SetVisible(false);
    // One piece needs no number: a count of 1 stays hidden, 2 shows "x2".
    if (countLabel) countLabel->object->SetVisible(item && item->count >= 2);
    if (item) return DrawItem(), DrawMarks();

    if (iconSprite) iconSprite->texture = ::ItemInfo::GetItemTexture(0);
    if (gradeSprite) gradeSprite->sprite = std::string(RankFrame) + "gray";
    SetText(nameLabel, "");
    SetText(infoLabel, "");
    // An empty slot that was locked keeps its lock when it is drawn again, because Lock leaves its
    // mark in the type.
    ShowPart(option, type == ExtendInven);
}

void UILobbyItemSlot::DrawItem() {
    static constexpr const char* ranks[] = {"gray", "gray", "green", "blue", "purple"};
    // For these two the code names a hero, so picture and name come from the hero tables, not from
    // the item's icon.
    const bool isChamp = item->type == ::ItemInfo::Stone || item->type == ::ItemInfo::Champ;
    std::string name, rank = "gray";
    std::shared_ptr<engine::Texture> picture;
    if (isChamp) {
        const bool isStone = item->type == ::ItemInfo::Stone;
        picture = ZKHeroDataDefine::HeroPortrait(item->code);
        rank = isStone ? "soulstone" : "hero";
        name = ZKHeroDataDefine::HeroName(item->code) + (isStone ? " x" + ToText(item->count) : "");
    } else if (item->type == ::ItemInfo::Misc) {
        // Keeps the gray frame and an empty name; only the picture and the count tell what it is.
        picture = ::ItemInfo::GetItemTexture(static_cast<int>(item->code));
    } else {
        picture = ::ItemInfo::GetItemTexture(item->icon());
        // The clamp keeps the index inside the five names: grades 0 and 1 are both gray, 4 and
        // anything above it purple.
        rank = ranks[std::clamp(static_cast<int>(item->grade()), 0, 4)];
        name = item->name();
    }
    if (iconSprite) iconSprite->texture = std::move(picture);
    if (gradeSprite) gradeSprite->sprite = RankFrame + rank;
    SetText(nameLabel, name);
    SetText(countLabel, "x" + ToText(item->count, "N0"));
}

void UILobbyItemSlot::DrawMarks() {
    const MyInfo& me = *MyInfo::Singleton();
    const bool isPiece = item->type == ::ItemInfo::Equipment && item->parts() != ::ItemInfo::Material;
    // The level is written from 2 upwards, on equipment other than materials, and just in the
    // inventory or on a champion.
    if (infoLabel && isPiece && item->level > 1 && (type == UserInven || type == ChampionEquip)) {
        infoLabel->text = "Lv." + ToText(item->level);
        infoLabel->object->SetVisible(true);
    }
    // Needs all three: worn by nobody, still at level 1, and a key above the inventory's last one.
    // With lastItem at 500, key 501 is marked and 500 is not.
    ShowPart(newSprite, item->bind == 0 && item->level == 1 && item->key > me.Inven->lastItem);
    // Stays null for unbound items and for slots of other types, which hides the mark below. A
    // level 18 piece on a level 20 champion shows it; at level 20 it goes.
    const auto wearer = type == ChampionEquip && item->bind != 0 ? me.getChamp(item->bind) : nullptr;
    ShowPart(upgrade, wearer && item->level < wearer->level);  // its layout lets it bob
}

void UILobbyItemSlot::InitWithItemInfo(Item next) {
    type = ItemInfo;
    Init(std::move(next));
    if (auto* button = Get<engine::Button>()) button->areaEnabled = false;
}

void UILobbyItemSlot::InitWidthChampionEquip(Item next, int place) {
    slot = place;
    // Has to be set before Init, since DrawMarks reads it to decide on the level and the upgrade
    // mark.
    type = ChampionEquip;
    Init(std::move(next));
    // Replaces the general empty picture that Init has just set with the one of this place: place
    // 2 takes texture 10002.
    if (!item && iconSprite) iconSprite->texture = ::ItemInfo::GetItemTexture(10000 + slot);
}

void UILobbyItemSlot::InitWithMonthlyEvent(Item next, int slotNum) {
    type = MonthlyEvent;
    Init(std::move(next));
    slot = slotNum;
    if (auto* button = Get<engine::Button>()) button->usable = slotNum != -1;
}

void UILobbyItemSlot::InitWithGacharResult(Item next) {
    // The type stays as it was, so on a new slot a tap does nothing but call the delegate, while
    // holding it shows the tooltip.
    Init(std::move(next));
    isToolTip = true;
}

void UILobbyItemSlot::Lock() {
    // Remembered beyond this call: OnClick then answers with a notice, and Init shows the lock
    // again as long as no item comes.
    type = ExtendInven;
    ShowPart(option, true);
}

// Touches ------------------------------------------------------------------------------------------------------------

void UILobbyItemSlot::OnClick() {
    // Comes before any choice by type, so the owner hears of taps on empty and locked slots too.
    if (onClickDelegate) onClickDelegate(this);
    if (type == ExtendInven) return UILobbyInfoMsg::Popup("msg32", 0);
    if (type == ChampionEquip) {
        if (item) ItemState::Singleton()->Open(item, 0);
        // One flag for each kind of equipment: slot 0 gives PartsWeapon itself, slot 2 the flag
        // two bits higher. A slot out of range adds no flag, and the list isn't narrowed to a
        // part.
        const int part = slot >= 0 && slot <= ::ItemInfo::Material ? ItemListState::PartsWeapon << slot : 0;
        return ItemListState::Singleton()->OpenNormal(ItemListState::Champ | ItemListState::EquipmentOnly | part);
    }
    if (!item) return;
    if (type == UserInven) InvenState::Singleton()->OnSelectItemSlot(this);
    if (type == MonthlyEvent) MonthlyState::Singleton()->Open(this);
}

void UILobbyItemSlot::OnPress(bool pressed) {
    if (!isToolTip || !item || item->type == ::ItemInfo::Champ || item->type == ::ItemInfo::Stone || item->code > 10000)
        return;
    ItemState::Singleton()->ShowToolTip(this, pressed);
}

void UILobbyItemSlot::PlaceToolTip(engine::Object* tip) const {
    constexpr float half = 64;  // of a slot, and a gap
    tip->SetParent(object, false);
    const auto* screen = object->GetAbove<engine::Root>();
    // The slot's size relative to the screen's root. The floor of 0.1 keeps the divisions below
    // from blowing up while a slot is shrunk to almost nothing.
    const float scale = screen ? std::max(object->Scale().x / screen->object->Scale().x, 0.1f) : 1;
    tip->SetLocalScale(engine::One / scale);  // as large beside a small slot
    // Counted in the slot's own units. At scale 0.5, a tip that reaches 100 to each side is placed
    // 100 / 0.5 + 64 = 264 away, to the right if the slot lies left of the middle.
    const float away = engine::WidgetBounds(tip).extents.x / scale + half;
    tip->SetLocalPosition({object->Position().x < 0 ? away : -away, 0, 0});
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyItemSlot() {
    engine::Describe<UILobbyItemSlot>("UILobbyItemSlot")
        .Fields<&UILobbyItemSlot::gradeSprite, &UILobbyItemSlot::iconSprite, &UILobbyItemSlot::nameLabel,
                &UILobbyItemSlot::infoLabel, &UILobbyItemSlot::countLabel, &UILobbyItemSlot::option,
                &UILobbyItemSlot::selectMark, &UILobbyItemSlot::upgrade, &UILobbyItemSlot::newSprite,
                &UILobbyItemSlot::isToolTip>()
        .Operations<&UILobbyItemSlot::OnClick, &UILobbyItemSlot::Press, &UILobbyItemSlot::Release>();
}
