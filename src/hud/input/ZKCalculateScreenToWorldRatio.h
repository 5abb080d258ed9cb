#pragma once

#include "engine/base/Math.h"

namespace engine {
class BoxCollider;
}

/// How much ground a pixel of the screen covers.
class ZKCalculateScreenToWorldRatio {
public:
    static constexpr float MAX_RAY_LENGTH = 200;

    static engine::BoxCollider* Floor();  // what touches of the ground meet; null when the scene has none
    static bool GetRatio();               // measures anew; false without a floor
    static bool Measure();                // only when it isn't known for this camera and this size of the screen
    static engine::Vector2& raito();      // units of the world a pixel: x, and z for the screen's y
};
