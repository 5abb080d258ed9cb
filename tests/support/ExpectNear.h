/*
 * Compares two vectors by the distance between them, which must stay below the limit, not equal
 * it.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/base/Math.h"

inline void ExpectNear(engine::Vector3 actual, engine::Vector3 expected, float within = 0.0001f,
                       const char* what = "") {
    EXPECT_LT(engine::Distance(actual, expected), within)
        << what << ": " << actual.x << ", " << actual.y << ", " << actual.z;
}
