/*
 * Looks a text key up and shows it through the lobby's notice, if there is one.
 */
#include "data/ZKLocalization.h"
#include "lobby/LobbyManager.h"
#include "ui/UILobbyInfoMsg.h"

void UILobbyInfoMsg::Popup(std::string_view text, int type) {
    if (UILobbyInfoMsg* notice = LobbyManager::GetInfoMsg())
        notice->Set(ZKLocalization::getString(std::string(text)), type);
}
