#include "lobby/champions/UILobbyChampPopup.h"

#include "account/ServerClock.h"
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
    return ServerClock::ToDevice(engine::Date(2016, 2, 29)) > engine::Date::Now();
}

bool UILobbyChampPopup::IsInCampaign(uint32_t id) {
    return id <= 20 && id != 8 && id != 12 && id != 15 && id != 17;
}
