#pragma once

#include <array>
#include <cstdint>

/// How fast the time of an online match runs: a little faster while its turns wait longer than the line's unevenness
/// asks for, since all of it comes on top of what the player's own orders take.
class TurnPace {
public:
    void Arrived(int turn, bool isAwaited);  // the match stood still for it
    void Begins(int turn);
    void StartOver();  // how long turns have waited so far says nothing any more
    float Speed() const;

private:
    std::array<int64_t, 32> arrivals{};  // milliseconds, by turn: the latest ones
    std::array<int64_t, 5> waits{};      // milliseconds, by turn: those of a second
};
