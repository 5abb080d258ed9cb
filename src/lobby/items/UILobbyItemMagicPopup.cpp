/*
 * Lets the player draw one of two options of an item anew for coins, and take the last draw back.
 * Two fields hold the state: slot is the chosen option, 0 for none, and magicID is the draw that
 * can be undone, 0 for none. Choose sets them from the toggles, Draw and Undo ask the server and
 * pass through ShowNew, and Redraw shows texts, price and undo button by them. Loaded must have
 * found the parts by name before any of this is seen.
 */
#include "lobby/items/UILobbyItemMagicPopup.h"

#include <span>

#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "data/ItemInfo.h"
#include "data/ItemOptions.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/RefreshEffect.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/items/ItemWords.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

using Magic = UILobbyItemMagicPopup;
using engine::ToText;

void Magic::Loaded() {
    const engine::Object* board = FindPart(object, "Board");
    for (size_t i = 0; i < optionLabel.size(); ++i)
        optionLabel[i] = FindPart<engine::Label>(board, "Option" + ToText(i) + "/Label");
    // Option0 gets a label but no toggle, so checkButton[0] belongs to Option1: the index is one
    // less than the slot.
    for (size_t i = 0; i < checkButton.size(); ++i)
        checkButton[i] = FindPart<engine::Toggle>(board, "Option" + ToText(i + 1));
    itemSlot = FindPart<UILobbyItemSlot>(board, "Slot");
    nameLabel = FindPart<engine::Label>(board, "Name");
    helpLabel = FindPart<engine::Label>(board, "Help");
    oldLabel = FindPart<engine::Label>(board, "Old");
    newLabel = FindPart<engine::Label>(board, "New");
    arrow = FindPart(board, "Arrow");
    magicBtn = FindPart(board, "Magic");
    undoBtn = FindPart(board, "Undo");
    chances = FindPart(board, "Chances");
}

void Magic::Open(std::shared_ptr<ItemInfo> next) {
    item = std::move(next);
    magicID = slot = 0;
    for (const auto& check : checkButton)
        if (check) check->SetQuiet(false);
    UILobbyPopup::Open();
}

void Magic::OnClickClose() {
    magicID = slot = 0;
    // Without an item Redraw leaves at once, so a later refresh draws nothing.
    item = nullptr;
    UILobbyPopup::OnClickClose();
}

// Drawing ------------------------------------------------------------------------------------------------------------

void Magic::Redraw() {
    if (!item) return;
    if (itemSlot) itemSlot->InitWithItemInfo(item);
    if (item->parts() == ItemInfo::Material) return;
    SetText(nameLabel, ItemTitle(*item));
    ShowOptions();
    ShowChange();
    SetPrice(magicBtn, ItemInfo::Coin, item->magicPrice());
    ShowPart(undoBtn, magicID != 0);
    ShowChances();
}

void Magic::ShowOptions() {
    for (size_t i = 0; i < optionLabel.size(); ++i) {
        // A value of 0 or less means that the item lacks this option; its text is emptied and its
        // toggle hidden, so it can't be chosen.
        const bool isThere = item->value[i] > 0;
        SetText(optionLabel[i], isThere ? item->getOption(static_cast<int>(i)) : "");
        if (i > 0 && checkButton[i - 1]) checkButton[i - 1]->object->SetVisible(isThere);
    }
}

// Has three states. With no slot there is just the help text; with a slot the present option
// stands as the old one beside a placeholder; after a draw the remembered text is the old one and
// the item's present option the new one.
void Magic::ShowChange() {
    const std::string now = slot ? item->getOption(slot) : "";
    ShowPart(arrow, slot != 0);
    SetText(helpLabel, slot ? "" : ZKLocalization::getString("ItemMagic1"));
    SetText(oldLabel, magicID > 0 ? oldOption : now);
    SetText(newLabel, !slot ? "" : magicID > 0 ? now : ZKLocalization::getString("ItemMagic6"));
}

