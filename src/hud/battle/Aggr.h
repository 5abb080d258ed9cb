#pragma once

#include "engine/interface/Widgets.h"
#include "hud/battle/ZKWorldUI_StatusBar.h"

/// A label on a status bar that may mark whom the unit is after. Stays invisible.
class Aggr : public engine::Component {
public:
    void Frame() override {
        const engine::Object* parent = init ? nullptr : object->Parent();
        const auto* bar = parent ? parent->Get<ZKWorldUI_StatusBar>() : nullptr;
        if (!bar) return;
        owner = bar->owner;
        init = true;
        isAggr = false;
        if (auto* label = Get<engine::Label>()) label->color = {1, 1, 1, 0};
    }

    engine::Ref<ZKUnitEntity> owner;
    bool init = false, isAggr = false;
};
