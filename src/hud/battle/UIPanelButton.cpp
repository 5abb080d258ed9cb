/*
 * Toggles the panel that the layout has set, but hands over to UIOptionPopup::OnClick where the
 * panel is the options popup, so that its refusals and its pausing still apply.
 */
#include "hud/battle/UIPanelButton.h"

#include "engine/scene/Values.h"
#include "hud/battle/UIOptionPopup.h"

void UIPanelButton::OnClick() {
    if (!panel) return;
    if (auto* options = panel->Get<UIOptionPopup>()) return options->OnClick();  // the match waits meanwhile
    panel->SetVisible(!panel->Visible());
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIPanelButton() {
    engine::Describe<UIPanelButton>("UIPanelButton")
        .Fields<&UIPanelButton::panel>()
        .Operations<&UIPanelButton::OnClick>();
}
