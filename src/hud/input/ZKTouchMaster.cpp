/*
 * Picks one pointer per frame, the followed finger or, with no touches at all, the mouse, and
 * passes its press, moves and release to the ground, unit and screen handlers. Frame updates the
 * handlers first, drops a finger that has vanished, and then goes through ProcessTouch or
 * ProcessMouse to Press, Move, Release or Cancel. curTouch, touchOnWidget and pressedWidget carry
 * the state from frame to frame; a press that begins on a widget is kept from the handlers. HandOn
 * is the way round that: it lets a button's finger go on as an aim on ground and units.
 */
#include "hud/input/ZKTouchMaster.h"

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Touches.h"
#include "engine/system/Phone.h"
#include "hud/battle/UIButton_Player.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"

using engine::Input;
using engine::Touch;
using engine::TouchPhase;
using engine::Vector2;
using engine::Vector3;
using Handler = ZKTouchEventHandler;

UIJoystick* ZKTouchMaster::Pad() {
    const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
    return scene && scene->inputEvent ? scene->inputEvent->JoyStick() : nullptr;
}

bool ZKTouchMaster::IsPadHeld() {
    const UIJoystick* pad = Pad();
    // A finger that rests on the pad without pushing it off zero doesn't count as holding it.
    return pad && pad->position != Vector2{};
}

void ZKTouchMaster::Loaded() {
    *singleton = this;
}

/// A finger, or the mouse: the handlers have operations for each.
struct ZKTouchMaster::Pointer {
    // The order of these members matters: position is worked out from finger, and ray from
    // position, whenever a Pointer is made.
    const Touch* finger;  // null: the mouse
    Vector2 position = finger ? finger->position : Input::MousePosition();
    engine::Ray ray = Towards(position);

    static engine::Ray Towards(Vector2 pixels) {
        const engine::Camera* camera = engine::Camera::Main();
        // Without a main camera the handlers still get a ray, a fixed one that doesn't depend on
        // the pixels.
        return camera ? camera->ThroughScreen(pixels) : engine::Ray{engine::Zero, engine::Up};
    }
    engine::Object* Widget() const {
        // The interface knows the mouse as touch -1.
        const engine::Component* control = engine::Touches::Under(finger ? finger->id : -1);
        return control ? control->object : nullptr;
    }
    /// A champion's portrait below the pointer while a skill is being aimed.
    UIButton_Player* AimedPortrait() const {
        const engine::Object* widget = ZKClickLandAndMove::TargetSelecting() ? nullptr : Widget();
        return widget ? widget->Get<UIButton_Player>() : nullptr;
    }
    void Begin(Handler& handler) const {
        finger ? handler.OnTouchBegin(*finger, ray) : handler.OnMouseButtonDown({position.x, position.y, 0}, ray);
    }
    void Move(Handler& handler) const {
        finger ? handler.OnTouchMoving(*finger, ray) : handler.OnMouseMoving({position.x, position.y, 0}, ray);
    }
    void End(Handler& handler) const {
        finger ? handler.OnTouchEnd(*finger, ray) : handler.OnMouseButtonUp({position.x, position.y, 0}, ray);
    }
};

bool ZKTouchMaster::Initialize() {
    if (!uiCamera) uiCamera = engine::Camera::Interface();
    if (!uiCamera) {
        engine::Log::Debug("Camera Componet not found!!!!!");
        return false;
    }
    // Stops at the first handler that isn't ready. Frame tries again the next time, so the
    // handlers before it can be initialised more than once.
    return landHandler.Initialize() && objectHandler.Initialize() && screenHandler.Initialize();
}

void ZKTouchMaster::Frame() {
    if (!initialized && !(initialized = Initialize()))
        return engine::Log::Debug("TouchMaster Initialize failed!!!!!!!");
    landHandler.Update();
    objectHandler.Update();
    screenHandler.Update();
    // This comes before the mouse branch, so that the mouse never takes over while a vanished
    // finger still counts as followed.
    if (curTouch >= 0 && !Input::FindTouch(curTouch)) Cancel();
    if (Input::Touches().empty()) return ProcessMouse();
    const Touch* touch = FindTouch();
    touch ? ProcessTouch(*touch) : Cancel();
}

