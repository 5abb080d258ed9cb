#pragma once

#include "engine/scene/Object.h"

/// Draws the own team's attention to a champion: the one that the camera follows, else the player's.
class UIButtonPing : public engine::Component {
public:
    enum TYPE : int { Warning, Help, Upo };

    void FirstFrame() override;
    void OnClick();

    TYPE type = Warning;  // from the layout

    static float& lastPing() { return *last; }  // tick clock; all ping buttons wait together

private:
    static inline engine::Single<float> last;
};

void RegisterUIButtonPing();
