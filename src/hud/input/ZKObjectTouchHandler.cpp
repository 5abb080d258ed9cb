/*
 * Picks a unit when a touch is released, by testing the ray against the colliders of the pickable
 * units in the entity manager's list. An exact hit wins; only while a skill is aimed does a miss
 * fall back to the unit closest beside the ray. The pick stays in currentSelectedUnit until the
 * next release that counts, while isHit lasts until Update or CheckEventAsUsed clears it.
 */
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
    const bool isAiming = !ZKClickLandAndMove::TargetSelecting();
    if (!tapped && !isAiming) return;
    // A tap that meets nobody clears the former pick, but doesn't set isHit.
    currentSelectedUnit = FindUnit(ray);
    if (!currentSelectedUnit && isAiming) currentSelectedUnit = FindUnitBeside(ray);
    if (currentSelectedUnit) isHit = true;
}

bool ZKObjectTouchHandler::IsPickable(ZKUnitEntity* unit) const {
    // The null test comes first because the callers pass the result of a cast. The criterion is
    // asked only about units that have a collider.
    return unit && unit->selfCollider && (!delegateObject || delegateObject(unit)) && unit->enableAnimation;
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
        if (!IsPickable(unit)) continue;
        engine::RayHit hit;
        if (!engine::Physics::Cast(*unit->selfCollider, ray, hit, longestRay)) continue;
        // Hits at floor height or below don't count.
        if (hit.point.y <= 0 || hit.distance >= distance) continue;
        nearest = unit;
        distance = hit.distance;
    }
    return nearest;
}

/// The unit within a fingertip of a tap: it walks while the finger comes. Skills aimed at a unit strike no turret.
ZKUnitEntity* ZKObjectTouchHandler::FindUnitBeside(const engine::Ray& ray) const {
    constexpr float fingertip = 1.5f;  // units
    ZKUnitEntity* nearest = nullptr;
    float distance = fingertip;
    const ZKEntityManager* entities = ZKEntityManager::Singleton();
    if (!entities) return nullptr;
    for (ZKEntityObject* entity : entities->contEntityList) {
        auto* unit = engine::As<ZKUnitEntity>(entity);
        if (!IsPickable(unit) || unit->IsStructure()) continue;
        const engine::Vector3 way = unit->object->Position() + unit->selfCollider->center - ray.origin;
        // The dot product is the part of the way that runs along the ray, provided the direction
        // has length 1; what remains is the distance square to it. For a way of (3, 4, 0) and a
        // direction of (0, 1, 0) that is 3, too far for a fingertip of 1.5.
        const float beside = engine::Distance(way, ray.direction * engine::Dot(way, ray.direction));
        if (beside >= distance) continue;
        nearest = unit;
        distance = beside;
    }
    return nearest;
}
