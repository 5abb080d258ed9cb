#pragma once

#include "engine/interface/Touches.h"
#include "engine/interface/Widgets.h"

/// The pad on the screen that steers the player's champion, by finger or by the keys W, A, S and D.
class UIJoystick : public engine::TouchTarget {
public:
    static constexpr int NoTouch = -10;

    void Loaded() override;
    void Hidden() override { Release(); }
    void Frame() override;
    void OnPress(const engine::Notification& touch) override;
    void OnRelease(const engine::Notification& touch) override;

    void SetActive(bool on);  // shows or hides it; it lets go of its finger
    void EmulateGamePad();    // for hosts with a stick: once a frame

    // From the layout.
    engine::Ref<engine::Sprite> joystickSprite, baseSprite;

    engine::Vector2 position;                                  // where it steers: a direction of length 1, or zero
    bool isKeyboardEmulation = true;                           // not on handheld devices
    bool lastKeyboardInput = false, lastGamePadInput = false;  // they drove it in the last frame
    int touchId = NoTouch;                                     // the finger that holds it
    bool isPressed = false;
    bool isDrag = false;  // the finger has moved far enough to steer

    // On the screen, in pixels.
    engine::Vector2 innerPosition;   // the knob
    engine::Vector2 centerPosition;  // where the press began
    engine::Vector2 basePosition;    // the place where it rests
    float radius = 0;

private:
    bool Init();
    void Release();
    void ApplyMovement();
    void ClearPosition();
    void EmulateKeyboard();
    void Emulate(bool held, engine::Vector2 way, bool& last);
    void SetAlpha(float alpha);
};

void RegisterUIJoystick();
