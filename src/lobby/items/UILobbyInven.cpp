/*
 * Shows what the player holds but doesn't wear, narrowed to one part at a time, and keeps one row
 * chosen with its details in the item popup beside it. A part button goes through ShowParts, which
 * stores the filter and asks for a refresh; Redraw then fills the rows from the bag and finds the
 * chosen item again by its key. Select moves the mark and ShowChosen hands the item to the popup,
 * so curSelectItem, the mark and the popup change together. The refresh and slot events of
 * InvenState lead into the same methods once Loaded has run.
 */
#include "lobby/items/UILobbyInven.h"

#include <algorithm>

#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyItemPopup.h"

using engine::ToText;
using Parts = UILobbyItemListPopup;

void UILobbyInven::Loaded() {
    InvenState& state = *InvenState::Singleton();
    state.Refresh.Listen(this, &UILobbyInven::Refresh);
    state.OnSelectItemSlot.Listen(this, &UILobbyInven::OnSelectItemSlot);
}

// The filter goes back to all parts and the list to its start before the base class opens the
// window, so a part chosen last time isn't kept.
void UILobbyInven::Open() {
    OnClickAll();
    UILobbyPopup::Open();
}

// The popup has to end its upgrade while the bag is still open, so this comes before the base
// class closes it.
void UILobbyInven::OnClickClose() {
    if (itemtip) itemtip->FinishUpgrade();
    UILobbyPopup::OnClickClose();
}

// False only when the bag isn't open. During an automatic upgrade it answers true and yet leaves
// the bag open.
bool UILobbyInven::OnClickBack() {
    if (!IsOpen()) return false;
    if (!itemtip || !itemtip->IsAutoUpgrading()) OnClickClose();
    return true;
}

// Parts --------------------------------------------------------------------------------------------------------------

void UILobbyInven::ShowParts(int parts, const char* button) {
    // Set before Refresh, because Redraw picks the rows by it.
    filter = parts;
    if (itemTable) itemTable->ToStart();
    // The button is looked up by name under the parent of the mark. If there is none of that name,
    // the mark stays where it was, but the filter still holds.
    const engine::Object* chosen = filterMark ? filterMark->Parent()->Find(button) : nullptr;
    if (chosen) filterMark->SetLocalPosition(chosen->LocalPosition());
    Refresh();
}

void UILobbyInven::OnClickAll() {
    ShowParts(Parts::None, "All");
}
void UILobbyInven::OnClickWeapon() {
    ShowParts(Parts::PartsWeapon, "Weapon");
}
void UILobbyInven::OnClickArmor() {
    ShowParts(Parts::PartsArmor, "Armor");
}
void UILobbyInven::OnClickShose() {
    ShowParts(Parts::PartsShoes, "Shoes");
}
void UILobbyInven::OnClickGloves() {
    ShowParts(Parts::PartsGloves, "Gloves");
}
void UILobbyInven::OnClickRing() {
    ShowParts(Parts::PartsAccessary, "Ring");
}
void UILobbyInven::OnClickNeckLace() {
    ShowParts(Parts::PartsCharm, "Necklace");
}
void UILobbyInven::OnClickStone() {
    ShowParts(Parts::PartsMaterial, "Stone");
}

// Places -------------------------------------------------------------------------------------------------------------

/// Stacks, materials, epic, rare and normal pieces, each by part; what has no place of its own comes last.
static std::string PlaceName(const ItemInfo& item, int index, bool isLocked) {
    static constexpr const char* grades[] = {"A", "D", "C", "B"};
    // Numbers are padded with zeros so that names of one kind compare as their numbers do: "0012"
    // stands before "0100".
    if (isLocked) return "Lock_" + ToText(index, "000");
    if (item.IsStack()) return "_" + ToText(item.code, "0000");
    return grades[item.grade()] + ToText(item.parts() + 1) + "_" + ToText(item.code, "0000") +
           ToText(item.key, "000000000");
}

