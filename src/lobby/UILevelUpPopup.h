#pragma once

#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"

/// The player's account has gained a level: an effect, then what it brings, line by line. A tap hurries it.
class UILevelUpPopup : public engine::Component {
public:
    static void Open();  // takes the place of an open one
    static void OnClickOKButton();
    static bool OnClickBack();  // false when none is open
    static bool IsOpen() { return *instance != nullptr; }
    static int GetAddBonusEnegy();
    void ClickOK() { OnClickOKButton(); }
    void Hurry() { isHurried = true; }

    engine::Ref<engine::Object> levelupEffect, frame;
    bool setCloseButton = false;  // it may be closed

private:
    engine::Task Show();
    engine::Task Pause(float seconds);
    bool isHurried = false;
    static inline engine::Single<engine::Ref<UILevelUpPopup>> instance;
};

void RegisterUILevelUpPopup();
