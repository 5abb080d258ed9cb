/*
 * Draws an entity between simulation steps: each call notes the current position under the number
 * of steps done, then reads the path at the picture's own moment. Without the updator the plain
 * position is returned and the picture isn't moved.
 */
#include "skills/EasePicture.h"

#include "engine/base/Clock.h"
#include "sim/ZKEntityObject.h"
#include "sim/ZKFixedUpdator.h"

using engine::Quaternion;

static constexpr float TurnsPerSecond = 10;

engine::Vector3 EasedPlace(ZKEntityObject& entity) {
    const ZKFixedUpdator* steps = ZKFixedUpdator::Singleton();
    if (!steps) return entity.Position();
    entity.picturePath.Note(steps->stepsDone, entity.Position());
    return entity.picturePath.At(steps->pictureTime.Moment());
}

void EasePlace(ZKEntityObject& entity) {
    if (ZKFixedUpdator::Singleton()) entity.GetRenderingTransform()->SetPosition(EasedPlace(entity));
}

void EasePicture(ZKEntityObject& entity) {
    engine::Object* picture = entity.GetRenderingTransform();
    if (!picture) return;
    EasePlace(entity);
    const engine::Vector3 facing = entity.FacingDirection();
    const Quaternion now = picture->Rotation(), goal = Quaternion::Look({facing.x, 0, facing.z}, now);
    // A frame of 0.02 s covers 0.02 * 10 = a fifth of the remaining turn, so it slows towards the
    // goal.
    picture->SetRotation(engine::Slerp(now, goal, engine::Clock::FrameTime() * TurnsPerSecond));
}
