/*
 * Aims a skill at one unit, with a circle around the caster that shows the range. GetUnitForSkill
 * stores the question and opens the aim, Aim renews the target in each frame with a touch, and the
 * release accepted by TakeTouch leads to EndTouch, which calls back with the target or with none.
 */
#include "hud/input/ZKSingleTargetSkillTouch.h"

#include "engine/scene/Values.h"
#include "hud/input/ZKTouchMaster.h"
#include "sim/ZKGameWorld.h"

void ZKSingleTargetSkillTouch::GetUnitForSkill(ZKUnitEntity* UnitEntity, CallbackSkillTarget Callback,
                                               float RadiusSize) {
    unitEntity = UnitEntity;
    callBackFunction = std::move(Callback);
    rangeRad = RadiusSize;
    StartGettingData();
}

void ZKSingleTargetSkillTouch::Aim(ZKTouchMaster& touches) {
    Place(range, CasterPosition() + engine::Vector3{0, 0.3f, 0}, engine::One * rangeRad);
    const ZKObjectTouchHandler& picked = touches.ObjectTouchHandler();
    if (picked.CurrentTouchState() != ZKTouchEventHandler::TouchState::Invalid) {
        // The locked unit goes before the picked one. It must be read before TakeTouch, which
        // clears the lock when it answers.
        ZKUnitEntity* lockedOn = ZKGameWorld::Singleton()->SkillTarget;
        target = lockedOn ? lockedOn : picked.currentSelectedUnit.Get();
    }
    TakeTouch(picked);
}

void ZKSingleTargetSkillTouch::EndTouch() {
    // A copy is called, so an answer that replaces callBackFunction can't destroy the function
    // while it runs.
    if (const CallbackSkillTarget answer = callBackFunction) answer(target);
    Close();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKSingleTargetSkillTouch() {
    engine::Describe<ZKSingleTargetSkillTouch>("ZKSingleTargetSkillTouch").Fields<&ZKSingleTargetSkillTouch::range>();
}
