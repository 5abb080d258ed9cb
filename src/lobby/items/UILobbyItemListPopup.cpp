/*
 * Lists items from the bag or from a given set, filters them by bits, and lets the player open,
 * tick or choose them according to the list's type. Each change of filter ends in Refresh; Redraw
 * runs Choose, fills the rows, marks again what was chosen or ticked, and scrolls to it. Clicks
 * come back through the callback of each row into OnClickItem. Ticks are kept as items in
 * selectedItemList rather than in the rows, so they outlast a redraw. The lobby's own list also
 * works together with the item popup and the champion's values, which the others leave alone when
 * they redraw or close.
 */
#include "lobby/items/UILobbyItemListPopup.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/champions/UILobbyChampState.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "ui/ScreenParts.h"

using ItemList = UILobbyItemListPopup;

/// The lobby has one for what champions wear; others are parts of their screens.
void ItemList::Loaded() {
    isOwnList = object->Parent() && object->Parent()->Get<LobbyManager>();
    // Lists inside other screens don't listen, so an OpenNormal event opens just the lobby's own
    // one.
    if (!isOwnList) return;
    ItemListState::Singleton()->OpenNormal.Listen(this, &ItemList::OpenNormal);
    ItemListState::Singleton()->Refresh.Listen(this, &ItemList::Refresh);
}

// Forgets ticks, choice and callback, so SetCallbackSelectChange has to be called after it.
// dataType and customItems are left as they are and must be set before it, since ChangeFilter
// already asks for a refresh.
void ItemList::Open(Type kind, int filters, std::shared_ptr<ChampInfo> champion, std::vector<int> exceptCodes) {
    type = kind;
    selectedItemList.clear();
    callbackSelectChange = nullptr;
    selectSlot = nullptr;
    ChangeFilter(filters, std::move(champion), std::move(exceptCodes));
    UILobbyPopup::Open();
}

// Without a champion panel the champion is null: rows get no arrows, and the Champ filter tests
// against id 0.
void ItemList::OpenNormal(int filters) {
    const UILobbyChampPopup* shown = LobbyManager::GetChampPanel();
    Open(Normal, filters, shown ? shown->champ : nullptr);
}

void ItemList::OnClickClose() {
    UILobbyPopup::OnClickClose();
    if (!isOwnList) return;
    if (auto* item = LobbyManager::GetItemPopup()) item->OnClickClose();
    if (auto* values = LobbyManager::GetChampStatePopup()) values->OnClickClose();
}

// Filters ------------------------------------------------------------------------------------------------------------

void ItemList::ChangeFilter(int filters, std::shared_ptr<ChampInfo> champion, std::vector<int> exceptCodes) {
    // Replaces all three conditions at once. A caller who leaves out the champion or the excepted
    // codes clears them, as ChangeFiltering does.
    filter = filters;
    filterChamp = std::move(champion);
    exceptItemFilter = std::move(exceptCodes);
    Refresh();
}

bool ItemList::CloseFilter() {
    if (!filterToggle || !filterToggle->On()) return false;
    filterToggle->Set(false);
    return true;
}

void ItemList::OnClickFilterButton(engine::Button* button) {
    static constexpr std::string_view names[] = {"All", "Gray", "Green", "Blue"};
    // Comes before the name is checked, so that a click beside the grades closes the choice as
    // well.
    CloseFilter();
    const auto name = std::ranges::find(names, button->object->name);
    if (name == std::end(names)) return;  // beside them
    if (type == SelectOnly) {
        selectSlot = nullptr;
        if (callbackSelectChange) callbackSelectChange(nullptr);
    }
    // The place in names is the index into Grades, so both must keep the same order: "Green" is 2
    // and gives GradeRare.
    ChangeFiltering(static_cast<int>(name - names));
}

static constexpr struct {
    const char* text;
    ItemList::Filter filter;
    engine::Color color;
} Grades[] = {{"All", ItemList::None, {1, 1, 1, 1}},
              {"Normal", ItemList::GradeNormal, {0.75f, 0.77f, 0.8f, 1}},
              {"Rare", ItemList::GradeRare, {0.18f, 0.804f, 0.443f, 1}},
              {"Epic", ItemList::GradeEpic, {0.3f, 0.66f, 0.93f, 1}}};

void ItemList::ChangeFiltering(int grade) {
    if (grade >= 0) currentGrade = grade;
    // Builds the whole filter anew. Grade 2 with the ditchable tick gives 2 + 8192 + 2048 + 4096 =
    // 14338.
    ChangeFilter(Grades[currentGrade].filter | (ditchableToggle ? Ditchable : None) | EquipmentOnly | Unequipment);
}

