#pragma once

#include <cstdint>

/// A stopwatch whose speed can change: its scaled time decides how many steps are due.
class ZKCustomTime {
public:
    ZKCustomTime();  // starts

    void Start();
    void ChangeSpeed(float speed);  // 0 stands still
    void Pause();
    void Resume();
    float TimeSinceFromStart() const;  // scaled seconds
    float CalcTimeSinceFromSpeedModification() const;

    float timeSpeed = 1;
    float startedTime = 0;      // stopwatch seconds at the last change of speed
    float savedTimeSpeed = -1;  // before `Pause`
    float totalAccumulatedTime = 0;

private:
    float Elapsed() const;  // stopwatch seconds

    int64_t stopWatch = 0;  // milliseconds at creation
};
