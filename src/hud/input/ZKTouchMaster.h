#pragma once

#include "engine/scene/Object.h"
#include "hud/input/ZKLandTouchHandler.h"
#include "hud/input/ZKObjectTouchHandler.h"
#include "hud/input/ZKScreenTouchHandler.h"

class UIButton_Player;
class UIJoystick;
namespace engine {
class Camera;
}

/// Hands one finger at a time, or the mouse, to the handlers of ground, units and screen. Runs in the frame after the
/// interface has been told of its touches, and before those who read the handlers.
class ZKTouchMaster : public engine::Component {
public:
    static constexpr int Order = -20;

    static ZKTouchMaster* Singleton() { return *singleton; }  // null outside a match
    static UIJoystick* Pad();                                 // of the match that runs; null without one
    static bool IsPadHeld();                                  // and steers

    void Loaded() override;
    void Frame() override;

    ZKLandTouchHandler& LandTouchHandler() { return landHandler; }
    ZKObjectTouchHandler& ObjectTouchHandler() { return objectHandler; }
    ZKScreenTouchHandler& ScreenTouchHandler() { return screenHandler; }
    const ZKScreenTouchHandler& ScreenTouchHandler() const { return screenHandler; }

    /// A button gives the finger that it is pressed with to the battlefield, or the mouse: from now on that one aims,
    /// wherever others rest.
    void HandOn(int finger);
    bool IsHandedOn() const { return touchOnWidget && landHandler.IsControlMoving(); }

    void StopTouch();           // resets all three
    void ProcessInputTouch2();  // zooms with two fingers; hosts that want it call it every frame

    // Screen points in pixels; infinite when that touch isn't there.
    static engine::Vector2 GetCurrentInputCoord2();  // first finger of a handheld device, else the mouse
    static engine::Vector3 GetCurrentInputCoord3();
    static engine::Vector2 GetCurrentTouchCoord2(int index);
    static engine::Vector3 GetCurrentTouchCoord3(int index);

    /// The press began on a widget, so its release isn't for the battlefield. A button that hands its finger on clears
    /// this before the release.
    bool touchOnWidget = true;
    engine::Ref<engine::Camera> uiCamera;
    bool initialized = false;
    int curTouch = -1;  // the finger that is followed

private:
    struct Pointer;

    bool Initialize();
    const engine::Touch* FindTouch() const;
    void ProcessTouch(const engine::Touch& touch);
    void ProcessMouse();
    void ProcessWheel();
    void Press(const Pointer& pointer);
    bool Move(const Pointer& pointer);  // false when it went to a portrait
    void Release(const Pointer& pointer);
    void Cancel();

    engine::Ref<engine::Object> pressedWidget;  // where the press began
    ZKLandTouchHandler landHandler;
    ZKObjectTouchHandler objectHandler;
    ZKScreenTouchHandler screenHandler;
    static inline engine::Single<engine::Ref<ZKTouchMaster>> singleton;
};
