/*
 * Keeps track of cameras and lights and converts between world and screen. Both enter a roster
 * when constructed and leave it when destroyed, and the searches pass over its gaps and whatever
 * is not active. ViewMatrix and Projection are the base of the rest: ToScreen and Sees apply them,
 * while ThroughScreen and ToWorld undo them, so a change to one side must be made on the other.
 * The camera looks along positive z, and `ortho` above 0 switches each conversion to parallel
 * rays. The screen fade at the end is a single shared state that FadeNow works out from the clock.
 */
#include "engine/draw/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/scene/App.h"
#include "engine/scene/Roster.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

Roster<Camera>& Cameras() {
    static Roster<Camera> all;
    return all;
}
Roster<Light>& Lights() {
    static Roster<Light> all;
    return all;
}

// Without an app there is still a plausible size, so the conversions do not divide by zero.
Vector2 ScreenSize() {
    App* app = App::Current();
    return app ? Vector2{static_cast<float>(app->Width()), static_cast<float>(app->Height())} : Vector2{1280, 720};
}

// With one match the roster alone is enough. Only at a second one are the scenes searched, as the
// roster does not know their order.
Camera* FirstTagged(std::string_view tag) {
    Camera* only = nullptr;
    for (Camera* each : Cameras().All()) {
        if (!each || !each->Active() || each->object->Tag() != tag) continue;
        if (!only) {
            only = each;
            continue;
        }
        for (Object* object : FindAllWithTag(tag))  // several: the order of the scenes decides
            if (auto* camera = object->Get<Camera>(); camera && camera->Active()) return camera;
    }
    return only;
}

struct Fade {
    Color color;
    float from = 0, to = 0, seconds = 0;
    double start = 0;
    bool set = false;
};
Single<Fade> fade;

}  // namespace

// Finding them -------------------------------------------------------------------------------------------------------

Camera::Camera() {
    Cameras().Add(this);
}

Camera::~Camera() {
    Cameras().Remove(this);
}

const std::vector<Camera*>& Camera::All() {
    return Cameras().All();
}

Camera* Camera::Main() {
    return FirstTagged("MainCamera");
}

Camera* Camera::Interface() {
    return FirstTagged("UICamera");
}

std::vector<Camera*> Camera::InOrder() {
    std::vector<Camera*> shown;
    for (Camera* each : Cameras().All())
        if (each && each->Active()) shown.push_back(each);
    // Stable, so that cameras of equal depth keep the order of the roster.
    std::stable_sort(shown.begin(), shown.end(), [](Camera* a, Camera* b) { return a->depth < b->depth; });
    return shown;
}

Light::Light() {
    Lights().Add(this);
}

Light::~Light() {
    Lights().Remove(this);
}

Light* Light::First() {
    for (Light* each : Lights().All())
        if (each && each->Active()) return each;
    return nullptr;
}

// Between the world and the screen -----------------------------------------------------------------------------------

Matrix Camera::ViewMatrix() const {
    Quaternion back = object->Rotation().Inverse();
    return Matrix::Of(back * -object->Position(), back, One);
}

Matrix Camera::Projection(float aspect) const {
    Matrix out;
    if (ortho > 0) {
        out.m[0] = 1 / (ortho * aspect);
        out.m[5] = 1 / ortho;
        // Depth from -Far to Far becomes -1 to 1, so things behind the camera's plane are seen as
        // well.
        out.m[10] = 1 / Far;
        return out;
    }
    float height = 1 / std::tan(fov * DegreesToRadians / 2);
    out.m[0] = height / aspect;
    out.m[5] = height;
    // Together with the next lines this takes Near to -1 and Far to 1 after the division by z,
    // which entry 11 puts into w.
    out.m[10] = (Far + Near) / (Far - Near);
    out.m[11] = 1;
    out.m[14] = -2 * Far * Near / (Far - Near);
    out.m[15] = 0;
    return out;
}

