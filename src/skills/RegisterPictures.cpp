#include "engine/Renderer.h"
#include "engine/Values.h"
#include "skills/AnimateAlpha.h"
#include "skills/AnimationPlayer.h"
#include "skills/CombineSkinedMesh.h"
#include "skills/RegisterSkills.h"
#include "skills/SnapShot.h"
#include "skills/ZKCustomBillboard.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKUVAnimation.h"

using engine::Describe;

namespace engine {

template <>
struct EnumNames<ZKUVAnimation::LoopType> {
    using Type = ZKUVAnimation::LoopType;
    static constexpr std::pair<std::string_view, Type> all[] = {
        {"Normal", Type::Normal}, {"Clamp", Type::Clamp}, {"Pingpong", Type::Pingpong}};
};

}  // namespace engine

void RegisterPictures() {
    Describe<ZKMeshEffectContainer>("ZKMeshEffectContainer");
    Describe<ZKCustomBillboard>("ZKCustomBillboard")
        .Field<&ZKCustomBillboard::isTowardsCamera>("isTowardsCamera")
        .Field<&ZKCustomBillboard::scaleValue>("scaleValue");
    Describe<ZKUVAnimation>("ZKUVAnimation")
        .Field<&ZKUVAnimation::currentLoopType>("currentLoopType")
        .Field<&ZKUVAnimation::mFilters>("mFilters")
        .Field<&ZKUVAnimation::clipWidthCount>("clipWidthCount")
        .Field<&ZKUVAnimation::clipHeightCount>("clipHeightCount")
        .Field<&ZKUVAnimation::totalClipCount>("totalClipCount")
        .Field<&ZKUVAnimation::fps>("fps")
        .Field<&ZKUVAnimation::loopCount>("loopCount")
        .Field<&ZKUVAnimation::isAutoStart>("isAutoStart")
        .Field<&ZKUVAnimation::offRenderAfterAnimation>("offRenderAfterAnimation")
        .Field<&ZKUVAnimation::startFrame>("startFrame")
        .Field<&ZKUVAnimation::endFrame>("endFrame")
        .Field<&ZKUVAnimation::preloopDelay>("preloopDelay");
    Describe<CombineSkinedMesh>("CombineSkinedMesh").Field<&CombineSkinedMesh::weapon>("weapon");
    Describe<SnapShot>("SnapShot")
        .Field<&SnapShot::m_LiveTime>("m_LiveTime")
        .Field<&SnapShot::m_BirthInterval>("m_BirthInterval")
        .Field<&SnapShot::m_CanBirth>("m_CanBirth");
    Describe<AnimationPlayer::ObjectClipPair>("ObjectClipPair")
        .Field<&AnimationPlayer::ObjectClipPair::model>("model")
        .Field<&AnimationPlayer::ObjectClipPair::anim>("anim");
    Describe<AnimationPlayer>("AnimationPlayer")
        .Field<&AnimationPlayer::objectList>("objectList")
        .Field<&AnimationPlayer::isPlay>("isPlay");
    Describe<AnimateAlpha>("AnimateAlpha").Field<&AnimateAlpha::alpha>("alpha");
}
