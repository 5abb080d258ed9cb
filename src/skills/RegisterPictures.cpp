#include "engine/draw/Renderer.h"
#include "engine/scene/Values.h"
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
        .Fields<&ZKCustomBillboard::isTowardsCamera, &ZKCustomBillboard::scaleValue>();
    Describe<ZKUVAnimation>("ZKUVAnimation")
        .Fields<&ZKUVAnimation::currentLoopType, &ZKUVAnimation::mFilters, &ZKUVAnimation::clipWidthCount,
                &ZKUVAnimation::clipHeightCount, &ZKUVAnimation::totalClipCount, &ZKUVAnimation::fps,
                &ZKUVAnimation::loopCount, &ZKUVAnimation::isAutoStart, &ZKUVAnimation::offRenderAfterAnimation,
                &ZKUVAnimation::startFrame, &ZKUVAnimation::endFrame, &ZKUVAnimation::preloopDelay>();
    Describe<CombineSkinedMesh>("CombineSkinedMesh").Fields<&CombineSkinedMesh::weapon>();
    Describe<SnapShot>("SnapShot").Fields<&SnapShot::m_LiveTime, &SnapShot::m_BirthInterval, &SnapShot::m_CanBirth>();
    Describe<AnimationPlayer::ObjectClipPair>("ObjectClipPair")
        .Fields<&AnimationPlayer::ObjectClipPair::model, &AnimationPlayer::ObjectClipPair::anim>();
    Describe<AnimationPlayer>("AnimationPlayer").Fields<&AnimationPlayer::objectList, &AnimationPlayer::isPlay>();
    Describe<AnimateAlpha>("AnimateAlpha").Fields<&AnimateAlpha::alpha>();
}
