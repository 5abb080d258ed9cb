#pragma once

#include "engine/scene/Object.h"

/// Lets the computer play the player's champion, with a moment for the player's own commands.
class UIButtonAuto : public engine::Component {
public:
    static constexpr const char* ChallengeModeAutoKey = "ChallengeModeAuto";  // stored setting

    void FirstFrame() override;
    void Frame() override;
    void OnClick();

    bool IsAuto() const { return isAuto; }
    /// The player commands for a second from now, and longer while the champion is on his way. What is done sooner
    /// gives him back at once if it is only for one order.
    void SetTempCommand(bool forOneOrder = false);

    bool isAuto = false;
    engine::Ref<engine::Object> autoEffect;  // from the layout
    bool isTempCommand = false;
    bool isForOneOrder = false;
    float tempCommandTime = 0;  // seconds since the last command

private:
    void ShowAuto();
    bool IsCommandOver() const;
};

void RegisterUIButtonAuto();