/// What can come out, and how much of it at the item's level.
void Magic::ShowChances() {
    const std::span<const int> options = ItemOptions::Group(item->optid());
    ShowPart(chances, !options.empty());
    // An epic item takes the limits of Rare, any other those of Normal.
    const ItemInfo::Grade row = item->grade() == ItemInfo::Epic ? ItemInfo::Rare : ItemInfo::Normal;
    // Each level above the first adds a fiftieth. At level 26 the factor is 25 / 50 + 1 = 1.5, so
    // limits of 4 and 10 are shown as 6 ~ 15. The 50.0 keeps the division from being cut to whole
    // numbers.
    const double raised = (item->level - 1) / 50.0 + 1;
    SetText(FindPart<engine::Label>(chances, "Title"),
            engine::Format(ZKLocalization::getString("ItemMagic5"), item->level));
    FillRows(FindPart(chances, "List"), "Lobby/ItemChance", options, [&](const engine::Object* line, int stat) {
        const auto& [low, high] = ItemOptions::Limits(stat, row);
        const char* form = ItemOptions::IsPercent(stat) ? "{0:0.##} ~ {1:0.##}%" : "{0:0.##} ~ {1:0.##}";
        SetText(FindPart<engine::Label>(line, "Name"), ZKLocalization::getString("status" + ToText(stat)));
        SetText(FindPart<engine::Label>(line, "Value"), engine::Format(form, raised * low, raised * high));
    });
}

// Drawing anew -------------------------------------------------------------------------------------------------------

/// One of the two, or none. Another option forgets what could be undone.
void Magic::Choose(int option) {
    // For option 1 these are toggles 0 and 1, for option 2 toggles 1 and 0. Other values would
    // read outside the pair.
    const engine::Ref<engine::Toggle>&own = checkButton[option - 1], &other = checkButton[2 - option];
    if (!own || !other) return;
    if (own->On()) {
        other->SetQuiet(false);
        slot = option;
        magicID = 0;
    } else if (!other->On()) {
        slot = magicID = 0;
    }
    Refresh();
}

void Magic::OnClickMagic() {
    if (!item || MessageBox::IsLock()) return;
    if (slot == 0) return UILobbyInfoMsg::Popup("ItemMagic1", 0);
    if (MyInfo::Singleton()->checkCoin(item->magicPrice())) LobbyManager::Run(Draw());
}

// Needs no slot check and no coins: magicID is set only after a successful draw.
void Magic::OnClickUndo() {
    if (magicID != 0 && !MessageBox::IsLock()) LobbyManager::Run(Undo());
}

engine::Task Magic::Draw() {
    // Kept before the request, because after it ShowChange reads the item again for the new text.
    oldOption = item->getOption(slot);
    const auto drawn = Web().RequestGrantMagic(item->key, slot);
    const int result = co_await Locked(drawn);
    // The number from the answer becomes magicID, which Undo sends back. After a failure the
    // window keeps its state.
    if (result == WebServerRequest::Success) ShowNew(drawn->number);
}

engine::Task Magic::Undo() {
    const int result = co_await Locked(Web().RequestGrantMagicDo(magicID));
    // 0 leaves nothing to undo, while slot stays, so the same option can be drawn again.
    if (result == WebServerRequest::Success) ShowNew(0);
}

void Magic::ShowNew(int next) {
    // Set before Refresh, as Redraw reads it for the texts and the undo button.
    magicID = next;
    Refresh();
    RefreshEquipment();
    // The window may have been closed while the request was under way, so the effect is shown only
    // if it is still open.
    if (IsOpen() && newLabel) ShowRefreshEffect(newLabel->object);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyItemMagicPopup() {
    // No fields are listed, since Loaded looks up the parts itself.
    engine::Describe<Magic>("UILobbyItemMagicPopup")
        .Base<UILobbyPopup>()
        .Operations<&Magic::OnClickOption1, &Magic::OnClickOption2, &Magic::OnClickMagic, &Magic::OnClickUndo>();
}
