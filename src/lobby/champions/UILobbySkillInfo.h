#pragma once

#include <cstdint>

#include "engine/interface/Widgets.h"

/// The icon of a champion's skill; a tap on it opens a view that explains all five. Icons share one view.
class UILobbySkillInfo : public engine::Component {
public:
    void SetSkill(uint32_t c, uint32_t s);

    void OnClick();
    void OnClickClose();

    engine::Ref<engine::Object> view;  // a "Lobby/SkillView" of the screen
    uint32_t champ = 0;
    uint32_t skill = 0;  // 0, the passive one, to 4
};

void RegisterUILobbySkillInfo();