void ItemList::SetDitchable(bool on) {
    ditchableToggle = on;
    // What the tick hides mustn't stay chosen out of sight, so it leaves the ticked items too.
    // Turning the tick off keeps them.
    if (on) std::erase_if(selectedItemList, [](const Item& ticked) { return !ticked->IsDitchable(); });
    ChangeFiltering(-1);
}

ItemList::Filter ItemList::GetPartsToFilter(ItemInfo::Parts part) {
    // Relies on the part bits standing in the order of ItemInfo::Parts: a part of value 2 gives 8
    // << 2 = 32, PartsShoes. Values outside the range give None, which HasPart lets through.
    return part < ItemInfo::Weapon || part > ItemInfo::Material ? None : static_cast<Filter>(PartsWeapon << part);
}

bool ItemList::HasPart(int filters, ItemInfo::Parts part) {
    const int own = GetPartsToFilter(part);
    return (filters & AllParts) == 0 || own == None || (filters & own) != 0;
}

bool ItemList::Filtering(const ItemInfo& held, int filters) const {
    static constexpr std::pair<Filter, ItemInfo::Grade> grades[] = {
        {GradeNormal, ItemInfo::Normal}, {GradeRare, ItemInfo::Rare}, {GradeEpic, ItemInfo::Epic}};
    if (filters & EquipmentOnly && held.parts() == ItemInfo::Material) return true;
    if (filters & Unequipment && held.equiped) return true;
    if (filters & Ditchable && !held.IsDitchable()) return true;
    if (std::ranges::count(exceptItemFilter, static_cast<int>(held.code)) > 0) return true;
    // Each grade bit demands its own grade, so two of them together leave out every item. Set one
    // at most.
    for (const auto& [bit, grade] : grades)
        if (filters & bit && held.grade() != grade) return true;
    if (!HasPart(filters, held.parts())) return true;
    if (!(filters & Champ)) return false;
    return !ItemRules::IsFor(held.code, held.bind, filterChamp ? filterChamp->id : 0);
}

// Rows ---------------------------------------------------------------------------------------------------------------

/// What lies in places that the bag doesn't have isn't offered. What is worn takes no place.
std::vector<ItemList::Item> ItemList::Choose(int filters) const {
    const InvenInfo& bag = *MyInfo::Singleton()->Inven;
    std::vector<Item> chosen;
    int places = bag.maxSize;
    for (const Item& held : dataType == Custom ? customItems : bag.getItems()) {
        // Only unworn items of the bag use up a place, and they do so before the filter is asked.
        // With room for two and A, B and C unworn, C is skipped even if the filter hides A.
        if (dataType == Inventory && !held->equiped && places-- <= 0) continue;
        // With None nothing is tested, not even the excepted codes.
        if (filters == None || !Filtering(*held, filters)) chosen.push_back(held);
    }
    return chosen;
}

/// The strongest come first: by grade, level, code and first option.
static std::string OrderName(const ItemInfo& item) {
    static constexpr const char* grades[] = {"D", "C", "B", "A"};
    // The level is turned round so that the higher one sorts first: level 30 gives "69" and level
    // 12 gives "87". This holds for levels up to 99.
    return grades[item.grade()] + engine::ToText(99 - item.level, "00") + engine::ToText(item.code, "0000") +
           item.getSortValue();
}

// Two objects with the same key count as one item. Key 0 tells nothing, so such items match only
// when they are the same object.
static bool IsSame(const ItemList::Item& a, const ItemList::Item& b) {
    return a == b || (a && b && a->key != 0 && a->key == b->key);
}

void ItemList::Redraw() {
    if (!itemTable) return;
    if (auto* label = filterToggle ? FindPart<engine::Label>(filterToggle->object, "Label") : nullptr) {
        label->text = ZKLocalization::getString(Grades[currentGrade].text);
        label->color = Grades[currentGrade].color;
    }
    const UILobbyItemPopup* popup = isOwnList ? LobbyManager::GetItemPopup() : nullptr;
    const Item worn = popup && popup->IsOpen() && popup->item && popup->item->equiped ? popup->item : nullptr;
    // Read before the rows are filled and selectSlot is cleared. With no row selected, the lobby's
    // own list falls back on the worn item in the open item popup.
    const Item chosen = selectSlot ? selectSlot->item : worn;
    selectSlot = nullptr;
    // In the order of Type: Normal, CheckList, SelectOnly.
    static constexpr const char* rows[] = {"Lobby/Slot_ItemInfo2", "Lobby/Slot_ItemInfo", "Lobby/Slot_ItemInfo_Craft"};
    const std::vector<Item> items = Choose(filter);
    maxSize = static_cast<int>(items.size());
    FillRows(itemTable->object, rows[type], items, [&](engine::Object* place, const Item& held) {
        place->name = OrderName(*held);
        auto* row = place->Get<UILobbyItemInfoSlot>();
        // Init clears the callback and the check, so SetCallback and Mark must come after it.
        row->Init(held, type == CheckList ? UILobbyItemInfoSlot::CheckList : UILobbyItemInfoSlot::Normal);
        row->SetCallback([this](UILobbyItemInfoSlot* clicked) { OnClickItem(clicked); });
        Mark(*row, chosen);
    });
    if (items.empty()) ExplainEmptiness();
    ScrollToChosen();
    if (auto* values = isOwnList ? LobbyManager::GetChampStatePopup() : nullptr) values->Refresh();
}

