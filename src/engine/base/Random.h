#pragma once

#include <cstdint>

#include "engine/base/Math.h"

namespace engine {

/// Random numbers for what players see and hear. The simulation has its own generator and never uses this one.
class Random {
public:
    static int Range(int low, int high);  // in [low, high); low when the range is empty
    static float Range(float low, float high);
    static float Fraction();    // in [0, 1)
    static Vector3 InSphere();  // a point in the unit sphere
    static void Seed(uint32_t seed);
};

}  // namespace engine
