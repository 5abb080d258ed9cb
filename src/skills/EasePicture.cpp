#include "skills/EasePicture.h"

#include "engine/base/Clock.h"
#include "sim/ZKEntityObject.h"

using engine::Quaternion;

static constexpr float TurnsPerSecond = 10;

void EasePlace(const ZKEntityObject& entity) {
    engine::Object* picture = entity.GetRenderingTransform();
    picture->SetPosition(engine::Slerp(entity.Position(), picture->Position(), engine::Clock::FrameTime()));
}

void EasePicture(const ZKEntityObject& entity) {
    engine::Object* picture = entity.GetRenderingTransform();
    if (!picture) return;
    EasePlace(entity);
    const engine::Vector3 facing = entity.FacingDirection();
    const Quaternion now = picture->Rotation(), goal = Quaternion::Look({facing.x, 0, facing.z}, now);
    picture->SetRotation(engine::Slerp(now, goal, engine::Clock::FrameTime() * TurnsPerSecond));
}