/// The one that is followed. While there is none, or it only rests on a button, the next that comes down beside the
/// pad's takes its place.
const Touch* ZKTouchMaster::FindTouch() const {
    const UIJoystick* pad = Pad();
    // Example: finger 3 rests on a button and finger 5 comes down. 5 is returned at once and
    // ProcessTouch makes it the followed one. Had the button handed 3 on, isFree would be false
    // and 3 would stay.
    const bool isFree = curTouch < 0 || (touchOnWidget && !IsHandedOn());
    const Touch* followed = nullptr;
    for (const Touch& touch : Input::Touches()) {
        if (touch.id == curTouch) followed = &touch;
        const bool isPads = pad && touch.id == pad->touchId;
        if (isFree && !isPads && touch.id != curTouch && touch.phase == TouchPhase::Began) return &touch;
    }
    return followed;
}

void ZKTouchMaster::HandOn(int finger) {
    // Ends whatever was followed and sets curTouch to -1, which is where it stays if the finger
    // isn't found; the Pointer below then stands for the mouse. The reset also puts the handlers'
    // last place out of reach, so their first Move is a real move. Both flags are needed for
    // IsHandedOn. The screen handler is left out, so an aiming finger doesn't drag the camera.
    Cancel();
    touchOnWidget = true;
    const Touch* touch = Input::FindTouch(finger);
    if (touch) curTouch = finger;
    for (Handler* handler : {static_cast<Handler*>(&landHandler), static_cast<Handler*>(&objectHandler)}) {
        handler->SetIsControlMoving(true);
        Pointer{touch}.Move(*handler);
    }
}

void ZKTouchMaster::ProcessTouch(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) {
        curTouch = touch.id;
        return Press({&touch});
    }
    if (curTouch < 0) return;
    if (touch.phase == TouchPhase::Canceled) return Cancel();
    if (touch.phase != TouchPhase::Ended) return void(Move({&touch}));
    // Freed before the release, so nothing that Release sets off still finds this finger as the
    // followed one.
    curTouch = -1;
    Release({&touch});
}

void ZKTouchMaster::ProcessMouse() {
    const Pointer mouse{nullptr};
    if (Input::MouseDown()) {
        // The mode has to be set before Press, which hands the press to the screen handler.
        screenHandler.ReleaseMode();
        screenHandler.ChangeMode(ZKScreenTouchHandler::Mode::MoveCamera);
        Press(mouse);
    } else if (Input::MouseUp()) {
        Input::MouseLost() ? Cancel() : Release(mouse);
    } else if (!Move(mouse)) {
        return;
    }
    ProcessWheel();
}

void ZKTouchMaster::ProcessWheel() {
    const float notches = Input::Wheel();
    if (notches == 0) return;
    screenHandler.ReleaseMode();
    screenHandler.ChangeMode(ZKScreenTouchHandler::Mode::ZoomCamera);
    if (ZKCameraManager* camera = ZKCameraManager::Singleton()) notches > 0 ? camera->ZoomIn() : camera->ZoomOut();
}

void ZKTouchMaster::Press(const Pointer& pointer) {
    pressedWidget = pointer.Widget();
    touchOnWidget = pressedWidget != nullptr;
    if (touchOnWidget) {
        // The handlers only learn that something has begun. They aren't put into a press, so the
        // next Move resets them unless the button hands its finger on.
        landHandler.SetCurrentTouchState(Handler::TouchState::Begin);
        objectHandler.SetCurrentTouchState(Handler::TouchState::Begin);
        return;
    }
    pointer.Begin(landHandler);
    pointer.Begin(objectHandler);
    pointer.Begin(screenHandler);
}