/// There may be something that only the choice of grades or the tick beside the list hides.
void ItemList::ExplainEmptiness() {
    constexpr int byPlayer = GradeNormal | GradeRare | GradeEpic | Ditchable;
    // Chooses once more without the bits that the player controls. If this finds something, the
    // text says that items are hidden, not that there are none.
    const bool isHidden = !Choose(filter & ~byPlayer).empty();
    SetText(FindPart<engine::Label>(itemTable->object->Parent(), "Empty"),
            ZKLocalization::getString(isHidden ? "items_hidden" : "items_none"));
}

void ItemList::Mark(UILobbyItemInfoSlot& row, const Item& chosen) {
    const auto isRow = [&row](const Item& ticked) { return IsSame(ticked, row.item); };
    if (type == CheckList) return row.SetCheck(std::ranges::any_of(selectedItemList, isRow));
    if (chosen && isRow(chosen)) Select(&row);
    // Arrows are only for a Normal list with a champion, on unworn items whose part he has a slot
    // for. An empty slot gives null, and Compare then shows no arrow.
    if (type != Normal || !filterChamp || row.item->equiped || row.item->parts() >= ChampInfo::SlotMax) return;
    row.Compare(filterChamp->getEquip(row.item->parts()).get());
}

void ItemList::ScrollToChosen() {
    auto* list = itemTable->object->Get<engine::List>();
    if (!list) return;
    // The rows need their positions before the chosen one's is read.
    list->LayOut();
    itemTable->ToStart();
    if (!selectSlot) return;
    constexpr float row = 100, above = 2;  // whole rows, so that none is cut at the top
    engine::Vector3 offset = itemTable->object->LocalPosition();
    // Rows lie at negative heights. One at -500 moves the list by 500 - 200 = 300, which leaves
    // two rows above it; one at -100 would give -100, so the list stays at its start.
    offset.y += std::max(-selectSlot->object->LocalPosition().y - above * row, 0.0f);
    itemTable->object->SetLocalPosition(offset);
    itemTable->KeepInside(true);
}

// While the lobby's own list is open without a selected row, the item popup is closed on the next
// frame. Whoever wants it to stay open needs a selection here.
void ItemList::Frame() {
    UILobbyPopup::Frame();
    auto* popup = isOwnList && IsOpen() && !selectSlot ? LobbyManager::GetItemPopup() : nullptr;
    if (popup && popup->IsOpen()) popup->OnClickClose();
}

// Choosing -----------------------------------------------------------------------------------------------------------

void ItemList::Select(UILobbyItemInfoSlot* row) {
    if (selectSlot) selectSlot->SetCheck(false);
    selectSlot = row;
    if (row) row->SetCheck(true);
}

void ItemList::ClearSelectedSlot() {
    Select(nullptr);
}

// In a CheckList the row has already turned its own tick, and this brings selectedItemList into
// line with it.
void ItemList::OnClickItem(UILobbyItemInfoSlot* row) {
    if (type != CheckList) {
        Select(row);
        if (type == SelectOnly && callbackSelectChange) callbackSelectChange(row);
        if (type != Normal) return;
        if (auto* popup = LobbyManager::GetItemPopup()) popup->Open(row->item, UILobbyItemPopup::ChampionEquip);
        return;
    }
    // Taken out first in either case, so a ticked item is never in the list twice.
    std::erase_if(selectedItemList, [row](const Item& ticked) { return IsSame(ticked, row->item); });
    if (row->IsChecked()) {
        // At the limit the new tick is taken back and the callback isn't told, as nothing has
        // changed.
        if (selectedItemList.size() >= MostTicks) return row->SetCheck(false);
        selectedItemList.push_back(row->item);
    }
    if (callbackSelectChange) callbackSelectChange(row);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyItemListPopup() {
    engine::Describe<ItemList>("UILobbyItemListPopup")
        .Base<UILobbyPopup>()
        .Fields<&ItemList::itemTable, &ItemList::filterToggle>()
        .Operations<&ItemList::OnClickFilterButton>();
}
