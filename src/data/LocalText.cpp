#include "data/LocalText.h"

#include "data/ZKLocalization.h"
#include "engine/interface/Widgets.h"

void LocalText::Loaded() {
    if (const auto* label = Get<engine::Label>()) key = label->text;
}

void LocalText::Shown() {
    if (key.empty()) return;  // its screen writes it, perhaps while it is hidden
    if (auto* label = Get<engine::Label>()) label->text = ZKLocalization::getString(key);
}
