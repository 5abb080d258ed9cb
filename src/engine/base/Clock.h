#pragma once

#include <cstdint>

namespace engine {

/// All the clocks. They advance with the frames; tests set each of them.
class Clock {
public:
    static constexpr float TickLength = 0.02f;

    static float FrameTime();  // seconds, at most 0.25
    static float Time();       // seconds since start, constant within a frame
    static int64_t FrameCount();
    static float TickTime();        // ticks x 0.02: runs while a match is paused, never goes back
    static int64_t Milliseconds();  // steady stopwatch, moving within a frame
    static int64_t Now();           // local date and time in 100 ns since the year 1; see Date.h

    static void SetFrameTime(float seconds);
    static void SetTime(double seconds);
    static void SetTickTime(double seconds);
    static void SetMilliseconds(int64_t value);  // stands still from then on, but for headless frames
    static void SetNow(int64_t ticks);           // likewise
    /// One frame has begun: every clock moves on by that much. Clocks that were not set by hand follow the real ones,
    /// unless `headless`.
    static void Advance(float seconds, bool headless);
    static void AdvanceTick();
    static void Reset();  // everything from its start, following the real clocks again
};

}  // namespace engine
