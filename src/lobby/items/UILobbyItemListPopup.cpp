#include "lobby/items/UILobbyItemListPopup.h"

void UILobbyItemListPopup::Loaded() {}
void UILobbyItemListPopup::Redraw() {}

void UILobbyItemListPopup::Frame() {
    UILobbyPopup::Frame();
}

void UILobbyItemListPopup::Open(Type, int, std::shared_ptr<ChampInfo>, std::vector<int>) {
    UILobbyPopup::Open();
}

void UILobbyItemListPopup::OnClickClose() {
    UILobbyPopup::OnClickClose();
}

void UILobbyItemListPopup::ChangeFilter(int, std::shared_ptr<ChampInfo>, std::vector<int>) {
    Refresh();
}

void UILobbyItemListPopup::SetDitchable(bool on) {
    ditchableToggle = on;
}

void UILobbyItemListPopup::ClearSelectedSlot() {
    selectSlot = nullptr;
}

UILobbyItemListPopup::Filter UILobbyItemListPopup::GetPartsToFilter(ItemInfo::Parts part) {
    return part < ItemInfo::Weapon || part > ItemInfo::Material ? None : static_cast<Filter>(PartsWeapon << part);
}
