#include "lobby/LobbyManager.h"

void LobbyManager::LeftMenuItemClick() {}
void LobbyManager::OnClickVip() {}
void LobbyManager::OnClickShopRuby() {}
