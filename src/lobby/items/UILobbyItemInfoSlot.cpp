/*
 * Draws one item as a row and keeps its tick or glow. Init comes first and resets the row; the
 * callback, the comparison and the check are set after it.
 */
#include "lobby/items/UILobbyItemInfoSlot.h"

#include "engine/scene/Values.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/items/ItemWords.h"
#include "ui/ScreenParts.h"

void UILobbyItemInfoSlot::Init(std::shared_ptr<ItemInfo> next, Type kind) {
    item = std::move(next);
    type = kind;
    // Init drops the callback, so SetCallback has to follow it.
    callbackOnClick = nullptr;
    isChecked = false;
    ShowPart(checkIcon, false);
    if (checkIcon) ShowPart(checkIcon->Parent(), type == CheckList);
    ShowPart(glowObj, false);
    // Hides both arrows, even for a row without an item, which leaves at the next line.
    Compare(nullptr);
    if (!item) return;

    SetText(nameLabel, ItemTitle(*item));
    SetText(optionLabel, ItemOptionLines(*item));
    if (itemSlot) itemSlot->InitWithItemInfo(item);
    ShowBoundChampion(champObj, item->bind);
    ShowPart(equipObj, item->equiped);
}

void UILobbyItemInfoSlot::Compare(const ItemInfo* worn) {
    const int difference = worn && item ? CompareItems(*item, *worn) : 0;
    ShowPart(better, difference > 0);
    ShowPart(worse, difference < 0);
}

void UILobbyItemInfoSlot::OnClick() {
    // The tick turns before the callback runs, so the callback reads the new state from IsChecked.
    if (type == CheckList) SetCheck(!isChecked);
    // Called through a copy, because the callback may lead to Init, which clears the member while
    // it would still be running.
    if (const CallbackOnClick told = callbackOnClick) told(this);
}

void UILobbyItemInfoSlot::SetCheck(bool on) {
    // Only a CheckList row remembers its state; for a Normal one IsChecked stays false even while
    // it glows.
    if (type == CheckList) isChecked = on;
    ShowPart(type == CheckList ? checkIcon : glowObj, on);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyItemInfoSlot() {
    using Row = UILobbyItemInfoSlot;
    engine::Describe<Row>("UILobbyItemInfoSlot")
        .Fields<&Row::nameLabel, &Row::optionLabel, &Row::itemSlot, &Row::champObj, &Row::equipObj, &Row::checkIcon,
                &Row::glowObj, &Row::better, &Row::worse>()
        .Operations<&Row::OnClick>();
}
