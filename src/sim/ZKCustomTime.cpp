/*
 * Measures scaled time in stretches of constant speed: finished stretches are summed up, and the
 * current one is worked out when asked for. Ten seconds at speed 1 and four at 1.5 make 16.
 */
#include "sim/ZKCustomTime.h"

#include <utility>

#include "engine/base/Clock.h"

ZKCustomTime::ZKCustomTime() : stopWatch(engine::Clock::Milliseconds()) {}

float ZKCustomTime::Elapsed() const {
    return static_cast<float>(engine::Clock::Milliseconds() - stopWatch) / 1000.0f;
}

void ZKCustomTime::Start() {
    startedTime = Elapsed();
}

void ZKCustomTime::ChangeSpeed(float speed) {
    // The stretch so far must be added at the old speed, before speed and start are replaced.
    totalAccumulatedTime += CalcTimeSinceFromSpeedModification();
    timeSpeed = speed;
    startedTime = Elapsed();
}

void ZKCustomTime::Pause() {
    // A second `Pause` must not save the 0 of the first; a negative value means that nothing is
    // saved.
    if (savedTimeSpeed < 0) savedTimeSpeed = timeSpeed;
    ChangeSpeed(0);
}

void ZKCustomTime::Resume() {
    if (savedTimeSpeed >= 0) ChangeSpeed(std::exchange(savedTimeSpeed, -1.0f));
}

float ZKCustomTime::CalcTimeSinceFromSpeedModification() const {
    return timeSpeed * (Elapsed() - startedTime);
}

float ZKCustomTime::TimeSinceFromStart() const {
    return totalAccumulatedTime + CalcTimeSinceFromSpeedModification();
}
