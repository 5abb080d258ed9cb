#pragma once

#include <string>

#include "engine/interface/Widgets.h"

// What the templates in Lobby/Kit/ are alive with.

/// How a board comes when it is shown and goes when it is put away: grown from the middle, or from the side that it
/// belongs to. Nobody waits for it: it can be touched from its first frame on, and once it goes it counts as away.
class Entrance : public engine::Component {
public:
    enum class From { Middle, Left, Right, Top, Bottom };
    static constexpr bool Animates = true;

    /// Shows or hides any object, in its own way if it has one.
    static void Show(engine::Object* object, bool on);
    static bool IsThere(const engine::Object* object);  // seen, and not on its way out

    void Loaded() override;
    void Shown() override;
    void Hidden() override;
    void Advance(float seconds);

    From from = From::Middle;
    engine::Ref<engine::Object> board;  // what moves, while everything fades; none: the own object

private:
    void Go(bool on);
    void Apply();
    float Length() const { return from == From::Middle ? 0.12f : 0.2f; }
    engine::Vector3 place, scale;
    float share = 1;  // of the way in
    bool isGoing = false;
};

/// Keeps a button off for its first moment: the second tap of a hurried finger would close what the first has opened.
class OffAtFirst : public engine::Component {
public:
    static constexpr bool Animates = true;
    void Shown() override { Wait(0.35f); }
    void Advance(float seconds);

private:
    void Wait(float seconds);
    float left = 0;
};

/// What is heard in the moment in which its control is pressed.
class PressSound : public engine::TouchTarget {
public:
    void OnPress(const engine::Notification&) override;

    std::string clip = "UI_Press";
};

/// A number that counts up or down to its new value within half a second.
class Counter : public engine::Component {
public:
    static constexpr bool Animates = true;
    void Set(int next);  // the first one stands at once
    void Advance(float seconds);

private:
    void Write() const;
    int from = 0, value = 0;
    float left = 0;  // seconds
    bool isSet = false;
};

/// Shrinks what is made for a wide screen until it fits into a narrow one.
class FitWidth : public engine::Component {
public:
    void Loaded() override { Frame(); }
    void Frame() override;

    float units = 1280;  // that it is wide
};

void RegisterKit();
