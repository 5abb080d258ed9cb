// The workshop's crafting: materials and coins become equipment.

#include "account/CraftManager.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "data/ItemManager.h"
#include "engine/base/Text.h"
#include "lobby/Fill.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/items/ItemWords.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyWorkshop.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

using Workshop = UILobbyWorkshop;
using engine::ToText;

static constexpr engine::Color Missing{1, 0.35f, 0.3f, 1}, Enough{0.957f, 0.937f, 0.894f, 1};

void Workshop::OnClickSelectCraft() {
    // The callback set below leads to ShowMaterial, which reads craft.ditchable without asking
    // again, so nothing is opened when the list or the check is missing.
    if (!craft.list || !craft.ditchable) return;
    Enter(craft);
    craft.ditchable->SetQuiet(true);
    // The kind and the rows are in place before the list opens. ShowCraftUI(false) at the end
    // forgets a recipe from an earlier visit, so nothing is chosen at first.
    craft.list->dataType = UILobbyItemListPopup::Custom;
    craft.list->customItems = GetCraftItemList();
    craft.list->Open(UILobbyItemListPopup::SelectOnly);
    craft.list->SetCallbackSelectChange([this](UILobbyItemInfoSlot* row) { OnSelectCraftItemChange(row); });
    craft.list->ChangeFiltering(0);
    ShowCraftUI(false);
}

/// What each recipe makes, with what it can be instead of what it is.
std::vector<Workshop::Item> Workshop::GetCraftItemList() const {
    std::vector<Item> made;
    for (const RecipeInfo* recipe : CraftManager::Singleton()->GetRecipes()) {
        const ItemData* row = ItemManager::Singleton()->item(recipe->itemId);
        if (!row) continue;
        Item& item = made.emplace_back(std::make_shared<ItemInfo>());
        item->code = recipe->itemId;
        item->type = ItemInfo::Craft;
        // Shifted down by one: statid 3 is kept as 2.
        item->option[0] = row->statid - 1;
        if (row->grade > ItemInfo::Normal) item->option[1] = 0;
    }
    return made;
}

// The recipe ---------------------------------------------------------------------------------------------------------

void Workshop::ShowCraftUI(bool on) {
    if (!on) {
        // OnClickStartCraft takes a code of 0 as "no recipe" and does nothing.
        craftItemCode = 0;
        isEnableCraft = false;
        selectedRecipeItem.clear();
        if (craft.list) craft.list->ClearSelectedSlot();
    }
    for (const char* name :
         {"TargetItem", "Material1", "Material2", "Material3", "Material4", "DitchableCheck", "Cost", "Button - Craft"})
        ShowPart(FindPart(craft.rightPanel, name), on);
    ShowPart(FindPart(craft.rightPanel, "Label"), !on);
}

void Workshop::OnSelectCraftItemChange(UILobbyItemInfoSlot* row) {
    if (work.Running()) return;
    if (!row || !row->item) return ShowCraftUI(false);
    // This shows all four material slots, and ShowRecipe then hides those that the recipe doesn't
    // use. The other way round the unused ones would come back.
    ShowCraftUI(true);
    ShowRecipe(*row->item);
}

static void ShowSlot(const engine::Object* place, uint32_t code) {
    auto item = std::make_shared<ItemInfo>();
    item->code = code;
    if (auto* slot = place ? place->Get<UILobbyItemSlot>() : nullptr) slot->Init(std::move(item));
}

void Workshop::ShowRecipe(const ItemInfo& target) {
    const RecipeInfo* recipe = CraftManager::Singleton()->GetRecipe(target.code);
    if (!recipe) return ShowCraftUI(false);
    ShowSlot(FindPart(craft.rightPanel, "TargetItem"), target.code);
    craftItemCode = target.code;
    // ShowMaterial only appends, so the keys of the recipe chosen before have to go first, or they
    // would be sent along.
    selectedRecipeItem.clear();
    bool hasAll = true;
    // `&=` doesn't stop at the first material that is short, as `&&` would: the slots after it
    // still have to be filled.
    for (int i = 0; i < MaterialCount; ++i)
        hasAll &= ShowMaterial(i, recipe->GetMaterialID(i), static_cast<int>(recipe->GetMaterialCount(i)));
    curCost = static_cast<int>(recipe->price);
    oldCoin = MyInfo::Singleton()->coin;
    // With all materials, 300 coins and a price of 500 this is false and the cost turns red, yet
    // the button stays usable, as it goes by the materials alone.
    isEnableCraft = hasAll && oldCoin >= curCost;
    if (craft.cost) {
        craft.cost->text = ToText(curCost, "N0");
        craft.cost->color = oldCoin < curCost ? Missing : Enough;
    }
    // Without coins it leads to more of them.
    if (auto* button = FindPart<engine::Button>(craft.rightPanel, "Button - Craft")) button->usable = hasAll;
}

