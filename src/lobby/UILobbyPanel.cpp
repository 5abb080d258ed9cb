#include "lobby/UILobbyPanel.h"

#include "engine/scene/Values.h"

void LobbyScreen::Frame() {
    if (std::exchange(isStale, false)) Redraw();
}

void UILobbyPopup::Open() {
    Entrance::Show(object, true);
    Refresh();
}

bool UILobbyPopup::OnClickBack() {
    if (!IsOpen()) return false;
    OnClickClose();
    return true;
}

void UILobbyPopup::OnClickClose() {
    Entrance::Show(object, false);
}

int UILobbyPopup::Depth() const {
    const auto* panel = object->GetBelow<engine::Panel>();
    return panel ? panel->depth : 0;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyPanel() {
    engine::Describe<UILobbyPanel>("UILobbyPanel");
    engine::Describe<UILobbyPopup>("UILobbyPopup").Operations<&UILobbyPopup::OnClickClose>();
    engine::Describe<ZKButton_OpenClosePanel>("ZKButton_OpenClosePanel")
        .Base<engine::TouchTarget>()
        .Fields<&ZKButton_OpenClosePanel::targetTransform>();
}
