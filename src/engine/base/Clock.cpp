/*
 * Holds the game's clocks in two groups. Frame time, running time and the counts of frames and
 * ticks change only when `Advance`, `AdvanceTick` or a setter is called. The stopwatch and the
 * calendar clock are each a `FreeClock`, which reads the system until a setter or a headless frame
 * takes it over; `Reset` gives it back.
 */
#include "engine/base/Clock.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

namespace engine {

/// `steady_clock` stands still while the machine sleeps.
static int64_t RealMilliseconds() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return now.tv_sec * 1000 + now.tv_nsec / 1'000'000;
}

/// Local date and time in steps of 100 ns since the year 1.
static int64_t RealNow() {
    using namespace std::chrono;
    constexpr int64_t second = 10'000'000, until1970 = 62'135'596'800;
    auto now = system_clock::now().time_since_epoch();
    std::time_t seconds = duration_cast<std::chrono::seconds>(now).count();
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset from UTC, daylight saving included, turns the system's time into local time: at
    // UTC+1 it adds 3600 seconds.
    return duration_cast<nanoseconds>(now).count() / 100 + (until1970 + local.tm_gmtoff) * second;
}

/// A clock that follows the real one until it is set by hand. Read from any thread.
struct FreeClock {
    int64_t (*real)();
    double unitsPerSecond;
    std::atomic<bool> byHand = false;
    std::atomic<int64_t> value = 0;
    double rest = 0;  // of a unit, left over by frames

    int64_t Get() const { return byHand ? value.load() : real(); }
    void Set(int64_t next) {
        // The value goes in before the flag, so a thread that sees the flag also sees this value
        // or a later one.
        value = next;
        byHand = true;
        rest = 0;
    }
    void Advance(float seconds) {
        // The first headless frame starts from the real time; from then on only frames move the
        // clock.
        if (!byHand) Set(real());
        double units = seconds * unitsPerSecond + rest;
        // 0.02f is slightly below 0.02, so plain cutting would give 19 ms. Real fractions are
        // carried on: two frames of 16.7 ms add 16, then 17.
        auto whole = static_cast<int64_t>(units + 1e-4);  // 0.02f seconds are 20 ms
        rest = units - static_cast<double>(whole);
        value += whole;
    }
};

static struct {
    float frameTime = 0;
    double time = 0;
    int64_t frames = 0, ticks = 0;
} state;
static FreeClock milliseconds{RealMilliseconds, 1e3};
static FreeClock now{RealNow, 1e7};

float Clock::FrameTime() {
    return state.frameTime;
}
float Clock::Time() {
    return static_cast<float>(state.time);
}
int64_t Clock::FrameCount() {
    return state.frames;
}
float Clock::TickTime() {
    // Multiplying a whole count keeps rounding errors from adding up over many ticks.
    return static_cast<float>(static_cast<double>(state.ticks) * 0.02);
}
int64_t Clock::Milliseconds() {
    return milliseconds.Get();
}
int64_t Clock::Now() {
    return now.Get();
}

void Clock::SetFrameTime(float seconds) {
    state.frameTime = seconds;
}
void Clock::SetTime(double seconds) {
    state.time = seconds;
}
void Clock::SetTickTime(double seconds) {
    // Rounded, because a quotient just below a whole number would otherwise lose a tick; 1.5
    // seconds are tick 75.
    state.ticks = std::llround(seconds / 0.02);
}
void Clock::SetMilliseconds(int64_t value) {
    milliseconds.Set(value);
}
void Clock::SetNow(int64_t ticks) {
    now.Set(ticks);
}

void Clock::Advance(float seconds, bool headless) {
    state.frameTime = seconds;
    state.time += seconds;
    ++state.frames;
    if (!headless) return;
    milliseconds.Advance(seconds);
    now.Advance(seconds);
}

void Clock::AdvanceTick() {
    ++state.ticks;
}

void Clock::Reset() {
    state = {};
    // The old values may stay: they are ignored while the flag is off, and `Set` replaces them
    // before it turns the flag on.
    milliseconds.byHand = now.byHand = false;
    milliseconds.rest = now.rest = 0;
}

}  // namespace engine
