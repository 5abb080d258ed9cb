/*
 * Turns touches into points on the battlefield's floor by casting the touch ray against one box
 * collider. Press, hold, move and release write the same hittedPosition, and a ray that misses
 * leaves the last point as it was. A tap's release sets isHit, which the next Update clears, so it
 * has to be read in between.
 */
#include "hud/input/ZKLandTouchHandler.h"

#include "hud/input/ZKCalculateScreenToWorldRatio.h"

using engine::Ray;
using engine::Vector2;
using engine::Vector3;

bool ZKLandTouchHandler::Initialize() {
    return TakeLimits(&Settings::tapSenseRangeLand, &Settings::checkTapJitterTimeLand);
}

void ZKLandTouchHandler::Update() {
    if (!initialized) Initialize();
    isHit = false;
}

bool ZKLandTouchHandler::FindPoint(const Ray& ray, Vector3& point) {
    if (!floorCollider) floorCollider = ZKCalculateScreenToWorldRatio::Floor();
    engine::RayHit hit;
    if (!floorCollider || !engine::Physics::Cast(*floorCollider, ray, hit, SENSE_LAND_DISTANCE)) return false;
    point = {hit.point.x, 0, hit.point.z};
    return true;
}

void ZKLandTouchHandler::EventScreenTouchDown(Vector2, const Ray& ray) {
    if (!FindPoint(ray, hittedPosition)) return;
    deltaValue = engine::Zero;
    touchStarted = true;
}

void ZKLandTouchHandler::EventScreenTouchSteady(Vector2, const Ray& ray) {
    FindPoint(ray, hittedPosition);
}

void ZKLandTouchHandler::EventScreenTouchMoved(Vector2, const Ray& ray, Vector2) {
    // The move is measured on the floor, not in pixels: from (2, 0, 3) to (5, 0, 3) it is (3, 0,
    // 0).
    const Vector3 before = hittedPosition;
    if (FindPoint(ray, hittedPosition)) deltaValue = hittedPosition - before;
}

void ZKLandTouchHandler::EventScreenTouchUp(Vector2, const Ray& ray, bool tapped) {
    if (!tapped || !FindPoint(ray, hittedPosition)) return;
    deltaValue = engine::Zero;
    isHit = true;
    touchStarted = false;
}
