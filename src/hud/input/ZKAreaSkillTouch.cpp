/*
 * Shows a range circle around the caster and a disc where the skill will land, and reports the
 * chosen place. GetAreaForSkill stores the request and starts the base class's aiming; Aim then
 * moves and tints both parts, and EndTouch hands AreaPosition to the callback and closes.
 */
#include "hud/input/ZKAreaSkillTouch.h"

#include "engine/draw/Renderer.h"
#include "engine/scene/Values.h"
#include "hud/input/ZKTouchMaster.h"
#include "map/ZKTileMapManager.h"
#include "sim/ZKUnitEntity.h"
#include "ui/ScreenParts.h"

using engine::Vector3;

void ZKAreaSkillTouch::FirstShown() {  // by now the renderers have their paint
    areaRenderer = FindPart<engine::Renderer>(area, "SomePlane");
    rangeRenderer = FindPart<engine::Renderer>(range, "Circle");
    Tint(normalColor);
}

void ZKAreaSkillTouch::Tint(engine::Color color) {
    for (engine::Renderer* each : {areaRenderer.Get(), rangeRenderer.Get()})
        if (each) each->FirstMaterial()->colors["_TintColor"] = color;
}

void ZKAreaSkillTouch::GetAreaForSkill(ZKUnitEntity* UnitEntity, CallbackSkillArea Callback, float RadiusSize,
                                       float AreaRadiusSize, bool blockCheck) {
    unitEntity = UnitEntity;
    callBackFunction = std::move(Callback);
    rangeRad = RadiusSize;
    areaRad = AreaRadiusSize;
    blockTileCheck = blockCheck;
    StartGettingData();
}

static bool IsBlocked(Vector3 place) {
    ZKPointInt2 tile;
    ZKTileMapBase::GetTileIndexByRealPos(place, tile);
    return ZKTileUtil::IsLayerValuePositive(ZKTileMapManager::LAYER_TERRAIN_WALL | ZKTileMapManager::LAYER_STRUCTURE,
                                            tile.x, tile.y);
}

void ZKAreaSkillTouch::Aim(ZKTouchMaster& touches) {
    // The parts have radius 1, so the scale is the radius itself. The circle lies 0.03 above the
    // caster's position and the disc 0.1 above the aimed point.
    Place(range, CasterPosition() + Vector3{0, 0.03f, 0}, engine::One * rangeRad);
    // The aim starts at full range straight ahead of the caster, before FindAimedPoint is given
    // the touches.
    AreaPosition = CasterPosition() + CasterForward() * rangeRad;
    FindAimedPoint(touches, AreaPosition);
    // When the touch is taken, the disc is neither moved nor tinted any more in this call.
    if (TakeTouch(touches.LandTouchHandler())) return;
    Place(area, AreaPosition + Vector3{0, 0.1f, 0}, engine::One * areaRad);
    if (blockTileCheck) Tint(IsBlocked(AreaPosition) ? cancelColor : normalColor);
}

void ZKAreaSkillTouch::EndTouch() {
    // Tested before the height is set to 0, on the same point that Aim tinted. Without
    // blockTileCheck the answer is never a cancel.
    const bool isCancel = blockTileCheck && IsBlocked(AreaPosition);
    AreaPosition.y = 0;
    // Calls a copy, so the running function stays whole even if it asks for a new area and
    // callBackFunction is replaced.
    if (const CallbackSkillArea answer = callBackFunction) answer(AreaPosition, isCancel);
    Close();
}

void ZKAreaSkillTouch::EndGettingData() {
    ZKSkillUIBase::EndGettingData();
    AreaPosition = engine::Zero;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKAreaSkillTouch() {
    engine::Describe<ZKAreaSkillTouch>("ZKAreaSkillTouch").Fields<&ZKAreaSkillTouch::area, &ZKAreaSkillTouch::range>();
}
