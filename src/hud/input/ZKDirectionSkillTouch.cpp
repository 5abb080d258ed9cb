/*
 * Collects a direction for a skill. The three entry methods all end in Open, which stores caster
 * and callback and starts the aim; Aim then keeps `direction` up to date and lays the shape along
 * it, and EndTouch answers with the last value. The variants differ in their entry method and in
 * ShapeScale.
 */
#include "hud/input/ZKDirectionSkillTouch.h"

#include "engine/scene/Values.h"
#include "hud/input/ZKTouchMaster.h"
#include "sim/ZKUnitEntity.h"

using engine::Vector3;

void ZKDirectionSkillTouch::Open(ZKUnitEntity* caster, CallbackSkillDirection callback) {
    unitEntity = caster;
    callBackFunction = std::move(callback);
    StartGettingData();
}

void ZKDirectionSkillTouch::GetDirectionForSkill(ZKUnitEntity* UnitEntity, CallbackSkillDirection Direction, float) {
    Open(UnitEntity, std::move(Direction));
}

void ZKFanShapedSkillTouch::GetFanShapedDirectionForSkill(ZKUnitEntity* UnitEntity,
                                                          CallbackSkillFanShapedDirection Direction, float DirScale) {
    // Read by ShapeScale while aiming: a scale of 2 gives a shape of 3.4, 1, 2.
    directionScale = DirScale;
    Open(UnitEntity, std::move(Direction));
}

void ZKQuadrangleSkillTouch::GetQuadrangleDirectionForSkill(ZKUnitEntity* UnitEntity,
                                                            CallbackSkillQuadrangleDirection Direction, float) {
    Open(UnitEntity, std::move(Direction));
}

void ZKDirectionSkillTouch::Aim(ZKTouchMaster& touches) {
    const Vector3 caster = CasterPosition();
    direction = CasterForward();
    if (Vector3 point; FindAimedPoint(touches, point)) direction = point - caster;
    // Flattened so that differences in height don't tilt the shape: (3, 2, 4) becomes (0.6, 0,
    // 0.8).
    if (touches.LandTouchHandler().CurrentTouchState() != ZKTouchEventHandler::TouchState::Invalid)
        direction = Vector3{direction.x, 0, direction.z}.Normalized();
    // The direction has to be final before this, since EndTouch hands out that field.
    if (TakeTouch(touches.LandTouchHandler())) return;
    Place(shape, caster + Vector3{0, 0.1f, 0}, ShapeScale(),
          engine::Quaternion::Look(direction, unitEntity->object->Rotation()));
}

void ZKDirectionSkillTouch::EndTouch() {
    // Copied, so that the function outlives its own call even if it replaces callBackFunction.
    if (const CallbackSkillDirection answer = callBackFunction) answer(direction);
    Close();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKDirectionSkillTouch() {
    engine::Describe<ZKDirectionSkillTouch>("ZKDirectionSkillTouch").Fields<&ZKDirectionSkillTouch::shape>();
    engine::Describe<ZKFanShapedSkillTouch>("ZKFanShapedSkillTouch").Base<ZKDirectionSkillTouch>();
    engine::Describe<ZKQuadrangleSkillTouch>("ZKQuadrangleSkillTouch").Base<ZKDirectionSkillTouch>();
}
