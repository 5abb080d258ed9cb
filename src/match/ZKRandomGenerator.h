#pragma once

#include <array>
#include <cstdint>

/// The subtractive random generator that every draw of the simulation comes from: the same seed gives the same numbers
/// on every client.
class ZKRandomGenerator {
public:
    explicit ZKRandomGenerator(int32_t seed);

    double Sample();                         // in [0, 1)
    int32_t Next(int32_t min, int32_t max);  // in [min, max); one draw even when the range is empty

private:
    int32_t Draw();
    double WideSample();

    std::array<int32_t, 56> SeedArray{};  // the first is never read
    int inext = 0, inextp = 21;
};
