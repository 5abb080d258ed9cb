/*
 * Measures places against the main camera, and finds objects in the scene or moves them to another
 * layer.
 */
#include "data/ZKGlobalData.h"
#include "data/ZKUtility.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"

using engine::Vector3;

bool ZKUtility::IsPositionVisibleToCamera(Vector3 position) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || ZKGlobalData::Singleton()->isRejoining) return false;
    // The limit is compared with a squared distance. Direction does not count, so a place behind
    // the camera can pass too.
    return (camera->object->Position() - position).SqrLength() < SQRT_CAM_VISIBLE_SIGHT_TOLERANCE;
}

// A distance longer than the way to the camera leads past it.
Vector3 ZKUtility::TowardsCamera(Vector3 position, float distance) {
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? position + (camera->object->Position() - position).Normalized() * distance : position;
}

engine::Object* ZKUtility::GetWorldUITransform() {
    static engine::Single<engine::Ref<engine::Object>> container;
    // Searched by tag only while nothing is held.
    if (!*container) *container = engine::FindWithTag("WorldUIContainer");
    return *container;
}

engine::Object* ZKUtility::FindTransform(const engine::Object* tree, std::string_view name) {
    return tree->FindDeep(name);
}

void ZKUtility::ChangeLayersRecursively(engine::Object* tree, std::string_view layer) {
    tree->SetLayer(std::string(layer), true);
}
