/*
 * Lets the player choose a point on the ground for a skill. GetInfoForSkill stores caster,
 * callback and sizes and starts the aim; Aim then redraws the circle, the arrow and the bar around
 * the touched point, and the release passes that point to the callback and closes.
 */
#include "hud/input/ZKFlareCurtainTouch.h"

#include "engine/scene/Values.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "hud/input/ZKTouchMaster.h"
#include "sim/ZKUnitEntity.h"

using engine::Vector3;
using TouchState = ZKTouchEventHandler::TouchState;

static constexpr Vector3 AboveGround{0, 0.1f, 0};

void ZKFlareCurtainTouch::GetInfoForSkill(ZKUnitEntity* UnitEntity, AreaCollected Callback, float RadiusSize,
                                          float Length) {
    unitEntity = UnitEntity;
    callBackFunction = std::move(Callback);
    rangeRad = RadiusSize;
    length = Length;
    StartGettingData();
}

/// Unlike the other shapes it stays with the finger when the aim is locked onto a unit.
void ZKFlareCurtainTouch::Aim(ZKTouchMaster& touches) {
    const Vector3 caster = CasterPosition();
    Place(range, caster + Vector3{0, 0.03f, 0}, engine::One * rangeRad);
    const ZKLandTouchHandler& land = touches.LandTouchHandler();
    const Vector3 point = land.hittedPosition, way = point - caster;
    switch (land.CurrentTouchState()) {
        case TouchState::Invalid:
            return;
        case TouchState::Ended:
            // A release counts only after a pass with the finger down has set isClickPushed, so
            // one left over from an earlier touch gives no answer.
            if (!isClickPushed) return;
            if (const AreaCollected answer = callBackFunction) answer(point);
            return Close();
        default:
            break;
    }
    const engine::Quaternion turn = engine::Quaternion::Look(Vector3{way.x, 0, way.z}.Normalized(), {});
    if (arrow) {
        const Vector3 scale = arrow->LocalScale();
        // The arrow has length 1, so the distance serves as its scale: a point (3, 0, 4) away
        // gives 5.
        Place(arrow, caster + AboveGround, {scale.x, scale.y, way.Length()}, turn);
    }
    const Vector3 scale = lengthBar->LocalScale();
    Place(lengthBar, point + AboveGround, {length, scale.y, scale.z}, turn);
    isClickPushed = true;
}

void ZKFlareCurtainTouch::EndGettingData() {
    ZKSkillUIBase::EndGettingData();
    // The arrow isn't among Parts, so it is put out of view separately.
    if (arrow) arrow->SetPosition(ZKClickLandAndMove::OUT_OF_VIEW);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKFlareCurtainTouch() {
    engine::Describe<ZKFlareCurtainTouch>("ZKFlareCurtainTouch")
        .Fields<&ZKFlareCurtainTouch::arrow, &ZKFlareCurtainTouch::range, &ZKFlareCurtainTouch::lengthBar>();
}