bool ZKTouchMaster::Move(const Pointer& pointer) {
    // A portrait that accepts the aim ends the move here and leaves SkillTarget alone. Every other
    // move clears it, so no target is kept once the pointer is elsewhere.
    if (UIButton_Player* portrait = pointer.AimedPortrait(); portrait && portrait->SetTarget()) return false;
    if (ZKGameWorld* world = ZKGameWorld::Singleton()) world->SkillTarget = nullptr;
    // A handler without a press in progress is reset, so what a release left in it lasts only
    // until the next Move.
    for (Handler* handler : {static_cast<Handler*>(&landHandler), static_cast<Handler*>(&objectHandler)})
        handler->IsControlMoving() ? pointer.Move(*handler) : handler->Reset();
    if (screenHandler.IsControlMoving()) {
        pointer.Move(screenHandler);
    } else {
        screenHandler.ReleaseMode();
        screenHandler.Reset();
    }
    return true;
}

void ZKTouchMaster::Release(const Pointer& pointer) {
    UIButton_Player* portrait = pointer.AimedPortrait();
    // A portrait on which the press began is a button that has been clicked already.
    if (portrait && portrait->object != pressedWidget) portrait->OnClick();
    // The portrait's click comes first, because a press that began on a skill button may still end
    // on a portrait.
    if (touchOnWidget) return StopTouch();
    pointer.End(landHandler);
    pointer.End(objectHandler);
    pointer.End(screenHandler);
}

/// No finger is followed, or it has gone without a release: nothing is tapped, no aim is answered.
void ZKTouchMaster::Cancel() {
    curTouch = -1;
    if (ZKGameWorld* world = ZKGameWorld::Singleton()) world->SkillTarget = nullptr;
    StopTouch();
    screenHandler.ReleaseMode();
}

void ZKTouchMaster::StopTouch() {
    landHandler.Reset();
    objectHandler.Reset();
    screenHandler.Reset();
}

void ZKTouchMaster::ProcessInputTouch2() {
    const auto& touches = Input::Touches();
    // With any other number of fingers, one included, every call resets all three handlers.
    if (touches.size() != 2) return StopTouch();
    const Vector2 first = touches[0].position, second = touches[1].position;
    const auto either = [&](TouchPhase phase) { return touches[0].phase == phase || touches[1].phase == phase; };
    // Begins whenever the mode isn't zooming yet. After that the zoom follows only frames in which
    // both fingers moved; if one rests, nothing changes until both move again.
    if (screenHandler.CurrentMode() != ZKScreenTouchHandler::Mode::ZoomCamera) screenHandler.ZoomBegin(first, second);
    if (touches[0].phase == TouchPhase::Moved && touches[1].phase == TouchPhase::Moved)
        screenHandler.ZoomProcess(first, second);
    if (either(TouchPhase::Ended) || either(TouchPhase::Canceled)) screenHandler.ZoomEnd(first, second);
}

// Screen points ------------------------------------------------------------------------------------------------------

Vector2 ZKTouchMaster::GetCurrentInputCoord2() {
    if (!engine::Device::Handheld()) return Input::MousePosition();
    return Input::Touches().empty() ? Vector2() : Input::Touches()[0].position;
}

Vector3 ZKTouchMaster::GetCurrentInputCoord3() {
    const bool isMissing = engine::Device::Handheld() && Input::Touches().empty();
    const Vector2 point = isMissing ? ZKUtility::INVALID_VECTOR2 : GetCurrentInputCoord2();
    return {point.x, point.y, 0};
}

Vector2 ZKTouchMaster::GetCurrentTouchCoord2(int index) {
    const auto& touches = Input::Touches();
    // Tested before the cast, since a negative index would become a huge unsigned one. With two
    // touches, 0 and 1 are valid.
    const bool isThere = index >= 0 && index < static_cast<int>(touches.size());
    return isThere ? touches[static_cast<size_t>(index)].position : ZKUtility::INVALID_VECTOR2;
}

Vector3 ZKTouchMaster::GetCurrentTouchCoord3(int index) {
    const Vector2 point = GetCurrentTouchCoord2(index);
    return ZKUtility::IsInfinity(point) ? ZKUtility::INVALID_VECTOR3 : Vector3{point.x, point.y, 0};
}
