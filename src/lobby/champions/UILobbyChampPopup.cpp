#include "lobby/champions/UILobbyChampPopup.h"

#include "lobby/LobbyManager.h"

void UILobbyChampPopup::Loaded() {}
void UILobbyChampPopup::Redraw() {}

void UILobbyChampPopup::Open(const std::shared_ptr<ChampInfo>& champion) {
    champ = champion;
    LobbyManager::Singleton()->OpenPanel(this);
}

bool UILobbyChampPopup::ClosePanel(bool all) {
    return UILobbyPanel::ClosePanel(all);
}

void UILobbyChampPopup::checkLevelUpResult(int) {}
void UILobbyChampPopup::BuySkinResult(int) {}

bool UILobbyChampPopup::CheckXMasSkinDate() {
    return false;
}
