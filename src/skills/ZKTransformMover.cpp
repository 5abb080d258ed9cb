/*
 * Moves its object in each late frame to a target's place plus an offset, or to the ground under a
 * unit.
 */
#include "skills/ZKTransformMover.h"

#include "data/ZKUtility.h"
#include "sim/ZKUnitEntity.h"
#include "skills/EasePicture.h"
#include "skills/SkillMoves.h"

void ZKTransformMover::SetTarget(engine::Object* target, engine::Vector3 newOffset, float shift) {
    attachedTarget = target;
    standing = nullptr;
    offset = newOffset;
    towardsCamera = shift;
}

void ZKTransformMover::SetTargetWithRotate(engine::Object* target, bool follows) {
    SetTarget(target);
    followRotate = follows;
}

void ZKTransformMover::SetGroundOf(ZKUnitEntity* unit, bool turns) {
    SetTargetWithRotate(unit->GetRenderingTransform(), turns);
    // Has to follow the call above: SetTarget clears `standing`, and Follow would then go by the
    // picture's own place.
    standing = unit;
}

void ZKTransformMover::Follow() {
    if (!attachedTarget) return;
    const engine::Vector3 place = standing ? OnGround(EasedPlace(*standing)) : attachedTarget->Position() + offset;
    // The shift towards the camera comes last, on top of either kind of place.
    object->SetPosition(towardsCamera != 0 ? ZKUtility::TowardsCamera(place, towardsCamera) : place);
    if (followRotate) object->SetRotation(attachedTarget->Rotation());
}
