#pragma once

#include "engine/interface/Controls.h"
#include "engine/interface/Widgets.h"

/// Options during a match: sound, music, pad, giving up. In single play the match waits while it is open.
class UIOptionPopup : public engine::Component {
public:
    void FirstFrame() override;
    void Frame() override;

    void OnClick();  // opens or closes it
    void OnClickClose();
    void OnClickEffect();
    void OnClickMusic();
    void OnChangeValue();  // the pad
    void OnClickSurrender();

    // From the layout.
    engine::Ref<engine::Toggle> music, effect, vpad;
    engine::Ref<engine::Button> surrender;
    engine::Ref<engine::Label> timer;
    engine::Ref<engine::Object> console;  // opens the log; developers' builds have it

    int time = 0;  // seconds until the team may vote again
};

void RegisterUIOptionPopup();
