#include "sim/TurnPace.h"

#include <algorithm>
#include <limits>

#include "engine/base/Clock.h"

static constexpr int64_t never = std::numeric_limits<int64_t>::max();

void TurnPace::Arrived(int turn, bool isAwaited) {
    arrivals[static_cast<size_t>(turn) % arrivals.size()] = isAwaited ? never : engine::Clock::Milliseconds();
}

void TurnPace::Begins(int turn) {
    const int64_t now = engine::Clock::Milliseconds();
    const int64_t arrival = arrivals[static_cast<size_t>(turn) % arrivals.size()];
    waits[static_cast<size_t>(turn) % waits.size()] = now - std::min(arrival, now);
}

void TurnPace::StartOver() {
    waits.fill(never);
}

/// The turn that has waited least came latest. As long as even that one waited, all of them could begin earlier.
float TurnPace::Speed() const {
    constexpr int64_t needed = 30, most = 200;  // milliseconds; the highest speed is still hard to see
    const int64_t spare = *std::min_element(waits.begin(), waits.end()) - needed;
    return 1 + static_cast<float>(std::clamp<int64_t>(spare, 0, most)) / 1000.0f;
}
