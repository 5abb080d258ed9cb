/*
 * Turns a finger, held keys or a stick into a direction of length 1 and draws the pad to match. A
 * press only notes the finger; Frame then looks it up each time, and once it has moved far enough
 * ApplyMovement sets the direction. Keys and stick go through Emulate, which puts a made-up knob
 * position into the same fields, so ApplyMovement serves them too. Letting go, by any way, ends in
 * ClearPosition.
 */
#include "hud/input/UIJoystick.h"

#include <cmath>
#include <utility>

#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "engine/system/Phone.h"
#include "hud/input/MoveToPixel.h"

using engine::Input;
using engine::Key;
using engine::Touches;
using engine::Vector2;

namespace {

constexpr float restingAlpha = 0.5f;
// Compared with a squared length, so no root is needed: the finger has to move a little over 12
// pixels, as 12 * 12 = 144 is still too few.
constexpr float dragThreshold = 150;  // squared pixels
constexpr float radiusUnits = 30;     // of the interface
constexpr float reach = 3;            // radii that the knob follows the finger

}  // namespace

void UIJoystick::Loaded() {
    if (engine::Device::Handheld()) isKeyboardEmulation = false;
    SetAlpha(restingAlpha);
}

/// Measures the pad on the screen, which may have changed its size since the last use.
bool UIJoystick::Init() {
    const engine::Camera* camera = engine::Camera::Interface();
    const auto* root = object->GetAbove<engine::Root>();
    if (!camera || !root) return false;
    const engine::Vector3 home = camera->ToScreen(object->Position());
    basePosition = {home.x, home.y};
    // Units divided by units per pixel give pixels: at 0.5 units a pixel the radius is 60 pixels.
    radius = radiusUnits / root->UnitsPerPixel();
    return true;
}

void UIJoystick::SetActive(bool on) {
    Release();
    object->SetVisible(on);
}

/// The thumb that steers keeps the pad, whatever else touches it. A palm that only rests there gives way.
void UIJoystick::OnPress(const engine::Notification& touch) {
    if (isDrag || ZKGlobalData::Singleton()->isRejoining) return;
    Init();
    touchId = touch.touch;
    centerPosition = innerPosition = touch.position;
    isPressed = true;
}

void UIJoystick::OnRelease(const engine::Notification& touch) {
    if (isPressed && touch.touch == touchId) Release();
}

void UIJoystick::Release() {
    touchId = NoTouch;
    isDrag = isPressed = false;
    ClearPosition();
}

void UIJoystick::Frame() {
    if (isKeyboardEmulation) EmulateKeyboard();
    if (!isPressed) return;

    Vector2 finger;
    // A finger that is no longer found lets go of the pad here, even if no OnRelease came for it.
    if (!Touches::Find(touchId, finger)) return Release();
    if (isDrag) {
        innerPosition = finger;
        ApplyMovement();
    } else if (Vector2::SqrLength(finger - centerPosition) > dragThreshold) {
        // Steering starts with the next frame; this one only lights the pad up.
        isDrag = true;
        SetAlpha(1);
    }
}

void UIJoystick::ApplyMovement() {
    Vector2 delta = innerPosition - centerPosition;
    const float length = std::sqrt(Vector2::SqrLength(delta));
    // A finger exactly on the centre has no direction, and the test avoids a division by zero.
    position = length > 0 ? delta / length : Vector2{};
    // With a radius of 60 pixels the knob stops 180 pixels from the centre; the direction is the
    // same however far the finger goes.
    if (length > reach * radius) delta = position * (reach * radius);
    innerPosition = centerPosition + delta;
    if (joystickSprite) MoveToPixel(joystickSprite->object, innerPosition);
    if (baseSprite) MoveToPixel(baseSprite->object, centerPosition);
}

void UIJoystick::ClearPosition() {
    position = {};
    for (engine::Sprite* sprite : {joystickSprite.Get(), baseSprite.Get()})
        if (sprite) sprite->object->SetLocalPosition({});
    SetAlpha(restingAlpha);
}

void UIJoystick::SetAlpha(float alpha) {
    for (engine::Sprite* sprite : {joystickSprite.Get(), baseSprite.Get()})
        if (sprite) sprite->color.a = alpha;
}

void UIJoystick::EmulateKeyboard() {
    static constexpr struct {
        Key key;
        Vector2 way;
    } keys[] = {{Key::W, {0, 1}}, {Key::S, {0, -1}}, {Key::D, {1, 0}}, {Key::A, {-1, 0}}};

    bool held = false;
    Vector2 way;
    if (MyInfo::Singleton()->VirtualPad())
        for (const auto& entry : keys)
            if (Input::Held(entry.key)) {
                held = true;
                // Opposite keys cancel out: W with S counts as held, yet steers nowhere. W with D
                // adds up to (1, 1), which ApplyMovement shortens to about (0.71, 0.71).
                way += entry.way;
            }
    Emulate(held, way, lastKeyboardInput);
}

void UIJoystick::EmulateGamePad() {
    constexpr float rest = 0.1f;
    const Vector2 way{Input::Axis("Horizontal"), Input::Axis("Vertical")};
    Emulate(std::abs(way.x) + std::abs(way.y) > rest, way, lastGamePadInput);
}

// Each source passes its own flag in `last`, so the pad is cleared once, in the frame when that
// source lets go. Clearing it in every idle frame would wipe out what a finger steers.
void UIJoystick::Emulate(bool held, Vector2 way, bool& last) {
    if (!held) {
        if (std::exchange(last, false)) ClearPosition();
        return;
    }
    if (!Init()) return;
    centerPosition = basePosition;
    innerPosition = basePosition + way * radius;
    SetAlpha(1);
    ApplyMovement();
    last = true;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIJoystick() {
    engine::Describe<UIJoystick>("UIJoystick").Fields<&UIJoystick::joystickSprite, &UIJoystick::baseSprite>();
}
