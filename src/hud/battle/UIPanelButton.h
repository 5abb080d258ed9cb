#pragma once

#include "engine/scene/Object.h"

/// Opens and closes a panel of the battle screen.
class UIPanelButton : public engine::Component {
public:
    void OnClick();

    engine::Ref<engine::Object> panel;  // from the layout
};

void RegisterUIPanelButton();
