/*
 * Turns the touch and mouse calls of one press into touch states and into the EventScreenTouch
 * hooks that derived handlers override. Press, Move and Release serve finger and mouse alike and
 * share the last place, the summed movement and the elapsed time, from which Release decides
 * whether it was a tap. TakeLimits has to succeed first: both limits start at 0, and with them
 * nothing counts as a tap.
 */
#include "hud/input/ZKTouchEventHandler.h"

#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"

using engine::Ray;
using engine::Vector2;
using engine::Vector3;

bool ZKTouchEventHandler::TakeLimits(int16_t Settings::*range, float Settings::*time) {
    const auto& data = *ZKGlobalData::Singleton()->gameData;
    if (!data.isLoaded) return false;
    customTapSenseRange = data.settings.*range;
    time_CheckTapJitter = data.settings.*time;
    return initialized = true;
}

void ZKTouchEventHandler::OnMouseButtonDown(Vector3 position, const Ray& ray) {
    Press({position.x, position.y}, ray);
}
void ZKTouchEventHandler::OnMouseMoving(Vector3 position, const Ray& ray) {
    if (isMouseMoving) Move({position.x, position.y}, ray);
}
void ZKTouchEventHandler::OnMouseButtonUp(Vector3 position, const Ray& ray) {
    Release({position.x, position.y}, ray);
}

void ZKTouchEventHandler::Press(Vector2 position, const Ray& ray) {
    isMouseMoving = true;
    currentTouchState = TouchState::Begin;
    beforeTouchCoord = position;
    EventScreenTouchDown(position, ray);
    // The hook above runs before these lines, so inside it the origin, time and sum still hold
    // what was there before this press.
    originalTouchCoord = beforeTouchCoord;
    elapsedTouchTime = 0;
    accumulateTouchDelta = {};
}

/// After a reset the last place is infinitely far away. Then a handed-on finger moves here first, and what it adds up
/// to is no tap.
void ZKTouchEventHandler::Move(Vector2 position, const Ray& ray) {
    if (ZKUtility::EqualEpsilon(position.x, beforeTouchCoord.x) &&
        ZKUtility::EqualEpsilon(position.y, beforeTouchCoord.y)) {
        // beforeTouchCoord stays as it is here, so a very slow drift adds up until it counts as a
        // move.
        currentTouchState = TouchState::Steady;
        EventScreenTouchSteady(position, ray);
    } else {
        currentTouchState = TouchState::Moving;
        const Vector2 delta = position - beforeTouchCoord;
        EventScreenTouchMoved(position, ray, delta);
        beforeTouchCoord = position;
        accumulateTouchDelta += delta;
    }
    elapsedTouchTime += engine::Clock::FrameTime();
}

void ZKTouchEventHandler::Release(Vector2 position, const Ray& ray) {
    isMouseMoving = false;
    // Decided before the sums are cleared. Both sides are squared: with a range of 10, a sum of
    // {6, 8} gives 100, which isn't below 100, so it is no tap.
    const bool tapped =
        elapsedTouchTime < time_CheckTapJitter && Vector2::SqrLength(accumulateTouchDelta) < CurrentTapSenseRangeSqrt();
    elapsedTouchTime = 0;
    accumulateTouchDelta = {};
    currentTouchState = TouchState::Ended;
    EventScreenTouchUp(position, ray, tapped);
}

void ZKTouchEventHandler::Reset() {
    isMouseMoving = false;
    currentTouchState = TouchState::Invalid;
    beforeTouchCoord = originalTouchCoord = ZKUtility::INVALID_VECTOR2;
    elapsedTouchTime = 0;
}
