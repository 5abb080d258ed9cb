/*
 * Works out how much ground a pixel covers by casting rays from three corners of the screen onto
 * the floor's collider. The result is kept with its camera and screen size, and Measure casts
 * again only when one of them has changed; moving or zooming the same camera doesn't count.
 */
#include "hud/input/ZKCalculateScreenToWorldRatio.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/scene/App.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"

using engine::Vector2;
using engine::Vector3;

namespace {

struct Measured {
    Vector2 ratio;
    Vector2 screen;  // for which it holds
    engine::Ref<engine::Camera> camera;
};
engine::Single<Measured> measured;

Vector2 ScreenSize() {
    const engine::App* app = engine::App::Current();
    return {static_cast<float>(app->Width()), static_cast<float>(app->Height())};
}

}  // namespace

Vector2& ZKCalculateScreenToWorldRatio::raito() {
    return measured->ratio;
}

engine::BoxCollider* ZKCalculateScreenToWorldRatio::Floor() {
    const engine::Object* floor = engine::FindWithTag("Floor");
    if (!floor) {
        engine::Log::Debug("Create Floor!!!");
        return nullptr;
    }
    auto* collider = floor->Get<engine::BoxCollider>();
    if (!collider) engine::Log::Debug("BoxCollider = null !!! {0}", floor->name);
    return collider;
}

bool ZKCalculateScreenToWorldRatio::GetRatio() {
    *measured = {};
    // The old result is already cleared, so after a failure here the camera is null and Measure
    // tries again next time.
    engine::Camera* camera = engine::Camera::Main();
    const engine::BoxCollider* floor = Floor();
    if (!camera || !floor) return false;
    const Vector2 size = ScreenSize();
    const auto groundAt = [&](Vector2 pixel) {
        engine::RayHit hit;
        engine::Physics::Cast(*floor, camera->ThroughScreen(pixel), hit, MAX_RAY_LENGTH);
        return hit.point;
    };
    const Vector3 corner = groundAt({0, 0});
    // Only x counts along the width and only z along the height. If the lower corners meet the
    // ground at x = -10 and x = 10 on a screen 1000 pixels wide, a pixel covers 0.02 units.
    const float across = groundAt({size.x, 0}).x - corner.x, up = groundAt({0, size.y}).z - corner.z;
    *measured = {{std::abs(across) / size.x, std::abs(up) / size.y}, size, camera};
    return true;
}

bool ZKCalculateScreenToWorldRatio::Measure() {
    const engine::Camera* known = measured->camera;
    return (known && known == engine::Camera::Main() && measured->screen == ScreenSize()) || GetRatio();
}
