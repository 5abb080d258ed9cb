#include "match/ZKRandomGenerator.h"

#include <cstdlib>
#include <limits>

static constexpr int32_t MBIG = std::numeric_limits<int32_t>::max();
static constexpr int32_t MSEED = 161803398;

static constexpr int32_t Positive(int32_t value) {
    return value < 0 ? value + MBIG : value;
}

ZKRandomGenerator::ZKRandomGenerator(int32_t seed) {
    int32_t mj = MSEED - (seed == std::numeric_limits<int32_t>::min() ? MBIG : std::abs(seed));
    SeedArray[55] = mj;
    int32_t mk = 1;
    for (int i = 1; i < 55; ++i) {
        int place = 21 * i % 55;
        SeedArray[place] = mk;
        mk = Positive(mj - mk);
        mj = SeedArray[place];
    }
    for (int pass = 0; pass < 4; ++pass)
        for (int i = 1; i < 56; ++i) {
            // Wraps around where a very large seed overshoots.
            auto difference = static_cast<uint32_t>(SeedArray[i]) - static_cast<uint32_t>(SeedArray[1 + (i + 30) % 55]);
            SeedArray[i] = Positive(static_cast<int32_t>(difference));
        }
}

int32_t ZKRandomGenerator::Draw() {
    if (++inext == 56) inext = 1;
    if (++inextp == 56) inextp = 1;
    int32_t drawn = SeedArray[inext] - SeedArray[inextp];
    if (drawn == MBIG) --drawn;
    return SeedArray[inext] = Positive(drawn);
}

double ZKRandomGenerator::Sample() {
    return Draw() * (1.0 / MBIG);
}

double ZKRandomGenerator::WideSample() {
    int32_t drawn = Draw();
    if (Draw() % 2 == 0) drawn = -drawn;
    return (drawn + 2147483646.0) / 4294967293.0;
}

int32_t ZKRandomGenerator::Next(int32_t min, int32_t max) {
    int64_t range = int64_t{max} - min;
    double sample = range <= MBIG ? Sample() : WideSample();
    return static_cast<int32_t>(static_cast<int64_t>(sample * static_cast<double>(range)) + min);
}