void UILobbyInven::Redraw() {
    if (!itemTable) return;
    struct Place {
        std::shared_ptr<ItemInfo> item;
        int index;
    };
    const InvenInfo& bag = *MyInfo::Singleton()->Inven;
    std::vector<Place> shown;
    int count = 0;
    // The count goes up for items that the filter hides too, so an index is the place in the whole
    // bag and doesn't change with the chosen part. With room for 40 and 42 items held, indices 40
    // and 41 are locked under any filter, and the label shows 42/40 in its warning colour.
    for (const auto& item : bag.getItems()) {
        if (item->equiped || item->count <= 0) continue;
        if (Parts::HasPart(filter, item->parts())) shown.push_back({item, count});
        ++count;
    }
    // The key is read before the rows are filled, since a row may then hold another item. Key 0
    // counts as no choice.
    const uint32_t key = curSelectItem && curSelectItem->item ? curSelectItem->item->key : 0;
    curSelectItem = nullptr;
    FillRows(itemTable->object, "Lobby/Slot_Item", shown, [&](engine::Object* place, const Place& held) {
        constexpr float small = 0.8f;
        const bool isLocked = held.index >= bag.maxSize;
        place->SetLocalScale({small, small, 1});
        place->name = PlaceName(*held.item, held.index, isLocked);
        auto* slot = place->Get<UILobbyItemSlot>();
        slot->type = UILobbyItemSlot::UserInven;
        slot->Init(held.item);
        if (isLocked) slot->Lock();
        const bool isChosen = key != 0 && held.item->key == key;
        ShowPart(slot->selectMark, isChosen);
        if (isChosen) curSelectItem = slot;
    });
    // 20 rows show no bar, 21 do.
    constexpr size_t fitting = 20;
    if (itemTable->bar) itemTable->bar->object->SetVisible(shown.size() > fitting);
    SetText(labelSlotNum, engine::Format(count > bag.maxSize ? "[FF6A5C]{0}[-]/{1}" : "{0}/{1}", count, bag.maxSize));
    // An item that is still listed stays chosen. Otherwise the first row in the list's own order
    // is taken, which needn't be the first item of the bag; with no rows, Select(nullptr) closes
    // the popup.
    if (curSelectItem) return ShowChosen();
    const auto* order = itemTable->object->Get<engine::List>();
    const std::vector<engine::Object*> places = order ? order->Ordered() : std::vector<engine::Object*>();
    Select(places.empty() ? nullptr : places.front()->Get<UILobbyItemSlot>());
}

// The chosen item ----------------------------------------------------------------------------------------------------

void UILobbyInven::Select(UILobbyItemSlot* slot) {
    if (curSelectItem && curSelectItem != slot) ShowPart(curSelectItem->selectMark, false);
    curSelectItem = slot;
    if (slot) ShowPart(slot->selectMark, true);
    if (slot) return ShowChosen();
    if (itemtip) itemtip->OnClickClose();
}

// Needs a chosen slot: both callers check it first. An open popup that already has this item is
// refreshed rather than opened anew.
void UILobbyInven::ShowChosen() {
    if (!itemtip) return;
    if (itemtip->IsOpen() && itemtip->item == curSelectItem->item) return itemtip->Refresh();
    itemtip->Open(curSelectItem->item, UILobbyItemPopup::UserInven);
}

void UILobbyInven::OnSelectItemSlot(UILobbyItemSlot* slot) {
    Select(slot);
}

// Does nothing more while some of a stack is left. Otherwise, if a row still holds the sold item,
// the next one is chosen, or the one before when it was last: of A, B and C, selling B leads to C
// and selling C to B. If it was the only row, nothing is chosen; if no row holds it, the first one
// is.
void UILobbyInven::ShowSold(const ItemInfo& item) {
    Refresh();
    const bool isGone = !MyInfo::Singleton()->Inven->GetItem(item.key);
    const auto* order = itemTable && isGone ? itemTable->object->Get<engine::List>() : nullptr;
    if (!order) return;
    std::vector<UILobbyItemSlot*> places;
    for (const engine::Object* place : order->Ordered())
        places.push_back(place->Get<UILobbyItemSlot>());
    const auto sold =
        std::ranges::find_if(places, [&](const UILobbyItemSlot* slot) { return slot->item->key == item.key; });
    if (sold == places.end())
        Select(places.empty() ? nullptr : places.front());
    else if (sold + 1 != places.end())
        Select(*(sold + 1));
    else
        Select(sold != places.begin() ? *(sold - 1) : nullptr);
}

// More room ----------------------------------------------------------------------------------------------------------

void UILobbyInven::OnClickExpand() {
    MyInfo::Singleton()->Inven->Expand();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyInven() {
    using Bag = UILobbyInven;
    // Lists just the fields that come from the layout. curSelectItem is left out, as Redraw and
    // Select set it.
    engine::Describe<Bag>("UILobbyInven")
        .Base<UILobbyPopup>()
        .Fields<&Bag::itemtip, &Bag::itemTable, &Bag::labelSlotNum, &Bag::filterMark>()
        .Operations<&Bag::OnClickExpand, &Bag::OnClickAll, &Bag::OnClickWeapon, &Bag::OnClickArmor, &Bag::OnClickShose,
                    &Bag::OnClickGloves, &Bag::OnClickRing, &Bag::OnClickNeckLace, &Bag::OnClickStone>();
}
