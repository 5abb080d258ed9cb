/*
 * Every result comes from one shared Mersenne Twister, seeded from the random device at first use,
 * so `Seed` makes all later draws repeatable.
 */
#include "engine/base/Random.h"

#include <random>

namespace engine {

static std::mt19937& Source() {
    static std::mt19937 source(std::random_device{}());
    return source;
}

int Random::Range(int low, int high) {
    if (high <= low) return low;
    uint64_t size = static_cast<uint64_t>(static_cast<int64_t>(high) - low);
    // Scales a 32-bit draw to the size: for 0 to 6, a draw of 0x80000000 gives 3.
    return static_cast<int>(low + static_cast<int64_t>(size * Source()() >> 32));
}

float Random::Range(float low, float high) {
    return low + (high - low) * Fraction();
}

float Random::Fraction() {
    // 24 bits fit a float exactly, so nothing rounds up to 1.
    return static_cast<float>(Source()() >> 8) * 0x1p-24f;
}

Vector3 Random::InSphere() {
    // Points outside the sphere are drawn again, which keeps the spread even but varies the number
    // of draws.
    for (;;) {
        float x = Range(-1.0f, 1.0f), y = Range(-1.0f, 1.0f), z = Range(-1.0f, 1.0f);
        if (x * x + y * y + z * z <= 1) return {x, y, z};
    }
}

void Random::Seed(uint32_t seed) {
    Source().seed(seed);
}

}  // namespace engine
