#pragma once

#include <string>
#include <vector>

#include "engine/interface/Touches.h"

namespace engine {

class Button : public TouchTarget {
public:
    void OnPress(const Notification&) override;
    void OnRelease(const Notification&) override;
    void OnClick(const Notification&) override;
    void OnHover(bool on) override { hovered = on; }
    void Hidden() override;
    void Advance(float seconds);
    void UpdateLook() override;
    static constexpr bool Animates = true;

    bool usable = true;                             // "enabled" in data: a disabled button still covers what is below
    std::string normal, hover, pressed, disabled;   // sprite names; empty: the normal one, darker when disabled
    bool grow = false;                              // to 1.05 in 0.1 s while pressed, and back
    std::string pressName, releaseName, clickName;  // "press", "release", "click" in layouts
    std::string text;                               // handed to a handler that takes a text
    Ref<Object> bound;                              // handed to the handlers in place of the button
    Handlers<Button*> press, release, click;        // run after the layout's handler

private:
    int fingers = 0;  // that hold it: together they are one press
    bool hovered = false;
    float grown = 0;            // 0 to 1
    Vector3 restingScale;       // while it isn't 0
    std::string restingSprite;  // while another one stands in its place
    bool replaced = false;
};

/// On or off; in a group at most one is on.
class Toggle : public TouchTarget {
public:
    Toggle();
    ~Toggle() override;
    void Loaded() override;
    void OnClick(const Notification&) override;

    bool On() const { return on; }
    void Set(bool next);                 // told when it differs from the present state
    void SetQuiet(bool next);            // shown without telling
    static Toggle* ActiveOf(int group);  // the shown one that is on; null when none is

    int group = 0;  // 0: none
    bool usable = true;
    Ref<Object> mark;  // shown while on
    std::string changeName;
    Ref<Object> bound;
    Handlers<Toggle*, bool> change;
    Handlers<Toggle*> click;  // each tap, also one that changes nothing

private:
    void Show(bool next);
    void Tell();
    std::vector<Ref<Toggle>> Change(bool next);  // answers all that changed, those now off first
    bool on = false, telling = false;
};

/// A share of something, shown by a sprite that it fills; a slider when it can be dragged.
class Bar : public TouchTarget {
public:
    void Loaded() override;
    void OnPress(const Notification&) override;
    void OnDrag(const Notification&, Vector2 units) override;
    Rect TouchRect() const override { return drag ? TouchTarget::TouchRect() : Rect{}; }

    float Value() const { return value; }
    void Set(float next);  // 0 to 1, not-a-number: 0; told when it differs
    void SetQuiet(float next);

    Ref<Object> front;  // its sprite is filled; none: the own object's
    Ref<Object> thumb;
    bool drag = false;
    std::string changeName;
    Handlers<Bar*, float> change;

private:
    void Show();
    void Follow(const Notification&);
    float value = 0;
    bool telling = false;
};

}  // namespace engine
