#pragma once

#include <string>
#include <string_view>

#include "engine/interface/Handlers.h"
#include "engine/scene/Object.h"

namespace engine {

class Camera;

/// What a control knows of the touch that it is being told about.
struct Notification {
    int touch = 0;     // -1: the mouse
    Vector2 position;  // pixels from the bottom left
    bool canceled = false;
    Component* control = nullptr;
    Vector3 worldPoint;
};

/// Base of all that takes touches: a box around its widget, or of its own size. Several on one object are one area and
/// are all told.
class TouchTarget : public Component {
public:
    static constexpr unsigned Roles = RoleTouch;
    TouchTarget();
    ~TouchTarget() override;

    Vector2 area;  // 0,0: as large as the widget of its object
    Vector2 areaCenter;
    bool areaEnabled = true;  // off: touches go to what is below

    virtual void OnPress(const Notification&) {}
    virtual void OnRelease(const Notification&) {}
    virtual void OnClick(const Notification&) {}
    virtual void OnDrag(const Notification&, Vector2 units) { (void)units; }
    virtual void OnHover(bool on) { (void)on; }  // by the mouse
    virtual Rect TouchRect() const;              // in its object's units
    virtual void UpdateLook() {}                 // before every drawing
};

/// A touchable box that does nothing by itself: blocks what is below, or hands on its notifications.
class TouchArea : public TouchTarget {
public:
    void OnPress(const Notification&) override;
    void OnRelease(const Notification&) override;
    void OnClick(const Notification&) override;
    Handlers<TouchArea*> press, release, click;
    std::string pressName, releaseName, clickName;
    Ref<Object> bound;
};

/// Calls the operation that a layout names: "OnClickX" on the nearest object upward that offers it,
/// "LobbyManager.OnClickX" on the object of that name. A missing one is a log line.
void CallHandler(Component* control, const std::string& handler, Object* bound = nullptr, std::string_view text = {});

/// Everything about fingers and the interface that the game asks.
class Touches {
public:
    static const Notification& Now();  // inside a notification
    static Camera* LastCamera();       // of the last notification; before the first, the first interface camera
    static bool Find(int touch, Vector2& position);  // false when it has gone; -1: the mouse while it is pressed
    static Component* Under(int touch);              // the control under that finger, -1: the mouse; null when none
    static Object* ObjectUnder(Vector2 screen);      // topmost touchable object at a screen point
    static bool Reach(const TouchTarget& target);    // a finger on its middle touches it or a part of it
    /// How far a finger goes in the interface around that object: the sharper the window, the more pixels it takes.
    static Vector2 InUnits(const Object* object, Vector2 pixels);
    /// Every control may soon be for something else: neither the second of two quick taps nor a finger that is down
    /// already is meant for that.
    static void Renew();
    static void Dispatch();  // stage 4 of the frame
};

}  // namespace engine
