#include "skills/EasePicture.h"

#include "engine/base/Clock.h"
#include "sim/ZKEntityObject.h"
#include "sim/ZKFixedUpdator.h"

using engine::Quaternion;

static constexpr float TurnsPerSecond = 10;

void EasePlace(ZKEntityObject& entity) {
    const ZKFixedUpdator* steps = ZKFixedUpdator::Singleton();
    if (!steps) return;
    entity.picturePath.Note(steps->stepsDone, entity.Position());
    entity.GetRenderingTransform()->SetPosition(entity.picturePath.At(steps->pictureTime.Moment()));
}

void EasePicture(ZKEntityObject& entity) {
    engine::Object* picture = entity.GetRenderingTransform();
    if (!picture) return;
    EasePlace(entity);
    const engine::Vector3 facing = entity.FacingDirection();
    const Quaternion now = picture->Rotation(), goal = Quaternion::Look({facing.x, 0, facing.z}, now);
    picture->SetRotation(engine::Slerp(now, goal, engine::Clock::FrameTime() * TurnsPerSecond));
}
