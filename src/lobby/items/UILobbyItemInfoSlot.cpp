#include "lobby/items/UILobbyItemInfoSlot.h"

void UILobbyItemInfoSlot::Init(std::shared_ptr<ItemInfo> next, Type kind) {
    item = std::move(next);
    type = kind;
}

void UILobbyItemInfoSlot::OnClick() {
    if (type == CheckList) SetCheck(!isChecked);
    if (callbackOnClick) callbackOnClick(this);
}

void UILobbyItemInfoSlot::SetCheck(bool on) {
    isChecked = on;
}