/// True when there is enough of it; what would be used is noted.
bool Workshop::ShowMaterial(int index, uint32_t code, int need) {
    engine::Object* slot = materials[static_cast<size_t>(index)];
    ShowPart(slot, code != 0);
    // A slot without a material asks for nothing and counts as enough. A slot missing from the
    // layout counts as not enough, so the recipe can't be made.
    if (!slot || code == 0) return slot != nullptr;
    const InvenInfo& bag = *MyInfo::Singleton()->Inven;
    // The same answer goes to the count and to the search for items, so the number shown and the
    // keys noted follow one rule.
    const bool isSparing = craft.ditchable->On();
    const int have = bag.GetCountAll(code, isSparing);
    ShowSlot(slot, code);
    if (auto* label = FindPart<engine::Label>(slot, "Label")) {
        // OnClickStartCraft hides these labels, so they are shown again for each recipe.
        label->object->SetVisible(true);
        label->text = ToText(have) + " / " + ToText(need);
        label->color = have < need ? Missing : Enough;
    }
    // Keys are noted even when too few are there, say 2 of 3. They aren't sent then, because the
    // false returned here keeps isEnableCraft false.
    for (const Item& item : bag.FindItems(code, isSparing, need))
        selectedRecipeItem.push_back(item->key);
    return have >= need;
}

// Making it ----------------------------------------------------------------------------------------------------------

void Workshop::OnClickStartCraft() {
    if (work.Running() || current != &craft || craftItemCode == 0 || MessageBox::IsLock()) return;
    // checkCoin comes first: when coins are short isEnableCraft is false too, and asked first it
    // would end this before checkCoin could react.
    if (!MyInfo::Singleton()->checkCoin(curCost) || !isEnableCraft) return;
    // While this runs, work.Running() turns away a second start and any other choice in the list,
    // so recipe and keys stay as they were sent.
    work = engine::Start(this, Work(Web().ItemCraft(craftItemCode, selectedRecipeItem)));
    for (const auto& slot : materials)
        ShowPart(slot ? slot->Find("Label") : nullptr, false);
    for (const char* name : {"DitchableCheck", "Cost", "Button - Craft"})
        ShowPart(FindPart(craft.rightPanel, name), false);
}

// Each slot is placed from its stored start, not from where it is now, so calls don't add up: from
// x 100 to a target at 20, a share of 0.25 gives 80, 1 gives 20, and 0 puts it back.
void Workshop::MoveMaterials(float share) {
    const engine::Object* target = craft.rightPanel ? craft.rightPanel->Find("TargetItem") : nullptr;
    for (size_t i = 0; target && i < materials.size(); ++i)
        if (materials[i])
            materials[i]->SetLocalPosition(craftRecipePosition[i] +
                                           (target->LocalPosition() - craftRecipePosition[i]) * share);
}

void Workshop::CraftDone(const std::vector<Item>& items) {
    // The recipe is forgotten even when nothing was made, since its noted materials may be gone.
    ShowCraftUI(false);
    if (items.empty()) return;
    const Item& made = items.front();
    ShowPart(made->grade() == ItemInfo::Rare ? endGreen : endBlue, true);
    ShowResult({made}, "WorkShop14", made->name());
    // Appended to what the label holds after ShowResult, so it has to stay behind that call.
    if (auto* label = FindPart<engine::Label>(craft.result, "Label")) label->text += "\n" + ItemOptionLines(*made);
    resultTimer += 1;  // there is more to read
}
