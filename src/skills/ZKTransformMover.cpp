#include "skills/ZKTransformMover.h"

#include "data/ZKUtility.h"

void ZKTransformMover::SetTarget(engine::Object* target, engine::Vector3 newOffset, float shift) {
    attachedTarget = target;
    offset = newOffset;
    towardsCamera = shift;
}

void ZKTransformMover::SetTargetWithRotate(engine::Object* target, bool follows) {
    SetTarget(target);
    followRotate = follows;
}

void ZKTransformMover::Follow() {
    if (!attachedTarget) return;
    if (followRotate) {
        object->SetPosition(attachedTarget->Position());
        object->SetRotation(attachedTarget->Rotation());
        return;
    }
    const engine::Vector3 place = attachedTarget->Position() + offset;
    object->SetPosition(towardsCamera != 0 ? ZKUtility::TowardsCamera(place, towardsCamera) : place);
}
