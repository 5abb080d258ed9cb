#pragma once

#include "data/ZKStatusData.h"
#include "lobby/UILobbyPanel.h"

/// The values of the champion that is being looked at, and what they would be with the item that is chosen.
class UILobbyChampState : public UILobbyPopup {
public:
    engine::Ref<engine::Label> desc1, desc2, desc3;  // names, values, values with the item

private:
    void Redraw() override;
};

void RegisterUILobbyChampState();
