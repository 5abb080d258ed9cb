#pragma once

#include "lobby/UILobbyPanel.h"

/// The icons that the player can be seen with; some are earned.
class UILobbyUserIconPopup : public UILobbyPopup {
public:
    void Open() override;
    void OnClickClose() override;  // takes the chosen one
    void OnClickIcon(engine::Button* entry);

private:
    void Redraw() override;

    int curIcon = 1;  // chosen
};

void RegisterUILobbyUserIconPopup();
