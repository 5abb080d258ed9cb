#include "lobby/items/UILobbyItemPopup.h"

void UILobbyItemPopup::Loaded() {}
void UILobbyItemPopup::Redraw() {}

void UILobbyItemPopup::Frame() {
    UILobbyPopup::Frame();
}

void UILobbyItemPopup::Open(std::shared_ptr<ItemInfo> next, Menu mode) {
    item = std::move(next);
    menu = mode;
    UILobbyPopup::Open();
}

void UILobbyItemPopup::OnClickClose() {
    item = nullptr;
    UILobbyPopup::OnClickClose();
}

bool UILobbyItemPopup::OnClickBack() {
    return UILobbyPopup::OnClickBack();
}

void UILobbyItemPopup::ItemRelicSellResult(int) {}

bool UILobbyItemPopup::IsAutoUpgrading() const {
    return false;
}

UILobbyItemPopup* UILobbyItemPopup::GetToolTip() {
    return nullptr;
}
