/*
 * Fills a table of 55 numbers from the seed, then makes each new number by subtracting two entries
 * that lie 21 places apart and writes it back over the first. Next takes one draw or, for a range
 * wider than MBIG, two, so clients must ask for the same ranges in the same order to stay
 * together.
 */
#include "match/ZKRandomGenerator.h"

#include <cstdlib>
#include <limits>

#include "engine/base/Log.h"

static constexpr int32_t MBIG = std::numeric_limits<int32_t>::max();
static constexpr int32_t MSEED = 161803398;

/// Back into the table's range. Very large seeds overshoot: the difference wraps around.
static constexpr int32_t Difference(int32_t a, int32_t b) {
    const auto difference = static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
    return difference < 0 ? difference + MBIG : difference;
}

ZKRandomGenerator::ZKRandomGenerator(int32_t seed) {
    // The lowest int32_t has no positive counterpart, so it counts as MBIG. A seed and its
    // negative give the same numbers.
    int32_t mj = MSEED - (seed == std::numeric_limits<int32_t>::min() ? MBIG : std::abs(seed));
    SeedArray[55] = mj;
    int32_t mk = 1;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so i from 1 to 54 reaches each of the places 1 to 54 once:
        // 21, 42, 8 and so on.
        int place = 21 * i % 55;
        SeedArray[place] = mk;
        mk = Difference(mj, mk);
        mj = SeedArray[place];
    }
    for (int pass = 0; pass < 4; ++pass)
        for (int i = 1; i < 56; ++i)
            SeedArray[i] = Difference(SeedArray[i], SeedArray[1 + (i + 30) % 55]);
}

int32_t ZKRandomGenerator::Draw() {
    if (++inext == 56) inext = 1;
    if (++inextp == 56) inextp = 1;
    const int32_t drawn = Difference(SeedArray[inext], SeedArray[inextp]);
    return SeedArray[inext] = drawn == MBIG ? MBIG - 1 : drawn;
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
    if (min > max) {
        engine::Log::Error("There is no number from {0} to {1}", min, max);
        return min;
    }
    int64_t range = int64_t{max} - min;
    double sample = range <= MBIG ? Sample() : WideSample();
    // Cut to a whole number before min is added, which rounds down for a negative min too: from -2
    // to 3, a sample of 0.1 gives 0.5, then 0, then -2.
    return static_cast<int32_t>(static_cast<int64_t>(sample * static_cast<double>(range)) + min);
}
