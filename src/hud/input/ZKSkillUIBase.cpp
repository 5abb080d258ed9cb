/*
 * Runs the life of an aiming shape: StartGettingData opens it, LateFrame lets it aim once per
 * frame, and EndGettingData closes it and parks its parts out of view. Priority touches are
 * switched off in between, so each opened aim must be closed again. A shape's Aim passes its touch
 * to TakeTouch, which decides when the answer is due.
 */
#include "hud/input/ZKSkillUIBase.h"

#include "engine/base/Log.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "hud/input/ZKTouchMaster.h"
#include "sim/ZKGameWorld.h"

using engine::Vector3;
using TouchState = ZKTouchEventHandler::TouchState;

static constexpr Vector3 OutOfSight = ZKClickLandAndMove::OUT_OF_VIEW;

void ZKSkillUIBase::Loaded() {
    object->SetPosition(OutOfSight);
}

void ZKSkillUIBase::StartGettingData() {
    // The parts are checked before anything is switched, so a failed start leaves touches as they
    // were.
    for (const Part& part : Parts())
        if (!part) return engine::Log::Error("The aiming shape {0} lacks a part", object->name);
    ZKClickLandAndMove::SetPriorityTouchActive(false);
    isUIActive = true;
}

void ZKSkillUIBase::EndGettingData() {
    ZKClickLandAndMove::SetPriorityTouchActive(true);
    // A missing part is tolerated here, because TurnOffAll also closes shapes that never opened.
    for (const Part& part : Parts())
        if (part) part->SetPosition(OutOfSight);
    isClickPushed = isUIActive = false;
}

void ZKSkillUIBase::LateFrame() {
    if (!isUIActive) return;
    ZKTouchMaster* touches = ZKTouchMaster::Singleton();
    // Caster or world may go while the aim is open. Closing gives the touches back without
    // answering the skill, and lets Aim use both unchecked.
    if (!unitEntity || !ZKGameWorld::Singleton()) return EndGettingData();
    if (touches) Aim(*touches);
}

// For the shapes -----------------------------------------------------------------------------------------------------

Vector3 ZKSkillUIBase::CasterPosition() const {
    return unitEntity->object->Position();
}
Vector3 ZKSkillUIBase::CasterForward() const {
    return unitEntity->object->Forward();
}

bool ZKSkillUIBase::FindAimedPoint(ZKTouchMaster& touches, Vector3& point) const {
    const ZKLandTouchHandler& land = touches.LandTouchHandler();
    if (land.CurrentTouchState() == TouchState::Invalid) return false;
    const ZKUnitEntity* lockedOn = ZKGameWorld::Singleton()->SkillTarget;
    if (!lockedOn && !isClickPushed) return false;
    point = lockedOn ? lockedOn->Position() : land.hittedPosition;
    return true;
}

bool ZKSkillUIBase::TakeTouch(const ZKTouchEventHandler& touch) {
    if (touch.CurrentTouchState() == TouchState::Invalid) return false;
    // With a press, a hold and a release, the press arms, the hold changes nothing and the release
    // answers. A release that is the first touch seen only arms.
    if (!isClickPushed || touch.CurrentTouchState() != TouchState::Ended) {
        isClickPushed = true;
        return false;
    }
    // Cleared before the answer, so a shape must have taken its target from the lock by now.
    ZKGameWorld::Singleton()->SkillTarget = nullptr;
    EndTouch();
    return true;
}

void ZKSkillUIBase::Close() {
    if (ZKTouchMaster* touches = ZKTouchMaster::Singleton()) touches->LandTouchHandler().CheckEventAsUsed();
    EndGettingData();
}

void ZKSkillUIBase::Place(engine::Object* part, Vector3 position, Vector3 scale, engine::Quaternion turn) {
    part->SetPosition(position);
    part->SetRotation(turn);
    part->SetLocalScale(scale);
}
