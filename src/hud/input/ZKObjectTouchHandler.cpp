#include "hud/input/ZKObjectTouchHandler.h"

#include "engine/base/Log.h"
#include "engine/scene/Physics.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKUnitEntity.h"

bool ZKObjectTouchHandler::Initialize() {
    engine::Log::Debug("ZKObjectTouchHandler takes its limits from the game data");
    return TakeLimits(&Settings::tapSenseRangeObject, &Settings::checkTapJitterTimeObject);
}

void ZKObjectTouchHandler::Update() {
    if (!initialized) Initialize();
    isHit = false;
}

/// While a skill is aimed every release picks, a tap or not.
void ZKObjectTouchHandler::EventScreenTouchUp(engine::Vector2, const engine::Ray& ray, bool tapped) {
    if (!tapped && ZKClickLandAndMove::TargetSelecting()) return;
    currentSelectedUnit = FindUnit(ray);
    if (currentSelectedUnit) isHit = true;
}

/// The nearest one along the ray; of equally near ones the first.
ZKUnitEntity* ZKObjectTouchHandler::FindUnit(const engine::Ray& ray) const {
    constexpr float longestRay = 100;
    ZKUnitEntity* nearest = nullptr;
    float distance = 1000;
    const ZKEntityManager* entities = ZKEntityManager::Singleton();
    if (!entities) return nullptr;
    for (ZKEntityObject* entity : entities->contEntityList) {
        auto* unit = engine::As<ZKUnitEntity>(entity);
        if (!unit || !unit->selfCollider || (delegateObject && !delegateObject(unit)) || !unit->enableAnimation)
            continue;
        engine::RayHit hit;
        if (!engine::Physics::Cast(*unit->selfCollider, ray, hit, longestRay)) continue;
        if (hit.point.y <= 0 || hit.distance >= distance) continue;
        nearest = unit;
        distance = hit.distance;
    }
    return nearest;
}
