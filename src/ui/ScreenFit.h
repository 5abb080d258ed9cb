#pragma once

#include <string>

#include "engine/interface/Widgets.h"

// How interfaces fit the shape of a device. Each acts once, when its scene starts.

/// Keeps a widget's sides out of notches and rounded corners.
class SafeArea : public engine::Component {
public:
    void FirstFrame() override;

    bool left = false, right = false;
    bool top = false, bottom = false;  // layouts may say so; only the sides matter
    bool width = false;                // the other side moves along
};

/// Makes an object smaller on long screens.
class AutoWide : public engine::Component {
public:
    void FirstFrame() override;
};

/// Gives the interface more height on screens that are less long.
class UICameraSize : public engine::Component {
public:
    static float HeightFor(float aspect, int mode);
    void FirstFrame() override;

    int mode = 0;  // 1: grows smoothly, else in one step
};

void RegisterScreenFit();
