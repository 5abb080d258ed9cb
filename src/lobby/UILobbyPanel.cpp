/*
 * Gives the lobby's screens their delayed redraw, its popups their opening, closing and back key,
 * and lifts objects over message boxes and back.
 */
#include "lobby/UILobbyPanel.h"

#include "data/ZKUtility.h"
#include "engine/scene/Values.h"

void LobbyScreen::Frame() {
    // The flag falls before Redraw runs, so a Refresh from within it counts for the next frame
    // instead of being lost.
    if (std::exchange(isStale, false)) Redraw();
}

void UILobbyPopup::Open() {
    Entrance::Show(object, true);
    Refresh();
}

bool UILobbyPopup::OnClickBack() {
    if (!IsOpen()) return false;
    // Virtual, so a popup with its own way of closing takes it for the back key too.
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

void LiftOverBoxes(engine::Object* object, bool on) {
    constexpr int lift = 1000;
    const bool isLifted = object->Layer() != "UI";
    // The layer itself records the state. Without this check a second lift would add 1000 again,
    // and one return couldn't undo it.
    if (isLifted == on) return;
    for (engine::Panel* panel : object->GetAllBelow<engine::Panel>())
        panel->depth += on ? lift : -lift;
    ZKUtility::ChangeLayersRecursively(object, on ? "UIMessageBox" : "UI");
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyPanel() {
    engine::Describe<UILobbyPanel>("UILobbyPanel");
    engine::Describe<UILobbyPopup>("UILobbyPopup").Operations<&UILobbyPopup::OnClickClose>();
    engine::Describe<ZKButton_OpenClosePanel>("ZKButton_OpenClosePanel")
        .Base<engine::TouchTarget>()
        .Fields<&ZKButton_OpenClosePanel::targetTransform>();
}
