#pragma once

#include <memory>

#include "lobby/UILobbyPanel.h"

class ChampInfo;

/// Shows one champion of the account.
class UILobbyChampPopup : public UILobbyPanel {
public:
    std::shared_ptr<ChampInfo> champ;
};