Vector3 Camera::ToScreen(Vector3 world) const {
    Vector2 screen = ScreenSize();
    Vector3 seen = ViewMatrix().Point(world);
    Matrix projection = Projection(screen.x / screen.y);
    // Parallel rays need no division by the distance.
    float across = ortho > 0 ? 1 : seen.z;
    if (across <= 0) {  // behind: as far outside as the point is to that side
        float far = 100 * (screen.x + screen.y);
        return {seen.x < 0 ? -far : far, seen.y < 0 ? -far : far, seen.z};
    }
    return {(projection.m[0] * seen.x / across + 1) / 2 * screen.x,
            (projection.m[5] * seen.y / across + 1) / 2 * screen.y, seen.z};
}

// A point behind a perspective camera fails here because ToScreen puts it far outside. Near and
// Far are not looked at.
bool Camera::Shows(Vector3 world, float margin) const {
    const Vector2 screen = ScreenSize();
    const Vector3 seen = ToScreen(world);
    return seen.x >= -margin && seen.x <= screen.x + margin && seen.y >= -margin && seen.y <= screen.y + margin;
}

Ray Camera::ThroughScreen(Vector2 pixels) const {
    Vector2 screen = ScreenSize();
    Matrix projection = Projection(screen.x / screen.y);
    Vector2 place{(pixels.x / screen.x * 2 - 1) / projection.m[0], (pixels.y / screen.y * 2 - 1) / projection.m[5]};
    Quaternion turn = object->Rotation();
    if (ortho > 0) return {object->Position() + turn * Vector3{place.x, place.y, 0}, turn * Forward};
    Vector3 direction = Vector3{place.x, place.y, 1}.Normalized();
    // Starts on the near plane: stretched by Near / direction.z, the direction gets exactly Near
    // as its depth.
    return {object->Position() + turn * (direction * (Near / direction.z)), turn * direction};
}

Vector3 Camera::ToWorld(Vector2 pixels, float distance) const {
    Ray ray = ThroughScreen(pixels);
    if (ortho > 0) return ray.At(distance);
    // `distance` is depth along the camera's view, like the z of ToScreen, and not length along
    // the ray. Where the ray is 60 degrees off, the slope is 0.5 and depth 10 lies 20 along it.
    float slope = Dot(ray.direction, object->Forward());
    return object->Position() + ray.direction * (distance / slope);
}

// Tests the sphere around the box, so a box just outside may still count as seen, but one inside
// is not lost.
bool Camera::Sees(const Bounds& bounds) const {
    Vector2 screen = ScreenSize();
    Vector3 seen = ViewMatrix().Point(bounds.center);
    Matrix projection = Projection(screen.x / screen.y);
    float radius = bounds.extents.Length();
    if (seen.z < (ortho > 0 ? -Far : Near) - radius || seen.z > Far + radius) return false;
    auto inside = [&](float place, float scale) {  // against the two planes of that axis
        if (ortho > 0) return std::abs(place) - radius <= 1 / scale;
        // The distance from the slanted side plane. With scale 1, place 10 and depth 4 it is 6 /
        // 1.41, about 4.2, so a radius of 5 still reaches in.
        return (std::abs(place) * scale - seen.z) / std::sqrt(scale * scale + 1) <= radius;
    };
    return inside(seen.x, projection.m[0]) && inside(seen.y, projection.m[5]);
}

// The colour over the screen -----------------------------------------------------------------------------------------

void FadeScreen(Color color, float from, float to, float seconds, float delay) {
    *fade = {color, from, to, seconds, Clock::Time() + static_cast<double>(delay), true};
}

// During the delay the share is 0 and the colour stands at `from`; after the end it stays at `to`
// until the next FadeScreen. With no duration it jumps at the start time. Half a second into a
// fade of 2 seconds the share is 0.25.
Color FadeNow() {
    if (!fade.Made() || !fade->set) return {0, 0, 0, 0};
    double past = Clock::Time() - fade->start;
    float share = fade->seconds > 0 ? Clamp01(static_cast<float>(past) / fade->seconds) : past >= 0 ? 1 : 0;
    Color color = fade->color;
    color.a *= Lerp(fade->from, fade->to, share);
    return color;
}

}  // namespace engine
