#pragma once

#include "data/ZKUtility.h"
#include "engine/system/Input.h"

/// Follows one press on the battlefield, by finger or mouse, and keeps its outcome for those who read it after the
/// frame's updates. Base of the handlers for the ground, for units and for the screen.
class ZKTouchEventHandler {
public:
    enum class Type { Invalid, ScreenHandler, LandHandler, ObjectHandler };
    enum class TouchState { Invalid, Begin, Moving, Steady, Ended };

    virtual ~ZKTouchEventHandler() = default;

    virtual bool Initialize() { return false; }  // true once the limits of a tap are known
    virtual void Update() {}                     // every frame, before anything of that frame arrives

    virtual void OnTouchBegin(const engine::Touch& touch, const engine::Ray& ray) { Press(touch.position, ray); }
    virtual void OnTouchMoving(const engine::Touch& touch, const engine::Ray& ray) { Move(touch.position, ray); }
    virtual void OnTouchEnd(const engine::Touch& touch, const engine::Ray& ray) { Release(touch.position, ray); }
    virtual void OnMouseButtonDown(engine::Vector3 position, const engine::Ray& ray);
    virtual void OnMouseMoving(engine::Vector3 position, const engine::Ray& ray);  // nothing unless it is pressed
    virtual void OnMouseButtonUp(engine::Vector3 position, const engine::Ray& ray);
    virtual void Reset();

    virtual void EventScreenTouchDown(engine::Vector2, const engine::Ray&) {}
    virtual void EventScreenTouchSteady(engine::Vector2, const engine::Ray&) {}
    virtual void EventScreenTouchMoved(engine::Vector2, const engine::Ray&, engine::Vector2 /* delta */) {}
    virtual void EventScreenTouchUp(engine::Vector2, const engine::Ray&, bool /* tapped */) {}

    TouchState CurrentTouchState() const { return currentTouchState; }
    void SetCurrentTouchState(TouchState state) { currentTouchState = state; }
    /// A press is in progress. A button that hands its finger on sets this, so that the moves arrive here.
    bool IsControlMoving() const { return isMouseMoving; }
    void SetIsControlMoving(bool on) { isMouseMoving = on; }
    float CurrentTapSenseRangeSqrt() const { return customTapSenseRange * customTapSenseRange; }

    Type type = Type::Invalid;
    TouchState currentTouchState = TouchState::Invalid;
    bool isMouseMoving = false;
    engine::Vector2 beforeTouchCoord;      // pixels: at the last press or move
    engine::Vector2 originalTouchCoord;    // at the press
    float elapsedTouchTime = 0;            // seconds
    engine::Vector2 accumulateTouchDelta;  // from the press to now
    float customTapSenseRange = 0;         // a tap moves less, in pixels,
    float time_CheckTapJitter = 0;         // and is shorter, in seconds
    bool initialized = false;              // both are known

protected:
    using Settings = ZKGameDataDefine::Settings;
    bool TakeLimits(int16_t Settings::*range, float Settings::*time);  // false before the settings are loaded

private:
    void Press(engine::Vector2 position, const engine::Ray& ray);
    void Move(engine::Vector2 position, const engine::Ray& ray);
    void Release(engine::Vector2 position, const engine::Ray& ray);
};
