/*
 * Turns one finger's drag into a movement in pixels per frame, and the changing gap between two
 * fingers into zoom steps of the camera manager. Both gestures share currentMode: a press claims
 * the camera only when no mode is set, whereas ZoomBegin takes over from a drag. Moves and holds
 * are then ignored until ZoomEnd frees the mode and a new press claims it.
 */
#include "hud/input/ZKScreenTouchHandler.h"

#include "engine/base/Log.h"
#include "hud/input/ZKCameraManager.h"

using engine::Ray;
using engine::Vector2;

bool ZKScreenTouchHandler::Initialize() {
    engine::Log::Debug("ZKScreenTouchHandler takes its limits from the game data");
    return TakeLimits(&Settings::tapSenseRangeScreen, &Settings::checkTapJitterTimeScreen);
}

void ZKScreenTouchHandler::Update() {
    if (!initialized) Initialize();
    // A frame without a move event must show no movement, so the last delta is dropped here.
    deltaValue = {};
}

void ZKScreenTouchHandler::Reset() {
    ZKTouchEventHandler::Reset();
    currentScreenTouchState = SceenTouchState::Invalid;
}

void ZKScreenTouchHandler::EventScreenTouchDown(Vector2, const Ray&) {
    ChangeMode(Mode::MoveCamera);
    currentScreenTouchState = SceenTouchState::Down;
    deltaValue = {};
}

void ZKScreenTouchHandler::EventScreenTouchMoved(Vector2 position, const Ray&, Vector2 delta) {
    if (currentMode != Mode::MoveCamera) return;
    currentScreenTouchState = SceenTouchState::Moving;
    curPos = position;
    deltaValue = delta;
}

void ZKScreenTouchHandler::EventScreenTouchSteady(Vector2 position, const Ray&) {
    if (currentMode != Mode::MoveCamera) return;
    currentScreenTouchState = SceenTouchState::Steady;
    curPos = position;
    deltaValue = {};
}

void ZKScreenTouchHandler::EventScreenTouchUp(Vector2, const Ray&, bool) {
    currentScreenTouchState = SceenTouchState::Up;
    deltaValue = {};
}

// Two fingers --------------------------------------------------------------------------------------------------------

void ZKScreenTouchHandler::ZoomBegin(Vector2 first, Vector2 second) {
    currentMode = Mode::ZoomCamera;
    // Drops the touch state of a drag that was under way. The mode set above survives it.
    Reset();
    prevCoordForZoom_1 = first;
    prevCoordForZoom_2 = second;
}

void ZKScreenTouchHandler::ZoomProcess(Vector2 first, Vector2 second) {
    if (currentMode != Mode::ZoomCamera) return;
    // Only the larger gap matters, so squares do and no root is needed. Gaps of 3 and 5 pixels
    // compare as 9 and 25: the fingers spread, and the camera gets one ZoomIn, however far they
    // went.
    const float before = Vector2::SqrLength(prevCoordForZoom_1 - prevCoordForZoom_2);
    const float now = Vector2::SqrLength(first - second);
    if (before == now) return;
    if (ZKCameraManager* camera = ZKCameraManager::Singleton()) before < now ? camera->ZoomIn() : camera->ZoomOut();
    prevCoordForZoom_1 = first;
    prevCoordForZoom_2 = second;
}

void ZKScreenTouchHandler::ZoomEnd(Vector2 first, Vector2 second) {
    if (currentMode == Mode::ZoomCamera) {
        prevCoordForZoom_1 = first;
        prevCoordForZoom_2 = second;
    }
    // Done even if no zoom was running, so the next press can claim the camera in any case.
    Reset();
    ReleaseMode();
}
