#pragma once

/// The local player's controls other than touches on the battlefield: virtual pad and keyboard.
class ZKInputEvent_GamePlay {
public:
    bool Initialize() { return true; }  // false while the pad is missing
    void Process() {}                   // every frame
    void FixedStep() {}                 // every step
    void UpdateUseSkillByKeyboard() {}  // every frame
};
