/*
 * Holds the state of the camera gestures: which of them owns the camera, how the single touch
 * stands and moves, and where the two zooming fingers were last. A zoom runs from ZoomBegin
 * through ZoomProcess to ZoomEnd, and ZoomProcess does nothing unless the zoom mode is set.
 */
#pragma once

#include "hud/input/ZKTouchEventHandler.h"

/// How far the player drags over the screen: moves the camera. Two fingers zoom.
class ZKScreenTouchHandler : public ZKTouchEventHandler {
public:
    enum class SceenTouchState { Invalid, Down, Moving, Steady, Up };
    enum class Mode { None, MoveCamera, ZoomCamera };

    ZKScreenTouchHandler() { type = Type::ScreenHandler; }

    bool Initialize() override;
    void Update() override;
    void Reset() override;
    void EventScreenTouchDown(engine::Vector2 position, const engine::Ray& ray) override;
    void EventScreenTouchSteady(engine::Vector2 position, const engine::Ray& ray) override;
    void EventScreenTouchMoved(engine::Vector2 position, const engine::Ray& ray, engine::Vector2 delta) override;
    void EventScreenTouchUp(engine::Vector2 position, const engine::Ray& ray, bool tapped) override;

    void ChangeMode(Mode mode) {  // only from none to another one
        // A press during a zoom therefore can't turn it into a drag; ReleaseMode has to come
        // first.
        if (currentMode == Mode::None) currentMode = mode;
    }
    void ReleaseMode() { currentMode = Mode::None; }
    Mode CurrentMode() const { return currentMode; }
    engine::Vector2 DeltaValue() const { return deltaValue; }

    // Two fingers on the screen.
    void ZoomBegin(engine::Vector2 first, engine::Vector2 second);
    void ZoomProcess(engine::Vector2 first, engine::Vector2 second);
    void ZoomEnd(engine::Vector2 first, engine::Vector2 second);

    // Set by moves and holds but not by the press, so until then it keeps the former touch's
    // position.
    engine::Vector2 curPos;
    engine::Vector2 deltaValue;  // pixels in this frame
    SceenTouchState currentScreenTouchState = SceenTouchState::Invalid;
    Mode currentMode = Mode::None;
    // ZoomEnd leaves the last positions here, so they don't tell whether a zoom is running;
    // currentMode does.
    engine::Vector2 prevCoordForZoom_1 = ZKUtility::INVALID_VECTOR2, prevCoordForZoom_2 = ZKUtility::INVALID_VECTOR2;
};
